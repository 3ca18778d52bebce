/*
 * Edits one sample name and marks it when it breaks the name rule. The value is written back on
 * each input event, and the notes below are tied to the input for screen readers.
 */
import { booleanAttribute, Component, computed, input, model } from '@angular/core';
import { randomElementId } from '../../frame/widgets/random-element-id';
import { isSampleName, SAMPLE_NAME_MESSAGE } from '../name-rules';

/** The name of one of several new samples. */
@Component({
  selector: 'app-sample-name',
  host: { class: 'block' },
  template: `
    <input
      #name
      class="input w-full"
      autocomplete="off"
      spellcheck="false"
      placeholder="e.g. Sample_001"
      [attr.id]="inputId()"
      [attr.aria-label]="label()"
      [attr.aria-invalid]="isWrong()"
      [attr.aria-describedby]="notesId"
      [value]="value()"
      (input)="value.set(name.value)"
    />
    <div class="text-xs *:mt-1" [id]="notesId">
      <p role="alert" class="text-error empty:hidden">{{ explained() && isWrong() ? message : '' }}</p>
      @if (isRepeated()) {
        <p class="text-warning">Another sample here has this name, and lists tell patients apart by it.</p>
      }
    </div>
  `,
})
export class SampleName {
  readonly value = model.required<string>();
  /** For a label outside. */
  readonly inputId = input<string>();
  readonly label = input<string>();
  /**
   * Decided by the host, which knows the other names. It only adds a warning and does not make the
   * name wrong.
   */
  readonly isRepeated = input(false);
  /** Says what a name must be, also of an empty one. */
  readonly explained = input(false, { transform: booleanAttribute });

  protected readonly notesId = randomElementId();
  protected readonly message = SAMPLE_NAME_MESSAGE;
  /**
   * An empty name is not marked until explained is set. A wrong name that was typed is marked at
   * once, but its message also waits for explained.
   */
  protected readonly isWrong = computed(() => (this.explained() || this.value() !== '') && !isSampleName(this.value()));
}
