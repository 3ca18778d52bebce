/*
 * Lists a sample's events and offers a form that adds a comment to them. It fetches nothing
 * itself: the events and details come from PageSampleState, and DetailsComponent, which uses this
 * list, asks for both. An empty list still shows the section with its button, while missing events
 * show the load state instead. The submit button stays disabled until the details are there,
 * because addEvent takes the sample's ids from them.
 */
import { Component, inject, input, linkedSignal } from '@angular/core';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { SnarkdownPipe } from '../../frame/format/snarkdown-pipe';
import { LoadState } from '../../frame/loading/load-state';
import { Section } from '../../frame/widgets/section';
import { PageSampleState } from '../../samples/page-sample-state';
import { eventText } from '../activity/timeline-events';

/** The sample's events as the older page lists them, and the form for a comment. */
@Component({
  selector: 'app-event-list',
  imports: [AppDatePipe, LoadState, Section, SnarkdownPipe],
  template: `
    @if (state.events(); as events) {
      <app-section flush heading="Timeline">
        @if (!showForm()) {
          <button actions type="button" class="btn btn-sm" (click)="showForm.set(true)">Add event</button>
        }
        @if (showForm()) {
          <form class="flex flex-col items-start gap-2 border-b p-4" (submit)="$event.preventDefault(); addEvent()">
            <label for="event-comment" class="font-medium">Comment:</label>
            <textarea
              #text
              id="event-comment"
              class="textarea w-full"
              rows="3"
              [value]="comment()"
              (input)="comment.set(text.value)"
            ></textarea>
            <button class="btn btn-primary btn-sm" [disabled]="!state.details()">submit</button>
          </form>
        }
        <ol class="divide-y">
          @for (event of events; track $index) {
            <li class="px-4 py-2 wrap-anywhere">
              <p class="text-xs text-muted">
                {{ event.type }}, {{ event.user?.displayName ?? 'System' }}, {{ event.date | appDate }}
              </p>
              <div class="rich-text" [innerHTML]="eventText(event) | snarkdown"></div>
            </li>
          }
        </ol>
      </app-section>
    } @else {
      <app-load-state loading="Loading Events..." failed="The events could not be loaded." [of]="state.loads.events" />
    }
  `,
})
export class EventList {
  protected readonly state = inject(PageSampleState);

  /** What was begun for one sample is dropped with the next. */
  readonly sampleId = input<string>();

  /**
   * A template reaches only members of its class, so the imported function is exposed as a field.
   */
  protected readonly eventText = eventText;
  /**
   * Writable, yet set back to closed whenever sampleId changes; comment is emptied by the same
   * trigger, so text typed for one sample cannot be submitted to the next.
   */
  protected readonly showForm = linkedSignal({ source: this.sampleId, computation: () => false });
  protected readonly comment = linkedSignal({ source: this.sampleId, computation: () => '' });

  protected addEvent(): void {
    // Missing details fall back to {}, which leaves id undefined and sends nothing. The test is
    // against undefined, so an id of 0 would still count.
    const { id, publicId } = this.state.details()?.summary ?? {};
    if (id !== undefined) {
      // Only the two ids identify the sample here; name and project are filled with blanks.
      const sampleSummaryCarrier = { id, publicId, name: '', project: '' };
      this.state.addEvent({ type: 'comment', comment: this.comment(), sampleSummaryCarrier });
    }
    this.showForm.set(false);
  }
}
