/*
 * Holds the rules for judging, searching, formatting and exporting QC results as pure functions,
 * which the report component, the rule list and the detail view share. Filtering and export both
 * work on raw values, so formatting matters to the screen alone.
 */
import type { QcReport, QcRule } from '#shared/qc-report';
import { formatCompactDecimal } from '../../frame/format/compact-number';

export type RuleStatus = 'SUCCESS' | 'ERROR' | 'WARNING' | 'INFO';

export const STATUS_MARKS: Record<RuleStatus, { glyph: string; label: string }> = {
  SUCCESS: { glyph: '✅', label: 'Passed' },
  ERROR: { glyph: '🛑', label: 'Error' },
  WARNING: { glyph: '⚠️', label: 'Warning' },
  INFO: { glyph: 'ℹ️', label: 'Information' },
};

/** Beyond this a number would lose digits: such a text is a barcode. */
const MAX_DIGITS = 15;

/**
 * A severity counts only for a failed rule: failed with INFO still becomes WARNING, and a rule
 * that neither passed nor failed is INFO even with severity ERROR.
 */
export function getRuleStatus({ passed, severity }: QcRule): RuleStatus {
  if (passed === true) return 'SUCCESS';
  if (passed === false) return severity === 'ERROR' ? 'ERROR' : 'WARNING';
  return 'INFO';
}

/**
 * A missing or unknown status counts as SUCCESS.
 */
export function getReportStatus({ status }: QcReport): RuleStatus {
  return status === 'ERROR' || status === 'WARNING' || status === 'INFO' ? status : 'SUCCESS';
}

/**
 * The report type is part of the key, so that the same rule type in reports of two types can be
 * opened separately.
 */
export function ruleKey(report: QcReport, rule: QcRule): string {
  return `${report.reportTypeId}_${rule.ruleTypeId}`;
}

/** By a rule's name or its raw value. */
export function filterReports(reports: readonly QcReport[], filterText: string): readonly QcReport[] {
  const wanted = filterText.trim().toLowerCase();
  if (!wanted) return reports;
  // Only null and undefined become empty here, so a value of 0 can still be found.
  const holds = (field: QcRule['value']) => `${field ?? ''}`.toLowerCase().includes(wanted);
  // The reports are copied with a shorter list of rules, which leaves the input untouched; a
  // report left without rules disappears.
  return reports
    .map((report) => ({
      ...report,
      rules: (report.rules ?? []).filter(({ name, value }) => holds(name) || holds(value)),
    }))
    .filter(({ rules }) => rules.length > 0);
}

export function formatValue(value: QcRule['value']): string {
  if (typeof value === 'number') return formatCompactDecimal(value, 3);
  const text = `${value ?? ''}`.trim();
  // Number() alone would also accept 1e5, 0x10 and an empty text. Leading zeros count towards the
  // digits too.
  const isNumber = /^[+-]?(\d+(\.\d*)?|\.\d+)$/.test(text) && text.replace(/\D/g, '').length <= MAX_DIGITS;
  return isNumber ? formatCompactDecimal(Number(text), 3) : text;
}

export function formatDetailValue(value: unknown): string {
  // JSON.stringify returns undefined for undefined and for functions, which becomes an empty text.
  return typeof value === 'string' ? value : (JSON.stringify(value) ?? '');
}

/**
 * One row for each rule, so a report without rules adds none. The keys are the column headings, in
 * this order.
 */
export function exportRows(reports: readonly QcReport[]) {
  return reports.flatMap(({ title, status, rules }) =>
    (rules ?? []).map((rule) => ({
      Report: title,
      'Report Status': status ?? '',
      Check: rule.name ?? '',
      Status: getRuleStatus(rule),
      Value: rule.value ?? '',
      Message: rule.message ?? '',
      Description: rule.description ?? '',
      Details: rule.details ? JSON.stringify(rule.details) : '',
    })),
  );
}
