/*
 * Shows the selection component with its service replaced by an object that answers from local
 * samples, so the component runs its usual search path without that service.
 */
import { Component } from '@angular/core';
import { of } from 'rxjs';
import { MultiSampleSelect } from '../../samples/multi-sample-select';
import { SamplesService } from '../../samples/samples-service';
import { FEATURED_PROJECT, findSamples } from './multi-sample-data';

/**
 * Pick ties the object to the one service method it offers, so a change to that method's signature
 * fails to compile here.
 */
const standIn: Pick<SamplesService, 'listAnalyses'> = {
  listAnalyses({ q }) {
    const analysis = findSamples(q);
    // All finds come at once as a single first page.
    return of({ analysis, size: analysis.length, page: 1 });
  },
};

/** The real selection over ten samples of its own. */
@Component({
  selector: 'app-multi-sample-select-mockup',
  imports: [MultiSampleSelect],
  providers: [{ provide: SamplesService, useValue: standIn }],
  host: { class: 'block' },
  template: `
    <app-multi-sample-select
      class="panel mx-auto"
      [featuredProjectName]="featuredProject"
      [canCancel]="false"
      [showSearching]="true"
    />
  `,
})
export class MultiSampleSelectMockup {
  protected readonly featuredProject = FEATURED_PROJECT;
}
