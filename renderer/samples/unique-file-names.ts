export interface DownloadFolder {
  getFileHandle(
    name: string,
    options?: { create: boolean },
  ): Promise<{ createWritable(): Promise<WritableStream<Uint8Array>> }>;
}

/** A folder that refuses every look-up makes every name seem taken. */
const MOST_RENAMINGS = 1000;

/** Names that overwrite nothing in the folder, nor each other: a second report.pdf becomes "report (1).pdf". */
export async function uniqueFileNames(wanted: readonly string[], folder: DownloadFolder): Promise<string[]> {
  const chosen = new Map<string, string>();
  for (const name of wanted) {
    const dot = name.lastIndexOf('.');
    const [stem, extension] = dot > 0 ? [name.slice(0, dot), name.slice(dot)] : [name, ''];
    let candidate = name;
    for (let counter = 1; chosen.has(candidate.toLowerCase()) || (await holds(folder, candidate)); counter++) {
      if (counter > MOST_RENAMINGS) throw new Error(`The folder does not accept a file named "${name}".`);
      candidate = `${stem} (${counter})${extension}`;
    }
    chosen.set(candidate.toLowerCase(), candidate);
  }
  return [...chosen.values()];
}

function holds(folder: DownloadFolder, name: string): Promise<boolean> {
  return folder.getFileHandle(name).then(
    () => true,
    (error: unknown) => !(error instanceof DOMException && error.name === 'NotFoundError'),
  );
}
