// How the local backend is reached.

export const DEFAULT_BACKEND_PORT = 7185;
export const DEFAULT_WEB_PORT = 7186;
export const BACKEND_BASE_PATH = '/cloud';
export const DESKTOP_TOKEN_HEADER = 'X-Mirevo-Desktop-Token';
/** On the writes of a portal's page: the id of the account whose texts the page holds. */
export const ACCOUNT_HEADER = 'X-Mirevo-Account';
/** Names the page that sends a request, as it was loaded: a second window of the same person is another one. */
export const PAGE_HEADER = 'X-Mirevo-Page';
/** On the bytes of a file that a genome browser shows, from its start on. */
export const GENOME_BUILD_HEADER = 'X-Genome-Build';
/** "assumed" is hg38, for want of a word from the file. */
export const SERVED_GENOMES = ['hg38', 'hg19', 'assumed', 'other'] as const;
export type ServedGenome = (typeof SERVED_GENOMES)[number];
/** On the bytes of an index: why places may seem to have no reads. The file is cut short, or the index is not its own. */
export const MISSING_READS_HEADER = 'X-Missing-Reads';
export const MISSING_READS = ['cut', 'index'] as const;
export type MissingReads = (typeof MISSING_READS)[number];

export function backendBaseUrl(port: number = DEFAULT_BACKEND_PORT): string {
  return `http://127.0.0.1:${port}${BACKEND_BASE_PATH}`;
}
