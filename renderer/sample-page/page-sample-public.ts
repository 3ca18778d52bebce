/*
 * Frames one sample: its name, statuses and tabs, with the open tab in the router outlet. The
 * `sampleId` input goes to the store, and what the page shows is computed from the store's
 * signals, so loading, failure and deletion reach the screen without further calls.
 */
import { Component, computed, effect, inject, input } from '@angular/core';
import { RouterLink, RouterLinkActive, RouterOutlet } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucidePencil } from '@ng-icons/lucide';
import { causeText, isAbsent } from '../frame/api/failure-text';
import { namePage } from '../frame/browser/name-page';
import { AppDatePipe } from '../frame/format/app-date-pipe';
import { InlineError } from '../frame/loading/inline-error';
import { SamplePublicService } from '../notebook/sample/sample-public-service';
import { DriveImportNotice } from './drive-import-notice';
import { WorkspaceButton } from './workspace-button';

const TABS = [
  { link: 'overview', label: 'Overview' },
  { link: 'files', label: 'Files' },
  { link: 'qc', label: 'QC & Statistics' },
];

/** The store is the page's own, not the route's, which would keep it and its polling after the page is left. */
@Component({
  selector: 'app-page-sample-public',
  imports: [
    AppDatePipe,
    DriveImportNotice,
    InlineError,
    NgIcon,
    RouterLink,
    RouterLinkActive,
    RouterOutlet,
    WorkspaceButton,
  ],
  providers: [SamplePublicService],
  viewProviders: [provideIcons({ lucidePencil })],
  templateUrl: './page-sample-public.component.html',
})
export class PageSamplePublic {
  protected readonly store = inject(SamplePublicService);

  readonly sampleId = input('');

  protected readonly tabs = TABS;
  /**
   * Entries without a text are dropped, so "Deleted" shows for a deleted sample alone, and an
   * empty status leaves no empty tag.
   */
  protected readonly statuses = computed(() => {
    const [computation, analysis] = [this.store.computationalStatus(), this.store.analysisStatus()];
    return [
      { text: computation, classes: this.store.getCompStatusColor(computation) },
      { text: analysis, classes: this.store.getStatusColor(analysis) },
      { text: this.store.isDeleted() ? 'Deleted' : '', classes: 'tag border border-current/25 text-error' },
    ].filter(({ text }) => text);
  });
  /**
   * Undefined as long as there is no error.
   */
  protected readonly failure = computed(() => {
    const error = this.store.details.error();
    return error && `The sample could not be loaded. ${causeText(error)}`;
  });
  protected readonly isAbsent = computed(() => isAbsent(this.store.details.error()));

  constructor() {
    // An effect, because going from one sample to another can keep this component and change only
    // its input.
    effect(() => this.store.setSampleId(this.sampleId()));
    // Passed as a function, so the page's name can follow the sample's; "Sample" stands in while
    // there is none.
    namePage(() => this.store.name() || 'Sample');
  }
}
