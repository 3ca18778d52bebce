/*
 * Checks the component through its rendered page and the requests it makes, with a test API in
 * place of the server. `open` creates it for a fixed variant and answers the first request; the
 * tests then press buttons or filter by text. Lists are compared as strings in which each letter
 * is a sample, the homozygous list before the heterozygous one.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { expect, it } from 'vitest';
import { provideTestApi, takeRequests } from '../../frame/api/api.fixture';
import { all, answer, first, press, rendered, textOf } from '../../screen.fixture';
import { FrequencyMySamplesComponent } from './frequency-my-samples';

const [ONE, TWO] = ['/api2/samplesByVariant2', '/api2/samplesByDoubleVars2'];
const VARIANT = { chr: '7', pos: 100, ref: 'A', alt: 'G', genome: 'hg38' };
/**
 * `group('cd')` has two samples, named c and d, and the size 2.
 */
const group = (names: string) => ({ samples: names.split('').map((name) => ({ id: 1, name })), size: names.length });
const lists = () =>
  all('app-samples-list').map((list) =>
    [...list.querySelectorAll('li > a:first-child')].map((link) => link.textContent).join(''),
  );

async function open(carriers: object, status = 200) {
  TestBed.configureTestingModule({ providers: [provideTestApi(), provideRouter([])] });
  const { componentRef } = TestBed.createComponent(FrequencyMySamplesComponent);
  componentRef.setInput('vpc', VARIANT);
  await answer('POST', ONE, carriers, status);
  return componentRef;
}

function filterBy(text: string): void {
  Object.assign(first('input'), { value: text });
  press('Filter');
}

it('lists the chosen set, five samples at first', async () => {
  await open({ popHetHq: group('a'), popHomLq: group('b'), othHetHq: group('cd'), othHetLq: group('efg') });
  expect(textOf('[aria-pressed]')).toEqual(['PP-HQ: 1', 'PP-HQ&LQ: 2', 'All-HQ: 3', 'All-HQ&LQ: 7']);
  expect(lists()).toEqual(['', 'a']);
  press('All-HQ&LQ: 7');
  // The whole set has one homozygous carrier and 1 + 2 + 3 = 6 heterozygous ones, of which the
  // first five show.
  expect(lists()).toEqual(['b', 'acdef']);
  press('toggle show all (6)');
  expect(lists()).toEqual(['b', 'acdefg']);
});

it('begins with all carriers where there is no reference population', async () => {
  await open({ othHomLq: group('a'), withoutReference: true });
  expect(lists()).toEqual(['a', '']);
});

it('offers reads only of those who may have some', async () => {
  // Undefined falls back to a file named after the sample, while null means no link, so three
  // samples give two links.
  const samples = [undefined, 'kin/b.bam', null].map((alignment) => ({ id: 1, name: 'a', alignment }));
  await open({ popHetHq: { samples } });
  expect(all('a[href^="/igv"]').map((link) => decodeURIComponent(link.getAttribute('href') ?? ''))).toEqual([
    '/igv?mztracks=1/file/a.hg38.cram&mzlocus=7:100',
    '/igv?mztracks=1/file/kin/b.bam&mzlocus=7:100',
  ]);
});

it('shows a second variant until it is cleared or the first is another', async () => {
  const block = await open({ popHomHq: group('a') });
  filterBy('1:17538');
  // It counts from 0.
  filterBy('NC_000002.12:166000000:C:T');
  await rendered();
  // Neither text was taken for a variant, so no second variant was set and nothing was asked.
  expect(takeRequests()).toEqual([]);

  const both = { samplesVar1: group('a'), samplesBoth: group('a'), samplesVar2: group('z') };
  filterBy('chr1 17538 c a');
  expect(await answer('POST', TWO, both)).toEqual({
    vpc1: VARIANT,
    vpc2: { chr: '1', pos: 17538, ref: 'c', alt: 'a', genome: 'hg38' },
  });
  // A new object with the same variant text counts as equal, so the filter and its three lists
  // stay.
  block.setInput('vpc', { ...VARIANT });
  expect(lists()).toEqual(['a', 'a', 'z']);
  press('Clear filter');
  expect(lists()).toEqual(['a', '']);

  filterBy('1-5-C-A');
  await answer('POST', TWO, both);
  block.setInput('vpc', { ...VARIANT, pos: 101 });
  // Both results belong to the former variant, so nothing is listed until the new one is answered.
  expect(lists()).toEqual([]);
  await answer('POST', ONE, { popHetHq: group('n') });
  expect(lists()).toEqual(['', 'n']);
});

it('never calls a failed search empty', async () => {
  await open({}, 500);
  expect([lists(), textOf('app-load-state')]).toEqual([[], [expect.stringContaining('could not be loaded')]]);
});
