/*
 * Edits one sample's record through a draft that is filled from the details input and sent through
 * the store. Read-only facts come from the store, while the controls write to the draft. A save
 * first checks the fields, then the pickers, then sends, and leaves for the overview only if
 * nothing is unsaved afterwards.
 */
import { Component, computed, inject, input, viewChildren } from '@angular/core';
import { disabled, form, FormField } from '@angular/forms/signals';
import { RouterLink } from '@angular/router';
import { ToastrService } from 'ngx-toastr';
import { SAMPLE_FACTS } from '#shared/api/sample-facts';
import type { SampleDetails } from '#shared/sample';
import { causeText } from '../../frame/api/failure-text';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { action } from '../../frame/loading/action';
import { Draft } from '../../frame/loading/draft';
import { Field } from '../../frame/widgets/field';
import { Section } from '../../frame/widgets/section';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { LabelsSelect } from '../../samples/labels-select';
import { BedFilePicker } from '../../samples/pickers/bed-file-picker';
import { OriginLocationInput } from '../../samples/pickers/origin-location-input';
import { Picker } from '../../samples/pickers/picker';
import { injectLeaveFor } from '../leave-for';
import { TermAutosuggest } from '../terms/term-autosuggest';
import { draftOf, updateOf } from './sample-draft';
import { SystemInfo } from './system-info';

const COMPOSITE_TYPES = ['TRIO', 'PAIR', 'JOINT', 'MULTI'];

@Component({
  selector: 'app-sample-edit-form',
  imports: [
    BedFilePicker,
    Field,
    FormField,
    LabelsSelect,
    OriginLocationInput,
    RouterLink,
    Section,
    SystemInfo,
    TermAutosuggest,
  ],
  hostDirectives: [KeepFocus],
  templateUrl: './sample-edit-form.component.html',
})
export class SampleEditForm {
  protected readonly store = inject(SamplePublicService);
  private readonly toastr = inject(ToastrService);
  private readonly leaveFor = injectLeaveFor();
  /**
   * Finds the pickers in the template by their common Picker type, so that save can question them
   * all alike.
   */
  private readonly pickers = viewChildren(Picker);

  readonly details = input.required<SampleDetails>();

  /**
   * draftOf fills the controls and updateOf makes the body. When the record is loaded again,
   * edited fields keep their edits and the others follow the record.
   */
  private readonly draft = new Draft(() => draftOf(this.details()), updateOf);
  protected readonly form = form(this.draft.value, ({ dateOfBirth, dateOfBirthNotApplicable }) => {
    // A disabled field does not count in the form's validity, so a bad date cannot block a save
    // once it does not apply.
    disabled(dateOfBirth, ({ valueOf }) => valueOf(dateOfBirthNotApplicable));
  });

  protected readonly facts = SAMPLE_FACTS;
  protected readonly identity = computed(() => [
    { label: SAMPLE_FACTS.name.control, text: this.store.name() },
    { label: 'Public ID', text: this.store.publicId() },
    { label: SAMPLE_FACTS.project.control, text: this.store.projectName() },
  ]);
  protected readonly system = computed(() => [
    { label: 'Created:', text: new AppDatePipe().transform(this.store.createdDate()) },
    { label: 'Comp. Status:', text: this.store.computationalStatus() },
    { label: 'Analysis Status:', text: this.store.analysisStatus() },
    { label: 'Owner:', text: this.store.ownerName() },
  ]);
  protected readonly placeName = computed(() => this.store.reportedGeographicOrigin()?.canonicalName);
  /**
   * Needs both the id and the name; with either one missing there is no file to show.
   */
  protected readonly targetFile = computed(() => {
    const [id, name] = [this.store.targetManagedFileId(), this.store.targetManagedFileName()];
    return id && name ? { id, name } : null;
  });
  protected readonly isComposite = computed(() => COMPOSITE_TYPES.includes(this.store.experimentType()));
  /**
   * Undefined when the sample has no organization.
   */
  protected readonly firstOrgId = computed(() => this.store.organizations()[0]?.id);
  protected readonly isPicking = computed(() => this.pickers().some((picker) => picker.isFetching()));

  /**
   * Failures of the request are caught inside and shown as a message, so they do not reach the
   * action as its own failure.
   */
  protected readonly save = action(async () => {
    const [unfinished] = this.form().errorSummary();
    // Takes the user to the first field with an error and sends nothing.
    if (unfinished) return unfinished.fieldTree().focusBoundControl();
    // A text typed but not picked would be lost silently, so the picker objects and the save
    // stops. The search ends at the first picker that refuses.
    if (this.pickers().some((picker) => picker.refusesUnusedText())) return;
    // Read before the request, since the route can move to another sample meanwhile. The messages
    // and the address must belong to the sample that was saved.
    const [sampleId, name] = [this.store.sampleId(), this.store.name()];
    try {
      await this.draft.save((body) => this.store.updateDetails(body));
    } catch (cause) {
      // The draft is not touched here, so the edits stay for another try.
      this.toastr.error(causeText(cause, 'Failed to save changes — please retry.'), `${name} was not saved`);
      return;
    }
    this.toastr.success('Sample updated', name);
    // What was typed meanwhile stays.
    if (!this.draft.isUnsaved()) await this.leaveFor(['/sample2', sampleId, 'overview']);
  });

  constructor() {
    // Asks about the draft rather than the form's dirty state, so a successful save ends the
    // asking.
    askBeforeLeaving(() => this.draft.isUnsaved());
  }

  /**
   * Empties the date whichever way the box changes, so unticking it does not bring the old date
   * back. The reset also clears the field's touched and dirty marks.
   */
  protected onDateOfBirthNotApplicableChange(isNotApplicable: boolean): void {
    this.form.dateOfBirthNotApplicable().value.set(isNotApplicable);
    this.form.dateOfBirth().reset('');
  }

  protected cancel(): void {
    void this.leaveFor(['/sample2', this.store.sampleId(), 'overview']);
  }
}
