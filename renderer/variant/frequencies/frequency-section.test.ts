import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import { StandardAnnotationField as Field } from '#shared/standard-annotation-field';
import type { RecordDataSet, StandardAnnotations, VariantSearchResult } from '#shared/variant-record';
import { provideTooltips } from '../../frame/boot/tooltips';
import { all, first, textOf } from '../../screen.fixture';
import { ageHistogram } from './age-histogram';
import { frequencyEntries, type FrequencyRow } from './frequency-rows';
import { FrequencySectionComponent } from './frequency-section';

const on = (chr: string) => ({ position: { chr, pos: 100, ref: 'A', alt: 'G', genome: 'hg38' } }) as const;
const annotated = (standardAnnotations: StandardAnnotations) => ({ ...on('7'), details: { standardAnnotations } });
const frequencies = (state: RecordDataSet['state']): RecordDataSet[] => [
  { id: 'frequencies', name: 'a.vcf', state, note: '' },
];

function show(variant: VariantSearchResult) {
  TestBed.configureTestingModule({ providers: [provideTooltips()] });
  const { componentRef } = TestBed.createComponent(FrequencySectionComponent);
  componentRef.setInput('variant', variant);
  return componentRef;
}

describe('each number stands in its own row', () => {
  // Every annotation has its own key as a number of its own.
  const keys = Object.values(Field);
  const record = annotated(Object.fromEntries(keys.map((key, index) => [key, index])));
  const rowsOf = (kwt: boolean) =>
    frequencyEntries(record, kwt).flatMap((entry): FrequencyRow[] => {
      if (entry.kind !== 'block') return entry.kind === 'row' ? [entry.row] : [];
      const { main, subpopulations } = entry.block;
      return [main, ...subpopulations.map((row) => ({ ...row, name: `${main.name} / ${row.name}` }))];
    });

  it.each([
    [
      'GnomAD3 genomes',
      'AF_gnomad_genomes3 AC_gnomad_genomes3 AN_gnomad_genomes3 nhomalt_gnomad_genomes3 gnomad_median_depth',
    ],
    ['GnomAD3 genomes / Gnomad AMI', 'AF_ami_gnomad_genomes3'],
    ['GnomAD2 exomes', 'AF_gnomad_exomes2_hg38 AC_gnomad_exomes2_hg38 AN_gnomad_exomes2_hg38'],
    ['GnomAD2 exomes / Gnomad FIN exome', 'AF_fin_gnomad_exomes2_hg38'],
    [
      'GnomAD4 exome',
      'AF_gnomad_exomes4 AC_gnomad_exomes4 AN_gnomad_exomes4 nhomalt_gnomad_exomes4 gnomad4_exome_median_depth',
    ],
    [
      'GnomAD4 genome',
      'AF_gnomad_genomes4 AC_gnomad_genomes4 AN_gnomad_genomes4 nhomalt_gnomad_genomes4 gnomad_median_depth',
    ],
    [
      'GnomAD4 genome / Other (OTH)',
      'AF_remaining_gnomad_genomes4 AC_remaining_gnomad_genomes4 AN_remaining_gnomad_genomes4',
    ],
    ['GnomAD MNV', 'AF_gnomad_mnv_coding_hg38 AC_gnomad_mnv_coding_hg38 hom_gnomad_mnv_coding_hg38'],
    ['Regeneron ME', 'ALL_AF_rgc ALL_AC_rgc ALL_AN_rgc'],
    ['Alfa', 'af_alfa hom_alfa'],
    ['Bravo', 'AF_filtered_topmed'],
    ['Asia WGS', 'AF_genomeasia100k_hg38 AC_genomeasia100k_hg38 AN_genomeasia100k_hg38'],
    ['EpiCase', 'af_epicase_epilepsy'],
    ['EpiControl', 'af_epictrl_epilepsy'],
  ])('%s', (name, read) => {
    const row = rowsOf(true).find((one) => one.name === name);
    const figures = [row?.AF, row?.AC, row?.AN, row?.hom, row?.coverage];
    expect(figures.flatMap((index) => (index == null ? [] : keys[index])).join(' ')).toBe(read);
  });

  it("and Regeneron's only in the laboratory's build", () => {
    expect(rowsOf(false).map(({ name }) => name)).not.toContain('Regeneron ME');
  });
});

it.each<[string, VariantSearchResult, string]>([
  ['gnomAD was asked', on('7'), 'no GnomAD4 exomes data .* no GnomAD4 genomes data'],
  ['Mitomap was asked', on('M'), '^Mitomap GenBank The variant is not present, suggesting it is rare.$'],
  [
    'nothing is installed',
    { ...on('7'), dataSets: frequencies('none') },
    '^Population frequencies are not installed.$',
  ],
  [
    'Mitomap is not installed',
    { ...on('M'), dataSets: frequencies('none') },
    '^Population frequencies are not installed.$',
  ],
  [
    'only the file knows',
    {
      ...on('7'),
      dataSets: frequencies('part'),
      model: { localPopulations: [{ sourceCode: 'a', name: 'SWE', af: 0 }] },
    },
    '^Local populations SWE AF: 0.00 Other population frequencies are not installed.$',
  ],
])('an absent frequency is a finding only where it was looked for: %s', (_, record, words) => {
  show(record);
  expect(textOf('h3 ~ *').join(' ')).toMatch(new RegExp(words));
});

it('warns of a skewed balance by the key alone, and offers subpopulations only for a frequency above 0', () => {
  show(annotated({ AF_gnomad_exomes4: 0, ab_p_value_gnomad_exomes4: null, AF_gnomad_genomes4: 0.1 }));
  expect(all('details').map((block) => block.querySelectorAll('app-notice').length)).toEqual([2, 0]);
  expect(textOf('summary').map((line) => line.includes('show subpopulations'))).toEqual([false, true]);
});

it("draws a block's own carriers, and closes the block for the next variant", () => {
  const section = show(
    annotated({
      AF_gnomad_genomes4: 0.1,
      age_hist_hom_bin_freq_gnomad_genomes4: '0|4',
      ab_hist_alt_bin_freq_gnomad_genomes4: '',
    }),
  );
  expect(all('[role=img]').map((box) => box.ariaLabel)).toEqual(['30-35: 4 genome hom carriers']);
  expect([textOf('li'), all('app-allele-balance-chart')]).toEqual([['Genome Hom'], []]);

  Object.assign(first('details'), { open: true }).dispatchEvent(new Event('toggle'));
  expect(all('details[open]')).toHaveLength(1);
  section.setInput('variant', annotated({ AF_gnomad_genomes4: 0.2 }));
  expect(all('details[open]')).toHaveLength(0);
});

it.each([
  [[4], [6], 10, [0, 40]],
  [[5], [6], 20, [0, 25]],
  [[0], [101], 110, [0]],
  [[], [], 10, []],
])('ages of %j under %j reach to %d, stacked at %j', (lower, upper, top, bottoms) => {
  const { yMax, boxes } = ageHistogram([lower, upper].map((counts) => ({ name: '', color: '', counts })));
  expect([yMax, boxes.map(({ bottom }) => bottom)]).toEqual([top, bottoms]);
});
