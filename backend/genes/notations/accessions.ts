import { NUCLEAR_CHROMOSOMES } from '#shared/genome-build';
import type { GenomeBuild } from '#shared/local-import';

/** The version of each chromosome's RefSeq sequence in hg38, for 1 to 22, X and Y. In hg19 it is one lower. */
const HG38_VERSIONS = [11, 12, 12, 12, 10, 12, 14, 11, 12, 11, 10, 12, 11, 9, 10, 10, 11, 10, 10, 11, 9, 11, 11, 10];

export const ACCESSIONS = new Map<string, { chr: string; build: GenomeBuild }>([
  ['NC_012920.1', { chr: 'M', build: 'hg38' }],
]);

NUCLEAR_CHROMOSOMES.forEach((chr, index) => {
  const accession = `NC_${String(index + 1).padStart(6, '0')}`;
  const version = HG38_VERSIONS[index] ?? NaN;
  ACCESSIONS.set(`${accession}.${version}`, { chr, build: 'hg38' });
  ACCESSIONS.set(`${accession}.${version - 1}`, { chr, build: 'hg19' });
});
