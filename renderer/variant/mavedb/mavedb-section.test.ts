/*
 * Renders the MaveDB section with hand-made records and reads the resulting page. One table covers
 * a variant without assays, the other checks that badges, bars and the warning follow the tier of
 * an assay.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import type { MavedbAssayResult, VariantSearchResult } from '#shared/variant-record';
import { provideTooltips } from '../../frame/boot/tooltips';
import { all, textOf } from '../../screen.fixture';
import { MavedbSectionComponent } from './mavedb-section';

/**
 * The providers have to be set before the component is created, and the variant is a required
 * input, so it is set right after.
 */
function show(variant: VariantSearchResult): void {
  TestBed.configureTestingModule({ providers: [provideTooltips()] });
  TestBed.createComponent(MavedbSectionComponent).componentRef.setInput('variant', variant);
}

// The first record has no dataSets and so counts as fully served: the absence is a finding. The
// second says that the data set is not installed.
it.each<[VariantSearchResult, string]>([
  [{}, 'No MaveDB functional evidence found for this variant.'],
  [{ dataSets: [{ id: 'mavedb', name: 'MaveDB', state: 'none', note: '' }] }, 'Not part of this installation'],
])('without an assay, %j reads "%s"', (variant, line) => {
  show(variant);
  expect(textOf('h3 + *')).toEqual([line]);
});

/**
 * The bin below runs from 0.123456 to 0.5, and both ends are written with three significant
 * digits.
 */
const BAR = '0.123 to 0.500: 12 variant(s)';

// Columns: the tier, the badges, the labels of the bars, and whether the card warns of a missing
// calibration.
it.each<[MavedbAssayResult['tier'], string[], string[], boolean]>([
  ['ACMG_CALIBRATED', ['PS3 very strong', 'RUO'], [], false],
  ['FUNCTIONAL_CLASS_ONLY', ['abnormal'], [BAR], false],
  ['RAW_SCORE_ONLY', [], [BAR], true],
])('an assay that is %s claims no more than %j', (tier, badges, bars, warns) => {
  // The same assay serves each row, with both kinds of calibration and a distribution. Only the
  // tier differs, so it alone must decide what is shown.
  const assay = {
    accession: 'a',
    tier,
    score: 0,
    calibrations: [
      { criterion: 'PS3', strength: 'VERY_STRONG', researchUseOnly: true },
      { topClassification: 'abnormal' },
    ],
    scoreDistribution: { min: -1, median: 1, max: 3, bins: [{ lo: 0.123456, hi: 0.5, count: 12 }] },
  };
  show({ details: { mavedb: { assayResults: [assay] } } });
  const [card = ''] = textOf('app-assay-card');
  expect([textOf('.tag'), all('[role=img]').map((bar) => bar.ariaLabel)]).toEqual([badges, bars]);
  // The score 0 lies halfway between the minimum -1 and the median 1, hence the 25th percentile.
  // It also shows that a score of 0 is not taken for a missing one.
  expect([card.includes('not been calibrated'), card.includes('the 25th percentile')]).toEqual([
    warns,
    bars.length > 0,
  ]);
});
