import { afterRenderEffect, booleanAttribute, Component, computed, contentChildren, input } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { randomElementId } from './random-element-id';

/**
 * Label, hint and errors around a control with `[formField]`. The errors are the `message`s of the form's rules,
 * shown once the control was changed or left. Of several controls the label names the last. An `<app-help-icon>`
 * stands beside the label.
 */
@Component({
  selector: 'app-field',
  host: { class: 'flex min-w-0 flex-col gap-1 *:[.input,.select,.textarea]:w-full' },
  template: `
    @if (label()) {
      <div class="flex gap-0.5 font-medium">
        <label [attr.for]="id">{{ label() }}</label>
        @if (starred()) {
          <span class="text-error" aria-hidden="true">*</span>
        }
        <ng-content select="app-help-icon" />
      </div>
    }
    <ng-content />
    <div class="mb-1 text-xs wrap-anywhere" [id]="id + '-notes'">
      <div role="alert" class="text-error">
        @for (message of messages(); track message) {
          <p>{{ message }}</p>
        }
      </div>
      @if (hint()) {
        <p class="text-muted">{{ hint() }}</p>
      }
      <!-- The gap to the next field is the room for a message: one that moved the form would take the click that caused it. -->
      @if (messages().size === 0) {
        <div class="h-4"></div>
      }
    </div>
  `,
})
export class Field {
  readonly label = input<string>();
  readonly hint = input<string>();
  /** Shows errors without waiting for the user to come here. */
  readonly showErrors = input(false);
  /** Shows them only once the control was left: an address is wrong for as long as it is being typed. */
  readonly onceLeft = input(false, { transform: booleanAttribute });
  /** Marks the label of a required field. */
  readonly starred = input(false, { transform: booleanAttribute });

  private readonly controls = contentChildren(FormField, { descendants: true });
  protected readonly id = randomElementId();
  private readonly faulty = computed(() =>
    this.controls().filter(
      ({ state }) =>
        state().invalid() && (this.showErrors() || state().touched() || (state().dirty() && !this.onceLeft())),
    ),
  );
  protected readonly messages = computed(
    () =>
      new Set(
        this.faulty().flatMap(({ state }) =>
          state()
            .errors()
            // The browser hands over a half-typed date as none.
            .flatMap(({ kind, message }) => message ?? (kind === 'parse' ? 'Complete this value, or clear it.' : [])),
        ),
      ),
  );

  constructor() {
    // The controls belong to the caller's template, where no binding of ours reaches.
    afterRenderEffect(() => {
      for (const control of this.controls()) {
        control.element.setAttribute('aria-describedby', `${this.id}-notes`);
        control.element.setAttribute('aria-invalid', `${this.faulty().includes(control)}`);
      }
      if (this.label()) this.controls().at(-1)?.element.setAttribute('id', this.id);
    });
  }
}
