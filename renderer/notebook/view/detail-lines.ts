export interface DetailLine {
  key: string;
  value: string;
}

/** Every value of a table row as text, in the row's order. */
export function detailLines(record: Readonly<Record<string, unknown>>): DetailLine[] {
  return Object.entries(record)
    .filter(([key]) => key !== '_row_number')
    .map(([key, value]) => ({ key, value: valueText(value) }));
}

function valueText(value: unknown): string {
  if (value == null) return '';
  return Array.isArray(value) ? value.map(itemText).join(', ') : itemText(value);
}

function itemText(value: unknown): string {
  return typeof value === 'string' ? value : JSON.stringify(value);
}
