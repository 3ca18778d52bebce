/*
 * Shows one button for each sex and writes the clicked one into the two-way `value`, from which
 * the pressed state and the colour are derived. The visible caption is hidden from screen readers
 * because the group already carries it as its label.
 */
import { Component, input, model } from '@angular/core';
import { SAMPLE_FACTS } from '#shared/api/sample-facts';
import type { SampleSexType } from '#shared/enumerations';

/**
 * The label of 'unknown' is empty because the template shows `unknownLabel` in its place, which
 * lets the parent word it.
 */
const CHOICES: { sex: SampleSexType; label: string; color: string }[] = [
  { sex: 'male', label: 'Male', color: 'text-hue-1!' },
  { sex: 'female', label: 'Female', color: 'text-hue-5!' },
  { sex: 'unknown', label: '', color: '' },
];

@Component({
  selector: 'app-sex-choice',
  host: { class: 'flex flex-col gap-1' },
  template: `
    <span class="font-medium" aria-hidden="true">{{ caption }}</span>
    <div role="group" [attr.aria-label]="caption" class="segments self-start">
      @for (choice of choices; track choice.sex) {
        @let isChosen = choice.sex === value();
        <button
          type="button"
          [class]="isChosen ? choice.color : ''"
          [attr.aria-pressed]="isChosen"
          [disabled]="disabled()"
          (click)="value.set(choice.sex)"
        >
          {{ choice.sex === 'unknown' ? unknownLabel() : choice.label }}
        </button>
      }
    </div>
  `,
})
export class SexChoice {
  readonly value = model.required<SampleSexType>();
  readonly disabled = input(false);
  readonly unknownLabel = input('Unknown');

  protected readonly caption = SAMPLE_FACTS.sex.newCase;
  protected readonly choices = CHOICES;
}
