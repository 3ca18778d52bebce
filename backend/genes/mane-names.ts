// MANE's transcripts by their names alone. Reading all transcripts to know them would hold up every worker of an import.
import { readFileSync } from 'node:fs';
import { gunzipSync } from 'node:zlib';
import { dataFile } from '../data-file.ts';

export interface ManeNames {
  /** RefSeq's and Ensembl's, without versions. */
  select: string[];
  plusClinical: string[];
}

export function readManeNames(): ManeNames {
  const lines = gunzipSync(readFileSync(dataFile('refseq/mane-names.tsv.gz')))
    .toString('latin1')
    .split('\n');
  const rows = lines.map((line) => line.split('\t'));
  const marked = (wanted: string) =>
    rows.flatMap(([refSeq = '', ensembl = '', mark]) => (mark === wanted ? [refSeq, ensembl] : []));
  return { select: marked('S'), plusClinical: marked('P') };
}
