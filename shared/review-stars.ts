/** The word that earns as many of ClinVar's stars as its index. */
const STAR_WORDS = ['no_assertion_provided', 'single', 'multiple', 'expert', 'guideline'];

export function reviewStatusToStars(reviewStatus = ''): number {
  return Math.max(
    0,
    STAR_WORDS.findIndex((word) => reviewStatus.includes(word)),
  );
}
