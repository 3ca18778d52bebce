/*
 * Binds an edit form to one signal that holds the sample record. The form writes the user's input
 * back into that signal, and the system panel is computed from it, so both read the same current
 * data. Saving just logs the record.
 */
import { formatDate } from '@angular/common';
import { Component, computed, signal } from '@angular/core';
import { disabled, form, FormField } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideFile, lucideFolder, lucideInfo, lucidePlus, lucideX } from '@ng-icons/lucide';
import { Field } from '../../frame/widgets/field';
import { Section } from '../../frame/widgets/section';
import { SystemInfo } from '../../submission/edit/system-info';
import { ToTop } from '../parts/to-top';
import { EXPERIMENT_TYPES, SAMPLE_RECORD, SEXES } from './sample-record';

/** The page that edits a sample, on a record of its own. */
@Component({
  selector: 'app-sample-edit-mockup',
  imports: [Field, FormField, NgIcon, Section, SystemInfo, ToTop],
  viewProviders: [provideIcons({ lucideFile, lucideFolder, lucideInfo, lucidePlus, lucideX })],
  host: { class: 'mx-auto flex max-w-7xl flex-col gap-4 sm:p-4' },
  templateUrl: './sample-edit-mockup.component.html',
})
export class SampleEditMockupComponent {
  protected readonly sexes = SEXES;
  protected readonly experimentTypes = EXPERIMENT_TYPES;

  /**
   * The single copy of the data: the form keeps none of its own, and whoever sets this signal also
   * changes what the fields show.
   */
  protected readonly sampleData = signal(SAMPLE_RECORD);
  protected readonly form = form(this.sampleData, ({ dateOfBirth, dateOfBirthNotApplicable }) => {
    // The rule follows the other field's value, so ticking not applicable disables the date at
    // once and clearing it enables the date again. The date itself is not erased.
    disabled(dateOfBirth, ({ valueOf }) => valueOf(dateOfBirthNotApplicable));
  });
  /**
   * The locale is fixed, so the date reads the same whatever language the app is set to.
   */
  protected readonly system = computed(() => {
    const { createdDate, summary } = this.sampleData();
    return [
      { label: 'Created:', text: formatDate(createdDate, 'mediumDate', 'en-US') },
      { label: 'Comp. Status:', text: summary.computationalStatus, tone: 'text-success' },
      { label: 'Analysis Status:', text: summary.analysisStatus, tone: 'text-primary' },
      { label: 'Owner:', text: summary.owner },
    ];
  });

  protected saveChanges(): void {
    console.log('Saving sample data:', this.sampleData());
  }
}
