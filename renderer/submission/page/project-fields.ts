import { Component, inject, input } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { Field } from '../../frame/widgets/field';
import { randomElementId } from '../../frame/widgets/random-element-id';
import { DEFAULT_PROJECT } from '../name-rules';
import { Submission } from './submission';

/** Under which project and run the samples are kept. */
@Component({
  selector: 'app-project-fields',
  imports: [Field, FormField],
  host: { class: 'contents' },
  template: `
    <app-field label="Project Name">
      <input
        class="input"
        autocomplete="off"
        spellcheck="false"
        [attr.list]="listId"
        [placeholder]="placeholder"
        [formField]="run.projectName"
      />
      <datalist [id]="listId">
        @for (name of suggestions(); track name) {
          <option [value]="name"></option>
        }
      </datalist>
    </app-field>
    <app-field label="Sequencing Id">
      <input class="input" autocomplete="off" spellcheck="false" [formField]="run.sequencingId" />
    </app-field>
  `,
})
export class ProjectFields {
  readonly suggestions = input<readonly string[]>([DEFAULT_PROJECT]);

  protected readonly run = inject(Submission).run;
  protected readonly placeholder = DEFAULT_PROJECT;
  protected readonly listId = randomElementId();
}
