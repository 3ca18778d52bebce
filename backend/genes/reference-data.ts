// The two tables that ship with the application, both hg38. Each is read when it is first needed.
import { readFile } from 'node:fs/promises';
import { promisify } from 'node:util';
import { gunzip } from 'node:zlib';
import { dataFile } from '../data-file.ts';

/** 1-based with both ends included; the chromosome has no "chr". */
export interface Gene {
  symbol: string;
  chr: string;
  start: number;
  end: number;
  ensemblId: string;
  name: string;
}

export interface PathogenicVariant {
  chr: string;
  pos: number;
  ref: string;
  alt: string;
  clinvarId: string;
  rsId: string;
  classification: string;
  reviewStatus: string;
  diseases: string;
  consequences: string;
}

/** The best known first. */
export const genes = table('genes.tsv.gz', ([symbol = '', chr = '', start, end, ensemblId = '', name = '']): Gene => ({
  symbol,
  chr,
  start: Number(start),
  end: Number(end),
  ensemblId,
  name,
}));

export const pathogenicVariants = table('clinvar.tsv.gz', (fields): PathogenicVariant => {
  const [chr = '', pos, ref = '', alt = '', clinvarId = '', rsId = ''] = fields;
  const [classification = '', reviewStatus = '', diseases = '', consequences = ''] = fields.slice(6);
  return { chr, pos: Number(pos), ref, alt, clinvarId, rsId, classification, reviewStatus, diseases, consequences };
});

function table<Row>(name: string, toRow: (fields: string[]) => Row): () => Promise<readonly Row[]> {
  let rows: Promise<Row[]> | undefined;
  const read = async () => {
    const text = (await promisify(gunzip)(await readFile(dataFile(name)))).toString();
    return text.split('\n').map((line) => toRow(line.split('\t')));
  };
  return () => (rows ??= read());
}
