/*
 * Edits a saved query, or writes a new one, as a name and a filter text. The inputs fill a draft,
 * the signal form reads and writes that draft, and submitting runs `saveQuery`, which builds a
 * record from it, saves it and emits `closed`. The text is parsed only at that point, so a syntax
 * error appears as a failed save and not as an error of the field.
 */
import { afterNextRender, Component, DestroyRef, inject, input, linkedSignal, output, untracked } from '@angular/core';
import { apply, form, FormField, FormRoot, required } from '@angular/forms/signals';
import type { FilterPreset } from '#shared/filter-preset';
import type { QueryNode } from '#shared/query-model';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Field } from '../../frame/widgets/field';
import { Section } from '../../frame/widgets/section';
import { parseFilterText, writeConditions } from '../filter-text';
import { askedPerson, type CallColumn } from '../presets/asked-person';
import { LONG_NAME_MESSAGES, namespaceOf, presetIdentity } from '../presets/preset-name';
import { PresetNameField, presetNameRules } from '../presets/preset-name-field';
import { PresetSaving, savingFailed } from '../presets/preset-saving';
import { SavedSqlQueryService } from '../presets/saved-sql-query-service';

/** No table is open here, but the keys of a VCF's columns can be told by their form. */
const VCF_KEYS = /\b((info|fmt|csq|vep|ann|bcsq)_\w+|chrom|pos|ref|alt|qual)\b/gi;

@Component({
  selector: 'app-saved-query-form',
  imports: [Field, FormField, FormRoot, InlineError, PresetNameField, Section],
  template: `
    <app-section [heading]="(preset() ? 'Edit' : 'Create') + ' SQL Query'">
      <form [formRoot]="form">
        <app-preset-name-field [namespace]="form.namespace" [name]="form.name" [showErrors]="form().dirty()" />
        <app-field label="Conditions" [showErrors]="form().dirty()">
          <textarea rows="3" class="textarea font-mono" spellcheck="false" [formField]="form.conditions"></textarea>
        </app-field>
        <div class="form-actions">
          <app-inline-error [text]="saveQuery.failure()" />
          <button type="button" class="btn" [disabled]="saveQuery.isRunning()" (click)="closed.emit()">Cancel</button>
          <button class="btn btn-primary" [disabled]="form().invalid() || saveQuery.isRunning()">
            {{ preset() ? 'Save' : 'Create' }}
          </button>
        </div>
      </form>
    </app-section>
  `,
})
export class SavedQueryForm {
  private readonly client = inject(SavedSqlQueryService);
  private readonly user = inject(AppSignalStateService).user;
  private readonly destroyRef = inject(DestroyRef);
  /**
   * `seen` decides the call: a preset that carries it is updated, and one with null there is
   * created.
   */
  private readonly saving = new PresetSaving<FilterPreset>((preset) =>
    preset.seen ? this.client.updateSqlQuery(preset) : this.client.createSqlQuery(preset),
  );

  /** None for a new query, which starts from `conditions`. */
  readonly preset = input<FilterPreset>();
  readonly conditions = input<QueryNode>();
  /** Of the table that is open beside the form. */
  readonly columns = input<readonly CallColumn[]>([]);
  readonly closed = output();

  /**
   * Only another `preset` starts the draft afresh. The user and `conditions` are read untracked,
   * because a change in them would otherwise overwrite what has been typed.
   */
  private readonly draft = linkedSignal(() => {
    const preset = this.preset();
    return untracked(() => ({
      namespace: preset ? namespaceOf(preset.fullName) : (this.user()?.login ?? ''),
      name: preset?.name ?? '',
      conditions: writeConditions(preset ? preset.conditions : this.conditions(), true),
    }));
  });
  protected readonly form = form(
    this.draft,
    (query) => {
      apply(query, presetNameRules(LONG_NAME_MESSAGES));
      // Checks for missing text only; whether it can be parsed is found out in `record`.
      required(query.conditions, { message: 'Conditions are required.' });
    },
    { submission: { action: () => this.saveQuery.run() } },
  );

  protected readonly saveQuery = action(async () => {
    // Built inside the action, so that an error thrown while parsing becomes the failure text and
    // the form stays open.
    const record = this.record();
    await this.saving.save(record, this.preset());
    // The form may have been destroyed while the save was running, and then its output must not
    // emit.
    if (!this.destroyRef.destroyed) this.closed.emit();
  }, savingFailed('The query was not saved.'));

  constructor() {
    askBeforeLeaving(() => this.form().dirty());
    // The name's input element exists only after the first render, so focusing has to wait for it.
    afterNextRender(() => this.form.name().focusBoundControl());
  }

  /** The server replaces the whole record, so what the form does not show is sent back as it was. */
  private record(): FilterPreset {
    const { namespace, name, conditions } = this.draft();
    // Hands the parser the column keys found in the text: "pos > 5 AND info_AF < 0.1" gives pos
    // and info_AF. `match` returns null when it finds none, hence the empty list.
    const parsed = parseFilterText(conditions, conditions.match(VCF_KEYS) ?? []);
    if (!parsed) throw new Error('Its conditions are unfinished.');
    const preset = this.preset();
    const sort = preset?.conditions?.sort;
    // The parsed part comes last, so a typed ORDER BY wins. With a stored sort by pos, "b=2" keeps
    // pos and "b=2 ORDER BY qual" sorts by qual.
    const query = { ...(sort && { sort }), ...parsed };
    const person = askedPerson(query, this.columns(), preset);
    // The old preset is spread first, so that the new name, conditions and person override it
    // while its tags and description remain.
    return { ...preset, ...presetIdentity(namespace, name), conditions: query, person };
  }
}
