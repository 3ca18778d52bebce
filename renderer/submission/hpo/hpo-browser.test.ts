/*
 * Follows one term through search, tree and ticks, with the host's selection kept in a signal. The
 * term has two parents, so its rows and ticks must agree in two places.
 */
import { signal } from '@angular/core';
import { afterEach, expect, it, vi } from 'vitest';
import type { HpoTerm } from '#shared/phenotype-terms';
import { mount } from '../../query/query.fixture';
import { toggled } from '../../query/toggled';
import { all, answer, first, press, rendered, textOf, type } from '../../screen.fixture';
import { HpoBrowser } from './hpo-browser';

const HPO = '/api-x/hpo2';
const ROOT = { id: 1, name: 'All', hasChildren: true, childrenIds: [2, 3, 4] };
const MIDDLE = { id: 2, name: 'Middle', hasChildren: true, parentIds: [1], childrenIds: [3] };
/**
 * The brackets and the dot would mean something else in a regular expression, and the two
 * spellings test that capitals are ignored when matches are highlighted.
 */
const TARGET = { id: 3, name: 'A (b.) a (B.', hasChildren: false, parentIds: [1, 2] };

afterEach(() => vi.useRealTimers());

it('shows a term under each parent with one tick, and the siblings once a parent is opened anew', async () => {
  vi.useFakeTimers();
  const ticked = signal<number[]>([]);
  mount(HpoBrowser, {
    isSelectedFn: ({ id }: HpoTerm) => ticked().includes(id),
    onToggleSelection: ({ id }: HpoTerm) => ticked.update((ids) => toggled(ids, id)),
  });
  type('Search HPO', '(b.');
  await rendered();
  await vi.advanceTimersByTimeAsync(300);
  await answer('GET', HPO, { results: [{ term: TARGET }] });
  expect(textOf('[aria-current] .font-bold')).toEqual(['(b.', '(B.']);

  first('[aria-current]').click();
  await answer('GET', `${HPO}/3`, TARGET);
  await answer('GET', `${HPO}/3/ancestors`, [MIDDLE, ROOT]);
  const ticks = () => all(':checked').length;
  first(`[aria-label="${TARGET.name}"]`).click();
  // One id is selected, but two boxes are checked: one below All and one below Middle.
  expect([ticked(), ticks()]).toEqual([[3], 2]);
  ticked.set([]);
  expect(ticks()).toBe(0);

  // The first press closes the open root and the second opens it again, which asks for its
  // children.
  async function reopen(children: object, status?: number): Promise<void> {
    press('Open All');
    press('Open All');
    await answer('GET', `${HPO}/1/children`, children, status);
  }
  await reopen({ detail: 'Down.' }, 500);
  expect(textOf('[role=alert] p')).toEqual(['The terms below this one could not be loaded. Down.']);
  // After the failure, opening again repeats the request. The answer starts with Zed, but the rows
  // are expected in order of name.
  await reopen([{ id: 4, name: 'Zed', hasChildren: false }, MIDDLE, TARGET]);
  expect(textOf('app-tree-node [title]')).toEqual(['All', TARGET.name, 'Middle', 'Zed']);
});
