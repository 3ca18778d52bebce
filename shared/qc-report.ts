export interface LinearGaugeConfig {
  value: number;
  min: number;
  max: number;
  /** Follows the value without a blank. */
  unit: string;
  /** "success", "warning", "danger" and "primary" have a colour; any other is grey. */
  segments: { start: number; end: number; color: string }[];
  markers?: { value: number; label?: string }[];
  id?: string;
  title?: string;
}

export interface ReportTableConfig {
  title?: string;
  columns: { key: string; label: string; align?: 'left' | 'center' | 'right' }[];
  data: Record<string, string | number | boolean | null | undefined>[];
}

export interface ReportChartConfig {
  type: 'bar' | 'line';
  title?: string;
  labels: string[];
  /** Each has one number for each label. */
  datasets: { label: string; data: number[]; color?: string }[];
}

export interface QcRule {
  /** Unique within its report. */
  ruleTypeId: string;
  name?: string;
  /** Absent when the rule only informs. */
  passed?: boolean;
  /** The weight of a failure. */
  severity?: 'ERROR' | 'WARNING' | 'INFO';
  value?: number | string;
  message?: string;
  description?: string;
  details?: Record<string, unknown>;
  gauge?: LinearGaugeConfig;
  table?: ReportTableConfig;
  chart?: ReportChartConfig;
}

export interface QcReport {
  /** Unique within one answer. */
  reportTypeId: string;
  title: string;
  /** Anything but "ERROR", "WARNING" and "INFO" counts as passed. */
  status?: string;
  description?: string;
  rules?: QcRule[];
}

export interface QcAnswer {
  reports?: QcReport[];
  warnings?: string[];
  /** A file has not been read to its end yet, so a later answer may differ. */
  provisional?: boolean;
}
