/** As the list of data sets describes them. */
export interface ListedDataSet {
  name: string;
  version?: string;
  licence?: string;
  credit?: string;
  state: 'full' | 'part' | 'none';
  note: string;
}

/** Markdown for all data sets: what is installed, and what is not. */
export function dataSetList(sets: readonly ListedDataSet[]): string {
  const installed = sets.filter(({ state }) => state !== 'none');
  return [
    ...installed.flatMap(({ name, version, licence, credit, note }) => [
      `### ${name}${version ? ` (${version})` : ''}`,
      note,
      [credit && `Credit: ${credit}.`, licence && `Licence: ${licence}.`].filter(Boolean).join(' '),
    ]),
    '## What is not installed',
    sets.flatMap(({ state, note }) => (state === 'none' ? `- ${note}` : [])).join('\n'),
  ].join('\n\n');
}
