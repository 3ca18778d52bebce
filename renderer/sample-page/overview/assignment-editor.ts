/*
 * Shows who holds one of a sample's two duties and lets that person be chosen, replaced or removed
 * in place. The fact input picks the duty and with it the caption, the stored person, the edit and
 * the update method. The edits are kept outside the component by keptInTab, so one may already be
 * open when the component is created. Opening is announced through opened, on which
 * AssignmentsPanel loads the people to choose from.
 */
import { Component, computed, inject, input, type OnInit, output } from '@angular/core';
import { SAMPLE_FACTS } from '#shared/api/sample-facts';
import type { Assignee } from '#shared/sample';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { InlineError } from '../../frame/loading/inline-error';
import { keptInTab } from '../../notebook/editors/kept-in-tab';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { PersonSelect } from '../../samples/person-select';
import { InPlaceEdit, InPlaceEditor } from './in-place-editor';

type Duty = 'assignment' | 'reviewAssignment';

/**
 * The factory calls inject, so assignmentEdits() has to be called in an injection context, as the
 * field initialiser below does.
 */
const assignmentEdits = keptInTab(() => {
  const store = inject(SamplePublicService);
  // The first function reads the stored person into the form's field, the second turns the field
  // into a change under the duty's own key: 7 for the review becomes { reviewAssignment: 7 }. Null
  // becomes undefined there, because the change type has no null.
  const editOf = (duty: Duty) =>
    new InPlaceEdit(
      (): { personId: number | null } => ({ personId: store[duty]()?.id ?? null }),
      ({ personId }): { [One in Duty]?: number } => ({ [duty]: personId ?? undefined }),
    );
  return { assignment: editOf('assignment'), reviewAssignment: editOf('reviewAssignment') };
});

@Component({
  selector: 'app-assignment-editor',
  imports: [InlineError, PersonSelect],
  hostDirectives: [KeepFocus],
  host: { role: 'group', class: 'flex flex-col gap-1.5', '[attr.aria-label]': 'duty()' },
  template: `
    <h3 class="eyebrow">{{ duty() }}</h3>
    @if (editor.isOpen()) {
      <app-person-select
        [label]="duty()"
        [people]="people()"
        [present]="person()"
        [loading]="isLoadingPeople()"
        [value]="editor.draft().value().personId"
        (valueChange)="editor.draft().value.set({ personId: $event })"
      />
      <div class="form-actions">
        <button type="button" class="btn btn-sm" (click)="editor.close()">Cancel</button>
        <button
          type="button"
          class="btn btn-primary btn-sm"
          [disabled]="!editor.draft().isChanged() || editor.isBusy()"
          (click)="editor.save.run()"
        >
          Save
        </button>
      </div>
    } @else if (person(); as person) {
      <div class="flex items-center gap-2">
        <span
          aria-hidden="true"
          class="grid size-7 shrink-0 place-items-center rounded-full bg-current/15 font-semibold uppercase"
          [class]="isReviewer() ? 'text-warning' : 'text-accent'"
          >{{ initial() }}</span
        >
        <span class="min-w-0 grow font-medium wrap-anywhere">{{ person.name }}</span>
        <button type="button" class="text-button" [disabled]="editor.isBusy()" (click)="remove()">Remove</button>
        <button type="button" class="text-button" [disabled]="editor.isBusy()" (click)="edit()">Edit</button>
      </div>
    } @else {
      <button
        type="button"
        class="btn border-dashed bg-transparent text-muted btn-sm"
        [disabled]="editor.isBusy()"
        (click)="edit()"
      >
        + Assign
      </button>
    }
    <app-inline-error [text]="editor.save.failure()" />
  `,
})
export class AssignmentEditor implements OnInit {
  private readonly store = inject(SamplePublicService);

  readonly fact = input.required<Duty>();
  readonly people = input.required<readonly Assignee[]>();
  readonly isLoadingPeople = input(false);
  readonly opened = output();

  protected readonly duty = computed(() => SAMPLE_FACTS[this.fact()].caption);
  protected readonly isReviewer = computed(() => this.fact() === 'reviewAssignment');
  protected readonly person = computed(() => this.store[this.fact()]());
  /**
   * Array.from splits by code points, so a first character outside the basic plane is not cut in
   * half. Without a name the result is undefined.
   */
  protected readonly initial = computed(() => Array.from(this.person()?.name ?? '')[0]);
  private readonly edits = assignmentEdits();
  /**
   * The edit is looked up in a function because fact is a required input, and reading it while
   * fields are initialised would throw. On saving, an undefined person is turned back into null,
   * so removing the assignee ends in updateAssignment(null, seen).
   */
  protected readonly editor = new InPlaceEditor(
    () => this.edits[this.fact()],
    ({ assignment, reviewAssignment, seen }) =>
      this.isReviewer()
        ? this.store.updateReviewAssignment(reviewAssignment ?? null, seen)
        : this.store.updateAssignment(assignment ?? null, seen),
    'The assignment was not saved.',
  );

  /** In a notebook's tab it may have been open before. */
  ngOnInit(): void {
    // The inputs are set by now, which they are not in the constructor. An edit that is already
    // open never passes through edit(), so without this the panel would not load the people for
    // it.
    if (this.editor.isOpen()) this.opened.emit();
  }

  /**
   * Saves through the same draft as the form but without opening it. The promise is not awaited; a
   * failure shows in the inline error under the editor.
   */
  protected remove(): void {
    this.editor.draft().value.set({ personId: null });
    void this.editor.save.run();
  }

  protected edit(): void {
    this.editor.open();
    this.opened.emit();
  }
}
