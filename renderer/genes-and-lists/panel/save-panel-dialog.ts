/*
 * Turns a panel's chosen genes into a stored genes list. The opener passes in the genes, the saver
 * and what the dialog needs for its summary and its preselected owner. Submitting the form runs
 * the save action, which stores the details, then the genes, and then closes the dialog with
 * `true`. If either step fails, the dialog stays open with the failure's text, and the next submit
 * goes through the same saver. The other ways out close it without a result, and do nothing while
 * a save is running.
 */
import { Component, inject, signal } from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { failureText } from '../../frame/api/failure-text';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { TopmostLayer } from '../../frame/directives/topmost-layer';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Field } from '../../frame/widgets/field';
import { FIRST_LIST_VERSION } from '../genes-lists/genes-list-api';
import type { GenesListSaver, WantedGene } from '../genes-lists/genes-list-saver';
import { organizationNamespace, ownerNamespaces, resolveOwner } from '../genes-lists/list-owners';

interface Panel {
  genes: WantedGene[];
  termCount: number;
  /**
   * Used only to preselect an owner. The owners on offer come from the user, so an organisation
   * named here does not become selectable by that.
   */
  sampleOrganizations: readonly { publicId?: string; name: string }[];
  /** Outlives this form, so that a list that is only half saved is finished at the next try. */
  saver: GenesListSaver;
}

/** Stores a panel as a new genes list. Closes with `true` when all of it is stored. */
@Component({
  selector: 'app-save-panel-dialog',
  imports: [Field, FormField, FormRoot, InlineError],
  hostDirectives: [KeepFocus, TopmostLayer],
  host: { class: 'dialog-body block w-lg max-w-full pt-3.5' },
  template: `
    <div class="mb-3 flex items-center justify-between">
      <h2 class="dialog-title">Save Gene List</h2>
      <button type="button" class="icon-button rounded-full text-base" aria-label="Close" (click)="closeSaveModal()">
        ✕
      </button>
    </div>
    <form [formRoot]="form">
      <app-field label="List Name" starred>
        <input
          cdkFocusInitial
          class="input"
          placeholder="e.g. Early Onset Epilepsy & ID Panel"
          [formField]="form.name"
        />
      </app-field>
      <app-field label="Owner">
        <select class="select" [formField]="form.namespace">
          @for (owner of owners; track owner.value) {
            <option [value]="owner.value">{{ owner.label }}</option>
          }
        </select>
      </app-field>
      <app-field label="Description / Clinical Context">
        <textarea
          rows="2"
          class="textarea min-h-0"
          placeholder="e.g. Custom gene selection filtered for Green/Amber confidence on HPO Seizures and PanelApp ID."
          [formField]="form.description"
        ></textarea>
      </app-field>
      <div class="mb-3 rounded-field bg-base-200 px-3 py-2">
        <p class="font-medium">Summary:</p>
        <p>Genes selected: {{ dialog.data.genes.length }}</p>
        <p>Source Terms: {{ dialog.data.termCount }} terms linked</p>
      </div>
      <app-inline-error [text]="saveCurrentPanel.failure()" />
      <div class="dialog-actions">
        <button type="button" class="btn" [disabled]="saveCurrentPanel.isRunning()" (click)="closeSaveModal()">
          Cancel
        </button>
        <button class="btn btn-primary" [disabled]="!form.name().value().trim() || saveCurrentPanel.isRunning()">
          {{ saveCurrentPanel.isRunning() ? 'Saving...' : 'Save Gene List' }}
        </button>
      </div>
    </form>
  `,
})
export class SavePanelDialog {
  readonly dialog = injectDialogRef<Panel, true>();
  private readonly user = inject(AppSignalStateService).user;

  /**
   * Read once, when the dialog is created. It must stand above `form`, whose initial namespace is
   * looked up in these owners while the fields are being initialised.
   */
  protected readonly owners = ownerNamespaces(this.user());
  /**
   * The day in the suggested name is the UTC one, cut from the first ten characters of the ISO
   * text. The submission action is a closure, so it may name `saveCurrentPanel`, which is
   * initialised only after this field.
   */
  protected readonly form = form(
    signal({
      name: `panel-${new Date().toISOString().slice(0, 10)}`,
      namespace: this.defaultOwnerNamespace(),
      description: '',
    }),
    { submission: { action: () => this.saveCurrentPanel.run() } },
  );

  protected readonly saveCurrentPanel = action(
    async () => {
      // Taken before the first await, so that one save works with one state of the form, whatever
      // is typed while it runs.
      const { name, namespace, description } = this.form().value();
      const details = {
        name: name.trim(),
        version: FIRST_LIST_VERSION,
        comment: description.trim() || undefined,
        ...resolveOwner(this.user(), namespace),
        publiclyAvailable: false,
      };
      // The genes are not sent unless the details went through, and `true` is reported only after
      // both. An opener that gets `true` can therefore rely on a complete list.
      const { saver, genes } = this.dialog.data;
      await saver.saveDetails(details);
      await saver.saveGenes(genes);
      this.dialog.close(true);
    },
    (cause) => failureText(cause, 'Failed to save gene list.', ['detail', 'title']),
  );

  constructor() {
    inject(TopmostLayer).escaped.subscribe(() => this.closeSaveModal());
  }

  protected closeSaveModal(): void {
    // Closing in the middle of a save would not stop it, and its failure would have no place left
    // to show. Closing without a value lets the opener tell this from a finished save.
    if (!this.saveCurrentPanel.isRunning()) this.dialog.close();
  }

  /** The sample's organisation, if it has just one and the user belongs to it. */
  private defaultOwnerNamespace(): string {
    // With one organisation A, `only` is A and `others` is empty, so A is chosen if the user's
    // owners include it. With A and B, `others` has one member, so the search matches nothing,
    // even if the user belongs to both.
    const [only, ...others] = this.dialog.data.sampleOrganizations.map(organizationNamespace);
    const ofSample = this.owners.find(({ value }) => value === only && others.length === 0);
    // Falls back to the first owner on offer, and to an empty text if there is none at all.
    return (ofSample ?? this.owners[0])?.value ?? '';
  }
}
