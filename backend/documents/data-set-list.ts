/** As the list of data sets describes them. */
export interface ListedDataSet {
  name: string;
  version?: string;
  licence?: string;
  credit?: string;
  state: 'full' | 'part' | 'none';
  note: string;
  own?: { file: string; command?: string };
}

/** Markdown for what is installed. */
export function installedList(sets: readonly ListedDataSet[]): string {
  return sets
    .filter(({ state }) => state !== 'none')
    .flatMap(({ name, version, licence, credit, note }) => [
      `### ${name}${version ? ` (${version})` : ''}`,
      note,
      [credit && `Credit: ${credit}.`, licence && `Licence: ${licence}.`].filter(Boolean).join(' '),
    ])
    .join('\n\n');
}

/** Markdown for what a file of the user's would bring, each with the command that fetches it. */
export function addableList(sets: readonly ListedDataSet[]): string {
  const addable = sets.filter(({ state, own }) => own && state === 'none');
  if (addable.length === 0) return 'You have added all of them.';
  return addable
    .flatMap(({ name, note, own }) => [`### ${name}`, note, own?.command ? `\`\`\`sh\n${own.command}\n\`\`\`` : ''])
    .filter(Boolean)
    .join('\n\n');
}

export function absentList(sets: readonly ListedDataSet[]): string {
  return sets.flatMap(({ name, state, own }) => (state === 'none' && !own ? `- ${name}` : [])).join('\n');
}
