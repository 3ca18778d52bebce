import { Component, inject, input } from '@angular/core';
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
      label="Project Name"
      [placeholder]="placeholder"
      [suggestions]="suggestions()"
      [field]="run.projectName"
    />
    <app-name-field label="Sequencing Id" [field]="run.sequencingId" />
  `,
})
export class ProjectFields {
  readonly suggestions = input<readonly string[]>([DEFAULT_PROJECT]);

  protected readonly run = inject(Submission).run;
  protected readonly placeholder = DEFAULT_PROJECT;
}
