/** Callers of somatic mutations name the column of the tumour so, beside "NORMAL". */
export function isTumour(sample: string | undefined): boolean {
  return /^tumou?r$/i.test(sample ?? '');
}
