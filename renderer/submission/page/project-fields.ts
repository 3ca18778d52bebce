/*
 * Offers two name fields, for the project and the sequencing run, bound straight to the `run` form
 * of the injected `Submission`. Nothing is copied or saved here, so what is entered is what
 * `sharedFacts` later reads for each request.
 */
import { Component, inject, input } from '@angular/core';
import { SAMPLE_FACTS } from '#shared/api/sample-facts';
import { NameField } from '../fields/name-field';
import { DEFAULT_PROJECT } from '../name-rules';
import { Submission } from './submission';

/** Under which project and run the samples are kept. */
@Component({
  selector: 'app-project-fields',
  imports: [NameField],
  host: { class: 'contents' },
  template: `
    <app-name-field
      [label]="facts.project.newCase"
      [placeholder]="placeholder"
      [suggestions]="suggestions()"
      [field]="run.projectName"
    />
    <app-name-field [label]="facts.sequencingId.newCase" [field]="run.sequencingId" />
  `,
})
export class ProjectFields {
  readonly suggestions = input<readonly string[]>([DEFAULT_PROJECT]);

  protected readonly facts = SAMPLE_FACTS;
  protected readonly run = inject(Submission).run;
  protected readonly placeholder = DEFAULT_PROJECT;
}
