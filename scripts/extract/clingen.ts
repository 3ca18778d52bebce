import { readFileSync } from 'node:fs';
import type { DosageSensitivityEvidence } from '#shared/enumerations';
import type { SourceGene } from './genes.ts';
import type { Row } from './output.ts';
import type { Package } from './packages.ts';

/** By ClinGen's number, which is no scale: 30 and 40 are no more than 3. A score that is not in it was never given. */
const EVIDENCE: Record<string, DosageSensitivityEvidence> = {
  3: 'SUFFICIENT_EVIDENCE',
  2: 'SOME_EVIDENCE',
  1: 'LITTLE_EVIDENCE',
  0: 'NO_EVIDENCE_AVAILABLE',
  30: 'AUTOSOMAL_RECESSIVE_PHENOTYPE',
  40: 'DOSAGE_SENSITIVITY_UNLIKELY',
};

/** Some of these have a disease in the file, which would read as caused by the gene. */
const WITHOUT_DISEASE: DosageSensitivityEvidence[] = ['NO_EVIDENCE_AVAILABLE', 'DOSAGE_SENSITIVITY_UNLIKELY'];

/** Rows of genes, by Ensembl id, and of regions on hg38. Each ends with the scores of a loss and of a gain. */
export function dosageRows(
  clingen: Package,
  genes: readonly SourceGene[],
  hgncNumbers: ReadonlyMap<string, number>,
): { genes: Row[]; regions: Row[] } {
  const byKey = new Map(
    genes.flatMap((gene) => [
      [gene.symbol, gene],
      [`HGNC:${hgncNumbers.get(gene.ensemblId)}`, gene],
    ]),
  );
  const records = readCsv(clingen.path('CNVoyant/data/hi_ts_regions.csv'));
  const ofGenes = records.filter((record) => record[''] === 'G');
  const ofRegions = records.filter((record) => record[''] === 'R');

  const rows = {
    genes: ofGenes.flatMap((record): Row[] => {
      const gene = byKey.get(record['HGNC/Dosage ID'] ?? '') ?? byKey.get(record['Gene/Region'] ?? '');
      return gene ? [[gene.ensemblId, ...scoresOf(record)]] : [];
    }),
    regions: ofRegions.flatMap((record): Row[] => {
      const [before, place] = [placeOf(record['GRCh37']), placeOf(record['GRCh38'])];
      // One that moved to another chromosome is there only because its sequence is repeated.
      if (!place || place[0] !== before?.[0]) return [];
      return [[record['HGNC/Dosage ID'], record['Gene/Region'], ...place, ...scoresOf(record)]];
    }),
  };
  console.log(
    `ClinGen's dosage map: ${rows.genes.length} of ${ofGenes.length} genes, ${rows.regions.length} of ${ofRegions.length} regions`,
  );
  return rows;
}

function scoresOf(record: Record<string, string>): Row {
  return [
    ['HI Score', 'Haplo Disease'],
    ['TS Score', 'Triplo Disease'],
  ].flatMap(([score = '', disease = '']) => {
    const evidence = EVIDENCE[/^\d+/.exec(record[score] ?? '')?.[0] ?? ''];
    const id = record[`${disease} ID`] ?? '';
    const isNamed = evidence && !WITHOUT_DISEASE.includes(evidence) && /^MONDO:\d/.test(id);
    return isNamed ? [evidence, id, record[disease]] : [evidence, '', ''];
  });
}

/** Some places are written with blanks in them. */
function placeOf(text = ''): string[] | undefined {
  return /^(\w+):(\d+)-(\d+)$/.exec(text.replaceAll(' ', ''))?.slice(1);
}

/** No quoted field of it has a quotation mark or a line's end inside. */
function readCsv(path: string): Record<string, string>[] {
  const [header = [], ...rows] = readFileSync(path, 'utf8')
    .replace(/^\uFEFF/, '')
    .split(/\r?\n/)
    .map((line) => line.split(/,(?=(?:[^"]*"[^"]*")*[^"]*$)/).map((field) => field.replaceAll('"', '')));
  return rows.map((row) => Object.fromEntries(header.map((name, index) => [name, row[index] ?? ''])));
}
