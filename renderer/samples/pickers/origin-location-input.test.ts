/*
 * Types into the field under a fake clock, answers the suggestion requests by hand, and compares
 * the chosen id with the text on show. The second test sets the id from outside instead, where no
 * request may follow.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { takeRequests } from '../../frame/api/api.fixture';
import { mount, pageText } from '../../query/query.fixture';
import { answer, first, hitKey, press, rendered, type } from '../../screen.fixture';
import { OriginLocationInput } from './origin-location-input';

const PLACES = '/api-x/geonames/autosuggest';
const shownText = () => Reflect.get(first('input'), 'value');

/**
 * The clock is moved on by 300 ms, so that the pause after typing is over before requests are
 * looked for.
 */
async function typeAndPause(text: string): Promise<void> {
  type('Place of Origin', text);
  await vi.advanceTimersByTimeAsync(300);
  await rendered();
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('asks from three characters on, chooses by keyboard, and drops the place at the next key', async () => {
  const { shown } = mount(OriginLocationInput);
  // Four characters with the spaces, but only two without them, so nothing is asked.
  await typeAndPause(' pa ');
  expect(pageText()).toContain('Type at least 3 characters to search.');
  expect(takeRequests()).toEqual([]);

  await typeAndPause('par');
  const place = (geonameId: number, name: string, admin1Name?: string) => ({
    geonameId,
    matchedName: name,
    canonicalName: name,
    admin1Name,
    countryName: 'Italy',
  });
  await answer('GET', PLACES, [place(1, 'Parete'), place(2, 'Parma', 'Emilia-Romagna')]);
  // With no suggestion active yet, one step up lands on the last, which is Parma.
  hitKey('input', 'ArrowUp');
  hitKey('input', 'Enter');
  expect([shown.selectedGeonameId(), shownText()]).toEqual([2, 'Parma, Emilia-Romagna, Italy']);

  type('Place of Origin', 'Parm');
  // Checked before the clock moves: the id goes with the keystroke, not with the next search.
  expect(shown.selectedGeonameId()).toBeNull();
  await typeAndPause('Parm');
  await answer('GET', PLACES, {}, 500);
  expect(pageText()).toContain('Location suggestions are temporarily unavailable.');
});

it("shows the form's place without asking, by its number while it has no text", async () => {
  const { shown, update } = mount(OriginLocationInput);
  update({ selectedGeonameId: 756135 });
  expect(shownText()).toBe('756135');
  // The text replaces the number although the id has not changed.
  update({ initialDisplayValue: 'Warsaw, Poland' });
  await vi.advanceTimersByTimeAsync(300);
  expect([shownText(), takeRequests()]).toEqual(['Warsaw, Poland', []]);
  press('Clear place of origin');
  expect([shown.selectedGeonameId(), shownText()]).toEqual([null, '']);
});
