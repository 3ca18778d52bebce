/*
 * Renders the popups with small made-up records and compares the texts, links and classes that end
 * up on the page; only the review stars are checked as a plain function. Each rendering test calls
 * `show` first, and the helpers of the screen fixture then read or press what is there. The
 * records are built by spreading `VARIANT`, so fields that come later in a literal replace its
 * values.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { expect, it, vi } from 'vitest';
import { all, first, press, textOf } from '../../../screen.fixture';
import { CbioportalDetailsPopup } from './cbioportal-details-popup';
import { ClinvarDetailsPopup } from './clinvar-details-popup';
import { FrequencyDetailsPopup } from './frequency-details-popup';
import { reviewStars } from './popup-texts';
import { SamplesVariantsPopup } from './samples-variants-popup';

const VARIANT = { chr: '17', pos: 12, ref: 'C', alt: 'T' };
const MISSENSE = { effect: 'missense_variant', aaRef: 'R', aaPos: 12, aaAlt: 'W', transcript: 'T1' };

/**
 * Sets a single input by its name. `value` is unknown to the compiler, so a wrong name or shape
 * shows up only when the test runs. The router gets no routes, as no test follows a link.
 */
function show<Popup>(popup: Type<Popup>, input: string, value: unknown): Popup {
  TestBed.configureTestingModule({ providers: [provideRouter([])] });
  const fixture = TestBed.createComponent(popup);
  fixture.componentRef.setInput(input, value);
  return fixture.componentInstance;
}

// The rows mix underscores, spaces and capitals. `conflicting classifications` must not pass for
// `no conflicts`, so it gets no star.
it.each([
  ['criteria_provided,_multiple_submitters,_no_conflicts', '★★☆☆'],
  ['criteria provided, single submitter', '★☆☆☆'],
  ['criteria provided, conflicting classifications', '☆☆☆☆'],
  ['reviewed by Expert panel', '★★★☆'],
  ['practice_guideline', '★★★★'],
  ['', '---'],
])('gives "%s" the stars %s', (status, stars) => expect(reviewStars(status)).toBe(stars));

it("unfolds one ClinVar record's effects, and keeps clicks from the page", () => {
  const effects = [
    { annotation: 'missense_variant', aaRef: 'R', aaPos: 12, aaAlt: 'W', transcriptId: 'T1' },
    { annotation: 'intron_variant' },
  ];
  // Both records have the same effects, so the texts show that unfolding the first leaves the
  // second folded.
  const vcvs = ['1', '2'].map((variationId) => ({ ...VARIANT, variationId, effects }));
  const [closed, reachedPage] = [vi.fn(), vi.fn()];
  show(ClinvarDetailsPopup, 'vcvs', vcvs).closeOutput.subscribe(closed);
  // A click that bubbled out of the popup would arrive at this listener; the last line expects
  // none, after two presses.
  document.addEventListener('click', reachedPage, { once: true });

  press('show other transcripts (+1)');
  expect(textOf('.capitalize > *')).toEqual([
    'missense; R12W in T1',
    'intron',
    'show less',
    'missense; R12W in T1',
    'show other transcripts (+1)',
  ]);
  expect(first('a').getAttribute('href')).toBe('/variant/hg38/17-12-C-T');
  press('Close popup');
  expect([closed.mock.calls.length, reachedPage.mock.calls.length]).toEqual([1, 0]);
});

it('lists the sources of a variant in one block, and tells a frequency of 0 from none', () => {
  // The third entry repeats the first variant after another one, so grouping has to join entries
  // that are not neighbours. The second has no frequency and must read `N/A`, whereas the third
  // has 0.
  const entries = [
    { ...VARIANT, ...MISSENSE, source: 'exomes', alleleFrequency: 0.005 },
    { ...VARIANT, alt: 'G', effect: '[stop_gained]', source: 'exomes' },
    { ...VARIANT, source: 'genomes', alleleFrequency: 0 },
  ];
  show(FrequencyDetailsPopup, 'frequencyData', { entries });
  expect(textOf('header p')).toEqual(['Found 3 entries at this position.']);
  expect(textOf('li:first-child p')).toEqual([
    'missense, R12W in T1',
    'exomes: 0.00500',
    'genomes: 0',
    'Transcript: T1',
  ]);
  expect(textOf('li:last-child p')).toEqual(['stop gained', 'exomes: N/A']);
});

it('puts each count of carriers under its heading, and sums them', () => {
  // The eight counts all differ, so one in the wrong cell is noticed. The passing ones add up to
  // 10 and the filtered ones to 132, together 142.
  const passing = { hetPopPass: 1, homPopPass: 2, hetOthPass: 3, homOthPass: 4 };
  const filtered = { hetPopFilt: 5, homPopFilt: 120, hetOthFilt: 7, homOthFilt: 0 };
  show(SamplesVariantsPopup, 'samplesData', { entries: [{ ...VARIANT, posEnd: 12, ...passing, ...filtered }] });
  expect(textOf('tbody td').join(' ')).toBe('1 2 5 120 3 4 7 0');
  // Only 120 reaches the 100 from which `countEmphasis` makes a count bold.
  expect(textOf('td.font-bold')).toEqual(['120']);
  expect(textOf('li p > span')).toEqual(['Total samples: 142', 'HQ: 10 | LQ: 132']);
});

it("words cBioPortal's counts, and shows the first five of a ranking", () => {
  // Seven cancers, with counts from 9 down to 3, exceed the limit of five. No studies are given,
  // so the five rows belong to one ranking.
  const topCancers = Array.from({ length: 7 }, (_, rank) => ({ cancer_type: `C${rank}`, sample_count: 9 - rank }));
  const counts = { sampleCount: 2, studyCount: 1, cancerTypeCount: 2 };
  show(CbioportalDetailsPopup, 'entries', [
    { ...VARIANT, ...counts, o4Level: 'none', avgVaf: 0.1234, maxVaf: 0.5, topCancers },
  ]);
  // Neither the absent `patientCount` nor the level `none` may add a tag.
  expect(textOf('.tag')).toEqual(['2 samples', '1 study', '2 cancer types']);
  expect(textOf('li p')).toContain('Avg VAF: 12.3% · max 50.0%');
  expect(all('h4 ~ p')).toHaveLength(5);
});
