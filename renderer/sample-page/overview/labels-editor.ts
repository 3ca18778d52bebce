/*
 * Shows the sample's labels as tags, and a picker in their place while the user edits them. The
 * edit holds the draft and whether the editor is open; `InPlaceEditor` adds opening, closing and
 * saving. Each pick replaces the draft's value, and nothing reaches the store before "Save
 * labels".
 */
import { Component, inject } from '@angular/core';
import { SAMPLE_FACTS } from '#shared/api/sample-facts';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { InlineError } from '../../frame/loading/inline-error';
import { Section } from '../../frame/widgets/section';
import { keptInTab } from '../../notebook/editors/kept-in-tab';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { LabelsSelect } from '../../samples/labels-select';
import { InPlaceEdit, InPlaceEditor } from './in-place-editor';

/**
 * The labels are handed over as a function, so they are read from the store when asked for, not
 * once when the edit is made. The body has the same shape as the fields, so the second function
 * returns them as they are.
 */
const labelsEdit = keptInTab(() => {
  const store = inject(SamplePublicService);
  return new InPlaceEdit(
    (): { labels: readonly string[] } => ({ labels: store.labels() }),
    (fields) => fields,
  );
});

/**
 * "Manage" calls `open`, not `openAfresh`, so a choice left behind by "Cancel" is there again. The
 * error stands outside the switch between list and picker, so it shows in both.
 */
@Component({
  selector: 'app-labels-editor',
  imports: [InlineError, LabelsSelect, Section],
  hostDirectives: [KeepFocus],
  template: `
    <app-section [heading]="heading">
      @if (!editor.isOpen()) {
        <button actions type="button" class="text-button" [disabled]="editor.isBusy()" (click)="editor.open()">
          Manage
        </button>
      }
      @if (editor.isOpen()) {
        <app-labels-select
          [value]="editor.draft().value().labels"
          (valueChange)="editor.draft().value.set({ labels: $event })"
        />
        <div class="form-actions mt-2">
          <button type="button" class="btn btn-sm" (click)="editor.close()">Cancel</button>
          <button
            type="button"
            class="btn btn-primary btn-sm"
            [disabled]="!editor.draft().isChanged() || editor.isBusy()"
            (click)="editor.save.run()"
          >
            Save labels
          </button>
        </div>
      } @else {
        <ul class="flex flex-wrap gap-1">
          @for (label of store.labels(); track label) {
            <li class="tag wrap-anywhere whitespace-normal">{{ label }}</li>
          } @empty {
            <li class="text-faint">No labels assigned.</li>
          }
        </ul>
      }
      <app-inline-error class="mt-2" [text]="editor.save.failure()" />
    </app-section>
  `,
})
export class LabelsEditor {
  protected readonly heading = SAMPLE_FACTS.labels.caption;
  protected readonly store = inject(SamplePublicService);
  private readonly edit = labelsEdit();
  /**
   * Made in a field initializer because its constructor injects the store, which needs an
   * injection context.
   */
  protected readonly editor = new InPlaceEditor(
    () => this.edit,
    ({ labels, seen }) => this.store.updateLabels(labels, seen),
    'The labels were not saved.',
  );
}
