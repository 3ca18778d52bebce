/*
 * Clicks through the mounted kanban board to check that no more than one menu is open and that the
 * selection's menu does not outlive its selection.
 */
import { expect, it } from 'vitest';
import { mount } from '../../../query/query.fixture';
import { all, buttons, first, press, rendered } from '../../../screen.fixture';
import { KanbanComponent } from './kanban';

it('closes the menu of a selection that is gone', () => {
  mount(KanbanComponent);
  const toggle = () => first('article input').click();
  toggle();
  press('1 Selected');
  // Without this check the last one would also pass if the menu had never opened.
  expect(all('.popup')).toHaveLength(1);
  toggle();
  toggle();
  expect(all('.popup')).toHaveLength(0);
});

it("opens one card's menu in place of another's", async () => {
  mount(KanbanComponent);
  for (const card of [0, 1]) {
    press('More actions', card);
    await rendered();
  }
  expect(
    buttons('More actions')
      .map((one) => one.ariaExpanded === 'true')
      .slice(0, 2),
  ).toEqual([false, true]);
  expect(all('.popup')).toHaveLength(1);
});
