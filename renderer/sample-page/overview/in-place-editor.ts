import { computed, ErrorHandler, inject, linkedSignal, signal, untracked } from '@angular/core';
import { explainedFailure } from '../../frame/api/failure-text';
import { Draft } from '../../frame/loading/draft';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';

/** A section of the overview that shows one of the sample's facts, and gives way to its editor. */
export class InPlaceEditor<Fields extends object, Body extends object = Fields> {
  private readonly store = inject(SamplePublicService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly savesUnderWay = signal(0);

  readonly isOpen = signal(false);
  /** Until a save is reloaded the store still holds the old value, and an edit of that would undo the save. */
  readonly isBusy = computed(() => this.savesUnderWay() > 0 || this.store.details.isLoading());
  /** It outlasts "Cancel", but not the next record, unless that comes while the editor is open. */
  readonly draft = linkedSignal<unknown, Draft<Fields, Body>>({
    source: this.store.record,
    computation: (_, last) => (last && untracked(this.isOpen) ? last.value : this.newDraft()),
  });

  constructor(
    private readonly parts: {
      stored: () => Fields;
      bodyOf: (fields: Fields) => Body;
      send: (body: Body & { seen: Partial<Body> }) => Promise<void>;
      /** What to say when it was not stored. */
      failed: string;
    },
  ) {}

  openAfresh(): void {
    this.draft.set(this.newDraft());
    this.isOpen.set(true);
  }

  /** A failure leaves the editor open, with the user's choice. */
  async save(): Promise<void> {
    this.savesUnderWay.update((count) => count + 1);
    try {
      await this.draft().save(this.parts.send);
      this.isOpen.set(false);
    } catch (cause) {
      if (!this.isOpen()) this.draft.set(this.newDraft());
      this.errorHandler.handleError(explainedFailure(this.parts.failed, cause));
    } finally {
      this.savesUnderWay.update((count) => count - 1);
    }
  }

  private newDraft(): Draft<Fields, Body> {
    return new Draft(this.parts.stored, this.parts.bodyOf);
  }
}
