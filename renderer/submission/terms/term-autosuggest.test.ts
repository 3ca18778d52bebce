/*
 * Works the picker the way a user does, by typing, pasting and pressing keys, and answers its
 * searches by hand so that a test can act between a request and its answer. Searches run on fake
 * timers, because a typed text is sent only after a pause of 250 ms, while a pasted one is looked
 * up without it. What came of it is read from the selected terms and from the text on the page.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { mount } from '../../query/query.fixture';
import { answer, first, hitKey, press, rendered, type } from '../../screen.fixture';
import type { HpoSelection } from '../hpo/hpo-browser-dialog';
import { PastedOutcome } from './pasted-outcome';
import { TermAutosuggest } from './term-autosuggest';

// Restored here and not at the end of a test, so that a failed expectation cannot leave a stopped
// clock to the next one.
afterEach(() => vi.useRealTimers());

it('adds the term that was highlighted, also when a newer list comes between the keys', async () => {
  vi.useFakeTimers();
  const { shown } = mount(TermAutosuggest);
  const terms = ['GJB2', 'GJB3'].map((name) => ({ id: name, type: 'GENE', name, description: '', geneCount: 1 }));
  async function search(text: string): Promise<void> {
    type('Search terms', text);
    await rendered();
    await vi.advanceTimersByTimeAsync(250);
  }
  await search('gjb');
  await answer('GET', '/api-x/gene-panel-builder/autosuggest', terms);
  await search('gjb ,');
  // The second answer is still out, so the key lands on the old list and highlights GJB2 at place
  // 0. The reversed list then has GJB3 there, and a highlight kept as a mere number would add the
  // wrong gene.
  hitKey('input', 'ArrowDown');
  await answer('GET', '/api-x/gene-panel-builder/autosuggest', terms.toReversed());
  hitKey('input', 'Enter');
  expect(shown.selectedTerms().map(({ id }) => id)).toEqual(['GJB2']);
});

it('takes a term that is held by its old code out again in the browser of terms', () => {
  const term = { type: 'HPO', description: '', geneCount: 1 } as const;
  const selectedTerms = [
    { ...term, id: 'HP:0002279', name: 'Seizure' },
    { ...term, id: 'HP:0001251', name: 'Ataxia' },
  ];
  const open = vi.fn<(dialog: unknown, selection: HpoSelection) => Promise<void>>(async () => {});
  const { shown } = mount(TermAutosuggest, { selectedTerms, showBrowseHpo: true }, [
    { provide: DialogService, useValue: { open } },
  ]);
  press('Browse HPO');
  const [, browser] = open.mock.calls[0] ?? [];
  // The browser gives a number, and not the one in the held id. Only the name ties the two
  // together, so the removal must go by the id that is held.
  const today = { id: 1250, name: 'Seizure', hasChildren: true };
  expect(browser?.isSelected(today)).toBe(true);
  browser?.toggle(today);
  expect(shown.selectedTerms()).toEqual(selectedTerms.slice(1));
});

it('keeps the lines of a pasted list apart', async () => {
  mount(TermAutosuggest);
  const event = new Event('paste', { bubbles: true, cancelable: true });
  // A plain Event has no clipboardData, so it is put on by hand. The tab in front must survive, or
  // "Mother" would stand above the findings instead of above the ticks.
  first('input').dispatchEvent(
    Object.assign(event, { clipboardData: { getData: () => '\tMother\r\nSeizure\tx\r\n' } }),
  );
  await rendered();
  expect(event.defaultPrevented).toBe(true);
  expect(first('textarea')).toHaveProperty('value', '\tMother\nSeizure\tx');
});

it('asks to check each term that a code has added beside words that may deny it', () => {
  const remark = (termName: string, text: string) => ({ termName, text });
  const remarks = [remark('Seizure', 'kaum'), remark('Ataxia', 'früher'), remark('Seizure', 'früher')];
  mount(PastedOutcome, { of: { remarks, notFound: [] } });
  expect(document.body.textContent).toContain('Added, please check: Seizure ("kaum", "früher"), Ataxia ("früher")');
  expect(document.body.textContent).not.toMatch(/Not added|several columns/);
});

it('tells of a pasted text while the user works through it, and of no term that is gone', async () => {
  vi.useFakeTimers();
  const autosuggest = '/api-x/gene-panel-builder/autosuggest';
  const [seizure, ataxia] = ['Seizure', 'Ataxia'].map((name) => ({ id: `HP:${name}`, type: 'HPO', name }));
  const { shown } = mount(TermAutosuggest);
  // Not awaited: the promise settles only after the request below has been answered. A "related"
  // match is added, but with a remark to check it.
  void shown.bulkAddText('Fits\n\nHeart?');
  await answer('GET', autosuggest, [{ ...seizure, fullMatch: 'related' }]);
  await rendered();
  type('Search terms', 'ataxia');
  await rendered();
  await vi.advanceTimersByTimeAsync(250);
  await answer('GET', autosuggest, [ataxia]);
  hitKey('input', 'ArrowDown');
  hitKey('input', 'Enter');
  await rendered();
  expect(shown.selectedTerms()).toHaveLength(2);
  expect(document.body.textContent).toMatch(/Added, please check: Seizure \("Fits"\).*Not added: “Heart\?”/s);
  press('Remove Seizure');
  await rendered();
  expect(document.body.textContent).not.toContain('please check');
});

it('lets no form save while it tries again what has failed', async () => {
  const autosuggest = '/api-x/gene-panel-builder/autosuggest';
  const { shown } = mount(TermAutosuggest);
  void shown.bulkAddText('Seizure');
  await answer('GET', autosuggest, { detail: 'The server is busy.' }, 503);
  expect(shown.refusesUnusedText()).toBe(false);
  // The retry clears the failure first, so the text left in the box counts as unused again until
  // the empty answer takes it away.
  press('Parse & Resolve Terms');
  expect(shown.refusesUnusedText()).toBe(true);
  await answer('GET', autosuggest, []);
  expect(shown.refusesUnusedText()).toBe(false);
});
