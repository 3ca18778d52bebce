// What a file's name says of it. Only content decides whether it is genomic.
import { basename, extname } from 'node:path';
import type { ImportKind } from '#shared/api/imports';
import type { FileType } from '#shared/enumerations';

/**
 * Write new endings in lower case and with their dot, because endingOf lowers the name that they
 * are compared with. They count as genomic too, through the next list.
 */
const TABLE_ENDINGS: [ImportKind, string[]][] = [
  ['vcf', ['.vcf', '.bcf']],
  ['bed', ['.bed', '.narrowpeak', '.broadpeak', '.bedgraph', '.bedpe', '.bb', '.bigbed']],
  ['parquet', ['.parquet']],
];
const GENOMIC_ENDINGS = [...TABLE_ENDINGS.flatMap(([, endings]) => endings), '.bw', '.bigwig', '.bam', '.cram'];
const COMPRESSED_ENDING = /\.(gz|bgz|bgzip)$/i;
const INDEX_ENDING = /\.(tbi|csi|bai|crai|gzi|fai|idx)$/i;

const DOCUMENT_TYPES: Record<string, FileType> = {
  '.html': 'HTML',
  '.htm': 'HTML',
  '.png': 'PNG',
  '.jpg': 'JPG',
  '.jpeg': 'JPG',
  '.svg': 'SVG',
  '.json': 'JSON',
  '.txt': 'TXT',
  '.log': 'TXT',
  '.md': 'TXT',
  '.tsv': 'TSV',
  '.csv': 'CSV',
  '.xlsx': 'XLSX',
  '.pdf': 'PDF',
};

export const BYTES = 'application/octet-stream';

/**
 * The keys also decide what hasViewer answers, so an entry added for its media type alone gives
 * that type a viewer as well.
 */
const MEDIA_TYPES: Partial<Record<FileType, string>> = {
  HTML: 'text/html',
  PNG: 'image/png',
  JPG: 'image/jpeg',
  SVG: 'image/svg+xml',
  JSON: 'application/json',
  TXT: 'text/plain; charset=utf-8',
  BAM: BYTES,
  CRAM: BYTES,
  BIGWIG: BYTES,
};

/**
 * Takes off one compression ending first: "x.VCF.gz" gives ".vcf", and a bare "x.gz" gives no
 * ending.
 */
const endingOf = (path: string) => extname(path.replace(COMPRESSED_ENDING, '')).toLowerCase();

const isTranscriptCoverage = (path: string) => /coverage-per-transcript\.json\.gz$/i.test(path);

export const isSexCoverage = (path: string) => /\.sexcov\.json$/i.test(path);

/**
 * Behind a compression ending anything may hide, so "x.gz" has to be judged by content. Transcript
 * coverage is the exception, as its name already says that it is JSON.
 */
export const mayBeGenomic = (path: string) =>
  GENOMIC_ENDINGS.includes(endingOf(path)) || (COMPRESSED_ENDING.test(path) && !isTranscriptCoverage(path));

/** Also the reads themselves, and what a pipeline reports of them. */
export const isOfSequencing = (path: string) =>
  mayBeGenomic(path) || isTranscriptCoverage(path) || isSexCoverage(path) || /\.f(ast)?q$/i.test(path);

export const isAlignment = (fileType: FileType) => fileType === 'BAM' || fileType === 'CRAM';

/** Lower case and without its dot: "vcf" for "x.vcf.gz". */
export const extensionOf = (path: string) => endingOf(path).slice(1);

export const tableKindByName = (path: string) =>
  TABLE_ENDINGS.find(([, endings]) => endings.includes(endingOf(path)))?.[0];

export const isIndex = (path: string) => INDEX_ENDING.test(path);

/**
 * Unlike endingOf, this looks at the last ending as it stands, so "notes.txt.gz" is OTHER and not
 * TXT.
 */
export const documentTypeOf = (path: string): FileType =>
  isTranscriptCoverage(path) ? 'JSON' : (DOCUMENT_TYPES[extname(path).toLowerCase()] ?? 'OTHER');

export const hasViewer = (fileType: FileType) => fileType in MEDIA_TYPES;

/**
 * What is sent is still compressed, so it must not be announced as the text or JSON inside.
 */
export const mediaTypeOf = (path: string, fileType: FileType) =>
  COMPRESSED_ENDING.test(path) ? BYTES : (MEDIA_TYPES[fileType] ?? BYTES);

export function nameWithoutEnding(path: string): string {
  const name = basename(path).replace(COMPRESSED_ENDING, '');
  // Only a genomic ending goes: "S1.vcf.gz" becomes "S1", but "S1.v2.gz" becomes "S1.v2". The
  // ending is cut as it is written, because basename minds upper and lower case.
  return GENOMIC_ENDINGS.includes(endingOf(name)) ? basename(name, extname(name)) : name;
}
