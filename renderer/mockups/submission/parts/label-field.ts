/*
 * Takes labels one at a time, typed or picked from a list, and shows them as removable chips. The
 * labels, the typed text and the error are models, so the parent shares and can change all three.
 * Enter and a picked suggestion both end in the same method, which trims, checks and appends; that
 * keeps blank, malformed and duplicate labels out of whatever is added here.
 */
import { Component, computed, type ElementRef, input, model, signal, viewChild } from '@angular/core';
import { KeepFocus } from '../../../frame/directives/keep-focus';
import { ListBelow, SuggestionList } from '../../../frame/widgets/suggestion-list';
import { RemovableChips } from './removable-chips';

/**
 * Each word must itself pass the pattern in add, or picking it would bring up the refusal.
 */
const WORDS = ['cardio', 'neuro', 'oncology', 'pediatric', 'prenatal', 'urgent', 'research', 'cohort_a', 'cohort_b'];

/** Labels as chips. Unlike the application's own field it refuses some, and Enter takes what is typed. */
@Component({
  selector: 'app-label-field',
  imports: [ListBelow, RemovableChips, SuggestionList],
  hostDirectives: [KeepFocus],
  host: { class: 'flex min-w-0 flex-col gap-1' },
  template: `
    <div #box class="input h-auto min-h-8 w-full cursor-text flex-wrap gap-1 px-2 py-1" (click)="field.focus()">
      <app-removable-chips [texts]="labels()" (removed)="remove($event)" />
      <input
        #field
        class="h-5.5 min-w-60 grow basis-60"
        placeholder="Type lowercase tag and hit Enter..."
        [id]="inputId()"
        [appListBelow]="list"
        [attr.aria-invalid]="error() !== ''"
        [value]="typed()"
        (input)="typed.set(field.value); isSuggesting.set(true)"
        (focus)="isSuggesting.set(true)"
        (blur)="isSuggesting.set(false)"
        (keydown.enter)="$event.preventDefault(); add(typed())"
        (keydown.backspace)="onBackspace()"
      />
    </div>
    <app-suggestion-list #list [anchor]="box" [items]="suggestions()" (chosen)="take($event)" />
    <p role="alert" class="min-h-4 text-xs text-error">{{ error() }}</p>
  `,
})
export class LabelField {
  readonly labels = model.required<readonly string[]>();
  /**
   * Shared with the parent, which can thus tell that a text was typed but not yet taken.
   */
  readonly typed = model.required<string>();
  readonly error = model.required<string>();
  readonly inputId = input.required<string>();
  /** What to say of a label that is refused. */
  readonly refusal = input.required<string>();

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  protected readonly isSuggesting = signal(false);
  /**
   * Empty unless the field is in use and holds text. The typed text is lowered first, so "C"
   * offers cardio, cohort_a and cohort_b, although "C" itself would be refused as a label. Words
   * that are already chips are left out.
   */
  protected readonly suggestions = computed(() => {
    const start = this.typed().toLowerCase();
    if (!this.isSuggesting() || !start) return [];
    return WORDS.filter((word) => word.startsWith(start) && !this.labels().includes(word)).map((label) => ({ label }));
  });

  protected add(text: string): void {
    const label = text.trim();
    if (!label) return;
    // A lowercase letter first, then lowercase letters, digits or underscores: "cohort_a" passes,
    // while "Urgent", "2nd" and "a-b" are refused. The typed text stays, to be corrected.
    if (!/^[a-z][a-z\d_]*$/.test(label)) {
      this.error.set(this.refusal());
      // The list would cover the message.
      this.isSuggesting.set(false);
      return;
    }
    // The chips are tracked by their text, so the same label must not appear twice.
    if (this.labels().includes(label)) return;
    this.labels.update((labels) => [...labels, label]);
    this.typed.set('');
    // At once: the next key may come before the next drawing, and would join the old text.
    this.field().nativeElement.value = '';
    this.error.set('');
    this.isSuggesting.set(false);
  }

  protected take(position: number): void {
    // A position without a suggestion becomes an empty text, which add ignores.
    this.add(this.suggestions()[position]?.label ?? '');
    // Closes the list also where add returned early and left it open.
    this.isSuggesting.set(false);
  }

  protected onBackspace(): void {
    // The key is handled before the browser deletes anything, so erasing the last letter does not
    // take a chip too; that needs one more press.
    if (this.typed() === '') this.labels.update((labels) => labels.slice(0, -1));
  }

  protected remove(removed: string): void {
    this.labels.update((labels) => labels.filter((label) => label !== removed));
  }
}
