/*
 * Passes the sample id from the route to the store and shows the edit form once the store has a
 * record. Until then it shows the loading state or the failure, and a link to all samples if
 * loading failed.
 */
import { Component, effect, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { namePage } from '../../frame/browser/name-page';
import { LoadState } from '../../frame/loading/load-state';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { SampleEditForm } from './sample-edit-form';

/** The form exists only while its sample's record does, so that none is filled from one sample and saved for the next. */
@Component({
  selector: 'app-page-sample-edit',
  imports: [LoadState, RouterLink, SampleEditForm],
  providers: [SamplePublicService],
  host: { class: 'flex min-h-full flex-col' },
  template: `
    @if (store.record(); as details) {
      <app-sample-edit-form [details]="details" />
    } @else {
      <app-load-state
        class="flex-none! pt-32"
        loading="Loading sample…"
        failed="The sample could not be loaded."
        [of]="store.details"
      />
      @if (store.details.error()) {
        <a class="link self-center link-primary" routerLink="/samples">All samples</a>
      }
    }
  `,
})
export class PageSampleEdit {
  /**
   * Provided by this component, so the form inside it injects the same instance.
   */
  protected readonly store = inject(SamplePublicService);

  readonly sampleId = input('');

  constructor() {
    effect(() => {
      // The id is empty when the route gives none, and then the store is left alone.
      if (this.sampleId()) this.store.setSampleId(this.sampleId());
    });
    // The title says "Edit sample" until the name is known.
    namePage(() => `Edit ${this.store.name() || 'sample'}`);
  }
}
