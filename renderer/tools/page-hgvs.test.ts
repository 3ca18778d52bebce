/*
 * Submits four queries and answers with three results, so that a certain, an ambiguous, a failed
 * and an unanswered line stand in one table.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { expect, it } from 'vitest';
import { provideTestApi } from '../frame/api/api.fixture';
import { all, answer, buttons, first, press, rendered, textOf } from '../screen.fixture';
import { PageHgvsComponent } from './page-hgvs';

it('pairs each line with its answer, and says what is not certain or not known', async () => {
  TestBed.configureTestingModule({ providers: [provideTestApi(), provideRouter([])] });
  TestBed.createComponent(PageHgvsComponent);
  Object.assign(first('textarea'), { value: 'a\n\n b \nc\nd' }).dispatchEvent(new Event('input'));
  press('Submit');
  await rendered();
  expect([buttons('Submit')[0]?.disabled, textOf('app-notice')]).toEqual([
    true,
    [expect.stringMatching(/^Please wait/)],
  ]);

  const variant = { chr: '7', pos: 5, ref: 'A', alt: 'G' };
  // Results belong to queries by position: `a`, `b` and `c` get one each, and `d` gets none.
  const results = [
    { variants: [variant], note: 'Lifted over.' },
    { variants: [variant, { ...variant, alt: 'T' }] },
    { variants: [{ errorMsg: 'Not installed.' }], note: 'Not installed.' },
  ];
  // The empty line is dropped and the blanks around `b` are cut before sending.
  expect(await answer('POST', '/api-public/v1/convert', results)).toEqual(['a', 'b', 'c', 'd']);
  expect(textOf('td:nth-child(2) :is(a, p), td:nth-child(2):not(:has(a))')).toEqual([
    '7-5-A-G',
    'Lifted over.',
    '7-5-A-G',
    'It can also mean 7-5-A-T.',
    'not recognized',
    'not recognized',
  ]);
  // The third result has the same text as note and as error, and it must appear once.
  expect(textOf('td:nth-child(3)')).toEqual(['', '', 'Not installed.', '']);
  // The ambiguous line links its first reading; the other one is named in the note alone.
  expect(all('td a').map((link) => link.getAttribute('href'))).toEqual(Array(2).fill('/variant/hg38/7-5-A-G'));
});
