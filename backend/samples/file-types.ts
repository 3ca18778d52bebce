// What a file's name says of it. Only content decides whether it is genomic.
import { basename, extname } from 'node:path';
import type { ImportKind } from '#shared/api/imports';
import type { FileType } from '#shared/enumerations';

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

const MEDIA_TYPES: Partial<Record<FileType, string>> = {
  HTML: 'text/html',
  PNG: 'image/png',
  JPG: 'image/jpeg',
  SVG: 'image/svg+xml',
  JSON: 'application/json',
  TXT: 'text/plain; charset=utf-8',
  BAM: 'application/octet-stream',
  CRAM: 'application/octet-stream',
  BIGWIG: 'application/octet-stream',
};

const endingOf = (path: string) => extname(path.replace(COMPRESSED_ENDING, '')).toLowerCase();

export const mayBeGenomic = (path: string) => GENOMIC_ENDINGS.includes(endingOf(path)) || COMPRESSED_ENDING.test(path);

export const tableKindByName = (path: string) =>
  TABLE_ENDINGS.find(([, endings]) => endings.includes(endingOf(path)))?.[0];

export const isIndex = (path: string) => INDEX_ENDING.test(path);

export const documentTypeOf = (path: string): FileType => DOCUMENT_TYPES[extname(path).toLowerCase()] ?? 'OTHER';

/** Undefined for a type whose bytes no viewer asks for. */
export const mediaTypeOf = (fileType: FileType) => MEDIA_TYPES[fileType];

export function nameWithoutEnding(path: string): string {
  const name = basename(path).replace(COMPRESSED_ENDING, '');
  return GENOMIC_ENDINGS.includes(endingOf(name)) ? basename(name, extname(name)) : name;
}
