/*
 * Offers the target regions in a select and writes the choice straight into the draft, so it needs
 * no output of its own. The draft is also what marks the chosen option, which brings an earlier
 * choice back when the view is created again. Where files are allowed, the last option opens a
 * file chooser, of which the draft keeps just the file's name.
 */
import { booleanAttribute, Component, computed, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideUpload } from '@ng-icons/lucide';
import { FileChooser } from '../../../frame/directives/file-chooser';
import { randomElementId } from '../../../frame/widgets/random-element-id';
import type { SubmissionDraft } from './submission-draft';

/**
 * Both the value of the last option and the mark by which the template knows to show the file
 * chooser.
 */
const OWN_FILE = 'custom';

/**
 * The empty value equals the draft's initial targetRegion, so a new draft starts without
 * filtering.
 */
const REGIONS = [
  { value: '', label: 'No filtering (Whole Genome)' },
  { value: 'exome_v8.bed', label: 'ClearCapture Human Exome V8' },
  { value: 'cardio_panel_v2.bed', label: 'Cardio Panel V2' },
  { value: OWN_FILE, label: 'Upload new BED file...' },
];

/**
 * The selection is bound on the options and not as a value of the select, since a value set before
 * its option exists would not take effect.
 */
@Component({
  selector: 'app-target-region',
  imports: [FileChooser, NgIcon],
  viewProviders: [provideIcons({ lucideUpload })],
  host: { class: 'flex min-w-0 flex-col gap-1' },
  template: `
    <label class="font-medium" [for]="id">{{ label() }}</label>
    <select #choice class="select w-full" [id]="id" (change)="draft().targetRegion.set(choice.value)">
      @for (region of regions(); track region.value) {
        <option [value]="region.value" [selected]="region.value === draft().targetRegion()">{{ region.label }}</option>
      }
    </select>
    @if (takesFile() && draft().targetRegion() === ownFile) {
      <input #chooser accept=".bed" (appFileChosen)="draft().targetFileName.set($event.name)" />
      <button
        type="button"
        class="flex items-center gap-2 rounded-field border border-dashed border-line-strong px-3 py-2 text-left text-muted hover:border-primary"
        (click)="chooser.click()"
      >
        <ng-icon name="lucideUpload" size="14" />
        <span class="wrap-anywhere">{{ draft().targetFileName() || 'Click to select .bed file' }}</span>
      </button>
    }
  `,
})
export class TargetRegion {
  readonly draft = input.required<SubmissionDraft>();
  readonly label = input('Target Region (BED File)');
  readonly takesFile = input(false, { transform: booleanAttribute });

  protected readonly id = randomElementId();
  protected readonly ownFile = OWN_FILE;
  /**
   * Without takesFile the entry for an own file drops out and three of the four remain.
   */
  protected readonly regions = computed(() => REGIONS.filter(({ value }) => this.takesFile() || value !== OWN_FILE));
}
