/*
 * Wraps the projected fields in a form element bound to the given field tree, and puts an error
 * line and a button under them. The button is off while the form is invalid or a send is running.
 */
import { Component, input } from '@angular/core';
import { type FieldTree, FormRoot } from '@angular/forms/signals';
import type { Action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { Section } from '../../frame/widgets/section';

/** A section that makes one kind of analysis: its fields, its "Submit", and why that failed. */
@Component({
  selector: 'app-analysis-form',
  imports: [FormRoot, InlineError, Section],
  template: `
    <app-section [heading]="heading()">
      <form [formRoot]="form()">
        <ng-content />
        <div class="form-actions mt-3">
          <app-inline-error [text]="sending().failure()" />
          <button class="btn btn-primary" [disabled]="form()().invalid() || sending().isRunning()">Submit</button>
        </div>
      </form>
    </app-section>
  `,
})
export class AnalysisForm<Model> {
  readonly heading = input.required<string>();
  readonly form = input.required<FieldTree<Model>>();
  /**
   * Only its failure text and running state are read here. The run itself starts from the
   * submission option of the form.
   */
  readonly sending = input.required<Action<[]>>();
}
