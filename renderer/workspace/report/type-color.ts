/** Of a variant's type, which may name more than one: "SNV_INDEL". */
export function typeColor(type: string): string {
  if (type.includes('SNV')) return 'text-accent';
  if (type.includes('INDEL')) return 'text-likely-benign';
  return type.includes('CNV') ? 'text-error' : '';
}
