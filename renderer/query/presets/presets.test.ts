/*
 * Runs the preset dialog, the sidebar list and the dropdown as a user would: by typing, pressing
 * and reading the page, with the HTTP answers given by hand. Request bodies are compared in full,
 * since they show what the form made of the input. The dialog tests also cover refusals, failures
 * and the question before deleting.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import type { FilterPreset } from '#shared/filter-preset';
import { allOf } from '#shared/query-model';
import { expectRequest } from '../../frame/api/api.fixture';
import { answer, first, hitKey, press, rendered, textOf, type } from '../../screen.fixture';
import { choose, emitted, fire, mount, pageText, where } from '../query.fixture';
import { FilterPresetDialog } from './filter-preset-dialog';
import { presetIdentity } from './preset-name';
import { PresetsDropdownComponent } from './presets-dropdown';
import { VariantsTableFilterPresets } from './variants-table-filter-presets';

const RESOURCE = '/api-x/sql-queries';
const vcf = { authority: 'local', contentType: 'vcf', semanticVersion: '1' };
/**
 * Two conditions and a sort order, so the tests notice if any part of the query is lost on the
 * way.
 */
const conditions = { ...where('AF<0.01 AND q>3'), sort: [{ name: 'pos' }] };
/**
 * Belongs to 'ana' unless `rest` brings another identity, as `rest` is spread last.
 */
const preset = (name: string, rest: Partial<FilterPreset> = {}) => ({
  ...presetIdentity('ana', name),
  conditions,
  ...rest,
});
/**
 * Finds a field by the start of its placeholder and sends an input event, without which the form
 * would not notice the new value.
 */
const fill = (placeholder: string, value: string) =>
  Object.assign(first(`[placeholder^="${placeholder}"]`), { value }).dispatchEvent(new Event('input'));

describe('the dialog', () => {
  it('saves the query under an organisation, bound to the table type, and keeps the form after a failure', async () => {
    const { shown } = mount(FilterPresetDialog, {
      mode: 'save',
      currentConditions: conditions,
      currentSemanticDescriptor: vcf,
    });
    const names = emitted(shown.filterSavedWithName);
    choose('Namespace', '@lab');
    type('Name', 'rare');
    // Blank text here must leave no key in the body, just as the empty tags in the next field must
    // vanish.
    fill('e.g., High', '  ');
    fill('e.g., quality', ', b ,, a');
    press('Save');
    await answer('POST', RESOURCE, {}, 500);
    // A failed request must not report the preset as saved.
    expect(names).toEqual([]);
    expect(pageText()).toContain('Error saving filter:');

    // Nothing is typed again, so a complete body here proves that the form survived the failure.
    press('Save');
    const saving = expectRequest('POST', RESOURCE);
    // `toStrictEqual` also rejects keys that are present but undefined.
    expect(saving.request.body).toStrictEqual({
      ...presetIdentity('@lab', 'rare'),
      conditions,
      tags: ['b', 'a'],
      semanticDescriptor: vcf,
      seen: null,
    });
    saving.flush({});
    await rendered();
    // The heading shows that a successful save leads back to the list.
    expect([names, textOf('h2')]).toEqual([['rare'], ['Manage Filter Presets']]);
  });

  it('replaces a filter of the same name at the second press alone, and asks again for another name', async () => {
    mount(FilterPresetDialog, { mode: 'save', currentConditions: conditions });
    const save = async (name: string, answered: object, status: number) => {
      type('Name', name);
      press('Save');
      const saving = expectRequest('POST', RESOURCE);
      saving.flush(answered, { status, statusText: 'Answered' });
      await rendered();
      return saving.request.body;
    };
    const message = 'There is already a filter of this name. Save again to replace it.';
    const theirs = preset('rare', { tags: ['approved'] });
    // The first attempt knows of no stored filter. The 409 answer brings the existing one in
    // `now`.
    expect(await save('rare', { message, now: theirs }, 409)).toMatchObject({ seen: null });
    expect(textOf('[role=alert]')).toContain(message);
    // What the user was told counts for one full name only, so another name starts from null
    // again.
    expect(await save('other', { message, now: theirs }, 409)).toMatchObject({ seen: null });
    // Going back to 'rare' sends the filter from the first refusal: the second name has not
    // displaced it.
    expect(await save('rare', {}, 200)).toMatchObject({ seen: theirs });
  });

  // The name of 21 letters breaks two rules and shows both messages. The last row has a valid name
  // but an empty query, which blocks saving without a message on the name.
  it.each([
    ['', conditions, ['Filter name is required']],
    ['a b', conditions, ['Only letters, numbers, hyphens and underscores allowed']],
    ['a'.repeat(21), conditions, ['Maximum 20 characters', 'Only letters, numbers, hyphens and underscores allowed']],
    ['fine', allOf(), []],
  ])('does not save the name "%s" with %j', (name, currentConditions, messages) => {
    mount(FilterPresetDialog, { mode: 'save', currentConditions });
    type('Name', name);
    // Leaving the field marks it as touched, as a user would.
    fire('Name', 'blur');
    press('Save');
    expect(textOf('[role=alert] p')).toEqual(messages);
    // Fails if any request is still open, so it proves that Save sent nothing.
    TestBed.inject(HttpTestingController).verify();
  });

  it('keeps the owner and the binding of an edited preset', () => {
    const editPreset = preset('old', {
      ...presetIdentity('@gone', 'old'),
      semanticDescriptor: vcf,
      tags: ['t'],
      description: 'd',
    });
    // The current conditions are empty, so the ones in the request can only come from the edited
    // preset.
    mount(FilterPresetDialog, { currentConditions: allOf(), editPreset });
    press('Update');
    // The full name is unchanged, so the preset as it was opened goes along as `seen`.
    expect(expectRequest('POST', RESOURCE).request.body).toEqual({ ...editPreset, seen: editPreset });
  });

  it('tells a failed list from an empty one, and deletes only after the question', async () => {
    const closings = emitted(mount(FilterPresetDialog, { currentConditions: allOf() }).shown.closeDialog);
    await answer('GET', RESOURCE, {}, 500);
    // After a failure the page must not claim that there are no presets.
    expect(pageText()).not.toContain('No saved filter presets');
    press('Try again');
    await answer('GET', RESOURCE, [preset('rare', { tags: ['a', 'b', 'c', 'd', 'e'] })]);
    // Of five tags two are shown, and '+3' stands for the rest.
    expect(textOf('li p span')).toEqual(['2 condition(s)', 'a', 'b', '+3']);

    press('Delete filter');
    hitKey('[role=alertdialog]', 'Escape');
    // Escape took away the question alone: the dialog has not asked to be closed.
    expect([textOf('[role=alertdialog]'), closings]).toEqual([[], []]);
    press('Delete filter');
    press('Delete');
    const deleting = expectRequest('DELETE', RESOURCE);
    expect(deleting.request.params.get('id')).toBe('ana/rare');
    deleting.flush({});
    // Deleting fetches the list anew, so a second GET has to be answered.
    await answer('GET', RESOURCE, []);
    expect(pageText()).toContain('No saved filter presets');
  });
});

it('narrows the sidebar list by table type and by any of the chosen tags', () => {
  const filterPresets = [
    preset('bound', { semanticDescriptor: vcf, tags: ['b', 'Z'] }),
    preset('free', { tags: ['a'] }),
    preset('plain'),
  ];
  const deleted = emitted(
    mount(VariantsTableFilterPresets, { filterPresets, semanticDescriptor: vcf }).shown.deleteFilterPreset,
  );
  // The list starts out limited to the table type. Only the tags of 'bound' are offered, in sorted
  // order: 'Z' before 'b'.
  expect([textOf('li'), textOf('div > .tag.block')]).toEqual([['bound'], ['Z', 'b']]);
  // The first press lifts the limit, which brings up the tag 'a' of the unbound preset.
  for (const chip of ['Matching table type only', 'a', 'Z']) press(chip);
  // One matching tag is enough: 'bound' has 'Z' and 'free' has 'a', while 'plain' has none and
  // drops out.
  expect(textOf('li')).toEqual(['bound', 'free']);
  press('More options');
  press('Delete');
  // The menu pressed is that of the first row, and the event carries the full id.
  expect(deleted).toEqual(['ana/bound']);
});

it('shows the default, four favourites and the four newest in the menu', () => {
  // Nothing is bound, so the menu shows the demo items.
  mount(PresetsDropdownComponent);
  press('Switch View');
  expect(textOf('[aria-label=Default] button')).toEqual(['Global Overview']);
  expect(textOf('[aria-label=Favorites] button')).toHaveLength(4);
  // Newest first. 'Old Dashboard' is the fifth by time and is cut off.
  expect(textOf('[aria-label="Recently Used"] button')).toEqual([
    'System Health',
    'Server Logs',
    'Active Users',
    'Error Tracking',
  ]);
});
