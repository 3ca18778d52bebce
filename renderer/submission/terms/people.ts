// Whose findings a pasted text tells. Case series, sample sheets and cohorts hold several people's, and nobody but the
// user knows which of them is the patient.

const WHO =
  'patient(?:in|e)?|pat|pt|proband(?:in)?|index|case|individual|subject|participant|child|f(?:oe|e)tus|twin|' +
  'fall|kind|fötus|zwilling|cas|sujet|enfant|fœtus|jumeau|paciente|caso|feto|paziente|pacjent(?:ka)?|patiënt';
/** "Patient 2 (male)", "Twin A", "P1", "III-1" and "Smith et al.", but not a mere "Patient". */
const LABEL = new RegExp(
  `^(?:(?:(?:${WHO})[\\s.#°-]*(?:n[or]?[.°]?\\s*)?\\d{1,4}|(?:${WHO})\\s+[a-h]|p\\s?\\d{1,3}|[ivx]+\\s?[-:.]\\s?\\d{1,2}|` +
    `(?:our|this|present|current) (?:patient|case|study|report|family)|[^:(]* et al)(?![\\p{L}\\p{N}])|` +
    `(?:proband(?:in)?|index|index\\s?(?:case|patient(?:in)?)|cas index|caso índice)(?=$|\\s*[:(]))`,
  'iu',
);
/** Above the names of people. */
const COLUMN = new RegExp(
  `^(?:(?!index)(?:${WHO})|person|member|family member|sample|probe|échantillon|muestra)s?(?:[\\s_-]*(?:id|name|code|no|nr|number|identifier))?\\.?$`,
  'iu',
);

/** The label that a text begins with, in one spelling. */
export function personNamedBy(text: string): string | undefined {
  return LABEL.exec(text.trim())?.[0].toLowerCase().replace(/\s+/g, ' ');
}

export const namesPeople = (heading: string) => COLUMN.test(heading.trim());
