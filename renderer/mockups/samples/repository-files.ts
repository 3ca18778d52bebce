/*
 * Plays a small file tree for the file browser. A folder's path is looked up in a flat table, its
 * rows are turned into browser entries, and a text can then narrow them down. Entries hold no
 * children: opening a folder means asking again with the longer path.
 */
import { type FileBrowserEntry, typeOf } from '../../samples/files/file-level';
import { formatBytes } from '../../samples/sample-file-entry';

/**
 * A row without a byte count is a folder; its type text is not what decides.
 */
type Listed = [name: string, type: string, bytes: number | undefined, modified: string];

/** Times carry no zone, so every user reads the same. */
const FOLDERS: Record<string, Listed[]> = {
  '/': [
    ['batch-001', 'folder', undefined, '2023-10-12T10:20'],
    ['batch-002', 'folder', undefined, '2023-11-05T14:00'],
    ['project-alpha-results', 'folder', undefined, '2024-01-15T09:30'],
    ['global-summary.pdf', 'pdf', 4_500_000, '2024-02-01T11:00'],
  ],
  '/batch-001': [
    ['sample-A.vcf', 'vcf', 15_400_000, '2023-10-12T10:25'],
    ['sample-A.bam', 'bam', 4_200_000_000, '2023-10-12T10:30'],
    ['sample-B.vcf', 'vcf', 16_100_000, '2023-10-12T11:20'],
    ['QC-report.pdf', 'pdf', 1_200_000, '2023-10-12T11:30'],
  ],
  '/batch-002': [
    ['sample-C.fasta', 'fasta', 3_100_000_000, '2023-11-05T14:15'],
    ['sample-C.bam', 'bam', 3_900_000_000, '2023-11-05T14:50'],
    ['annotations', 'folder', undefined, '2023-11-05T15:00'],
  ],
  '/batch-002/annotations': [
    ['genes.csv', 'csv', 540_000, '2023-11-05T15:05'],
    ['variants.csv', 'csv', 12_000_000, '2023-11-05T15:10'],
  ],
  '/project-alpha-results': [
    ['final-analysis.txt', 'txt', 45_000, '2024-01-15T09:45'],
    ['merged-samples.vcf', 'vcf', 154_000_000, '2024-01-16T10:00'],
  ],
};

/**
 * The root is the empty path, which joins to a single slash. A path that is not in the table gives
 * an empty list.
 */
export function filesIn(path: readonly string[]): FileBrowserEntry[] {
  return (FOLDERS[`/${path.join('/')}`] ?? []).map(([name, type, bytes, modified], id) => {
    // The key has no leading slash, as in batch-002/annotations/genes.csv. It tells entries apart
    // across folders, which the id can't, as that counts from 0 in each.
    const key = [...path, name].join('/');
    const date = new Date(modified);
    // Compared with undefined rather than tested for truth, so that a file of 0 bytes would still
    // be a file.
    if (bytes === undefined) return { kind: 'folder', name, key, latestModified: date };
    const size = formatBytes(bytes, 2);
    return {
      kind: 'leaf',
      name,
      key,
      file: { id, name, size, rawSize: bytes, type, path: key, date, fileCategory: 'result' },
    };
  });
}

/** Unlike in a sample's own files, "folder" finds the folders. */
export function filterFiles(rows: readonly FileBrowserEntry[], text: string): FileBrowserEntry[] {
  // An empty query is part of every name, so a blank text keeps all rows.
  const query = text.trim().toLowerCase();
  return rows.filter((row) => row.name.toLowerCase().includes(query) || typeOf(row).includes(query));
}
