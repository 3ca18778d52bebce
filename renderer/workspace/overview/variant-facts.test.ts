/*
 * Pins down the texts and values that a variant turns into, from placeholders for missing data to
 * ClinVar labels and frequencies. The cases build a variant from just the fields they are about.
 * Whole entries are compared with toMatchObject, so fields that a case does not name may change
 * freely. One test sets the details id of a variant beside that of a table row, as the two have to
 * agree.
 */
import { describe, expect, it } from 'vitest';
import type { ClinvarData, VariantObservation, VariantSnapshot } from '#shared/workspace';
import { variantIn } from '../../notebook/notebook.fixture';
import { detailsIdOf } from '../../notebook/tables/row-coordinates';
import { variantSnapshotOf } from '../../notebook/tables/variant-snapshot';
import { type Facts, rowWithRoles } from '../../table/columns/columns.fixture';
import { toTriageEntry } from './triage-entry';
import { formatAF, vClinvar, vDetailsId, vExon, vFreqAf, vGene, vType } from './variant-facts';

/**
 * Called without an argument it gives a variant with no snapshot. The display then falls back to
 * the id, which the fixture writes as `x`.
 */
const withFacts = (variantSnapshot?: VariantSnapshot) => variantIn('X', { variantSnapshot });

describe('the facts of a variant', () => {
  it('are placeholders without a snapshot, never zeros', () => {
    expect(toTriageEntry(withFacts(), false)).toMatchObject({
      display: 'x',
      gene: '?',
      type: 'UNK',
      exon: '-',
      zygosity: '-',
      vaf: '-',
      clinvar: undefined,
      gnomadAf: 'N/A',
      gnomadHom: '-',
    });
  });

  // Zero is falsy, so a `||` in place of a `??` would show these values as missing.
  it('keep a real zero, and find scores whatever the case of the tool', () => {
    const variant = withFacts({
      observations: [{ vaf: 0 }],
      frequencies: [{ database: 'gnomAD', af: 0, homozygotes: 0 }],
      variantScores: [{ tool: 'revel', score: 0.9 }],
    });
    expect(toTriageEntry(variant, false)).toMatchObject({ vaf: '0%', gnomadAf: '0.0', gnomadHom: 0, revel: 0.9 });
  });

  // All three places mean a start of 100. A POSITION of 99 alone gets there because VCF puts a
  // symbolic allele on the base before the event.
  it.each<Facts>([{ START: 100 }, { POSITION: 99 }, { START: 100, POSITION: 99 }])(
    'with an allele and %j open the CNV page that the table opens',
    (place) => {
      const row = rowWithRoles({ CHROMOSOME: '7', END: 200, SV_TYPE: 'DEL', ALTERNATE_ALLELE: '<DEL>', ...place });
      const snapshot = variantSnapshotOf(...row, { sampleId: 'S', tableType: 'NUCLEAR_CNV' });
      const opened = [vDetailsId(withFacts(snapshot)), detailsIdOf(...row, 'NUCLEAR_CNV')];
      expect(opened).toEqual(['del:7:100-200', 'del:7:100-200']);
    },
  );

  // Each pair is a call and only those texts that it decides. A score without a kind keeps the
  // undecided label `GQ/QUAL`, and a VAF is a fraction written as a percentage, so 0.0004 reads
  // 0.04% and 1 reads 100%.
  it.each<[VariantObservation, object]>([
    [
      { qualityScore: 2345.6, qualityKind: 'QUALITY', vaf: 0.0004 },
      { quality: 'QUAL 2345.6', vaf: '0.04%' },
    ],
    [{ qualityScore: 2345.6 }, { quality: 'GQ/QUAL 2345.6' }],
    [
      {
        sampleName: 'Kid',
        zygosity: 'HOMOZYGOUS',
        qualityScore: 9,
        qualityKind: 'GENOTYPE_QUALITY',
        readDepth: 3,
        vaf: 1,
      },
      { zygosity: 'Hom (Kid)', quality: 'GQ 9 (Kid)', depth: '3x Depth (Kid)', vaf: '100% (Kid)' },
    ],
    // Without genotypes, only what the tumour has is known.
    [
      { sampleName: 'NORMAL', readDepth: 80 },
      { zygosity: '-', zygosityLabel: '-', depth: '80x Depth (NORMAL)' },
    ],
    [{ sampleName: 'Tumour' }, { zygosity: '- (Tumour)', zygosityLabel: '- (Tumour)' }],
  ])('label the call %o', (call, texts) => {
    expect(toTriageEntry(withFacts({ observations: [call] }), false)).toMatchObject(texts);
  });

  // The role belongs to the aunt, who is the first carrier. If she is the proband, the count of
  // further carriers is dropped from the short text, but the label still lists both.
  it.each([
    [undefined, 'Hom (Aunt) +1'],
    ['PROBAND', 'Hom (Aunt)'],
  ] as const)('name the first carrier, and how many more unless that is the %s', (sampleRole, zygosity) => {
    // The father's 0/0 makes him no carrier, so `+1` counts the kid alone.
    const observations: VariantObservation[] = [
      { sampleName: 'Aunt', genotype: '1/1', zygosity: 'HOMOZYGOUS', sampleRole },
      { sampleName: 'Father', genotype: '0/0', zygosity: 'REFERENCE' },
      { sampleName: 'Kid', genotype: '1|0', zygosity: 'HETEROZYGOUS' },
    ];
    const entry = toTriageEntry(withFacts({ observations }), false);
    expect(entry).toMatchObject({ zygosity, zygosityLabel: 'Hom (Aunt), Het (Kid)' });
  });

  // The broad key behind gnomadAf also matches the genomes and takes their figure. The exomes have
  // a key of their own, which this database does not contain, and stay N/A.
  it('never show the genomes as the exomes', () => {
    const entry = toTriageEntry(withFacts({ frequencies: [{ database: 'gnomAD_genomes', af: 0.31 }] }), false);
    expect(entry).toMatchObject({ gnomadAf: '0.31000', exomes: { af: 'N/A' }, genomes: { af: '0.31000' } });
  });

  // An empty symbol is present and therefore wins over the list of genes.
  it('fall back to the first affected gene only when the symbol is absent', () => {
    const genes = [{ symbol: 'NF1' }];
    expect(vGene(withFacts({ gene: {}, genes }))).toBe('NF1');
    expect(vGene(withFacts({ gene: { symbol: '' }, genes }))).toBe('');
  });

  // For the broad key the order decides: 0.2 with the exomes first, 0.3 with the genomes first.
  // The full key finds its database in second place as well.
  it('take the first frequency whose database contains the key', () => {
    const exomes = { database: 'gnomAD_exomes', af: 0.2 };
    const genomes = { database: 'gnomad_genomes', af: 0.3 };
    expect(vFreqAf(withFacts({ frequencies: [exomes, genomes] }), 'gnomad')).toBe(0.2);
    expect(vFreqAf(withFacts({ frequencies: [exomes, genomes] }), 'gnomad_genomes')).toBe(0.3);
    expect(vFreqAf(withFacts({ frequencies: [genomes, exomes] }), 'gnomad')).toBe(0.3);
  });

  // The genome prefix is dropped, and a type without one stays as it is.
  it.each([
    ['MT_SNV', 'SNV'],
    ['NUCLEAR_CNV', 'CNV'],
    ['MT_SV', 'SV'],
    ['ROH', 'ROH'],
  ] as const)('class %s as %s', (variantType, text) => expect(vType(withFacts({ variantType }))).toBe(text));

  // In the text cases, terms are split at commas and pipes, repeated ones are dropped and
  // underscores become spaces. `,_` does not split, so `Pathogenic,_low_penetrance` stays one
  // term. The output is ordered, with pathogenic before likely pathogenic, whatever the input
  // order. A phenotype that is the name of a disease gives no label, even if it begins with
  // `Benign`.
  it.each<[ClinvarData, string | undefined]>([
    [{ p: 0, lp: 2, b: 1 }, 'Conflicting'],
    [{ p: 1, lb: 3 }, 'Pathogenic'],
    [{ lp: 1, us: 5 }, 'Likely Pathogenic'],
    [{ us: 1, b: 4 }, 'VUS'],
    [{ lb: 1, b: 1 }, 'Likely Benign'],
    [{ b: 1 }, 'Benign'],
    [{ p: 0, b: 0 }, undefined],
    [{ clinvarPhenotype: 'risk_factor,likely_pathogenic' }, 'likely pathogenic, risk factor'],
    [{ significance: 'not_provided,likely_pathogenic,pathogenic' }, 'pathogenic, likely pathogenic, not provided'],
    [{ significance: 'other|Pathogenic,_low_penetrance|other' }, 'Pathogenic, low penetrance, other'],
    [{ clinvarPhenotype: 'Benign familial hematuria' }, undefined],
  ])('read ClinVar %o as %s', (clinvarData, label) => expect(vClinvar(withFacts({ clinvarData }))).toBe(label));

  // Exon 0 is a value and is shown. Without an exon the position takes its place, which needs a
  // start besides the chromosome.
  it.each<[VariantSnapshot, string]>([
    [{ exon: 5, exonsCount: 12 }, 'Exon 5/12'],
    [{ exon: 0 }, 'Exon 0'],
    [{ chromosome: 'chr7', start: 42 }, 'chr7:42'],
    [{ chromosome: 'chr7' }, '-'],
  ])('place %o at %s', (snapshot, text) => expect(vExon(withFacts(snapshot))).toBe(text));

  // 0.0001 is the first value written with five decimals; smaller ones take the exponent form.
  it.each([
    [0.00009, '9.00e-5'],
    [0.0001, '0.00010'],
    [0.5, '0.50000'],
  ])('write the frequency %s as %s', (af, text) => expect(formatAF(af)).toBe(text));
});
