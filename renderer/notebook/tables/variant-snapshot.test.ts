/*
 * Checks what a notebook keeps of a table row, and how a row's coordinates are written. The tests
 * build columns from roles, names or meanings, pass them with a plain row object to
 * variantSnapshotOf, and compare the result. No Angular and no server are involved, so each case
 * depends on its row, columns and origin alone. The groups cover the facts of a row, the order and
 * naming of its samples' calls, and the ids and positions made from it.
 */
import { describe, expect, it } from 'vitest';
import { ColumnSemantic } from '#shared/enumerations';
import type { CellValue } from '#shared/table-database';
import { buildTableColumns } from '../../query/columns/table-column';
import { detailsIdOf, locusOf } from './row-coordinates';
import { type RowOrigin, variantSnapshotOf } from './variant-snapshot';

type Row = Partial<Record<ColumnSemantic, CellValue>>;

/**
 * One column for each role, named after the role, so that a row can be written with roles as its
 * keys.
 */
const columns = buildTableColumns(
  Object.values(ColumnSemantic).map((role) => ({ name: role, role })),
  [],
);
const ORIGIN = { sampleId: 'S', tableType: 'NUCLEAR_SNV' } as const;
const snv: Row = { CHROMOSOME: 1, POSITION: 12345, REFERENCE_ALLELE: 'A', ALTERNATE_ALLELE: 'G' };

describe('the snapshot of a row', () => {
  // Only the fields named in a case are compared. The deletion of length -55 at 12345 ends at
  // 12345 + 55 = 12400, and its display starts at 12346, because the position is the base before
  // the stretch. An insertion and a breakend get no end and are shown by their alleles, even where
  // the row has an END. A genotype quality of 0 wins over a site quality of 1873.
  it.each<[Row, object]>([
    [
      snv,
      { chromosome: '1', start: 12345, variantDisplay: '1:12345-A>G', acmgClassification: undefined, genes: undefined },
    ],
    [{ ALLELE_FREQUENCY: null }, { frequencies: [], effects: [] }],
    [{ ALLELE_FREQUENCY: 0 }, { frequencies: [{ af: 0 }] }],
    [
      { GENOTYPE: '0/1', QUALITY: 1873, GENOTYPE_QUALITY: 0 },
      { observations: [{ zygosity: 'HETEROZYGOUS', qualityScore: 0, qualityKind: 'GENOTYPE_QUALITY' }] },
    ],
    [{ QUALITY: 2345.6 }, { observations: [{ qualityScore: 2345.6, qualityKind: 'QUALITY' }] }],
    [{ GENOTYPE: '1|1' }, { observations: [{ zygosity: 'HOMOZYGOUS', sampleId: 'S', sampleRole: 'PROBAND' }] }],
    [{ GENOTYPE: '1|0' }, { observations: [{ zygosity: 'HETEROZYGOUS' }] }],
    [{ GENOTYPE: '1/0' }, { observations: [{ zygosity: 'HETEROZYGOUS' }] }],
    [{ GENOTYPE: './1' }, { observations: [{ zygosity: undefined, genotype: './1' }] }],
    [
      { ...snv, ALTERNATE_ALLELE: '<DUP>', END: 20000 },
      { variantType: 'NUCLEAR_CNV', variantDisplay: '1:12346-20000 DUP' },
    ],
    [
      { ...snv, ALTERNATE_ALLELE: '<DEL>', SV_LENGTH: -55 },
      { end: 12400, variantDisplay: '1:12346-12400 DEL' },
    ],
    [
      { ...snv, ALTERNATE_ALLELE: '<INS>', SV_LENGTH: 55 },
      { end: undefined, variantDisplay: '1:12345-A><INS>' },
    ],
    [
      { ...snv, ALTERNATE_ALLELE: 'A[8:99999[', SV_TYPE: 'BND', END: 99999 },
      { end: undefined, variantDisplay: '1:12345-A>A[8:99999[' },
    ],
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
  ])('of %j', (row, expected) => expect(variantSnapshotOf(columns, row, ORIGIN)).toMatchObject(expected));

  // A column with the gene role comes first, then the first fusion partner, then the repeat's name
  // cut at its underscore: "HTT_CCG" gives "HTT". The partners are listed as genes even when
  // another column names the symbol, and a repeat alone leaves that list absent.
  it.each([
    [{ info_REPID: 'HTT_CCG' }, 'HTT', undefined],
    [{ info_REPID: 'HTT_CCG', gene: 'HTT-AS' }, 'HTT-AS', undefined],
    [{ info_GENEA: 'EML4', info_GENEB: 'ALK' }, 'EML4', ['EML4', 'ALK']],
    [{ info_GENEA: ['EML4'], info_GENEB: ['ALK'], gene: 'ALK' }, 'ALK', ['EML4', 'ALK']],
    [{}, undefined, undefined],
  ])('names the genes of a repeat or a fusion with %j', (row, symbol, genes) => {
    const entries = ['info_REPID', 'info_GENEA', 'info_GENEB'].map((name) => ({
      name,
      meaning: 'gene_symbol' as const,
    }));
    const named = buildTableColumns([{ name: 'gene', role: 'GENE_SYMBOL' }, ...entries], []);
    const snapshot = variantSnapshotOf(named, row, ORIGIN);
    expect([snapshot.gene?.symbol, snapshot.genes?.map((gene) => gene.symbol)]).toEqual([symbol, genes]);
  });

  // The full gene list under allEntriesKey is read only for a range-based variant that has an
  // alternate allele. For the plain "T" it is left alone, so the genes stay undefined.
  it.each([
    ['N]chr2:29223528]', ['EML4', 'ALK']],
    ['T', undefined],
  ])('keeps the other gene of a row for a breakend alone, here for %s', (alt, genes) => {
    const entries = buildTableColumns(
      [
        { name: 'alt', role: 'ALTERNATE_ALLELE' },
        { name: 'gene', role: 'GENE_SYMBOL', allEntriesKey: 'gene.all' },
      ],
      [],
    );
    const snapshot = variantSnapshotOf(entries, { alt, gene: 'EML4', 'gene.all': ['EML4', 'ALK'] }, ORIGIN);
    expect([snapshot.gene?.symbol, snapshot.genes?.map((gene) => gene.symbol)]).toEqual(['EML4', genes]);
  });

  it('takes each fact from its own column', () => {
    const roles = Object.values(ColumnSemantic);
    // Each holds a number of its own, by which its name is put back.
    const row = Object.fromEntries(roles.map((role, index) => [role, 1000 + index]));
    // Used as a replacer, this sees an array before its items. Number(['1005']) is 1005, so a list
    // of one such number turns into the bare role name, which is why effects and criteriaMet are
    // expected as strings. Lists of objects give NaN and empty lists give 0, so both stay as they
    // are.
    const named = (_: string, value: unknown) => roles[Number(value) - 1000] ?? value;
    // The whole snapshot is compared, so a fact read from a wrong column shows up under the wrong
    // name. The display has numbers inside a longer text, which the replacer can't turn back,
    // hence any string.
    expect(JSON.parse(JSON.stringify(variantSnapshotOf(columns, row, ORIGIN), named))).toEqual({
      variantType: 'NUCLEAR_CNV',
      chromosome: 'CHROMOSOME',
      start: 'START',
      isFirstBase: true,
      end: 'END',
      cnvType: 'CNV_TYPE',
      size: 'SV_LENGTH',
      ref: 'REFERENCE_ALLELE',
      alt: 'ALTERNATE_ALLELE',
      variantDisplay: expect.any(String),
      gene: { symbol: 'GENE_SYMBOL', hgncId: 'GENE_HGNC_ID' },
      genes: [{ symbol: 'AFFECTED_GENES' }],
      transcript: 'TRANSCRIPT_ID',
      exon: 'EXON_NUMBER',
      intron: 'INTRON_NUMBER',
      hgvsC: 'HGVS_C',
      hgvsP: 'HGVS_P',
      effects: 'CONSEQUENCE',
      inheritance: 'INHERITANCE',
      acmgClassification: {
        classification: 'ACMG_CLASSIFICATION',
        score: 'ACMG_SCORE',
        criteriaMet: 'ACMG_CRITERIA',
      },
      frequencies: [
        {
          database: 'gnomAD',
          af: 'ALLELE_FREQUENCY',
          ac: 'ALLELE_COUNT',
          homozygotes: 'HOMOZYGOUS_ALTERNATE_COUNT',
        },
      ],
      observations: [
        {
          sampleId: 'S',
          sampleRole: 'PROBAND',
          genotype: 'GENOTYPE',
          qualityKind: 'GENOTYPE_QUALITY',
          qualityScore: 'GENOTYPE_QUALITY',
          readDepth: 'READ_DEPTH',
          vaf: 'VARIANT_ALLELE_FREQUENCY',
        },
      ],
      clinvarData: {},
      variantScores: [],
      userGeneLists: [],
      userVariantLists: [],
    });
  });

  it('does not claim that a variant was inherited', () => {
    // The row says nothing of the parents' calls. A value of false would read as inherited, so the
    // field has to be absent.
    expect(variantSnapshotOf(columns, snv, ORIGIN).observations?.[0]?.deNovo).toBeUndefined();
  });
});

describe('the calls of a row', () => {
  /** Whose calls are kept, in order, with a star for the proband. */
  function callsOf(genotypes: Record<string, string>, origin: Partial<RowOrigin>): string[] | undefined {
    const entries = Object.keys(genotypes).map((sample, index) => ({
      name: sample,
      role: index === 0 ? ('GENOTYPE' as const) : undefined,
      call: { sample, role: 'GENOTYPE' as const },
    }));
    // The columns are handed over in reverse, as after dragging, and the calls must still come out
    // in the order of the file.
    const dragged = buildTableColumns(entries, []).reverse();
    return variantSnapshotOf(dragged, genotypes, { ...ORIGIN, ...origin }).observations?.map(
      ({ sampleName = '', genotype, sampleRole }) => `${sampleRole ? '*' : ''}${sampleName} ${genotype}`,
    );
  }
  const trio = { DAD: './.', MUM: '0/1', KID: '0/0' };

  // The pedigree's child leads even with 0/0, else the first carrier, else a sample named like a
  // tumour. The file of 900 samples with one column keeps that sample's name and gives it no star,
  // as it isn't the child. A lone sample loses its name and gets the star, unless the file may be
  // another person's.
  it.each<[Record<string, string>, Partial<RowOrigin>, string[]]>([
    [trio, { samples: { count: 3, child: 'KID' } }, ['*KID 0/0', 'DAD ./.', 'MUM 0/1']],
    [trio, { samples: { count: 3 } }, ['MUM 0/1', 'DAD ./.', 'KID 0/0']],
    [{ NORMAL: '', TUMOR: '' }, { samples: { count: 2 } }, ['TUMOR undefined', 'NORMAL undefined']],
    [{ DAD: '0', KID: '1' }, { samples: { count: 2 } }, ['KID 1', 'DAD 0']],
    [{ FIRST: '0/0' }, { samples: { count: 900, child: 'KID' } }, ['FIRST 0/0']],
    [{ ANN: '0/1' }, { samples: { count: 1 } }, ['* 0/1']],
    [{ BOB: '0/1' }, { samples: { count: 1 }, mayBeAnothers: true }, ['BOB 0/1']],
  ])('%j of %j', (genotypes, origin, calls) => expect(callsOf(genotypes, origin)).toEqual(calls));

  // The row's own allele is G, number 1 of the line. In "2/2" the 2 is another allele and the
  // table's 0/0 carries none of G, so the zygosity is OTHER. In "2/1" G is carried, so
  // HETEROZYGOUS stands and only the flag is set. A dot is no number and counts as no allele.
  it.each([
    ['2/2', '0/0', 'OTHER', true],
    ['0|2', '0|0', 'OTHER', true],
    ['./2', './0', 'OTHER', true],
    ['2/1', '0/1', 'HETEROZYGOUS', true],
    ['0/1', '0/1', 'HETEROZYGOUS', false],
    ['0/0', '0/0', 'REFERENCE', false],
    ['./.', './.', undefined, false],
  ])('keeps %s of a split line, which the table gives as %s', (writtenGenotype, GT, zygosity, hasOtherAllele) => {
    // The sample's name holds an equals sign itself, so the written call "A=1=2/2" has to be cut
    // at its last one.
    const own = buildTableColumns([{ name: 'GT', role: 'GENOTYPE', call: { sample: 'A=1', role: 'GENOTYPE' } }], []);
    const row = { ...snv, GT, multiallelic_calls: ['G,T', `A=1=${writtenGenotype}`] };
    // The general genotype column would be a second holder of the role beside GT, so it is left
    // out.
    const others = columns.filter(({ key }) => key !== 'GENOTYPE');
    expect(variantSnapshotOf([...own, ...others], row, ORIGIN)).toMatchObject({
      lineAlleles: ['A', 'G', 'T'],
      observations: [{ writtenGenotype, zygosity, hasOtherAllele }],
    });
  });
});

describe('the coordinates of a row', () => {
  const deletion: Row = { CHROMOSOME: 7, START: 100, END: 200, CNV_TYPE: 'DEL' };

  it('name a small variant by its alleles and a large one by its range', () => {
    expect(detailsIdOf(columns, snv, 'NUCLEAR_SNV')).toBe('1-12345-A-G');
    expect(detailsIdOf(columns, deletion, 'NUCLEAR_CNV')).toBe('del:7:100-200');
    // A verdict on its first base would pass for one on all of it.
    const withoutEnd = { ...snv, ALTERNATE_ALLELE: '<DEL>' };
    // Without an end or a length there is no range to name, so the id falls back to the alleles.
    expect(detailsIdOf(columns, withoutEnd, 'NUCLEAR_CNV')).toBe('1-12345-A-<DEL>');
    expect([locusOf(columns, snv), locusOf(columns, deletion)]).toEqual(['1:12345', '7:100']);
  });

  it("pass on which mitochondrion an hg19 file's chrM is", () => {
    // The names are kept in the chromosome column's config entry, so that one column is replaced
    // and the rest are shared.
    const known = columns.map((column) =>
      column.key === 'CHROMOSOME'
        ? {
            ...column,
            configEntry: { name: column.key, role: 'CHROMOSOME', mitochondrionNames: { chrM: 'MT' } } as const,
          }
        : column,
    );
    const row: Row = { ...snv, CHROMOSOME: 'chrM' };
    // Without the mapping the file's own name goes through unchanged. With it, the id and the
    // display below both say MT.
    expect(detailsIdOf(columns, row, 'NUCLEAR_SNV')).toBe('chrM-12345-A-G');
    expect(detailsIdOf(known, row, 'NUCLEAR_SNV')).toBe('MT-12345-A-G');
    expect(variantSnapshotOf(known, row, ORIGIN).variantDisplay).toBe('MT:12345-A>G');
  });
});
