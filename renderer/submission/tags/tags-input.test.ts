/*
 * Works a mounted TagsInput as a user would, by typing, pressing keys and leaving the field, then
 * compares the model's tags and the suggestions on the page.
 */
import { expect, it } from 'vitest';
import { mount } from '../../query/query.fixture';
import { all, first, hitKey, press, rendered, textOf } from '../../screen.fixture';
import { TagsInput } from './tags-input';

const field = () => first('input');

/**
 * Setting a value from a script fires no event, so the input event is sent by hand.
 */
async function enter(text: string): Promise<void> {
  Object.assign(field(), { value: text }).dispatchEvent(new Event('input'));
  await rendered();
}

function open(inputs: Record<string, unknown> = {}) {
  const { shown } = mount(TagsInput, { availableTags: ['cardio', 'R&D', 'neuro <b>', 'Cardiac'], ...inputs });
  field().focus();
  return { tags: () => shown.selectedTags() };
}

it('takes the typed text at a comma, at Enter and at once when the field is left', async () => {
  const { tags } = open({ enableAutosuggest: false });
  // Four entries leave three tags: "a,b " keeps its inner comma, " urgent," is trimmed to a
  // duplicate, and "Urgent" counts as another tag.
  for (const [text, end] of [
    ['urgent', ','],
    ['a,b ', 'Enter'],
    [' urgent,', 'Enter'],
    ['Urgent', 'Enter'],
  ] as const) {
    await enter(text);
    hitKey('input', end);
    // The next letter may be typed before the next drawing.
    expect(field()).toHaveProperty('value', '');
  }
  await enter('neuro ');
  field().blur();
  expect(tags()).toEqual(['urgent', 'a,b', 'Urgent', 'neuro']);

  // Backspace spares the tags while "x" is in the field. With the field empty it takes "neuro",
  // and the button then takes "a,b".
  await enter('x');
  hitKey('input', 'Backspace');
  await enter('');
  hitKey('input', 'Backspace');
  press('Remove tag', 1);
  expect(tags()).toEqual(['urgent', 'Urgent']);
});

it('offers what is not chosen yet, and marks the typed text in it', async () => {
  const { tags } = open({ selectedTags: ['Cardiac'] });
  await rendered();
  expect(textOf('[role=option]')).toEqual(['cardio', 'R&D', 'neuro <b>']);
  await enter('&');
  expect([textOf('[role=option]'), textOf('.font-bold')]).toEqual([['R&D'], ['&']]);
  await enter('R');
  // Case is ignored in the search, but each tag keeps its own spelling.
  expect(textOf('.font-bold')).toEqual(['r', 'R', 'r']);

  // The marked row goes 0, 1, 0, 1, so Enter takes the second suggestion.
  for (const key of ['ArrowDown', 'ArrowDown', 'ArrowUp', 'ArrowDown', 'Enter']) hitKey('input', key);
  expect(tags()).toEqual(['Cardiac', 'R&D']);
  await enter('card');
  first('[role=option]').dispatchEvent(new Event('mousedown'));
  await rendered();
  expect([tags(), all('[role=option]')]).toEqual([['Cardiac', 'R&D', 'cardio'], []]);
});
