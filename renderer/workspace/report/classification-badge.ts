/*
 * Colours a classification text by the words found in it and shows the text unchanged.
 */
import { Component, computed, input } from '@angular/core';

/**
 * The search is case-sensitive and the order matters: Likely Pathogenic also contains Pathogenic,
 * so it is tested first. Likely Benign gets the benign colour, and unknown wording is muted.
 */
function colorOf(classification: string): string {
  if (classification.includes('Likely Pathogenic')) return 'text-likely-pathogenic';
  if (classification.includes('Pathogenic') && !classification.includes('Likely')) return 'text-pathogenic';
  if (classification.includes('Uncertain')) return 'text-uncertain';
  return classification.includes('Benign') ? 'text-benign' : 'text-muted';
}

@Component({
  selector: 'app-classification-badge',
  host: { class: 'tag max-w-full whitespace-normal', '[class]': 'color()' },
  template: '{{ classification() }}',
})
export class ClassificationBadge {
  readonly classification = input.required<string>();

  protected readonly color = computed(() => colorOf(this.classification()));
}
