import { describe, expect, it } from 'vitest';
import { ColumnSemantic } from '#shared/enumerations';
import type { CellValue } from '#shared/table-database';
import { buildTableColumns } from '../../query/columns/table-column';
import { detailsIdOf, locusOf } from './row-coordinates';
import { variantSnapshotOf } from './variant-snapshot';

type Row = Partial<Record<ColumnSemantic, CellValue>>;

const columns = buildTableColumns(
  Object.values(ColumnSemantic).map((role) => ({ name: role, role })),
  [],
);
const snv: Row = { CHROMOSOME: 1, POSITION: 12345, REFERENCE_ALLELE: 'A', ALTERNATE_ALLELE: 'G' };

describe('the snapshot of a row', () => {
  it.each<[Row, object]>([
    [
      snv,
      { chromosome: '1', start: 12345, variantDisplay: '1:12345-A>G', acmgClassification: undefined, genes: undefined },
    ],
    [{ ALLELE_FREQUENCY: null }, { frequencies: [{ af: undefined }], effects: [] }],
    [{ ALLELE_FREQUENCY: 0 }, { frequencies: [{ af: 0 }] }],
    [
      { GENOTYPE: '0/1', QUALITY: 1873, GENOTYPE_QUALITY: 0 },
      { observations: [{ zygosity: 'HETEROZYGOUS', qualityScore: 0 }] },
    ],
    [{ GENOTYPE: '1|1' }, { observations: [{ zygosity: undefined, sampleId: 'S' }] }],
    [{ ACMG_CRITERIA: ' PVS1 , PM2,,' }, { acmgClassification: { criteriaMet: ['PVS1', 'PM2'] } }],
    [{ ACMG_SCORE: 0 }, { acmgClassification: { score: 0 } }],
    [
      { CONSEQUENCE: ['missense_variant', 'splice_region_variant'] },
      { effects: ['missense_variant', 'splice_region_variant'] },
    ],
    [
      { AFFECTED_GENES: 'A, B', EXON_NUMBER: '3/12' },
      { genes: [{ symbol: 'A' }, { symbol: 'B' }], exon: '3/12' },
    ],
  ])('of %j', (row, expected) => expect(variantSnapshotOf(columns, row, 'S')).toMatchObject(expected));

  it('does not claim that a variant was inherited', () => {
    expect(variantSnapshotOf(columns, snv, 'S').observations?.[0]?.deNovo).toBeUndefined();
  });
});

describe('the coordinates of a row', () => {
  const deletion: Row = { CHROMOSOME: 7, START: 100, END: 200, CNV_TYPE: 'DEL' };

  it('name a small variant by its alleles and a large one by its range', () => {
    expect(detailsIdOf(columns, snv, 'NUCLEAR_SNV')).toBe('1-12345-A-G');
    expect(detailsIdOf(columns, deletion, 'NUCLEAR_CNV')).toBe('del:7:100-200');
    expect([locusOf(columns, snv), locusOf(columns, deletion)]).toEqual(['1:12345', '7:100']);
  });
});
