/*
 * Checks that samples are added without repeats, that removal clears the pointers to a sample, and
 * when a viewer gets its first sample.
 */
import { expect, it } from 'vitest';
import { ComparedSamples, initialSample } from './compared-samples';

/**
 * One id fills all three fields, so the expected values below can be read as ids.
 */
const named = (...ids: string[]) => ids.map((id) => ({ publicId: id, name: id, fileLocation: id }));

it('takes a sample once, and its colour by its place', () => {
  const samples = new ComparedSamples(['red', 'blue']);
  samples.add(named('a'));
  // Place 2 in a palette of two wraps to the first colour, so c is red like a; the repeated a
  // takes no place.
  expect(samples.add(named('b', 'a', 'c')).map(({ name, color }) => `${name} ${color}`)).toEqual([
    'b var(--color-series-blue)',
    'c var(--color-series-red)',
  ]);
});

it('leaves no removed sample active, which would dim all others', () => {
  const samples = new ComparedSamples(['red']);
  samples.add(named('a', 'b'));
  samples.toggle('a');
  samples.hoveredId.set('a');
  samples.remove('a');
  expect([samples.selectedId(), samples.hoveredId()]).toEqual([null, null]);
});

it('starts with a sample only when its file is known too, named by that file', () => {
  expect([initialSample('S', null), initialSample(null, 'a.bw')]).toEqual([[], []]);
  expect(initialSample('S', '/api-x/7/content/J%C3%B3zef%201.bw')[0]?.name).toBe('Józef 1.bw');
});
