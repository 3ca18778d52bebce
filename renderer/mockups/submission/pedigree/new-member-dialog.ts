/*
 * Collects the details of a new person for the family tree and emits them as a finished record.
 * Most values live in a signal form, while the ticked parents are a signal beside it. Submitting
 * the form runs its action, which builds the person, gives it an id and emits added. The dialog
 * doesn't remove itself in either case: the parent has to take it away on added as well as on
 * closed.
 */
import { Component, input, output, signal } from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { DialogHostComponent } from '../../../frame/dialogs/dialog-host';
import { Field } from '../../../frame/widgets/field';
import type { PedigreePerson } from './pedigree-layout';

/** Only its buttons close it. */
@Component({
  selector: 'app-new-member-dialog',
  imports: [DialogHostComponent, Field, FormField, FormRoot],
  template: `
    <app-dialog-host class="backdrop-blur-xs">
      <form class="dialog-body w-md max-w-full" [formRoot]="form">
        <header class="mb-3 flex items-center justify-between">
          <h2 class="dialog-title">Add New Family Member</h2>
          <button type="button" class="icon-button text-base" aria-label="Close" (click)="closed.emit()">✕</button>
        </header>
        <app-field label="Name">
          <input cdkFocusInitial class="input" placeholder="e.g. Sophie" autocomplete="off" [formField]="form.name" />
        </app-field>
        <div class="grid gap-x-3 sm:grid-cols-2">
          <app-field label="Sex">
            <select class="select" [formField]="form.sex">
              <option value="male">Male</option>
              <option value="female">Female</option>
              <option value="unknown">Unknown</option>
            </select>
          </app-field>
          <app-field label="Status">
            <select class="select" [formField]="form.status">
              <option value="unaffected">Unaffected</option>
              <option value="affected">Affected</option>
              <option value="carrier">Carrier</option>
            </select>
          </app-field>
        </div>
        <fieldset class="mb-5">
          <legend class="mb-1 font-medium">Parents (Optional)</legend>
          <div class="max-h-32 overflow-y-auto rounded-field border p-1">
            @for (person of persons(); track person.id) {
              <label class="popup-item cursor-pointer">
                <input
                  type="checkbox"
                  class="checkbox checkbox-xs checkbox-primary"
                  [checked]="parents().includes(person.id)"
                  (change)="toggleParent(person.id)"
                />
                <span class="font-mono text-xs text-muted">{{ person.id }}</span>
                <span class="min-w-0 wrap-anywhere">{{ person.name }}</span>
              </label>
            }
          </div>
          <p class="mt-1 text-xs text-muted">Select 2 parents to link as child.</p>
        </fieldset>
        <app-field label="Partner (Optional)" hint="Links this person as a spouse.">
          <select class="select" [formField]="form.mate">
            <option value="">None</option>
            @for (person of persons(); track person.id) {
              <option [value]="person.id">{{ person.name }} ({{ person.id }})</option>
            }
          </select>
        </app-field>
        <div class="dialog-actions">
          <button type="button" class="btn" (click)="closed.emit()">Cancel</button>
          <button class="btn btn-primary" [disabled]="!form.name().value()">Add Member</button>
        </div>
      </form>
    </app-dialog-host>
  `,
})
export class NewMemberDialog {
  /**
   * Serves as the choice of parents and partners, and its length also gives the next id.
   */
  readonly persons = input.required<readonly PedigreePerson[]>();
  readonly added = output<PedigreePerson>();
  /**
   * Comes from the cross and from Cancel. Adding a person emits added and not this.
   */
  readonly closed = output();

  /**
   * Kept apart from the form because a row of checkboxes stands for one list of ids, in the order
   * in which they were ticked.
   */
  protected readonly parents = signal<readonly string[]>([]);
  /**
   * The empty mate matches the option None. FormRoot calls the action on submit, and async is
   * there because an action has to return a promise.
   */
  protected readonly form = form(
    signal<Pick<PedigreePerson, 'name' | 'sex' | 'status'> & { mate: string }>({
      name: '',
      sex: 'unknown',
      status: 'unaffected',
      mate: '',
    }),
    { submission: { action: async () => this.saveNewNode() } },
  );

  /** A third parent takes the place of the second. */
  protected toggleParent(id: string): void {
    // A ticked id is taken out, another one is added behind the first. With A and B ticked, C
    // gives A and C; unticking A then leaves C, which is now the one that stays when a further
    // parent is ticked. The list so keeps to the limit of two that PedigreePerson sets.
    this.parents.update((parents) =>
      parents.includes(id) ? parents.filter((parent) => parent !== id) : [...parents.slice(0, 1), id],
    );
  }

  private saveNewNode(): void {
    // The partner is split off because the form has an empty string where a person has no mate at
    // all.
    const { mate, ...values } = this.form().value();
    // Repeats the condition of the disabled button, so that no nameless person leaves the dialog
    // however the form is submitted.
    if (!values.name) return;
    // The id is the number of persons plus one, padded to three digits: with seven persons it is
    // N-008. It stays unique as long as persons are added and not removed. The last spread adds
    // the mate key just where a partner was chosen.
    this.added.emit({
      ...values,
      id: `N-${String(this.persons().length + 1).padStart(3, '0')}`,
      birthDate: 'Unknown',
      phenotypes: [],
      parents: this.parents(),
      ...(mate && { mate }),
    });
  }
}
