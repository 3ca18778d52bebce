/*
 * Takes a pasted text and emits its lines as a list. The text lives in a signal that the form
 * wraps, so the text area writes to it and the submit action reads the same field again. The
 * button stays disabled while a rule fails or while the parent sets disabled.
 */
import { Component, input, output, signal } from '@angular/core';
import { form, FormField, FormRoot, required, validate } from '@angular/forms/signals';
import { maxLines } from './max-lines';
import { TextareaAutoresizeDirective } from '../frame/directives/textarea-autoresize';
import { Field } from '../frame/widgets/field';

/** Takes a pasted list. Further choices are projected above the button. */
@Component({
  selector: 'app-batch-form',
  imports: [Field, FormField, FormRoot, TextareaAutoresizeDirective],
  template: `
    <form class="flex flex-col items-start gap-2" [formRoot]="form">
      <app-field starred class="w-full" label="Coordinates (one per line, max. 100 lines)">
        <textarea
          appTextareaAutoresize
          class="textarea max-h-[60vh] min-h-32 font-mono"
          spellcheck="false"
          [placeholder]="placeholder()"
          [formField]="form.query"
        ></textarea>
      </app-field>
      <ng-content />
      <button class="btn btn-primary" [disabled]="form().invalid() || disabled()">Submit</button>
    </form>
  `,
})
export class BatchForm {
  readonly placeholder = input.required<string>();
  readonly disabled = input(false);
  /** The lines that are not blank, trimmed. */
  readonly submitted = output<string[]>();

  protected readonly form = form(
    signal({ query: '' }),
    ({ query }) => {
      required(query);
      validate(query, maxLines(100));
    },
    { submission: { action: async () => this.submit() } },
  );

  private submit(): void {
    this.submitted.emit(linesOf(this.form.query().value()));
  }
}

/**
 * Trimming comes before the filter, so a line of mere spaces is dropped too, and the \r of Windows
 * line ends goes with it: "a \r\n \r\nb" gives ['a', 'b']. Order and duplicates are kept.
 */
function linesOf(text: string): string[] {
  return text
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean);
}
