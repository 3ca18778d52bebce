/*
 * Drives the saved query browser through its buttons and fields and checks what reaches the test
 * API. `open` has to answer the list request before a row can be edited. `save` leaves its request
 * unanswered, so each test decides on the reply or shows that nothing was sent.
 */
import { expect, it } from 'vitest';
import { takeRequests } from '../../frame/api/api.fixture';
import { answer, buttons, press, rendered, textOf, type } from '../../screen.fixture';
import { presetIdentity } from '../presets/preset-name';
import { mount, valueOf, where } from '../query.fixture';
import { SavedSqlQueryBrowserComponent } from './saved-sql-query-browser';

const RESOURCE = '/api-x/sql-queries';
const stored = {
  ...presetIdentity('@lab', 'rare'),
  conditions: { ...where('a=1'), sort: [{ name: 'pos' }] },
  description: 'Rare',
  tags: ['t'],
  semanticDescriptor: { authority: 'a', contentType: 'vcf', semanticVersion: '1' },
};

async function open(): Promise<void> {
  mount(SavedSqlQueryBrowserComponent);
  await answer('GET', RESOURCE, [stored]);
}

async function save(text: string): Promise<void> {
  press('Edit');
  type('Conditions', text);
  press('Save');
  await rendered();
}

it.each([
  ['b=2', 'pos'],
  ['b=2 ORDER BY qual', 'qual'],
])('keeps what the form does not show when saving %s', async (text, name) => {
  await open();
  await save(text);
  // `seen` carries the record as it was loaded, beside the changed one.
  expect(await answer('POST', RESOURCE, {})).toEqual({
    ...stored,
    conditions: { ...where('b=2'), sort: [{ name }] },
    seen: stored,
  });
  // The list loads only while no form is open, so this second request also shows that the form has
  // closed.
  await answer('GET', RESOURCE, [stored]);
  expect(textOf('td p')).toEqual(['@lab/', 'rare']);
});

// These texts pass the form's own check, which only asks that the field is not empty, and fail
// when the record is built, before a request.
it.each(['a =', 'a = ) 1', 'fmt_GT <> fmt_GT_MUM'])(
  'saves nothing for "%s", says so and keeps the form',
  async (text) => {
    await open();
    await save(text);
    expect(textOf('form app-inline-error')).toEqual([expect.stringMatching(/^The query was not saved\. \w/)]);
    expect(takeRequests()).toEqual([]);
  },
);

it('starts a new query from the host’s conditions', async () => {
  // The form is open from the start, so there is no list request to answer first.
  mount(SavedSqlQueryBrowserComponent, { showCreateForm: true, conditions: where('a=1 AND b=2') });
  type('Name', 'a b');
  expect(textOf('[role=alert] p')).toEqual(['Name can only contain letters, numbers, underscores, or hyphens.']);
  type('Name', 'new');
  press('Create');
  expect(await answer('POST', RESOURCE, {})).toEqual({
    ...presetIdentity('ana', 'new'),
    conditions: where('a=1 AND b=2'),
    seen: null,
  });
});

it('takes nothing from an edited query into a new one', async () => {
  await open();
  press('Edit');
  type('Name', 'other');
  await rendered();
  expect(valueOf('Namespace')).toBe('@lab');
  // Nobody would be asked about what was typed.
  expect(buttons('Create New Query')[0]?.disabled).toBe(true);
  press('Cancel');
  press('Create New Query');
  // The new form takes its namespace from the user's login, and shows no error for the empty name
  // because nothing has been typed yet.
  expect([valueOf('Namespace'), valueOf('Name'), textOf('[role=alert] p')]).toEqual(['ana', '', []]);
});

it('reports a failed delete, and keeps the row', async () => {
  await open();
  press('Delete');
  // The list is reloaded only after a successful delete, so the refusal leaves the rows alone and
  // its detail follows the action's own message.
  await answer('DELETE', RESOURCE, { detail: 'It is not yours.' }, 403);
  expect(textOf('[role=alert] p')).toEqual(['The query was not deleted. It is not yours.']);
  expect(textOf('td p')).toContain('rare');
});
