/*
 * Connects the activity thread with the sample of the screen. Its events are loaded again whenever
 * the sample's id changes, and pass through `timelineEvents` on their way to the thread. A new
 * comment takes the way back: the thread emits it, `addComment` stores it, and the promise given
 * to `waitUntil` tells the thread whether to empty its box. The thread stays usable while the
 * events load or after they failed.
 */
import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ToastrService } from 'ngx-toastr';
import { firstValueFrom } from 'rxjs';
import { ApiService } from '../../frame/api/api-service';
import { causeText } from '../../frame/api/failure-text';
import { LoadState } from '../../frame/loading/load-state';
import { reloadAfresh } from '../../frame/loading/reload-afresh';
import type { TextSignal } from '../../frame/loading/unsent-texts';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import type { DiscussionEvent } from './discussion-event';
import { DiscussionThread } from './discussion-thread';
import { timelineEvents } from './timeline-events';

@Component({
  selector: 'app-sample-timeline',
  imports: [DiscussionThread, LoadState],
  template: `
    @if (!events.hasValue()) {
      <app-load-state failed="The activity could not be loaded." [of]="events" />
    }
    <app-discussion-thread
      class="wrap-anywhere"
      [events]="entries()"
      [draft]="draft()"
      (commentAdded)="$event.waitUntil(addComment($event))"
    />
  `,
})
export class SampleTimeline {
  private readonly store = inject(SamplePublicService);
  private readonly apiService = inject(ApiService);
  private readonly toastr = inject(ToastrService);

  readonly draft = input.required<TextSignal>();

  protected readonly events = rxResource({
    // An empty id becomes `undefined`, which keeps the resource idle instead of asking for the
    // events of no sample.
    params: () => this.store.sampleId() || undefined,
    stream: ({ params: sample }) => this.apiService.events({ sample, coarseOnly: true }),
  });
  /**
   * `value()` throws while the resource is in its error state, so `hasValue()` has to be asked
   * first.
   */
  protected readonly entries = computed(() => (this.events.hasValue() ? timelineEvents(this.events.value()) : []));

  /** Whether it is stored. */
  protected async addComment({ id: attempt, content: comment = '' }: DiscussionEvent): Promise<boolean> {
    const summary = this.store.record()?.summary;
    // Without the summary there is nothing to tie the comment to. `false` keeps the text in the
    // box.
    if (!summary) return false;
    const { id, publicId, name } = summary;
    try {
      const sampleSummaryCarrier = { id, publicId, name };
      const event = { type: 'comment', comment, sampleSummaryCarrier } as const;
      // The attempt's id goes along, the same for a repeated try.
      await firstValueFrom(this.apiService.addEvent(event, attempt));
    } catch (failure) {
      this.toastr.error(`The comment was not saved. ${causeText(failure)}`);
      return false;
    }
    // The thread adds nothing by itself, so only this reload brings the comment into sight. It
    // isn't awaited: the comment counts as stored already.
    reloadAfresh(this.events);
    return true;
  }
}
