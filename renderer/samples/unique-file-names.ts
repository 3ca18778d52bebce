export interface DownloadFolder {
  getFileHandle(
    name: string,
    options?: { create: boolean },
  ): Promise<{ createWritable(): Promise<WritableStream<Uint8Array>> }>;
  removeEntry(name: string): Promise<void>;
}

export interface ChosenName {
  name: string;
  /** Why the folder does not take a file of this name. */
  refusal?: unknown;
}

/** Names that overwrite nothing in the folder, nor each other: a second report.pdf becomes "report (1).pdf". */
export async function uniqueFileNames(wanted: readonly string[], folder: DownloadFolder): Promise<ChosenName[]> {
  const chosen: ChosenName[] = [];
  const taken = new Set<string>();
  for (const name of wanted) {
    const dot = name.lastIndexOf('.');
    const [stem, extension] = dot > 0 ? [name.slice(0, dot), name.slice(dot)] : [name, ''];
    try {
      let candidate = name;
      for (let counter = 1; taken.has(candidate.toLowerCase()) || (await holds(folder, candidate)); counter++) {
        candidate = `${stem} (${counter})${extension}`;
      }
      taken.add(candidate.toLowerCase());
      chosen.push({ name: candidate });
    } catch (refusal) {
      chosen.push({ name, refusal });
    }
  }
  return chosen;
}

/** Whether a file or a folder has this name. */
export async function holds(folder: DownloadFolder, name: string): Promise<boolean> {
  try {
    await folder.getFileHandle(name);
    return true;
  } catch (error) {
    const reason = error instanceof DOMException && error.name;
    if (reason !== 'NotFoundError' && reason !== 'TypeMismatchError') throw error;
    return reason === 'TypeMismatchError';
  }
}
