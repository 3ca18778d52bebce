/*
 * Opens a popup with the details of a clicked item, after asking the server for them where the
 * item's type needs it. A click goes through open, which picks a request by type, and the answer
 * replaces the list of popups, which holds one at most. The template then chooses the popup body
 * by the type of the content. One subscription is shared by open, close and destruction, so a
 * newer click or a close also drops an answer that is still on its way.
 */
import { Component, DestroyRef, ErrorHandler, inject, signal } from '@angular/core';
import { catchError, map, type Observable, of, type Subscription } from 'rxjs';
import type {
  CbioportalPositionSummary,
  ClinvarPositionSummary,
  FrequencyPositionSummary,
  SamplesPositionSummary,
} from '#shared/region-data';
import { causeText, explainedFailure } from '../../frame/api/failure-text';
import { EnsemblApiService } from '../track-kit/ensembl-api-service';
import { CbioportalDetailsPopup } from '../track-kit/popups/cbioportal-details-popup';
import { ClinvarDetailsPopup } from '../track-kit/popups/clinvar-details-popup';
import { FrequencyDetailsPopup } from '../track-kit/popups/frequency-details-popup';
import { placeOf, PointerPopup, type PopupPlace } from '../track-kit/popups/pointer-popup';
import { SamplesVariantsPopup } from '../track-kit/popups/samples-variants-popup';
import { DetailsPopup } from './details-popup';
import { isLasting } from './held-track';
import type { Described, ItemClick } from './selection';

/**
 * The type decides which popup body is drawn. Described items take the default case, the only one
 * that reads a note beside the type.
 */
type Content =
  | (Described & { note?: string })
  | { type: 'Clinical Variant'; summary: ClinvarPositionSummary }
  | { type: 'Known Variant'; summary: FrequencyPositionSummary }
  | { type: 'Samples'; summary: SamplesPositionSummary }
  | { type: 'cBioPortal'; summary: CbioportalPositionSummary };

/** The one open popup of a region browser, at the place of its click. */
@Component({
  selector: 'app-region-popup',
  imports: [
    CbioportalDetailsPopup,
    ClinvarDetailsPopup,
    DetailsPopup,
    FrequencyDetailsPopup,
    PointerPopup,
    SamplesVariantsPopup,
  ],
  host: { '(document:click)': 'close()' },
  template: `
    @for (popup of popups(); track popup.id) {
      @let content = popup.content;
      <app-pointer-popup [place]="popup.place" (closed)="close()">
        @switch (content.type) {
          @case ('Clinical Variant') {
            <app-clinvar-details-popup
              [vcvs]="content.summary.vcvs"
              [note]="content.summary.note"
              (closeOutput)="close()"
            />
          }
          @case ('Known Variant') {
            <app-frequency-details-popup [frequencyData]="content.summary" (closeOutput)="close()" />
          }
          @case ('Samples') {
            <app-samples-variants-popup [samplesData]="content.summary" (closeOutput)="close()" />
          }
          @case ('cBioPortal') {
            <app-cbioportal-details-popup [entries]="content.summary.entries" (closeOutput)="close()" />
          }
          @default {
            <app-details-popup [item]="content" [note]="content.note" (closeOutput)="close()" />
          }
        }
      </app-pointer-popup>
    }
  `,
})
export class RegionPopup {
  private readonly regionData = inject(EnsemblApiService);
  private readonly errorHandler = inject(ErrorHandler);
  private asking: Subscription | undefined;
  /**
   * Counts the popups opened, to give each a new id. As the template tracks by id, a second popup
   * is built afresh at its own place instead of reusing the first.
   */
  private opened = 0;

  protected readonly popups = signal<{ id: number; place: PopupPlace; content: Content }[]>([]);

  constructor() {
    inject(DestroyRef).onDestroy(() => this.asking?.unsubscribe());
  }

  open(chr: string, { item, event }: ItemClick): void {
    // For this type the old popup goes at once. For the others it stays until the answer replaces
    // it, and also if the request fails.
    if (item.type === 'cBioPortal') this.close();
    // Without this, a slow answer to an earlier click could replace the popup of a later one.
    this.asking?.unsubscribe();
    const place = placeOf(event);
    this.asking = this.contentOf(chr, item).subscribe({
      next: (content) => this.popups.set([{ id: ++this.opened, place, content }]),
      // A failure leaves the popups as they are and goes to the application's error handler.
      error: (cause) => this.errorHandler.handleError(explainedFailure('The details could not be loaded.', cause)),
    });
  }

  /** An answer that is still on its way opens nothing either. */
  close(): void {
    this.asking?.unsubscribe();
    // A new empty array would count as a change, so clicks on the page with nothing open would
    // notify the signal's readers for nothing.
    if (this.popups().length > 0) this.popups.set([]);
  }

  private contentOf(chr: string, item: ItemClick['item']): Observable<Content> {
    const { type } = item;
    switch (type) {
      case 'Clinical Variant':
        return this.regionData.clinvarPositionSummary(chr, item.pos).pipe(map((summary) => ({ type, summary })));
      case 'Known Variant':
        return this.regionData.afPositionSummary(chr, item.pos).pipe(map((summary) => ({ type, summary })));
      case 'Samples':
        return this.regionData.samplesPositionSummary(chr, item.pos).pipe(map((summary) => ({ type, summary })));
      case 'cBioPortal':
        return this.regionData.cbioportalPositionSummary(chr, item.pos).pipe(
          map((summary) => ({ type, summary })),
          catchError((cause: unknown) => {
            // Other failures are thrown on, and reach the error callback in open.
            if (!isLasting(cause)) throw cause;
            // A refusal or a 501 answer still opens a popup: it shows what the drawing already
            // knew of the item, with the reason as its note.
            return of({ ...item.drawn, note: causeText(cause) });
          }),
        );
      default:
        // The item already carries its details, so no request is made and the popup is set within
        // the call to open.
        return of(item);
    }
  }
}
