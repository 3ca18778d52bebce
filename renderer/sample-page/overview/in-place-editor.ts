import { computed, inject, linkedSignal, signal, untracked } from '@angular/core';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { type Action, action } from '../../frame/loading/action';
import { Draft } from '../../frame/loading/draft';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';

/** A section of the overview that shows one of the sample's facts, and gives way to its editor. */
export class InPlaceEditor<Fields extends object, Body extends object = Fields> {
  private readonly store = inject(SamplePublicService);
  private readonly opened = signal(false);

  readonly isOpen = this.opened.asReadonly();
  /** Until a save is reloaded the store still holds the old value, and an edit of that would undo the save. */
  readonly isBusy = computed(() => this.save.isRunning() || this.store.details.isLoading());
  /** It outlasts "Cancel", but not the next record, unless that comes while the editor is open. */
  readonly draft = linkedSignal<unknown, Draft<Fields, Body>>({
    source: this.store.record,
    computation: (_, last) => (last && untracked(this.isOpen) ? last.value : this.newDraft()),
  });

  /** A failure leaves the editor open, with the user's choice. */
  readonly save: Action<[]>;

  constructor(
    private readonly parts: {
      stored: () => Fields;
      bodyOf: (fields: Fields) => Body;
      send: (body: Body & { seen: Partial<Body> }) => Promise<void>;
      /** What to say when it was not stored. */
      failed: string;
    },
  ) {
    askBeforeLeaving(() => this.isOpen() && this.draft().isUnsaved());
    this.save = action(async () => {
      try {
        await this.draft().save(parts.send);
        this.opened.set(false);
      } catch (cause) {
        if (!this.isOpen()) this.draft.set(this.newDraft());
        throw cause;
      }
    }, parts.failed);
  }

  open(): void {
    this.save.clearFailure();
    this.opened.set(true);
  }

  openAfresh(): void {
    this.draft.set(this.newDraft());
    this.open();
  }

  close(): void {
    this.save.clearFailure();
    this.opened.set(false);
  }

  private newDraft(): Draft<Fields, Body> {
    return new Draft(this.parts.stored, this.parts.bodyOf);
  }
}
