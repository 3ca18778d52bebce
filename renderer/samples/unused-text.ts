import { computed, signal } from '@angular/core';

/** What is typed into a picker and stands for nothing yet. Whoever saves the form around it would lose it in silence. */
export class UnusedText {
  private readonly refusedText = signal('');
  /** Until the text changes. */
  readonly objection = computed(() => (this.text() && this.text() === this.refusedText() ? this.sentence : ''));

  private readonly text: () => string;
  private readonly sentence: string;

  constructor(text: () => string, sentence: string) {
    this.text = text;
    this.sentence = sentence;
  }

  /** Then the user is led to the field. */
  isRefused(field: HTMLElement | undefined): boolean {
    this.refusedText.set(this.text());
    if (!this.refusedText()) return false;
    field?.scrollIntoView?.({ block: 'center' });
    field?.focus();
    return true;
  }
}
