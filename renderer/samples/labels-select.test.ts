/*
 * Checks what becomes of text typed into the label field but not confirmed, when the field is
 * left, when Escape is pressed and when typed text is to be ignored.
 */
import { expect, it } from 'vitest';
import { mount } from '../query/query.fixture';
import { first, hitKey, rendered, type } from '../screen.fixture';
import { LabelsSelect } from './labels-select';

it.each([
  ['takes a typed label once the field is left', {}, '', ['CITO', 'urgent']],
  ['forgets it at Escape', {}, 'Escape', ['CITO']],
  ['leaves half a label out of a search', { ignoresTyped: true }, '', ['CITO']],
])('%s', async (_, inputs, key, labels) => {
  const { shown } = mount(LabelsSelect, { value: ['CITO'], ...inputs });
  type('Labels', ' urgent');
  await rendered();
  if (key) hitKey('input', key);
  // Left twice, since a second blur must not add the label again.
  for (let leaving = 0; leaving < 2; leaving++) first('input').dispatchEvent(new Event('blur'));
  expect(shown.value()).toEqual(labels);
});
