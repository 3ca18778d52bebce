import { computed, inject, linkedSignal, signal, untracked } from '@angular/core';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { type Action, action } from '../../frame/loading/action';
import { Draft } from '../../frame/loading/draft';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';

/** What the user makes of one of the sample's facts. Make it by `keptInTab`. */
export class InPlaceEdit<Fields extends object, Body extends object = Fields> {
  private readonly record = inject(SamplePublicService).record;

  readonly isOpen = signal(false);
  /** It outlasts "Cancel", but not the next record, unless that comes while the editor is open. */
  readonly draft = linkedSignal<unknown, Draft<Fields, Body>>({
    source: this.record,
    computation: (_, last) => (last && untracked(this.isOpen) ? last.value : this.newDraft()),
  });

  constructor(
    private readonly stored: () => Fields,
    private readonly bodyOf: (fields: Fields) => Body,
  ) {
    askBeforeLeaving(() => this.isOpen() && this.draft().isUnsaved());
  }

  beginAfresh(): void {
    this.draft.set(this.newDraft());
  }

  private newDraft(): Draft<Fields, Body> {
    return new Draft(this.stored, this.bodyOf);
  }
}

/** A section of the overview that shows one of the sample's facts, and gives way to its editor. */
export class InPlaceEditor<Fields extends object, Body extends object = Fields> {
  private readonly store = inject(SamplePublicService);

  readonly isOpen = computed(() => this.edit().isOpen());
  /** Until a save is reloaded the store still holds the old value, and an edit of that would undo the save. */
  readonly isBusy = computed(() => this.save.isRunning() || this.store.details.isLoading());
  readonly draft = computed(() => this.edit().draft());

  /** A failure leaves the editor open, with the user's choice. */
  readonly save: Action<[]>;

  /** `failed` says what was not stored. */
  constructor(
    private readonly edit: () => InPlaceEdit<Fields, Body>,
    send: (body: Body & { seen: Partial<Body> }) => Promise<void>,
    failed: string,
  ) {
    this.save = action(async () => {
      try {
        await this.draft().save(send);
        this.edit().isOpen.set(false);
      } catch (cause) {
        if (!this.isOpen()) this.edit().beginAfresh();
        throw cause;
      }
    }, failed);
  }

  open(): void {
    this.save.clearFailure();
    this.edit().isOpen.set(true);
  }

  openAfresh(): void {
    this.edit().beginAfresh();
    this.open();
  }

  close(): void {
    this.save.clearFailure();
    this.edit().isOpen.set(false);
  }
}
