/*
 * Connects the preset editor to the filter presets: it supplies the calls that read, store and
 * remove them, the conversions between preset and draft, and the form over that draft. A new draft
 * starts from the conditions the host passes in, and results go back to the host through outputs.
 * The editor holds the draft and the form edits that same signal, so the editor has to be created
 * before the form.
 */
import { Component, inject, input, output, viewChild } from '@angular/core';
import { apply, form, FormField, maxLength } from '@angular/forms/signals';
import type { FilterPreset } from '#shared/filter-preset';
import type { WhereQueryExtended } from '#shared/query-model';
import type { SemanticDescriptor } from '#shared/table-database';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Field } from '../../frame/widgets/field';
import type { BuilderColumn } from '../builder-columns';
import { QueryBuilderGraphical } from '../builder/query-builder-graphical';
import { conditionsOf, topMembers } from '../query-nodes';
import { PresetDialog, PresetFacts } from './preset-dialog';
import { draftOf, type PresetDraft, presetOf } from './preset-draft';
import { presetEditor } from './preset-editor';
import { SHORT_NAME_MESSAGES } from './preset-name';
import { PresetNameField, presetNameRules } from './preset-name-field';
import { SavedSqlQueryService } from './saved-sql-query-service';
import { TableTypeBinding } from './table-type-binding';

/** Lists, saves, edits and deletes filter presets. An overlay that its host removes when asked to. */
@Component({
  selector: 'app-filter-preset-dialog',
  imports: [Field, FormField, PresetDialog, PresetFacts, PresetNameField, QueryBuilderGraphical, TableTypeBinding],
  host: { class: 'contents' },
  templateUrl: './filter-preset-dialog.component.html',
})
export class FilterPresetDialog {
  private readonly client = inject(SavedSqlQueryService);
  /**
   * Undefined while no graphical builder is rendered, hence the optional call in `finishTyping`.
   */
  private readonly builder = viewChild(QueryBuilderGraphical);
  private readonly user = inject(AppSignalStateService).user;

  readonly mode = input<'browse' | 'save'>('browse');
  /**
   * A required input cannot be read while the class is being constructed, which is why `newDraft`
   * reads it inside a function.
   */
  readonly currentConditions = input.required<WhereQueryExtended>();
  readonly currentSemanticDescriptor = input<SemanticDescriptor | null>();
  readonly editPreset = input<FilterPreset | null>();
  readonly availableColumns = input<readonly BuilderColumn[]>([]);
  readonly sampleId = input<string | null>();
  readonly databaseId = input<string | null>();
  readonly closeDialog = output();
  readonly loadFilter = output<FilterPreset>();
  readonly filterSaved = output();
  readonly filterSavedWithName = output<string>();
  readonly filterDeleted = output();

  /**
   * `mode` and `editPreset` are passed as signals, not as their current values, so the editor can
   * follow later changes by the host. The other members are functions that look up the client, the
   * form and the builder when they are called.
   */
  protected readonly editor = presetEditor<FilterPreset, PresetDraft>({
    kind: 'filter',
    mode: this.mode,
    editPreset: this.editPreset,
    read: () => this.client.getAllSqlQueries(),
    // `seen` decides between the two: a preset that carries it is updated, one without it is
    // created as new.
    store: (preset) => (preset.seen ? this.client.updateSqlQuery(preset) : this.client.createSqlQuery(preset)),
    remove: (id) => this.client.deleteSqlQuery(id),
    // Both outputs fire for one save, first the plain one and then the one with the name.
    saved: (name) => {
      this.filterSaved.emit();
      this.filterSavedWithName.emit(name);
    },
    deleted: () => this.filterDeleted.emit(),
    newDraft: () => ({
      namespace: this.user()?.login ?? '',
      name: '',
      query: this.currentConditions(),
      description: '',
      tagsInput: '',
      semanticDescriptor: this.currentSemanticDescriptor() ?? undefined,
    }),
    draftOf,
    presetOf: (draft) => presetOf(draft, this.availableColumns()),
    // `form` is declared further down and does not exist yet when this object is built; the arrow
    // function puts off the access until a reset is asked for.
    reset: (draft) => this.form().reset(draft),
    // Hands over what is still being typed in the builder, which is not part of the draft until it
    // is applied.
    finishTyping: () => this.builder()?.applyDraft(),
  });
  /**
   * The form writes into the editor's draft directly, so there is no second copy to keep in step.
   * The name rules apply to the draft as a whole, while the description is limited to 200
   * characters.
   */
  protected readonly form = form(this.editor.draft, (draft) => {
    apply(draft, presetNameRules(SHORT_NAME_MESSAGES));
    maxLength(draft.description, 200);
  });

  protected getFilterConditionCount({ conditions }: FilterPreset): number {
    return topMembers(conditionsOf(conditions)).length;
  }
}
