import { formatNumber, formatPercent } from '@angular/common';
import type { GenomicRange } from '#shared/genome-records';

type Figure = number | null | undefined;

/** "Five_Utr_Only", where the framework's title case would give "Five_utr_only". */
export function titleCase(text: string | null | undefined): string {
  return (text ?? '').replace(/[a-z\d]+/gi, (run) => run.charAt(0).toUpperCase() + run.slice(1).toLowerCase());
}

/** `decimals` is the least and the most of them: "2-4". */
export const percentText = (fraction: Figure, decimals: string) =>
  fraction == null ? '' : formatPercent(fraction, 'en-US', `1.${decimals}`);

export const numberText = (value: Figure, decimals = '0-0') =>
  value == null ? '' : formatNumber(value, 'en-US', `1.${decimals}`);

export const positionText = ({ chr, start, end }: GenomicRange) => `${chr}:${numberText(start)}-${numberText(end)}`;

/** A whole exon of a long gene rounds to 0%, which would pass for a CNV within an intron. */
export function codingShareText(fraction: Figure): string {
  if (fraction == null) return 'N/A';
  return fraction > 0 && fraction < 0.005 ? '<1%' : percentText(fraction, '0-0');
}
