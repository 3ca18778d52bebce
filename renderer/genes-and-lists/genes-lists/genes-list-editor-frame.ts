/*
 * Lays out the editor of a list: a sticky header with the heading, the buttons and the failure
 * text, above a fieldset with the projected fields and the table of genes. It keeps no draft:
 * contents come in through inputs, and clicks go out as events for the parent to act on. During a
 * save the buttons and the fieldset are disabled together.
 */
import { booleanAttribute, Component, input, model, output } from '@angular/core';
import { InlineError } from '../../frame/loading/inline-error';
import { Section } from '../../frame/widgets/section';
import { GeneEntriesTable, type GeneEntry } from './gene-entries-table';

/** Around the fields of a list, marked `listDetails`, and the form that adds a gene to its draft, marked `addGene`. */
@Component({
  selector: 'app-genes-list-editor-frame',
  imports: [GeneEntriesTable, InlineError, Section],
  host: { class: 'block' },
  template: `
    <header class="sticky top-0 z-2 flex flex-col gap-2 border-b bg-base-100 px-4 py-3 sm:px-6">
      <div class="flex flex-wrap items-center gap-2">
        <h2 class="grow text-title">{{ exists() ? 'Edit Gene List' : 'Create New Gene List' }}</h2>
        <button type="button" class="btn" [disabled]="isSaving()" (click)="cancelled.emit()">Cancel</button>
        <button type="button" class="btn btn-primary" [disabled]="!isValid() || isSaving()" (click)="saved.emit()">
          <ng-content select="[saveIcon]" />Save List
        </button>
      </div>
      <app-inline-error [text]="problem()" />
    </header>

    <!-- What was changed during a save would not be stored. -->
    <fieldset class="flex min-w-0 flex-col gap-4 p-4 sm:p-6" [disabled]="isSaving()">
      <app-section heading="List Details"><ng-content select="[listDetails]" /></app-section>
      <app-section flush [heading]="'Genes (' + entries().length + ')'">
        <ng-content select="[addGene]" />
        <app-gene-entries-table
          removable
          class="max-h-96 overflow-y-auto"
          symbolHeading="Symbol"
          emptyText="No genes added to this list yet. Use the form above to add genes."
          [entries]="entries()"
          [(expanded)]="expanded"
          (removed)="removed.emit($event)"
        />
      </app-section>
    </fieldset>
  `,
})
export class GenesListEditorFrame {
  readonly exists = input.required<boolean>();
  readonly isValid = input.required<boolean>();
  /**
   * Thanks to the transform, the bare attribute in a template counts as true.
   */
  readonly isSaving = input(false, { transform: booleanAttribute });
  /**
   * Required even when there is nothing to report, in which case the parent passes undefined.
   */
  readonly problem = input.required<string | undefined>();
  readonly entries = input.required<readonly GeneEntry[]>();
  /**
   * Bound both ways to the table, so rows open and close even if the parent does not bind it.
   */
  readonly expanded = model<readonly string[]>([]);
  readonly cancelled = output();
  readonly saved = output();
  /**
   * The editor removes by object identity, so this has to be the very object from `entries`, not a
   * copy.
   */
  readonly removed = output<GeneEntry>();
}
