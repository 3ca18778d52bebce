/*
 * Puts the current item on one of the user's lists, or on a new list that is named here.
 * `isCreatingNewList` switches between the two modes, and both meet in `target`, which `confirm`
 * reads and hands to `ItemLists`. Success closes the dialog, while a failure is shown in it and
 * leaves it open for another try. The wording for the kind of item comes from the `texts` of the
 * lists.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCheck } from '@ng-icons/lucide';
import type { MonitoredList } from '#shared/variant-record';
import { causeText } from '../../frame/api/failure-text';
import { DialogGeneralComponent } from '../../frame/dialogs/dialog-general';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { LoadState } from '../../frame/loading/load-state';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { withoutLists, type ItemLists } from './item-lists';

/**
 * The first branch also covers a reload, so no list can be picked while newer ones are on their
 * way. An empty choice has two causes: a user without lists is offered to create the first, while
 * one whose lists all hold the item is told so.
 */
@Component({
  selector: 'app-add-to-list-dialog',
  imports: [DialogGeneralComponent, InlineError, LoadState, NgIcon],
  viewProviders: [provideIcons({ lucideCheck })],
  template: `
    @let texts = lists().texts;
    @let available = lists().availableLists;
    <app-dialog-general (exit)="closeValue.emit()">
      <h2 class="dialog-title mb-3 pr-6">{{ isCreatingNewList() ? texts.createTitle : texts.addTitle }}</h2>
      <app-inline-error class="mb-3" [text]="confirm.failure()" />

      @if (!available.hasValue() || available.isLoading()) {
        <app-load-state
          loading="Loading your lists..."
          [failed]="'Failed to load your ' + texts.lists + '.'"
          [of]="available"
        />
      } @else if (isCreatingNewList()) {
        <label class="flex flex-col gap-1 font-medium">
          List Title
          <input
            #title
            class="input w-full font-normal"
            placeholder="e.g. Cardiomyopathy Panel"
            [value]="newListName()"
            (input)="newListName.set(title.value)"
            (keydown.enter)="confirm.run()"
          />
        </label>
        <p class="mt-1 text-xs text-muted">
          The current {{ texts.item }} will be automatically added to this new list.
        </p>
      } @else {
        <p class="mb-2 flex flex-wrap justify-between gap-x-3">
          Choose a list to add this {{ texts.item }} to.
          <button type="button" class="link link-primary link-hover" (click)="setCreating(true)">+ Create New</button>
        </p>
        <div class="flex max-h-[40vh] flex-col gap-1 overflow-y-auto">
          @for (list of listsAvailableToAdd(); track list.id) {
            <button
              type="button"
              class="popup-item border aria-pressed:border-primary aria-pressed:bg-primary/10"
              [attr.aria-pressed]="list === selected()"
              (click)="selected.set(list)"
            >
              <span class="min-w-0 grow wrap-anywhere">
                {{ list.title }} <span class="block font-mono text-2xs text-muted">{{ list.identifier }}</span>
              </span>
              @if (list === selected()) {
                <ng-icon name="lucideCheck" size="16" class="text-primary!" />
              }
            </button>
          } @empty {
            <p class="py-4 text-center text-muted">
              @if (available.value().length === 0) {
                You don't have any {{ texts.lists }} yet.<br />
                <button type="button" class="link link-primary link-hover" (click)="setCreating(true)">
                  Create your first list
                </button>
              } @else {
                This {{ texts.item }} is already present on all your lists.
              }
            </p>
          }
        </div>
      }

      <div class="dialog-actions">
        <button type="button" class="btn" (click)="isCreatingNewList() ? setCreating(false) : closeValue.emit()">
          {{ isCreatingNewList() ? 'Back' : 'Cancel' }}
        </button>
        <button
          type="button"
          class="btn btn-primary"
          [disabled]="!target() || confirm.isRunning()"
          (click)="confirm.run()"
        >
          @if (isCreatingNewList()) {
            {{ confirm.isRunning() ? 'Creating...' : 'Create & Add' }}
          } @else {
            {{ confirm.isRunning() ? 'Adding...' : 'Add to List' }}
          }
        </button>
      </div>
    </app-dialog-general>
  `,
})
export class AddToListDialog {
  readonly lists = input.required<ItemLists>();
  readonly closeValue = output();

  private readonly user = inject(AppSignalStateService).user;
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Undefined whenever the title field is not rendered, as in the mode for choosing a list.
   */
  private readonly titleField = viewChild<ElementRef<HTMLElement>>('title');

  protected readonly isCreatingNewList = signal(false);
  /**
   * Kept when the mode changes, as is `selected`, so going back and forth loses neither.
   */
  protected readonly newListName = signal('');
  protected readonly selected = signal<MonitoredList | undefined>(undefined);
  /** A list that is there, or the title of a new one. */
  protected readonly target = computed(() => (this.isCreatingNewList() ? this.newListName().trim() : this.selected()));

  /**
   * Lists that already hold the item are left out, and nothing is offered as long as there is no
   * value to read.
   */
  protected readonly listsAvailableToAdd = computed(() => {
    const { availableLists, allPresentLists } = this.lists();
    return availableLists.hasValue() ? withoutLists(availableLists.value(), allPresentLists()) : [];
  });

  protected readonly confirm = action(
    async () => {
      // Both are read before the first wait, so typing or choosing something else during the
      // request does not change where the item goes.
      const [target, user] = [this.target(), this.user()];
      // Enter in the title field gets here without the button's `disabled` check. A title of
      // blanks is trimmed to nothing and stops here, with the dialog still open.
      if (!target) return;
      // The type tells the modes apart: a string is the title of a new list, anything else a list
      // that is there. Only a new list needs the user's id.
      if (typeof target !== 'string') await this.lists().addTo(target);
      else if (user) await this.lists().addToNewList(target, user.id);
      else throw new Error('You must be logged in to create a list.');
      // The dialog may be gone before the answer arrives, and emitting from a destroyed component
      // throws.
      if (!this.destroyRef.destroyed) this.closeValue.emit();
    },
    (cause) =>
      causeText(
        cause,
        this.isCreatingNewList() ? 'Failed to create list.' : `Failed to add ${this.lists().texts.item} to list.`,
      ),
  );

  constructor() {
    // Runs after rendering, when the field is in the page, and again when the field appears anew.
    // Typing does not change the query's result, so it does not trigger this.
    afterRenderEffect(() => this.titleField()?.nativeElement.focus());
  }

  protected setCreating(isCreating: boolean): void {
    this.isCreatingNewList.set(isCreating);
    // Otherwise a failure to create a list would still stand above the choice of lists, and the
    // other way round.
    this.confirm.clearFailure();
  }
}
