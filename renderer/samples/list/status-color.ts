const COLORS = new Map([
  ['RESOLVED', 'text-success'],
  ['READY', 'text-primary'],
  ['IN_COMPUTE', 'text-warning'],
  ['QC_FAILED', 'text-error'],
  ['ARCHIVED', 'text-muted'],
]);

/** Of a status as it is stored or as it is read: "QC_FAILED", "QC Failed". */
export function statusColor(status: string): string {
  return COLORS.get(status.toUpperCase().replaceAll(' ', '_')) ?? '';
}
