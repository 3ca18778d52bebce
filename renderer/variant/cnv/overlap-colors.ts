// Text colours; a badge is a `.tag` in one of them.
const [RED, ORANGE, YELLOW, GREEN] = ['text-pathogenic', 'text-likely-pathogenic', 'text-uncertain', 'text-benign'];
const [BLUE, PURPLE, GREY] = ['text-primary', 'text-accent', 'text-muted'];

/**
 * Null, undefined and a value without an entry come out grey, so a new kind of value needs no
 * change here to be drawn.
 */
const colorBy = (colors: Partial<Record<string, string>>) => (value: string | null | undefined) =>
  colors[value ?? ''] ?? GREY;

export const getSvTypeClass = colorBy({ DEL: RED, DUP: BLUE, INS: GREEN, INV: PURPLE });

export const getClingenEvidenceClass = colorBy({
  SUFFICIENT_EVIDENCE: RED,
  SOME_EVIDENCE: RED,
  LITTLE_EVIDENCE: YELLOW,
  AUTOSOMAL_RECESSIVE_PHENOTYPE: YELLOW,
  DOSAGE_SENSITIVITY_UNLIKELY: GREEN,
});

export const getClassificationClass = colorBy({
  DEFINITIVE: RED,
  STRONG: ORANGE,
  MODERATE: YELLOW,
  SUPPORTIVE: GREEN,
  LIMITED: BLUE,
});

export function getClinicalSignificanceClass(significance = ''): string {
  // The order of the tests decides: "Likely pathogenic" turns orange here, while "Likely benign"
  // passes both this test and the next and ends green.
  if (/pathogenic/i.test(significance)) return /likely/i.test(significance) ? ORANGE : RED;
  if (/uncertain|vus/i.test(significance)) return YELLOW;
  return /benign/i.test(significance) ? GREEN : GREY;
}

/**
 * The threshold itself counts: from 0.9 on, 0.9 is bold red and 0.89 gets no class. A missing
 * value is faint, but 0 is a value.
 */
function emphasisFrom(threshold: number) {
  return (value: number | null | undefined) => {
    if (value == null) return 'text-faint';
    return value >= threshold ? `font-bold ${RED}` : '';
  };
}

export const getPLIClass = emphasisFrom(0.9);
export const getDecipherClass = emphasisFrom(10);
export const getPhaploClass = emphasisFrom(0.9);
