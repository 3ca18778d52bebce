import { computed, ErrorHandler, inject, linkedSignal, signal } from '@angular/core';
import { explainedFailure } from '../../frame/api/failure-text';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';

/** A section of the overview that shows one of the sample's facts, and gives way to its editor. */
export class InPlaceEditor<Value> {
  private readonly store = inject(SamplePublicService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly savesUnderWay = signal(0);

  readonly isOpen = signal(false);
  /** Until a save is reloaded the store still holds the old value, and an edit of that would undo the save. */
  readonly isBusy = computed(() => this.savesUnderWay() > 0 || this.store.details.isLoading());
  /** The user's choice; undefined while there is none. It outlasts "Cancel", but not the next record. */
  readonly choice = linkedSignal<unknown, Value | undefined>({
    source: this.store.record,
    computation: () => undefined,
  });

  constructor(
    private readonly update: (value: Value) => Promise<void>,
    private readonly failed: string,
  ) {}

  /** A failure leaves the editor open, with the user's choice. */
  async save(value: Value): Promise<void> {
    this.savesUnderWay.update((count) => count + 1);
    try {
      await this.update(value);
      this.isOpen.set(false);
    } catch (cause) {
      this.errorHandler.handleError(explainedFailure(this.failed, cause));
    } finally {
      this.savesUnderWay.update((count) => count - 1);
    }
  }
}
