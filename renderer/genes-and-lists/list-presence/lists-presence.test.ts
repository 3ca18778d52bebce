/*
 * Drives the genes widget through its rendered page against a test API, where a test presses
 * buttons and answers each request by hand. The order of those answers is therefore part of each
 * test. The cases cover the row's wording, a save of subscriptions that fails halfway and is
 * repeated, and a new list whose first entry fails.
 */
import { TestBed } from '@angular/core/testing';
import { expect, test, vi } from 'vitest';
import type { ListPresence } from '#shared/variant-record';
import { provideTestApi, takeRequests } from '../../frame/api/api.fixture';
import { provideTooltips } from '../../frame/boot/tooltips';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { all, answer, buttons, first, press, rendered, textOf } from '../../screen.fixture';
import { GenesListsPresenceWidget } from './genes-lists-presence-widget';

const LISTS = '/api-x/v1/genes-lists';
/**
 * These lists have no title, so a chip falls back to the identifier for its label and shows it
 * twice, as in `anna/1anna/1`.
 */
const monitored = (...ids: number[]) => ids.map((id) => ({ id, identifier: `anna/${id}` }));
const row = () => textOf('app-lists-presence p');

/**
 * A user is set because the row renders its two buttons only for one. The returned reference lets
 * a test change an input later.
 */
function openWidget(presence?: ListPresence) {
  TestBed.configureTestingModule({ providers: [provideTestApi(), provideTooltips()] });
  TestBed.inject(AppSignalStateService).setUser({ id: 7 });
  const { componentRef } = TestBed.createComponent(GenesListsPresenceWidget);
  componentRef.setInput('geneSymbol', 'GJB2');
  componentRef.setInput('genesListsGenePresence', presence);
  return componentRef;
}

test.each([
  [undefined, ['No gene lists monitored yet.']],
  [{ absent: monitored(1) }, ['Gene not found on any of the 1 monitored list.']],
  [{ present: monitored(1), absent: monitored(2, 3) }, ['anna/1anna/1', '· not on 2 others']],
])('the presence %j is told', (presence, texts) => {
  openWidget(presence);
  expect(row()).toEqual(texts);
});

test('nothing is chosen before the subscriptions are known, and a save that failed in part is put right', async () => {
  const emitted = vi.fn();
  openWidget().instance.monitoredListIdsChange.subscribe(emitted);
  press('Manage');
  await answer('GET', `${LISTS}/my`, {
    content: [
      { id: '1', name: 'one' },
      { id: '2', name: 'two' },
    ],
  });
  // The user's own lists have arrived, but without the subscriptions there is no draft to build
  // on: nothing can be picked and saving stays disabled.
  await answer('GET', `${LISTS}/subscribed`, {}, 500);
  expect([all('.popup-item'), buttons('Save Preferences')[0]?.disabled]).toEqual([[], true]);

  press('Try again');
  // List 9 is in neither the user's lists nor the presence, so it gets no row, yet it has to
  // survive the save.
  await answer('GET', `${LISTS}/subscribed`, [{ id: '9' }]);
  // The first click moves list 1 out of the choices, so the second click on the first item picks
  // list 2. The draft is then 9, 1, 2.
  first('.popup-item').click();
  first('.popup-item').click();
  press('Save Preferences');
  await answer('POST', `${LISTS}/1/subscribe`, {});
  await answer('POST', `${LISTS}/2/subscribe`, {}, 500);
  expect(textOf('app-inline-error')).toEqual(['Failed to save preferences.']);

  press('Remove from monitoring');
  press('Save Preferences');
  // List 1 was not subscribed at the start, so a plain comparison would send nothing for it. The
  // DELETE goes out because the failed save had already sent it.
  await answer('DELETE', `${LISTS}/1/subscribe`, {});
  await answer('POST', `${LISTS}/2/subscribe`, {});
  // One emit for two saves: the failed one reports nothing, and the ids are numbers although the
  // API gave text.
  expect(emitted.mock.calls).toEqual([[[9, 2]]]);
  expect(all('[role=dialog]')).toEqual([]);
});

test('a new list is made once though its entry fails, and its chip belongs to that gene alone', async () => {
  const widget = openWidget();
  press('Add to List');
  await answer('GET', `${LISTS}/my`, { content: [] });
  press('Create your first list');
  Object.assign(first('input'), { value: ' Ears / Eyes ' }).dispatchEvent(new Event('input'));
  press('Create & Add');
  expect(await answer('POST', LISTS, { id: '4' })).toMatchObject({ name: 'ears___eyes', title: 'Ears / Eyes' });
  await answer('POST', `${LISTS}/4/entries`, {}, 500);
  expect(textOf('app-inline-error')).toEqual(['Failed to create list.']);

  // The second press sends no POST for a list, only the entry: the list made before is found again
  // by its title.
  press('Create & Add');
  expect(await answer('POST', `${LISTS}/4/entries`, {})).toEqual({ symbol: 'GJB2', hgncId: 0 });
  expect([takeRequests(), row()]).toEqual([[], ['Ears / Eyes4']]);

  // A chip added by hand belongs to the gene it was added for, so another symbol empties the row.
  widget.setInput('geneSymbol', 'GJB6');
  await rendered();
  expect(row()).toEqual(['No gene lists monitored yet.']);
});
