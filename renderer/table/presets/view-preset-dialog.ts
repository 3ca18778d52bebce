/*
 * Connects the shared preset editor to view presets: where they are read, stored and removed, and
 * how a preset becomes an editable draft and back. The editor owns the draft, the signal form
 * edits that draft under the name rules, and the results leave through the outputs. A new draft
 * starts from the table's current columns and type, an edited one from the preset's own.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { apply, form } from '@angular/forms/signals';
import { isValidPresetName } from '#shared/preset-name';
import type { SemanticDescriptor } from '#shared/table-database';
import type { ViewPreset, ViewPresetColumn } from '#shared/view-preset';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { namespaceOf, presetIdentity, SHORT_NAME_MESSAGES } from '../../query/presets/preset-name';
import { PresetDialog, PresetFacts } from '../../query/presets/preset-dialog';
import { presetEditor } from '../../query/presets/preset-editor';
import { PresetNameField, presetNameRules } from '../../query/presets/preset-name-field';
import { TableTypeBinding } from '../../query/presets/table-type-binding';
import { toViewPresetColumns } from '../columns/column-layout';
import { ColumnChips } from './column-chips';
import { DefaultViewStar } from './default-view-star';
import { SavedColumnsService } from './saved-columns-service';
import { UserSettingsService } from './user-settings-service';

/**
 * What the form edits. Namespace and name are kept apart here and joined into the preset's
 * identity by `presetOf`.
 */
interface ViewDraft {
  /** Absent for a new view. */
  edited?: ViewPreset;
  namespace: string;
  name: string;
  columns: ViewPresetColumn[];
  semanticDescriptor?: SemanticDescriptor;
}

/**
 * Spread first, so that the text for a missing name replaces the shared one.
 */
const NAME_MESSAGES = { ...SHORT_NAME_MESSAGES, required: 'View name is required' };

/** Lists, saves, edits and deletes view presets. An overlay that its host removes when asked to. */
@Component({
  selector: 'app-view-preset-dialog',
  imports: [ColumnChips, DefaultViewStar, PresetDialog, PresetFacts, PresetNameField, TableTypeBinding],
  templateUrl: './view-preset-dialog.component.html',
  host: { class: 'contents' },
})
export class ViewPresetDialog {
  private readonly client = inject(SavedColumnsService);
  private readonly user = inject(AppSignalStateService).user;
  private readonly userSettingsService = inject(UserSettingsService);

  readonly mode = input<'browse' | 'save'>('browse');
  /**
   * Seeds new drafts only; editing a preset ignores it.
   */
  readonly currentColumns = input.required<readonly ViewPresetColumn[]>();
  readonly currentSemanticDescriptor = input<SemanticDescriptor | null>();
  readonly editPreset = input<ViewPreset | null>();

  readonly closeDialog = output();
  readonly loadView = output<ViewPreset>();
  readonly viewSaved = output();
  readonly viewSavedWithName = output<string>();
  readonly viewDeleted = output();

  /**
   * Declared before `form`, which needs `editor.draft` when it is created.
   */
  protected readonly editor = presetEditor<ViewPreset, ViewDraft>({
    kind: 'view',
    mode: this.mode,
    editPreset: this.editPreset,
    read: () => this.client.getEveryViewPreset(),
    // `seen` tells a record that was stored before from a new one. Both methods currently send the
    // same request.
    store: (view) => (view.seen ? this.client.updateSelectedColumns(view) : this.client.createSelectedColumns(view)),
    remove: (id) => this.client.deleteSelectedColumns(id),
    // Two outputs fire for one save, first the plain one and then the one with the name.
    saved: (name) => {
      this.viewSaved.emit();
      this.viewSavedWithName.emit(name);
    },
    deleted: () => this.viewDeleted.emit(),
    // Without a signed-in user the namespace is empty, and `presetOf` then yields no preset to
    // save.
    newDraft: () => ({
      namespace: this.user()?.login ?? '',
      name: '',
      columns: toViewPresetColumns(this.currentColumns()),
      semanticDescriptor: this.currentSemanticDescriptor() ?? undefined,
    }),
    draftOf,
    presetOf,
    // `form` is a later field, so this must stay a callback that runs only after construction;
    // calling it while the editor is being built would find `form` undefined.
    reset: (draft) => this.form().reset(draft),
  });
  protected readonly form = form(this.editor.draft, (draft) => apply(draft, presetNameRules(NAME_MESSAGES)));

  protected readonly defaultPresetFullName = computed(() =>
    this.userSettingsService.defaultViewPresetFor(this.currentSemanticDescriptor()),
  );

  /**
   * Fills the shared settings that `defaultPresetFullName` reads; the emitted value itself is not
   * needed.
   */
  constructor() {
    this.userSettingsService.ensureLoaded().subscribe();
  }

  /**
   * Accepts a partial preset, and missing columns count as none: "0 visible / 0 total columns".
   */
  protected countVisible({ columns = [] }: Partial<ViewPreset>): string {
    return `${columns.filter(({ visible }) => visible).length} visible / ${columns.length} total columns`;
  }
}

function draftOf(edited: ViewPreset): ViewDraft {
  const { fullName, name, columns, semanticDescriptor } = edited;
  return {
    edited,
    namespace: namespaceOf(fullName),
    name,
    columns: toViewPresetColumns(columns),
    semanticDescriptor,
  };
}

/**
 * Undefined means that the draft cannot be saved yet. The table type is spread in conditionally,
 * so an unbound view has no such key at all.
 */
function presetOf({ namespace, name, columns, semanticDescriptor }: ViewDraft): ViewPreset | undefined {
  if (!namespace || !isValidPresetName(name)) return undefined;
  return { ...presetIdentity(namespace, name), columns, ...(semanticDescriptor && { semanticDescriptor }) };
}
