/** Typed labels arrive with their blanks, and "CITO " must be found by the filter for "CITO". */
export function tidyLabels(labels: readonly string[]): string[] {
  return [...new Set(labels.map((label) => label.trim()).filter(Boolean))];
}
