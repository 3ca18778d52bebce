/*
 * Draws a column of buttons and, beneath the pressed one, the widget its gallery entry names. A
 * press sets `current`, and the template then takes one of three ways: the protein viewer for
 * 'transcript', the discussion thread for 'discussion', or else the class that `shown` resolves.
 * The transcript and the discussion events are held by this component and not by the widgets, so
 * they outlast a switch to another entry.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component, inject, Injector, resource, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ApiService } from '../../frame/api/api-service';
import { DIALOG_REF } from '../../frame/dialogs/dialog-ref';
import { keepingLast } from '../../frame/loading/keeping-last';
import { LoadState } from '../../frame/loading/load-state';
import type { DiscussionEvent } from '../../sample-page/activity/discussion-event';
import { DiscussionThread } from '../../sample-page/activity/discussion-thread';
import { ProteinViewerComponent } from '../../transcript-viewer/protein-viewer/protein-viewer';
import { MockupStyles } from '../parts/mockup-styles';
import { demoDiscussion } from './demo-discussion';
import { GALLERY_ENTRIES, type GalleryEntry } from './gallery-entries';

/** Shows one widget or design at a time, each under its own button. */
@Component({
  selector: 'app-page-test-2',
  imports: [DiscussionThread, LoadState, MockupStyles, NgComponentOutlet, ProteinViewerComponent],
  host: { class: 'flex flex-col items-start gap-2 p-4 print:p-0' },
  template: `
    <app-mockup-styles class="hidden" />
    <h1 class="text-title print:hidden">Test widgets</h1>
    @for (entry of entries; track entry.key) {
      <button
        type="button"
        class="btn w-80 justify-start print:hidden"
        [attr.aria-expanded]="entry === current()"
        (click)="show(entry)"
      >
        {{ entry.label }}
      </button>
      @if (entry === current()) {
        <div class="w-full" [class.dialog-surface]="entry.isDialog">
          @if (entry.component === 'transcript') {
            @if (transcript.hasValue()) {
              <app-protein-viewer [proteinData]="transcript.value()" />
            } @else {
              <app-load-state [of]="transcript" failed="The transcript could not be loaded." />
            }
          } @else if (entry.component === 'discussion') {
            <app-discussion-thread [events]="events()" (commentAdded)="addComment($event)" />
          } @else if (shown.hasValue()) {
            <ng-container
              *ngComponentOutlet="shown.value(); inputs: entry.inputs; injector: entry.isDialog ? inDialog : undefined"
            />
          } @else {
            <app-load-state [of]="shown" failed="This widget could not be loaded." />
          }
        </div>
      }
    }
  `,
})
export class PageTest2 {
  private readonly api = inject(ApiService);

  protected readonly entries = GALLERY_ENTRIES;
  protected readonly current = signal<GalleryEntry | undefined>(undefined);
  /** Of the current entry only: one that arrives late is dropped. */
  protected readonly shown = resource({
    // A string marks an entry that the template draws itself. Undefined params keep the resource
    // idle, so the loader runs neither for those entries nor before the first press.
    params: () => {
      const component = this.current()?.component;
      return typeof component === 'string' ? undefined : component;
    },
    // An entry holds either an object whose `load` fetches the class or the class itself. The `in`
    // test works on both because a class is an object too, so a directly listed class must have no
    // static member called `load`.
    loader: async ({ params }) => ('load' in params ? params.load() : params),
  });

  /** For what is built to stand in a dialog, and can't be closed here. */
  protected readonly inDialog = Injector.create({
    providers: [{ provide: DIALOG_REF, useValue: { data: undefined, close: () => undefined } }],
    parent: inject(Injector),
  });

  /**
   * Serves only as the request's trigger; the count itself is not shown.
   */
  private readonly transcriptPresses = signal(0);
  protected readonly transcript = keepingLast(
    rxResource({
      // Zero becomes undefined, so nothing is requested when the page opens. Each press then gives
      // a new number (1, 2, 3) and with it a new request.
      params: () => this.transcriptPresses() || undefined,
      stream: () => this.api.transcriptDetalisViewer('NM_015506.3', true, true),
    }),
  );

  protected readonly events = signal<readonly DiscussionEvent[]>(demoDiscussion(Date.now()));

  protected show(entry: GalleryEntry): void {
    // Counted even when the transcript is already open: setting `current` to the same entry
    // changes nothing, so without the count a second press would not ask again.
    if (entry.component === 'transcript') this.transcriptPresses.update((count) => count + 1);
    this.current.set(entry);
  }

  protected addComment(comment: DiscussionEvent): void {
    // A new array is needed, since a signal compares by identity and a push into the old one would
    // go unnoticed.
    this.events.update((events) => [...events, comment]);
  }
}
