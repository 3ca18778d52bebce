import type { TrackOptions } from 'igv/dist/igv.esm.js';
import { getBrowserData } from '#shared/api/genes';
import { addressOf } from '#shared/api/outgoing';
import { chromosomeKey } from '#shared/chromosome-key';
import { GENOME_BUILDS, refSeqName } from '#shared/genome-build';
import { HG38_CHROMOSOME_LENGTHS, HG38_CYTOBANDS } from '../ideogram/cytobands';
import type { ServiceAccess } from './embedded-browser';

export const SEQUENCE_INDEX = 'hg38.fa.fai';

/** Beside "17" for "chr17", which the library adds itself. */
const MORE_ALIASES = new Map([
  ['chrX', ['23']],
  ['chrY', ['24']],
  ['chrM', ['MT', 'chrMT']],
]);

let ownTables: Record<'bands' | 'sizes' | 'aliases', string> | undefined;

/** GRCh38 as the library wants it described, with nothing to fetch from an outside host. */
export function referenceGenome({ baseUrl, headers }: ServiceAccess, hasSequence: boolean) {
  const served = (name: string) => baseUrl + addressOf(getBrowserData, { params: { name } });
  ownTables ??= {
    bands: tableAddress(HG38_CYTOBANDS.map((b) => [b.chrom, b.chromStart, b.chromEnd, b.name, b.gieStain])),
    sizes: tableAddress([...HG38_CHROMOSOME_LENGTHS]),
    aliases: tableAddress(
      [...HG38_CHROMOSOME_LENGTHS.keys()].map((name) => [
        name,
        // A file of GRCh37 is drawn too, with a notice. The library takes the first one for its own texts.
        ...GENOME_BUILDS.map((build) => refSeqName(chromosomeKey(name), build)),
        ...(MORE_ALIASES.get(name) ?? []),
      ]),
    ),
  };
  return {
    id: 'hg38_1kg',
    name: 'GRCh38',
    cytobandURL: ownTables.bands,
    aliasURL: ownTables.aliases,
    chromosomeOrder: [...HG38_CHROMOSOME_LENGTHS.keys()].filter((name) => name !== 'chrM'),
    ...(hasSequence
      ? { fastaURL: served('hg38.fa'), indexURL: served(SEQUENCE_INDEX), headers }
      : { format: 'chromsizes', fastaURL: ownTables.sizes }),
  };
}

/** The library would report its failure in a dialog, and then show no genes without a word. */
export function genesTrack({ baseUrl, headers }: ServiceAccess): TrackOptions {
  return {
    name: 'Genes',
    format: 'bigbed',
    // With a function for its address, the track belongs to no host's list.
    url: () => baseUrl + addressOf(getBrowserData, { params: { name: 'MANE.GRCh38.v1.5.bb' } }),
    headers,
    order: 0,
    height: 44,
    autoHeight: true,
    minHeight: 44,
    maxHeight: 140,
    removable: false,
  };
}

function tableAddress(rows: (string | number)[][]): string {
  return URL.createObjectURL(new Blob([rows.map((row) => row.join('\t')).join('\n')]));
}
