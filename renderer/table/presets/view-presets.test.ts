/*
 * Runs the preset services, the sidebar menu and the dialog against a fake API, where each test
 * picks up the expected request and answers it by hand. Since the answers come in the order the
 * test chooses, it can check what is shown before, between and after them. The small builders at
 * the top make presets and settings that belong to the user 'me'.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { ViewPreset } from '#shared/view-preset';
import { expectRequest, provideTestApi, settle } from '../../frame/api/api.fixture';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { press, textOf, type } from '../../screen.fixture';
import { SavedColumnsService } from './saved-columns-service';
import { UserSettingsService } from './user-settings-service';
import { ViewPresetDialog } from './view-preset-dialog';
import { ViewPresetsMenu } from './view-presets-menu';

const PRESETS = '/api-x/selected-columns';
const SETTINGS = '/api-x/v1/user-settings';
/**
 * The table type that the tests bind views and defaults to.
 */
const snv = { authority: 'lab', contentType: 'snv', semanticVersion: '1' };
const defaults = (fullName: string) => ({
  defaultViewPresets: [{ semanticDescriptor: snv, selectedColumnsFullName: fullName }],
});
/**
 * `more` comes last, so it can override any field; the id stays `me/name` even when the full name
 * is overridden.
 */
const view = (name: string, more?: Partial<ViewPreset>): ViewPreset => ({
  id: `me/${name}`,
  namespace: 'me',
  name,
  fullName: `me/${name}`,
  columns: [{ name: 'Gene', visible: true }],
  ...more,
});
/**
 * views(10, 1) gives just v10, and views(0, 10) gives v0 to v9.
 */
const views = (from: number, count: number) => Array.from({ length: count }, (_, index) => view(`v${from + index}`));

beforeEach(() => {
  // Only the `user` signal is replaced; its login becomes the namespace of new views.
  const session = { user: signal({ id: 1, login: 'me', organizations: ['lab'] }) };
  TestBed.configureTestingModule({
    providers: [provideTestApi(), { provide: AppSignalStateService, useValue: session }],
  });
});

describe('SavedColumnsService', () => {
  // The first page holds ten, which is full, so a second is read. One new preset makes 11 and ends
  // the reading as 1 < 10; the same ten again add nothing and leave 10.
  it.each([
    ['a page that is not full', views(10, 1), 11],
    ['a page that brings nothing new', views(0, 10), 10],
  ])('reads on until %s', async (_, secondPage, count) => {
    // The promise is made first, because subscribing is what sends the first request.
    const all = firstValueFrom(TestBed.inject(SavedColumnsService).getEveryViewPreset());
    expectRequest('GET', PRESETS).flush(views(0, 10));
    const second = expectRequest('GET', PRESETS);
    expect(second.request.params.toString()).toBe('page=1&pageSize=10');
    second.flush(secondPage);
    expect(await all).toHaveLength(count);
  });
});

describe('UserSettingsService', () => {
  it('does not let a slow load undo a later change', () => {
    const service = TestBed.inject(UserSettingsService);
    // The load starts at zero changes and stays open while the default is set.
    service.ensureLoaded().subscribe();
    service.setDefaultViewPreset(snv, 'me/new');
    expectRequest('POST', `${SETTINGS}/actions/set-default-view-preset`).flush(defaults('me/new'));
    // The old answer arrives last. One change has been counted since, so it is not stored.
    expectRequest('GET', SETTINGS).flush(defaults('me/old'));
    expect(service.defaultViewPresetFor(snv)).toBe('me/new');
    // One differing field makes it another table type, which has no default.
    expect(service.defaultViewPresetFor({ ...snv, semanticVersion: '2' })).toBeNull();
  });
});

describe('ViewPresetsMenu', () => {
  it("lists the table type's views, moves the star at once, and drops it when the server refuses", () => {
    const menu = TestBed.createComponent(ViewPresetsMenu).componentRef;
    menu.setInput('semanticDescriptor', snv);
    menu.setInput('viewPresets', [view('one', { semanticDescriptor: snv }), view('any')]);
    // 'Last' comes first but has no order, so it sorts as 1000, behind 'All' with -1.
    menu.setInput('backendViewPresets', [
      { id: 'z', name: 'lab/Last' },
      { id: 'a', name: 'All', order: -1 },
    ]);
    expectRequest('GET', SETTINGS).flush(defaults('me/any'));
    const starred = () => textOf('li:has([aria-pressed=true])');
    // 'any' is missing because it has no table type and the filter starts switched on.
    expect(textOf('li')).toEqual(['All', 'Last', '', 'one']);

    // Switches the filter off, which brings the starred 'any' into the list.
    press('Matching table type only');
    expect(starred()).toEqual(['any']);
    press('Set as default for this table type');
    // Checked before the request is answered, so the star has moved on the local change alone.
    expect(starred()).toEqual(['one']);
    expectRequest('POST', `${SETTINGS}/actions/set-default-view-preset`).error(new ProgressEvent('error'));
    // The failure drops the settings altogether, so the star does not go back to 'any' either.
    expect(starred()).toEqual([]);
  });
});

describe('ViewPresetDialog', () => {
  function open(inputs: Record<string, unknown>) {
    const dialog = TestBed.createComponent(ViewPresetDialog).componentRef;
    const currentColumns = [
      { name: 'Pos', visible: true, sticky: true },
      { name: 'Gene', visible: true },
    ];
    // The inputs of a test are spread last and can replace the default columns.
    for (const [name, value] of Object.entries({ currentColumns, ...inputs })) dialog.setInput(name, value);
    TestBed.tick();
    return dialog.instance;
  }

  it('saves the arranged columns, and keeps the form when that fails', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    const saved = vi.fn();
    open({ mode: 'save', currentSemanticDescriptor: snv }).viewSavedWithName.subscribe(saved);
    // The space makes the name invalid, which keeps Save disabled.
    type('Name', 'my view');
    expect(textOf('button:disabled')).toContain('Save');
    type('Name', 'mine');
    press('Hide column');
    press('Save');
    // The refusal carries a `detail`, which has to appear in the alert.
    expectRequest('POST', PRESETS).flush({ detail: 'No room.' }, { status: 507, statusText: 'Full' });
    await settle();
    expect(textOf('[role=alert]')).toContain('Error saving view: No room.');
    expect(saved).not.toHaveBeenCalled();

    // Nothing is typed again: the second request must carry the same name and columns as the
    // first.
    press('Save');
    const request = expectRequest('POST', PRESETS);
    // Hiding acted on the first chip, and 'Gene', given without `sticky`, is sent with false.
    const columns = [
      { name: 'Pos', visible: false, sticky: true },
      { name: 'Gene', visible: true, sticky: false },
    ];
    expect(request.request.body).toEqual({ ...view('mine', { columns, semanticDescriptor: snv }), seen: null });
    request.flush({});
    await settle();
    expect(saved).toHaveBeenCalledWith('mine');
  });

  it("edits a preset's own columns and keeps its owner and binding", () => {
    open({ mode: 'save', editPreset: view('old', { fullName: '@lab/old', semanticDescriptor: snv }) });
    press('Update');
    expect(expectRequest('POST', PRESETS).request.body).toMatchObject({
      id: '@lab/old',
      columns: [{ name: 'Gene' }],
      semanticDescriptor: snv,
    });
  });

  it('deletes only after asking, and lists again', async () => {
    open({});
    expectRequest('GET', PRESETS).flush([view('old')]);
    await settle();
    press('Delete view');
    // The first press only asks; this one confirms, and only then is the request expected.
    press('Delete');
    const request = expectRequest('DELETE', PRESETS);
    expect(request.request.params.get('id')).toBe('me/old');
    request.flush({});
    await settle();
    // Lets pending effects run, so that the renewed listing has been requested before it is looked
    // up.
    TestBed.tick();
    expectRequest('GET', PRESETS).flush([]);
    await settle();
    expect(textOf('app-screen-state p')).toContain('No saved view presets');
  });
});
