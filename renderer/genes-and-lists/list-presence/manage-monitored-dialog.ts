/*
 * Lets the user edit a draft of the monitored list ids and sends the difference to the API on
 * save. The subscriptions load when the dialog opens and seed the draft, while the user's own
 * lists come from the shared `ItemLists`, which the opener must have asked to load. Rows and
 * choices are both derived from the draft, so a click only changes ids. After a successful save
 * the opener gets the new ids and the dialog closes; after a failure it stays open with its draft.
 */
import { Component, computed, DestroyRef, inject, input, linkedSignal, output, resource } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCheck, lucideCircleX, lucidePlus, lucideX } from '@ng-icons/lucide';
import { causeText } from '../../frame/api/failure-text';
import { DialogGeneralComponent } from '../../frame/dialogs/dialog-general';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { LoadState } from '../../frame/loading/load-state';
import { withoutLists, type ItemLists } from './item-lists';

/**
 * The fieldset is disabled during a save, so the draft on screen stays the one being sent. Cancel
 * lies outside it and keeps working.
 */
@Component({
  selector: 'app-manage-monitored-dialog',
  imports: [DialogGeneralComponent, InlineError, LoadState, NgIcon],
  viewProviders: [provideIcons({ lucideCheck, lucideCircleX, lucidePlus, lucideX })],
  template: `
    @let texts = lists().texts;
    @let available = lists().availableLists;
    <app-dialog-general (exit)="closeValue.emit()">
      <h2 class="dialog-title pr-6">{{ texts.manageTitle }}</h2>
      <p class="text-muted">Select which {{ texts.lists }} to check this {{ texts.item }} against.</p>
      <app-inline-error class="mt-3" [text]="saveMonitoredLists.failure()" />

      <fieldset class="min-w-0" [disabled]="saveMonitoredLists.isRunning()">
        @if (rows().length > 0) {
          <h3 class="eyebrow mt-4 mb-1">Currently Monitored</h3>
          <ul class="panel divide-y">
            @for (row of rows(); track row.id) {
              <li class="flex items-center gap-2 px-2 py-1.5">
                @let tone = row.isPresent ? 'text-success' : 'text-muted';
                <span class="flex" [class]="tone"
                  ><ng-icon size="16" [name]="row.isPresent ? 'lucideCheck' : 'lucideCircleX'"
                /></span>
                <span class="min-w-0 grow wrap-anywhere">
                  {{ row.title || row.identifier }}
                  <span class="block font-mono text-2xs text-muted">{{ row.identifier }}</span>
                </span>
                <span class="tag" [class]="tone">{{ row.isPresent ? 'present' : 'not found' }}</span>
                <button
                  type="button"
                  class="icon-button"
                  title="Remove from monitoring"
                  (click)="removeFromDraft(row.id)"
                >
                  <ng-icon name="lucideX" size="14" />
                </button>
              </li>
            }
          </ul>
        }

        <h3 class="eyebrow mt-4 mb-1">Add Lists to Monitor</h3>
        @if (!subscribed.hasValue()) {
          <app-load-state
            loading="Loading your lists..."
            failed="Failed to load subscription data."
            [of]="subscribed"
          />
        } @else if (available.hasValue() && !available.isLoading()) {
          <div class="max-h-[40vh] overflow-y-auto">
            @for (list of listsToAdd(); track list.id) {
              <button type="button" class="popup-item" (click)="addToDraft(list.id)">
                <ng-icon name="lucidePlus" size="16" />
                <span class="min-w-0 grow wrap-anywhere">{{ list.title }}</span>
                <span class="font-mono text-2xs text-muted">{{ list.identifier }}</span>
              </button>
            } @empty {
              <p class="text-muted">
                @if (available.value().length === 0) {
                  You have no {{ texts.lists }} yet.
                } @else {
                  All your {{ texts.lists }} are already monitored.
                }
              </p>
            }
          </div>
        } @else {
          <app-load-state
            loading="Loading your lists..."
            [failed]="'Failed to load your ' + texts.lists + '.'"
            [of]="available"
          />
        }
      </fieldset>

      <div class="dialog-actions">
        <button type="button" class="btn" (click)="closeValue.emit()">Cancel</button>
        <button
          type="button"
          class="btn btn-primary"
          [disabled]="!subscribed.hasValue() || saveMonitoredLists.isRunning()"
          (click)="saveMonitoredLists.run()"
        >
          @if (saveMonitoredLists.isRunning()) {
            <span class="loading loading-xs loading-spinner"></span> Saving…
          } @else {
            Save Preferences
          }
        </button>
      </div>
    </app-dialog-general>
  `,
})
export class ManageMonitoredDialog {
  readonly lists = input.required<ItemLists>();
  /** Not an output: a save may end after the window was closed. */
  readonly saved = input.required<(monitoredIds: number[]) => void>();
  readonly closeValue = output();

  /**
   * Tells whether the dialog was closed while a save was still running.
   */
  private readonly destroyRef = inject(DestroyRef);

  /**
   * Loaded for each opening of the dialog, unlike the available lists, which are kept between
   * openings.
   */
  protected readonly subscribed = resource({
    params: this.lists,
    loader: async ({ params }) => (await params.calls.subscribedLists()).map(({ id }) => Number(id)),
  });
  /**
   * Empty also while loading or after a failure, since reading the value of a failed resource
   * throws. This empty array must not be taken for no subscriptions, which is why the save button
   * waits for `subscribed` to have a value.
   */
  private readonly originalIds = computed(() => (this.subscribed.hasValue() ? this.subscribed.value() : []));
  /**
   * A writable copy: edits stay local, and a newly loaded set of subscriptions replaces them.
   */
  private readonly draftIds = linkedSignal(this.originalIds);

  private readonly available = computed(() => {
    const { availableLists } = this.lists();
    return availableLists.hasValue() ? availableLists.value() : [];
  });
  /**
   * Leaves out what the draft holds, so a list moves between the choices and the rows and cannot
   * be offered twice.
   */
  protected readonly listsToAdd = computed(() => this.available().filter(({ id }) => !this.draftIds().includes(id)));
  /**
   * Present lists come first, then absent ones, then the user's other lists, each id taken from
   * the first group that has it. A drafted id that is in none of them gets no row but stays in the
   * draft, so saving does not drop it.
   */
  protected readonly rows = computed(() => {
    const present = this.lists().allPresentLists();
    const checked = [...present, ...withoutLists(this.lists().absentEntries(), present)];
    // `includes` compares by reference, which works because the filters pass the same objects on.
    // The copy must therefore be made in this last step. A list that was just added to the draft
    // and never checked reads as not found.
    return [...checked, ...withoutLists(this.available(), checked)]
      .filter(({ id }) => this.draftIds().includes(id))
      .map((list) => ({ ...list, isPresent: present.includes(list) }));
  });

  /** A save that failed may have been carried out in part, so the next one states each of its lists again. */
  private readonly sentIds = new Set<number>();

  protected readonly saveMonitoredLists = action(
    async () => {
      // Everything is read before the first wait, so the whole save works on one state, including
      // the ids reported at the end.
      const [{ calls }, saved, original, draft] = [this.lists(), this.saved(), this.originalIds(), this.draftIds()];
      // Adds the ids that are in just one of the two sets. With original 9 and draft 9, 1, 2 it
      // adds 1 and 2. They are noted before the requests go out, so a failure cannot lose them.
      for (const id of [...draft, ...original]) if (draft.includes(id) !== original.includes(id)) this.sentIds.add(id);
      // The draft alone decides the direction. If that save failed and list 1 was then removed,
      // the next one subscribes 2 and unsubscribes 1, though 1 no longer differs from the
      // original.
      const toSubscribe = [...this.sentIds].filter((id) => draft.includes(id));
      const toUnsubscribe = [...this.sentIds].filter((id) => !draft.includes(id));
      calls.logSave?.(toSubscribe, toUnsubscribe);
      // Rejects at the first failure while the other requests run on, so some may still succeed.
      // The lines below are then skipped.
      await Promise.all([
        ...toSubscribe.map((id) => calls.subscribe(id)),
        ...toUnsubscribe.map((id) => calls.unsubscribe(id)),
      ]);
      // Runs even when the dialog was closed meanwhile, because the subscriptions have changed all
      // the same.
      saved(draft);
      // A destroyed output throws on emit, so a closed dialog is not closed again.
      if (!this.destroyRef.destroyed) this.closeValue.emit();
    },
    (cause) => causeText(cause, 'Failed to save preferences.'),
  );

  protected addToDraft(id: number): void {
    this.draftIds.update((ids) => [...ids, id]);
  }

  /**
   * Returns a new array, since a signal tells changes by reference and would miss one made in
   * place.
   */
  protected removeFromDraft(id: number): void {
    this.draftIds.update((ids) => ids.filter((other) => other !== id));
  }
}
