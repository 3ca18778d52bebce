/*
 * Checks the order in which the Enter key picks a highlighted row, an exact name or the typed
 * text.
 */
import { expect, it } from 'vitest';
import { choiceOnEnter, searchPeople } from './people';

it.each([
  ['the highlighted one, whatever the text', 'amara lindholm', 1, 'Bruno Castellan', undefined],
  ['the one with this name in any letter case', 'AMARA lindholm', -1, 'Amara Lindholm', undefined],
  ['a part of a name as a new entry', ' Amara ', -1, 'Amara', true],
  ['a name with a blank after it as a new entry', 'Amara Lindholm ', -1, 'Amara Lindholm', true],
  ['the text on the row below the last person', 'am', 12, 'am', true],
  ['nothing for blanks', '  ', -1, undefined, undefined],
])('Enter takes %s', (_, text, highlighted, label, isNew) => {
  // An empty search returns all twelve people, at indexes 0 to 11, so 12 is the row below them.
  const choice = choiceOnEnter(searchPeople(''), highlighted, text);
  // The id is left out because a new entry's id contains the current time.
  expect([choice?.label, choice?.isNew]).toEqual([label, isNew]);
});
