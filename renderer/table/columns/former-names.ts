// A saved view names columns by their headings, and those of a VCF's annotation were once written without their field.
import type { ViewPresetColumn } from '#shared/view-preset';
import type { TableColumn } from '../../query/columns/table-column';

/** "Gene" was VEP's gene id and is now "Gene (CSQ)". A view that knows the column "Impact" has today's names already. */
export function withCurrentNames(
  entries: readonly ViewPresetColumn[],
  columns: readonly TableColumn[],
): readonly ViewPresetColumn[] {
  if (entries.some(({ name }) => name === 'Impact')) return entries;
  const former = columns.filter(
    ({ configEntry }) => !configEntry?.allEntriesKey || configEntry.categoryOverride !== 'Transcript',
  );
  if (former.length === columns.length) return entries;

  const unnamed = former.filter((column) => !entries.some(({ name }) => name === column.name));
  return entries.map((entry) => {
    if (former.some(({ name }) => name === entry.name)) return entry;
    const index = unnamed.findIndex(({ name }) => bare(name) === bare(entry.name));
    return { ...entry, name: index < 0 ? entry.name : (unnamed.splice(index, 1)[0]?.name ?? entry.name) };
  });
}

function bare(heading: string): string {
  return heading.replace(/ \([^()]+\)$/, '');
}
