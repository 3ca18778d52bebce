/*
 * Drives the HPO field through keys, pastes and the browser dialog, while the test decides when
 * and in what order the lookups are answered. The checks compare the chips on screen with the
 * selections reported to the host.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { expectRequest, takeRequests } from '../../frame/api/api.fixture';
import { emitted, mount, valueOf } from '../../query/query.fixture';
import { answer, first, hitKey, press, rendered, textOf, type } from '../../screen.fixture';
import { HpoAutosuggest } from './hpo-autosuggest';

const HPO = '/api-x/hpo2';
const SEIZURE = { id: 1250, name: 'Seizure', hasChildren: false };
const FIELD = '[aria-label="HPO ids"]';

afterEach(() => vi.useRealTimers());

/**
 * Gives a function, so that reports are read when the check runs. Each one becomes its ids joined
 * by blanks, and an empty string stands for an empty selection.
 */
function open(initialTerms: object[] = []) {
  const { shown } = mount(HpoAutosuggest, { initialTerms });
  const reports = emitted(shown.selectionChange);
  return () => reports.map((terms) => terms.map(({ id }) => id).join(' '));
}

function paste(text: string): void {
  const event = new Event('paste', { cancelable: true });
  first(FIELD).dispatchEvent(Object.assign(event, { clipboardData: { getData: () => text } }));
}

/**
 * Tells whether the field claimed the key. The listener on the body runs after the field's own, so
 * it sees whether the default was prevented.
 */
function commitWith(text: string, key: string, modifiers?: KeyboardEventInit): boolean {
  type('HPO ids', text);
  let isClaimed = false;
  first('body').addEventListener('keydown', (event) => (isClaimed = event.defaultPrevented), { once: true });
  hitKey(FIELD, key, modifiers);
  return isClaimed;
}

it('makes one chip of each id, whatever its spelling and the order of the answers', async () => {
  const reports = open();
  type('HPO ids', '118');
  // The paste joins the typed 118. Two spellings of 1250 become one chip, and the word without a
  // number is dropped.
  paste('HP:0001250, hp:1250;1250\n7 nothing HP:0002279');
  expect(textOf('.tag')).toEqual(['HP:0000118', 'HP:0001250', 'HP:0000007', 'HP:0002279']);

  // The id 2279 is answered with term 1250, so its chip now holds that term. When 1250 itself is
  // answered next, its own chip is dropped as a double.
  await answer('GET', `${HPO}/2279`, SEIZURE);
  await answer('GET', `${HPO}/1250`, SEIZURE);
  await answer('GET', `${HPO}/7`, { detail: 'Put hp.obo into the folder.' }, 501);
  // Removes the last chip, which is the one typed as 2279 and now holding Seizure.
  hitKey(FIELD, 'Backspace');
  expect(textOf('.tag, [role=status].text-error')).toEqual([
    'HP:0000118',
    '⚠ HP:0000007 ×',
    'Put hp.obo into the folder.',
  ]);
  await answer('GET', `${HPO}/118`, { id: 118, name: 'Abnormality', hasChildren: true });
  // Both answers with Seizure report 1250, the failed lookup reports nothing, Backspace reports
  // the empty selection, and 118 comes last.
  expect([reports(), valueOf('HPO ids')]).toEqual([['1250', '1250', '', '118'], '']);
});

// The columns are text, key, modifiers, whether the key is claimed, and the number of lookups.
// Enter in an empty field is claimed but looks up nothing.
it.each([
  ['7', ' ', {}, true, 1],
  ['7', ';', {}, true, 1],
  ['7', 'Tab', {}, true, 1],
  ['7', 'Tab', { shiftKey: true }, false, 0],
  ['', 'Tab', {}, false, 0],
  ['', 'Enter', {}, true, 0],
] as const)(
  'takes %j at the key %j %j, and lets the keyboard out of the field',
  (text, key, modifiers, claimed, count) => {
    open();
    expect([commitWith(text, key, modifiers), takeRequests().length]).toEqual([claimed, count]);
  },
);

it('has one chip for a term that is ticked while its id is looked up', async () => {
  vi.useFakeTimers();
  const reports = open([{ ...SEIZURE, id: 9, name: 'Known' }]);
  commitWith('1250', 'Enter');
  // Held back unanswered, so that the term can be ticked while its chip is still resolving.
  const lookup = expectRequest('GET', `${HPO}/1250`);
  press('Browse HPO');
  type('Search HPO', 'seizure');
  await rendered();
  await vi.advanceTimersByTimeAsync(300);
  await answer('GET', HPO, { results: [{ term: SEIZURE }] });
  first('app-hpo-browser [aria-current]').click();
  await answer('GET', `${HPO}/1250`, SEIZURE);
  await answer('GET', `${HPO}/1250/ancestors`, []);
  const tick = () => first('app-tree-node input').click();
  tick();
  // The late failure finds no resolving chip of this id any more, so the ticked term stays.
  lookup.flush({}, { status: 500, statusText: 'Failed' });
  // Leaves out the tags inside the dialog, which repeats the selection in its own list.
  expect(textOf('.tag:not([role=dialog] *)')).toEqual(['KnownHP:0000009 ×', 'SeizureHP:0001250 ×']);
  expect(textOf('[role=dialog] footer p')).toEqual(['2 terms selected']);
  tick();
  press('Remove Known');
  expect([reports(), textOf('[role=dialog] footer p')]).toEqual([['9 1250', '9', ''], ['0 terms selected']]);
});
