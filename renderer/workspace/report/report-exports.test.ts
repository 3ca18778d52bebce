/*
 * Checks that the text, the sheet rows and the template data agree on the same variants. A
 * notebook fixture goes through `toReportRows` and, for text and sheet, on through `toTierGroups`;
 * `buildReportData` takes the notebook itself. The two paths differ in order: groups sort by gene,
 * whereas template data keeps the order of the report. Most cases share one notebook, and those
 * about origin, build or patient make their own.
 */
import { describe, expect, it } from 'vitest';
import { ColumnSemantic } from '#shared/enumerations';
import type { SampleDetails } from '#shared/sample';
import type { VariantObservation } from '#shared/workspace';
import { notebook, variantIn } from '../../notebook/notebook.fixture';
import { variantSnapshotOf } from '../../notebook/tables/variant-snapshot';
import { buildTableColumns } from '../../query/columns/table-column';
import { buildReportData, EXPORT_COLUMNS, toReportText, toSheetRows } from './report-exports';
import { buildNote, toReportPhenotype, toReportRows } from './report-rows';
import { toTierGroups } from './tier-groups';

/**
 * Only three of the five reported ids become rows: `removed` is flagged as removed and `missing`
 * has no variant, while UNFLAGGED is in the notebook but not in the report. BARE has no snapshot,
 * so its facts are unknown, whereas BRCA2 has frequencies of exactly 0. 23:30 at -02:00 is 01:30
 * UTC on the next day, which makes the report's date 2026-03-06.
 */
const workspace = notebook({
  finalAt: '2026-03-05T23:30:00-02:00',
  phenotype: { hpoTerms: ['HP:1', 'HP:2'] },
  variants: [
    variantIn(
      'TP53',
      { currentTier: 'TIER_1', reportComment: { text: 'Causal' } },
      {
        variantDisplay: '17:5-A>G',
        genome: 'hg38',
        transcript: 'NM_000546.6',
        hgvsC: 'c.5A>G',
        hgvsP: 'p.Lys2Arg',
        effects: ['missense', 'splice'],
        acmgClassification: { classification: 'LP' },
        frequencies: [{ database: 'gnomAD', af: 0.000123 }],
        observations: [{ vaf: 0.456, deNovo: false }],
      },
    ),
    variantIn(
      'BRCA2',
      { currentTier: 'TIER_1' },
      { frequencies: [{ database: 'gnomAD', af: 0 }], observations: [{ vaf: 0 }] },
    ),
    variantIn('BARE', { variantSnapshot: undefined }),
    variantIn('REMOVED', { isRemoved: true }),
    variantIn('UNFLAGGED'),
  ],
  report: { variants: ['bare', 'tp53', 'removed', 'missing', 'brca2'].map((variantId) => ({ variantId })) },
});
const groups = toTierGroups(toReportRows(workspace));

describe('the exports of a report', () => {
  it('tell of each variant what its own row of the table says', () => {
    const roles = Object.values(ColumnSemantic).filter((role) => !/^(START|END|SV_|CNV_|AFFECTED_GENES)/.test(role));
    const columns = buildTableColumns(
      roles.map((role) => ({ name: role, role })),
      [],
    );
    // Every cell names its column and its row.
    const variants = ['one', 'two'].map((name, index) => {
      // Fractions have to be numbers to be formatted. The second row gets 1.001 and 1.25, so
      // '1.00e+0' and '1.25' below can only come from that row.
      const numbers = { ALLELE_FREQUENCY: 0.001 + index, VARIANT_ALLELE_FREQUENCY: 0.25 + index };
      const row = { ...Object.fromEntries(roles.map((role) => [role, `${role} ${name}`])), ...numbers };
      const variantSnapshot = variantSnapshotOf(columns, row, { sampleId: 'S1', tableType: 'NUCLEAR_SNV' });
      return variantIn(name, { variantSnapshot, currentTier: 'TIER_2', reportComment: { text: `Comment ${name}` } });
    });
    // Listed in reverse of the notebook, so the expected order shows that the report decides it.
    const report = { variants: [{ variantId: 'two' }, { variantId: 'one' }] };
    const factsOf = (name: string) => ({
      variantDisplay: `CHROMOSOME ${name}:POSITION ${name}-REFERENCE_ALLELE ${name}>ALTERNATE_ALLELE ${name} (genome unknown)`,
      sourceFile: '',
      calls: '',
      gene: `GENE_SYMBOL ${name}`,
      hgvsC: `HGVS_C ${name}`,
      hgvsP: `HGVS_P ${name}`,
      effects: `CONSEQUENCE ${name}`,
      classification: `ACMG_CLASSIFICATION ${name}`,
      tier: 'TIER_2',
      reportComment: `Comment ${name}`,
    });
    expect(buildReportData(notebook({ variants, report }), '').variants).toEqual([
      { ...factsOf('two'), vaf: '1.25', af: '1.00e+0' },
      { ...factsOf('one'), vaf: '0.25', af: '1.00e-3' },
    ]);
  });

  it('write the text by tier and gene, telling an unknown frequency from zero', () => {
    expect(toReportText([])).toBe('No variants to report.');
    // Each variant ends in a blank line, hence the empty last piece of the split. BRCA2 precedes
    // TP53 although the report lists it later. Its zeros print as 0.00%, while BARE has no
    // frequency lines at all; 0.000123 is 0.0123%, rounded to 0.01%.
    expect(toReportText(groups).split('\n\n')).toEqual([
      '--- TIER 1 - Variants of Strong Clinical Significance ---',
      'BRCA2\nPosition: \nClassification: Unknown\nPopulation Frequency: 0.00%\nVariant Allele Frequency: 0.00%',
      'TP53\nHGVSc: NM_000546.6:c.5A>G\nHGVSp: p.Lys2Arg\nPosition: 17:5-A>G\nClassification: Likely Pathogenic\nPopulation Frequency: 0.01%\n' +
        'Variant Allele Frequency: 45.60%\nDe Novo: No\nComment: Causal',
      '--- TIER N/A - Tier Not Assigned ---',
      '(no gene)\nPosition: \nClassification: Unknown',
      '',
    ]);
  });

  it('fill a sheet with the chosen columns', () => {
    // Filtering keeps the order of `EXPORT_COLUMNS`, whatever the order of the keys in the list.
    // An AF of 0 stays a number and an unknown one becomes an empty cell.
    const columns = EXPORT_COLUMNS.filter(({ key }) => ['gene', 'tier', 'af'].includes(key));
    expect(toSheetRows(groups, columns)).toEqual([
      { Gene: 'BRCA2', Tier: '1', AF: 0 },
      { Gene: 'TP53', Tier: '1', AF: 0.000123 },
      { Gene: '(no gene)', Tier: 'N/A', AF: '' },
    ]);
    // Even with all the columns chosen there is no Zygosity or File key, because no row in these
    // groups has either.
    expect(toSheetRows(groups, EXPORT_COLUMNS)[1]).toEqual({
      Gene: 'TP53',
      Tier: '1',
      Position: '17:5-A>G',
      HGVSc: 'NM_000546.6:c.5A>G',
      HGVSp: 'p.Lys2Arg',
      AF: 0.000123,
      Classification: 'Likely Pathogenic',
      Comment: 'Causal',
    });
  });

  it('say whose call it is, of which file and on which build', () => {
    // The reference call drops out of the carriers, and the one without zygosity is told by its
    // genotype. The allele frequency is that of the first observation, so it is labelled Tumour.
    const observations: VariantObservation[] = [
      { sampleId: 'S2', sampleName: 'Tumour', genotype: '0/1', zygosity: 'HETEROZYGOUS', vaf: 0.004 },
      { sampleName: 'Normal', genotype: '0/0', zygosity: 'REFERENCE', vaf: 0 },
      { sampleName: 'Relapse', genotype: '1' },
    ];
    // The lookup asks for `gnomad`, and this longer name in another case has to match it.
    const frequencies = [{ database: 'gnomAD_genomes', af: 0.31 }];
    const facts = { variantDisplay: '9:5-G>T', genome: 'hg19', fileName: 'b.vcf', observations, frequencies } as const;
    const mixed = notebook({ variants: [variantIn('JAK2', {}, facts)], report: { variants: [{ variantId: 'jak2' }] } });
    const mixedGroups = toTierGroups(toReportRows(mixed));
    const [calls, file] = ['Het (Tumour), GT 1 (Relapse)', 'b.vcf of sample S2'];

    expect(toReportText(mixedGroups)).toContain(`Position: 9:5-G>T (GRCh37)\nFile: ${file}\nZygosity: ${calls}\n`);
    expect(toReportText(mixedGroups)).toContain('Variant Allele Frequency: 0.40% (Tumour)');
    // Only Gene is chosen, yet the two origin columns follow it.
    expect(toSheetRows(mixedGroups, EXPORT_COLUMNS.slice(0, 1))).toEqual([
      { Gene: 'JAK2', Zygosity: calls, File: file },
    ]);
    // Two decimals would turn 0.004 into 0.00, which reads as not seen, so the small value keeps
    // its digit.
    expect(buildReportData(mixed, '').variants).toMatchObject([
      { variantDisplay: `9:5-G>T (GRCh37) in ${file}`, vaf: '0.004 (Tumour)', af: '3.10e-1' },
    ]);
  });

  // One row known to be on hg38 is enough for the note. An undefined genome doesn't count as hg38.
  it.each([
    [['hg38'], true],
    [['hg19', 'hg38'], true],
    [['hg19'], false],
    [[undefined, 'hg38'], true],
    [[undefined], false],
  ] as const)('say that the positions of %j are on GRCh38 only where that is true: %s', (genomes, isSaid) => {
    const variants = genomes.map((genome, index) => variantIn(`G${index}`, {}, { genome }));
    const report = { variants: variants.map(({ id }) => ({ variantId: id })) };
    expect(buildNote(toReportRows(notebook({ variants, report }))) !== '').toBe(isSaid);
  });

  it('give a template the rows in report order, dated by the signing in UTC', () => {
    const data = buildReportData(workspace, 'Dr Lis');
    expect(data).toMatchObject({ sampleName: 'S1', reportDate: '2026-03-06', phenotype: 'HP:1, HP:2' });
    // Report order again: BARE first, then TP53 before BRCA2. A missing tier is empty here, where
    // text and sheet say N/A.
    expect(data.variantRows).toMatchObject([
      { gene: '(no gene)', tier: '', vaf: '', af: '' },
      {
        gene: 'TP53',
        effects: 'missense, splice',
        classification: 'Likely Pathogenic',
        vaf: '0.46',
        af: '1.23e-4',
      },
      { gene: 'BRCA2', af: '0.00e+0' },
    ]);
  });

  it("tell of the patient what the notebook's own sample says, and nothing of another", () => {
    const open = notebook({ samplePublicId: 'S1', phenotype: { description: '', hpoTerms: [] } });
    const details = (publicId: string): SampleDetails => ({
      summary: { publicId, name: publicId },
      sex: 'female',
      diagnosis: 'Angelman syndrome',
      phenotypeHO: [{ id: 'HP:1', name: 'Seizure' }],
      dateOfCollection: '2026-03-05T00:00:00Z',
    });
    const own = toReportPhenotype(open, details('S1'));
    expect(own).toMatchObject({ patientSex: 'female', collectionDate: '2026-03-05' });
    expect(buildReportData(open, '', own)).toMatchObject({
      diagnosis: 'Angelman syndrome',
      phenotype: 'Seizure (HP:1)',
    });
    // Details of another sample must give the same result as no details.
    expect(toReportPhenotype(open, details('S2'))).toEqual(toReportPhenotype(open));
  });
});
