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
export function dataSetTables(sets: readonly ListedDataSet[]): string {
  const installed = sets.filter(({ state }) => state !== 'none');
  return [
    ...installed.map(({ name, version, licence, credit, note }) =>
      [
        `### ${name}${version ? ` (${version})` : ''}`,
        note,
        credit && `Credit: ${credit}.`,
        licence && `Licence: ${licence}.`,
      ]
        .filter(Boolean)
        .join('\n\n'),
    ),
    '## What is not installed',
    ...sets.filter(({ state }) => state === 'none').map(({ name, note }) => `- **${name}:** ${note}`),
  ].join('\n\n');
}
