/** The rows that hold the text in one of their fields. Its case and outer blanks don't count. */
export function searchRows<Row>(rows: readonly Row[], text: string, fieldsOf: (row: Row) => readonly string[]): Row[] {
  const term = text.trim().toLowerCase();
  return rows.filter((row) => fieldsOf(row).some((field) => field.toLowerCase().includes(term)));
}
