/*
 * Renders the frequency section for small variant records and reads the page back as text. The
 * first group gives every field its own number and turns the numbers on the page back into field
 * names, so a value under the wrong label fails with the name of the field it came from. The other
 * tests cover what is said when data is absent, the skew warning, and the carriers' charts with
 * the closing of a block. The last one calls `ageHistogram` directly, without a page. The tests
 * share `environment.kwt`, which has to be back at false after each change.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it, onTestFinished } from 'vitest';
import { StandardAnnotationField as Field } from '#shared/standard-annotation-field';
import type { RecordDataSet, StandardAnnotations, VariantSearchResult } from '#shared/variant-record';
import { environment } from '../../frame/boot/environment';
import { provideTooltips } from '../../frame/boot/tooltips';
import { all, first, textOf } from '../../screen.fixture';
import { ageHistogram } from './age-histogram';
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
  // Every key has its place in this list as its number, so the page can be read back as keys.
  const cohorts = ['twinsuk', 'alspac', 'esp6500_AA', 'esp6500_EA', 'exAC'].flatMap((set) => [
    `${set}_AF`,
    `${set}_AC`,
  ]);
  // The empty name gives `afMito` and `acMito`, the other two `afGnomadHomMito`, `acGnomadHomMito`
  // and so on. These six hold the places 0 to 5 in `keys`.
  const mitoKeys = ['', 'GnomadHom', 'GnomadHet'].flatMap((set) => [`af${set}Mito`, `ac${set}Mito`]);
  // The order only sets the numbers: `anGnomadMito` is 6, `af` is 7, `ac` is 8 and `an` is 9.
  const keys = [...mitoKeys, 'anGnomadMito', 'af', 'ac', 'an', ...cohorts, ...Object.values(Field)];
  // Filter, allele balance and age fields get no value here, because a plain number is not what
  // they hold. They are dropped after numbering, so the others keep the index by which `keyed`
  // looks them up.
  const values = Object.fromEntries(
    keys.flatMap((key, index) => (/^(FILTER|ab|age)_/.test(key) ? [] : [[key, index]])),
  );

  // The switch is reset through `onTestFinished`, registered before the change, so a failing
  // expectation cannot leave the laboratory's build on for later tests.
  function rowsOn(chr: string, kwt: boolean): string[] {
    onTestFinished(() => void (environment.kwt = false));
    environment.kwt = kwt;
    const details = { standardAnnotations: values, dbnsfp: values, mito: values, kwtAlleleFrequency: values };
    show({ ...on(chr), details });
    // Replaces each number after a colon by the key at that index: "AF: 7" becomes "AF=af".
    // `Number` drops trailing decimals, so "7.00" would find the same key.
    const keyed = (row: string) => row.replace(/: ([\d.]+)/g, (_, index) => `=${keys[Number(index)]} `);
    return textOf('app-display-frequency').map((row) => keyed(row).replace(' ?', '').trim());
  }

  const counts = (ending: string) => `AF=AF_${ending} AC=AC_${ending} AN=AN_${ending}`;
  // `groups('afr', ' exome', 'gnomad_exomes2_hg38')` gives the one row "Gnomad AFR exome
  // AF=AF_afr_gnomad_exomes2_hg38".
  const groups = (names: string, suffix: string, ending: string) =>
    names.split(' ').map((name) => `Gnomad ${name.toUpperCase()}${suffix} AF=AF_${name}_${ending}`);
  // Ten rows for one set: the totals with their XY counts, eight groups, and the rest. The eight
  // are matched by their code and counts alone, so the wording before the code may change freely.
  // The last row reads the `remaining` fields although it is labelled OTH.
  const gnomad4 = (name: string, ending: string, depth: string) => [
    `${name} ${counts(ending)} Hom.=nhomalt_${ending} Cov.=${depth} AF XY=AF_XY_${ending} AC XY=AC_XY_${ending} AN XY=AN_XY_${ending}`,
    ...['AFR', 'AMR', 'ASJ', 'EAS', 'SAS', 'FIN', 'MID', 'NFE'].map((group) =>
      expect.stringContaining(`(${group}) ${counts(`${group.toLowerCase()}_${ending}`)}`),
    ),
    `Other (OTH) ${counts(`remaining_${ending}`)}`,
  ];

  it("in the laboratory's build", () => {
    // The whole list is compared, so an added, lost or reordered row fails. No mitochondrial row
    // may appear on chromosome 7, though the record has those values too.
    expect(rowsOn('7', true)).toEqual([
      'KWT AF=af AC=ac AN=an',
      `GnomAD3 genomes ${counts('gnomad_genomes3')} Hom.=nhomalt_gnomad_genomes3 Cov.=gnomad_median_depth`,
      ...groups('afr ami amr asj eas sas fin mid nfe oth', '', 'gnomad_genomes3'),
      `GnomAD2 exomes ${counts('gnomad_exomes2_hg38')} AF XY=AF_male_gnomad_exomes2_hg38`,
      ...groups('afr amr asj eas fin nfe oth', ' exome', 'gnomad_exomes2_hg38'),
      ...gnomad4('GnomAD4 exome', 'gnomad_exomes4', 'gnomad4_exome_median_depth'),
      ...gnomad4('GnomAD4 genome', 'gnomad_genomes4', 'gnomad_median_depth'),
      'GnomAD MNV AF=AF_gnomad_mnv_coding_hg38 AC=AC_gnomad_mnv_coding_hg38 Hom.=hom_gnomad_mnv_coding_hg38',
      'Regeneron ME AF=ALL_AF_rgc AC=ALL_AC_rgc AN=ALL_AN_rgc',
      'Alfa AF=af_alfa Hom.=hom_alfa',
      'Bravo AF=AF_filtered_topmed',
      'TwinsUK AF=twinsuk_AF AC=twinsuk_AC',
      'ALSPAC AF=alspac_AF AC=alspac_AC',
      'ESP6500AA AF=esp6500_AA_AF AC=esp6500_AA_AC',
      'ESP6500EA AF=esp6500_EA_AF AC=esp6500_EA_AC',
      'ExAC AF=exAC_AF AC=exAC_AC',
      `Asia WGS ${counts('genomeasia100k_hg38')}`,
      'EpiCase AF=af_epicase_epilepsy',
      'EpiControl AF=af_epictrl_epilepsy',
    ]);
  });

  it('on the mitochondrion, in the ordinary build', () => {
    // The filter lets GnomAD4, KWT and Regeneron rows through on purpose: if one were shown here,
    // the comparison would fail. Rows of other sources are not looked at.
    expect(rowsOn('M', false).filter((row) => /Mito|GnomAD4|KWT|Regeneron/.test(row))).toEqual([
      'Mitomap GenBank AF=afMito AC=acMito',
      'Gnomad homoplasmic AF=afGnomadHomMito AC=acGnomadHomMito AN=anGnomadMito',
      'Gnomad heteroplasmic AF=afGnomadHetMito AC=acGnomadHetMito AN=anGnomadMito',
    ]);
  });
});

// The first two records have no `dataSets`, and there an absent number is reported as a finding.
// With the state "none" the same absence may only be called not installed. In the last case the
// file's own frequency of 0 is still shown, as 0.00, and the note speaks of "other" frequencies.
it.each<[string, VariantSearchResult, string]>([
  ['gnomAD was asked', on('7'), 'no GnomAD4 exomes data .* no GnomAD4 genomes data'],
  ['Mitomap was asked', on('M'), '^Mitomap GenBank The variant is not present, suggesting it is rare.$'],
  [
    'nothing is installed',
    { ...on('7'), dataSets: frequencies('none') },
    '^Population frequencies are not part of this installation.$',
  ],
  [
    'Mitomap is not part of this installation',
    { ...on('M'), dataSets: frequencies('none') },
    '^Population frequencies are not part of this installation.$',
  ],
  [
    'only the file knows',
    {
      ...on('7'),
      dataSets: frequencies('part'),
      model: { localPopulations: [{ sourceCode: 'a', name: 'SWE', af: 0 }] },
    },
    '^Local populations SWE AF: 0.00 Other population frequencies are not part of this installation.$',
  ],
])('an absent frequency is a finding only where it was looked for: %s', (_, record, words) => {
  show(record);
  // Everything after the heading is joined into one text, so a pattern with ^ and $ also rules out
  // any further row or note.
  expect(textOf('h3 ~ *').join(' ')).toMatch(new RegExp(words));
});

// The p-value is null, yet the exomes block warns twice, in its summary and in its body. Closed
// blocks keep their content in the page, so both are counted.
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
  // Of the two bins in "0|4" only the second is drawn, since a bin without carriers gets no box.
  expect(all('[role=img]').map((box) => box.ariaLabel)).toEqual(['30-35: 4 genome hom carriers']);
  expect([textOf('li'), all('app-allele-balance-chart')]).toEqual([['Genome Hom'], []]);

  // `isOpen` learns of an opening only through the toggle event, so the test sends it by hand.
  // Without it the signal would stay false, and the next variant would bring no change that closes
  // the element.
  Object.assign(first('details'), { open: true }).dispatchEvent(new Event('toggle'));
  expect(all('details[open]')).toHaveLength(1);
  section.setInput('variant', annotated({ AF_gnomad_genomes4: 0.2 }));
  expect(all('details[open]')).toHaveLength(0);
});

// The top is the highest stack rounded up to a full ten, and 10 when there is nothing to draw. 5
// and 6 make 11, so the top is 20 and the second box starts at 5 / 20 = 25 percent. In the third
// case the count of 0 gets no box, which leaves a single bottom.
it.each([
  [[4], [6], 10, [0, 40]],
  [[5], [6], 20, [0, 25]],
  [[0], [101], 110, [0]],
  [[], [], 10, []],
])('ages of %j under %j reach to %d, stacked at %j', (lower, upper, top, bottoms) => {
  const { yMax, boxes } = ageHistogram([lower, upper].map((counts) => ({ name: '', color: '', counts })));
  expect([yMax, boxes.map(({ bottom }) => bottom)]).toEqual([top, bottoms]);
});
