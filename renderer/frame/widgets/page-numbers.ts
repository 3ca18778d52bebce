/** The indexes of up to five pages around the current one. */
export function visiblePageNumbers(totalPages: number, currentPage: number): number[] {
  const length = Math.min(5, totalPages);
  const first = Math.max(0, Math.min(currentPage - 2, totalPages - length));
  return Array.from({ length }, (_, index) => first + index);
}
