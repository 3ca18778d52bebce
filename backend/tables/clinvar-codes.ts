/** As ClinVar wrote its significances until 2017, in INFO/CLNSIG alone. The words are those of its later files. */
const CLINVAR_CODES: ReadonlyMap<string, string> = new Map([
  ['0', 'Uncertain_significance'],
  ['1', 'not_provided'],
  ['2', 'Benign'],
  ['3', 'Likely_benign'],
  ['4', 'Likely_pathogenic'],
  ['5', 'Pathogenic'],
  ['6', 'drug_response'],
  ['7', 'histocompatibility'],
  ['255', 'other'],
]);

export function clinvarWords(text: string): string {
  return text.replace(/(?<![^,|/])\d+(?![^,|/])/g, (code) => CLINVAR_CODES.get(code) ?? code);
}
