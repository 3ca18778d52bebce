/** One spelling: ClinVar writes "Likely pathogenic" or "Likely_pathogenic", VEP "likely_pathogenic". */
export function folded(text: string): string {
  return text.toLowerCase().replaceAll(' ', '_');
}
