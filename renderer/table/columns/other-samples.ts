// A saved view names columns by their headings, and those of a sample hold its name: "GT Anna" is no column of Ben's file.
import { OTHER_SAMPLES_KEY } from '#shared/table-database';
import type { ViewPresetColumn } from '#shared/view-preset';
import type { TableColumn } from '../../query/columns/table-column';

/** Puts the samples that a view doesn't know where it has the same figures of others. */
export function withOtherSamples(
  entries: readonly ViewPresetColumn[],
  columns: readonly TableColumn[],
): readonly ViewPresetColumn[] {
  const names = new Set(entries.map(({ name }) => name));
  const unknown = columns.filter(
    ({ configEntry, name, key }) => configEntry?.call && !names.has(name) && !names.has(key),
  );
  const byFigure = Map.groupBy(unknown, figureOf);
  // Whose headings they are, for "gnomAD AF" is no sample's "AF".
  const samples = entries.flatMap(({ name }) => /^GT (.+)|(.+) GT$/.exec(name)?.slice(1).find(Boolean) ?? []);
  const isFigure = (heading: string, figure: string) =>
    samples.some((sample) => heading === `${figure} ${sample}` || heading === `${sample} ${figure}`);

  return entries.flatMap((entry) => {
    const [figure, own = []] = byFigure.entries().find(([key]) => isFigure(entry.name, key)) ?? [];
    if (figure === undefined) return [entry];
    byFigure.delete(figure);

    const alike = entries.filter(({ name }) => isFigure(name, figure));
    const pinned = alike.filter(({ name, sticky }) => sticky && !columns.some((column) => column.name === name));
    // Whose column was hidden says nothing about these people, and one of them is the patient.
    const visible = alike.some((one) => one.visible);
    return [entry, ...own.map(({ name }, index) => ({ name, visible, sticky: index < pinned.length }))];
  });
}

export function hasSeveralSamples(columns: readonly TableColumn[]): boolean {
  const samples = new Set(columns.flatMap(({ configEntry }) => configEntry?.call?.sample ?? []));
  return samples.size > 1 || columns.some(({ key }) => key === OTHER_SAMPLES_KEY);
}

/** "GT" of "GT Anna". */
export function figureOf({ name, configEntry }: TableColumn): string {
  const sample = configEntry?.call?.sample ?? '';
  return name.startsWith(`${sample} `) ? name.slice(sample.length + 1) : name.slice(0, name.lastIndexOf(` ${sample}`));
}
