import { expect, it } from 'vitest';
import { mount } from '../../../query/query.fixture';
import { all, first, press } from '../../../screen.fixture';
import { KanbanComponent } from './kanban';

it('closes the menu of a selection that is gone', () => {
  mount(KanbanComponent);
  const toggle = () => first('article input').click();
  toggle();
  press('1 Selected');
  expect(all('.popup')).toHaveLength(1);
  toggle();
  toggle();
  expect(all('.popup')).toHaveLength(0);
});
