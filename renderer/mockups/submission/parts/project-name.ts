/*
 * Binds a text field to the project name in the parent's draft and offers a few names to pick
 * from. Whether the name is wrong is decided by the draft's own validation; the component just
 * displays the result, as a mark on the field and, where explanations are wanted, as a message.
 */
import { booleanAttribute, Component, input } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { HelpIconComponent } from '../../../frame/widgets/help-icon';
import { randomElementId } from '../../../frame/widgets/random-element-id';
import type { SubmissionDraft } from './submission-draft';

/**
 * Offers and no limits: a datalist still lets any text be typed. All of them keep to the rule that
 * the message states.
 */
const SUGGESTIONS = ['Project_Default', 'Project_Cardio_2024', 'Project_RareDisease_A'];

@Component({
  selector: 'app-project-name',
  imports: [FormField, HelpIconComponent],
  host: { class: 'flex min-w-0 flex-col gap-1' },
  template: `
    @let isWrong = draft().projectName().invalid();
    <div class="flex items-center gap-1 font-medium">
      <label [for]="id">Project Name</label>
      @if (explained()) {
        <app-help-icon
          >Groups your samples together. If left empty, it will default to 'Project_Default'.</app-help-icon
        >
      }
    </div>
    <input
      class="input w-full"
      autocomplete="off"
      spellcheck="false"
      placeholder="Leave empty for Project_Default"
      [id]="id"
      [attr.list]="id + '-names'"
      [attr.aria-invalid]="isWrong"
      [attr.aria-describedby]="id + '-notes'"
      [formField]="draft().projectName"
    />
    <datalist [id]="id + '-names'">
      @for (name of suggestions; track name) {
        <option [value]="name"></option>
      }
    </datalist>
    @if (explained()) {
      <p role="alert" class="mb-1 min-h-4 text-xs wrap-anywhere text-error" [id]="id + '-notes'">
        {{ isWrong ? "If provided, must start with 'Project_' and contain only letters/numbers/underscores." : '' }}
      </p>
    }
  `,
})
export class ProjectName {
  readonly draft = input.required<SubmissionDraft>();
  /** With a help mark, and a message for a wrong name. */
  readonly explained = input(false, { transform: booleanAttribute });

  /**
   * The base for the ids of the field, its list and its message. Being random, it keeps several of
   * these fields on one page from sharing a label or a list.
   */
  protected readonly id = randomElementId();
  protected readonly suggestions = SUGGESTIONS;
}
