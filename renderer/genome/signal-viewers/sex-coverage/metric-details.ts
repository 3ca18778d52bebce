/*
 * Maps each metric to its label, number format and optional text colour.
 */
import type { Metric } from './sex-coverage-stats';

/** How a metric reads beside its plot. */
export interface MetricDetail {
  label: string;
  /** Of Angular's number pipe. */
  digits: string;
  tone?: string;
}

/**
 * The Record type makes a metric without an entry a compile error.
 */
export const METRIC_DETAILS: Readonly<Record<Metric, MetricDetail>> = {
  xratio: { label: 'X Ratio', digits: '1.4-6', tone: 'text-hue-1' },
  yratio: { label: 'Y Ratio', digits: '1.4-6', tone: 'text-hue-5' },
  xmap: { label: 'X Map', digits: '1.0-3' },
  ymap: { label: 'Y Map', digits: '1.0-3' },
  xheterozygosity: { label: 'X Heterozygosity', digits: '1.4-6' },
  srymap: { label: 'SRY Map', digits: '1.2-4' },
  totalmap: { label: 'Total Map', digits: '1.0-3' },
};
