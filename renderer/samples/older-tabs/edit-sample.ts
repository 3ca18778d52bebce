/*
 * Edits the basic facts of one sample and saves them. The route's sample id makes the shared state
 * fetch the details, a draft is derived from them, and the form validates and changes that draft.
 * Submitting sends the draft to the server and then opens the details of the saved sample. Leaving
 * with unsaved changes asks the user first.
 */
import { Component, DestroyRef, inject, input } from '@angular/core';
import { form, FormField, FormRoot, pattern, required } from '@angular/forms/signals';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { PLAIN_NAME } from '#shared/api/sample-facts';
import { ExperimentType, memberFor } from '#shared/enumerations';
import { ApiService } from '../../frame/api/api-service';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { action } from '../../frame/loading/action';
import { Draft } from '../../frame/loading/draft';
import { InlineError } from '../../frame/loading/inline-error';
import { Field } from '../../frame/widgets/field';
import { followSampleId } from '../follow-sample-id';
import { PageSampleState } from '../page-sample-state';

@Component({
  selector: 'app-edit-sample',
  imports: [Field, FormField, FormRoot, InlineError],
  template: `
    <form class="panel flex max-w-md flex-col p-4" [formRoot]="form">
      @for (box of boxes; track box) {
        <app-field [label]="box" [showErrors]="form.publicId().valid()">
          <input class="input" [placeholder]="box" [formField]="form[box]" />
        </app-field>
      }
      <div class="form-actions">
        <app-inline-error [text]="sampleFormSubmit.failure()" />
        <button class="btn btn-primary" [disabled]="form().invalid() || sampleFormSubmit.isRunning()">Submit</button>
      </div>
    </form>
  `,
})
export class EditSampleComponent {
  private readonly state = inject(PageSampleState);
  private readonly api = inject(ApiService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);

  /** Of the parent route. */
  readonly sampleId = input<string>();

  /** Empty while there are no details, so that one sample's record never stands at another's address. */
  private readonly draft = new Draft(
    () => {
      const { summary, target = '' } = this.state.details() ?? {};
      // A missing type becomes an empty string, which the form's `required` rule turns down.
      const { id = null, publicId = '', name = '', project = '', experimentType } = summary ?? {};
      return { id, publicId, name, project, target, type: String(experimentType ?? '') };
    },
    ({ name, project, target, type }) => ({ name, project, target, experimentType: memberFor(ExperimentType, type) }),
    () => this.state.details()?.summary.id,
  );
  /**
   * These names are both the labels and the keys into the form, so each has to be a field of the
   * draft.
   */
  protected readonly boxes = ['name', 'project', 'target', 'type'] as const;
  protected readonly form = form(
    this.draft.value,
    ({ id, publicId, name, project, target, type }) => {
      // The id is null until the details have arrived, which keeps the form invalid and the button
      // disabled.
      required(id);
      // The target may stay empty, as `pattern` passes an empty value. The template ties the
      // display of errors to `publicId`, so a form still waiting for its sample does not complain
      // about blank fields.
      for (const field of [publicId, name, project, type]) required(field);
      for (const field of [name, project, target]) {
        pattern(field, PLAIN_NAME, { message: 'Use only letters, digits, "-" and "_".' });
      }
    },
    { submission: { action: () => this.sampleFormSubmit.run() } },
  );

  protected readonly sampleFormSubmit = action(async () => {
    const { id, publicId, type: experimentType } = this.draft.value();
    const saved = await this.draft.save(({ name, project, target, seen }) => {
      // The draft marks a missing id with null, while the request leaves it undefined.
      const summary = { id: id ?? undefined, publicId, name, project };
      return firstValueFrom(this.api.editSample({ summary, target, experimentType, seen }));
    });
    // The user may have gone elsewhere during the save, and navigating then would pull them away
    // from that page.
    if (!this.destroyRef.destroyed) await this.router.navigate(['/sample', saved.summary.id, 'details']);
  }, 'The sample was not saved.');

  constructor() {
    askBeforeLeaving(() => this.draft.isUnsaved());
    followSampleId(this.sampleId, (id) => this.state.fetchDetails(id));
  }
}
