/*
 * Collects the category, text, priority and assignee of a new task and hands them to the parent.
 * The form is built on the task signal and writes each edit back into it, so the label above the
 * text field, the state of the save button and the emitted value all come from one object. The
 * dialog neither stores the task nor removes itself: the parent does both when it hears saved or
 * closed.
 */
import { Component, input, linkedSignal, output } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideX } from '@ng-icons/lucide';
import { type NewTaskForm, USERS } from './tasks';

/** No key closes it, only its buttons. */
@Component({
  selector: 'app-new-task-dialog',
  imports: [FormField, NgIcon],
  viewProviders: [provideIcons({ lucideX })],
  host: { class: 'block w-md max-w-full p-5' },
  template: `
    <header class="mb-4 flex items-center justify-between">
      <h2 class="dialog-title">Create New Task</h2>
      <button type="button" class="icon-button" aria-label="Close" (click)="closed.emit()">
        <ng-icon name="lucideX" />
      </button>
    </header>
    <div class="space-y-4">
      <fieldset>
        <legend class="mb-1 font-medium">Category</legend>
        <div class="flex flex-wrap gap-4">
          @for (category of categories; track category) {
            <label class="flex items-center gap-1.5">
              <input type="radio" class="radio radio-sm" [value]="category" [formField]="fields.category" />
              {{ category }}
            </label>
          }
        </div>
      </fieldset>
      <label class="block">
        <span class="mb-1 block font-medium">{{ mainLabels[task().category] }}</span>
        <input class="input w-full" placeholder="Enter details..." [formField]="fields.mainInput" />
        <span class="mt-1 block text-xs text-muted italic">Subtitle will be filled automatically by the system.</span>
      </label>
      <div class="grid grid-cols-2 gap-3">
        <label>
          <span class="mb-1 block font-medium">Priority</span>
          <select class="select w-full" [formField]="fields.priority">
            <option>Normal</option>
            <option>Urgent</option>
          </select>
        </label>
        <label>
          <span class="mb-1 block font-medium">Assignee</span>
          <select class="select w-full" [formField]="fields.assignee">
            <option value="">Unassigned</option>
            @for (user of users; track user) {
              <option>{{ user }}</option>
            }
          </select>
        </label>
      </div>
      <div class="dialog-actions">
        <button type="button" class="btn btn-ghost" (click)="closed.emit()">Cancel</button>
        <button
          type="button"
          class="btn btn-primary"
          [disabled]="!task().mainInput.trim()"
          (click)="saved.emit(task())"
        >
          Save Task
        </button>
      </div>
    </div>
  `,
})
export class NewTaskDialog {
  /** The id of the column that the task goes to. */
  readonly status = input.required<string>();
  /**
   * Carries the text as typed: the button checks a trimmed copy, so "  " cannot be saved, while "
   * a " is sent with its blanks.
   */
  readonly saved = output<NewTaskForm>();
  readonly closed = output();

  /**
   * Reads the status input lazily, since a required input throws if it is read before the parent
   * has set it. A new status runs this again and throws away whatever was typed. The empty
   * assignee matches the value of the "Unassigned" option.
   */
  protected readonly task = linkedSignal<NewTaskForm>(() => ({
    category: 'Sample',
    mainInput: '',
    priority: 'Normal',
    assignee: '',
    status: this.status(),
  }));
  protected readonly fields = form(this.task);
  /**
   * A further TaskCategory needs an entry here to be offered and one in mainLabels to name its
   * text field.
   */
  protected readonly categories = ['Sample', 'Variant', 'General'] as const;
  protected readonly mainLabels = {
    Sample: 'Sample Name',
    Variant: 'Variant Name (HGVS)',
    General: 'Task Title',
  };
  protected readonly users = USERS;
}
