/*
 * Offers two groups of radio cards, one for the kind of experiment and one for the kind of file,
 * and reports each choice to the host as it is made. It keeps no selection itself: the browser
 * holds the checked state, and the host decides what to do when both are known.
 */
import { Component, output } from '@angular/core';

/**
 * These values are also the titles on the cards, so renaming one changes what the user reads.
 */
export type UploadType = 'SINGLE' | 'PAIR' | 'TRIO';
export type UploadFiletype = 'VCF' | 'FASTQ' | 'BAM';

/**
 * The cards appear in this order. `type` also serves as the tracking key, so it must not occur
 * twice.
 */
const optionsType: readonly { type: UploadType; description: string }[] = [
  { type: 'SINGLE', description: 'Single sample DNA-seq analysis: Panel, WES, WGS, Amplicon, etc.' },
  { type: 'PAIR', description: 'Comparison of two DNA-seq analysis, tumor-normal, twins analysis etc.' },
  { type: 'TRIO', description: 'DNA-seq analysis of trio: child, father, mother. Search for de novo mutations etc.' },
];

const optionsFileType: readonly { type: UploadFiletype; description: string }[] = [
  { type: 'VCF', description: 'File in VCF format.' },
  { type: 'FASTQ', description: 'File in FASTQ format.' },
  { type: 'BAM', description: 'File in BAM format.' },
];

/**
 * The radio input is visually hidden, so the card has to show its state: `has-checked` marks the
 * chosen one and `has-focus-visible` outlines the one reached by keyboard.
 */
const CARD =
  'panel cursor-pointer p-4 outline-primary hover:bg-base-200 has-checked:border-primary has-checked:bg-selected has-focus-visible:outline-2';

@Component({
  selector: 'app-upload-select-type',
  host: { class: 'flex flex-col gap-6' },
  template: `
    <fieldset>
      <legend class="mb-2 text-section">Select experiment type</legend>
      <div class="grid gap-3 sm:grid-cols-3">
        @for (option of optionsType; track option.type) {
          <label [class]="card">
            <input
              type="radio"
              class="sr-only"
              name="experiment-type"
              (change)="selectedTypeOutput.emit(option.type)"
            />
            <span class="font-semibold">{{ option.type }}</span>
            <span class="mt-1 block text-muted">{{ option.description }}</span>
          </label>
        }
      </div>
    </fieldset>
    <fieldset>
      <legend class="mb-2 text-section">Select input type</legend>
      <div class="grid gap-3 sm:grid-cols-3">
        @for (option of optionsFileType; track option.type) {
          <label [class]="card">
            <input type="radio" class="sr-only" name="input-type" (change)="selectedFiletypeOutput.emit(option.type)" />
            <span class="font-semibold">{{ option.type }}</span>
            <span class="mt-1 block text-muted">{{ option.description }}</span>
          </label>
        }
      </div>
    </fieldset>
  `,
})
export class UploadSelectType {
  /**
   * The outputs are independent, so the groups can be answered in either order. Clicking a card
   * that is already chosen emits nothing, as a radio input then fires no change.
   */
  readonly selectedTypeOutput = output<UploadType>();
  readonly selectedFiletypeOutput = output<UploadFiletype>();

  /**
   * A template can read members of its class but not constants of the module, hence these three.
   */
  protected readonly optionsType = optionsType;
  protected readonly optionsFileType = optionsFileType;
  protected readonly card = CARD;
}
