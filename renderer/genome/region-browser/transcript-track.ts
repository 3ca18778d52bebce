/*
 * Draws transcripts that were already packed into rows, and reports clicks on them. `drawn` leaves
 * out the rows far from the screen and joins each remaining transcript with its label, its place
 * and its shapes, which the template turns into SVG. A click on a row reports the transcript,
 * while one on an exon or a residue goes through `pickPart` and reports that part instead.
 */
import { Component, computed, input, output } from '@angular/core';
import type { TranscriptRegion } from '#shared/region-data';
import { aminoAcidColor } from '../track-kit/letter-colors';
import type { Stretch } from './measured-area';
import type { Packed } from './pack-features';
import { describeExon, describeResidue, describeTranscript, type ItemClick } from './selection';
import { TRANSCRIPT_ROW_HEIGHT } from './track-layout';
import { labelOf, transcriptShapes } from './transcript-shapes';
import type { View } from './view-window';

/**
 * Residues are tracked by their place in the list and not by `aapos`, which the two cells of a
 * split residue share. Coding boxes have no handler, so a click on one reaches the row and picks
 * the transcript. The arrows take no pointer events, which leaves the residue under an arrow
 * clickable.
 */
@Component({
  selector: 'g[appTranscriptTrack]',
  host: { class: 'cursor-pointer' },
  template: `
    @for (one of drawn(); track one.transcript.id) {
      @let transcript = one.transcript;
      <svg:g
        data-row
        [attr.transform]="one.place"
        (click)="picked.emit({ item: describeTranscript(transcript), event: $event })"
      >
        <svg:text data-item y="-3" class="fill-base-content text-2xs font-semibold" [attr.x]="one.labelX">
          {{ one.label }}
        </svg:text>
        <svg:path class="fill-none stroke-primary" [attr.d]="one.backbone" />
        @for (exon of one.exons; track exon.number) {
          <svg:rect
            data-item
            role="img"
            height="20"
            [attr.aria-label]="'Exon ' + exon.number"
            class="fill-none stroke-primary stroke-[1.5] hover:stroke-3"
            [attr.x]="exon.x"
            [attr.width]="exon.width"
            (click)="pickPart(describeExon(transcript, exon.part, exon.number), $event)"
          />
        }
        @for (box of one.codingParts; track box.number) {
          <svg:rect height="20" class="fill-bar" [attr.x]="box.x" [attr.width]="box.width" />
        }
        @for (cell of one.residues; track cell.number) {
          <svg:g
            data-item
            data-residue
            role="img"
            [attr.aria-label]="cell.part.acid + cell.part.aapos"
            (click)="pickPart(describeResidue(transcript, cell.part), $event)"
          >
            <svg:rect
              height="20"
              [style.fill]="aminoAcidColor(cell.part.acid)"
              [attr.x]="cell.x"
              [attr.width]="cell.width"
            />
            @if (view().scale > 6) {
              <svg:text
                y="15"
                text-anchor="middle"
                class="fill-black text-section font-bold"
                [attr.x]="cell.x + cell.width / 2"
                [textContent]="cell.part.acid"
              />
            }
          </svg:g>
        }
        @if (one.arrows) {
          <svg:path
            class="pointer-events-none"
            [class]="one.residues.length > 0 ? 'fill-black/50' : 'fill-base-content/70'"
            [attr.d]="one.arrows"
          />
        }
      </svg:g>
    }
  `,
})
export class TranscriptTrack {
  /**
   * The rows are taken as they come; nothing here checks that two transcripts in one row keep
   * apart.
   */
  readonly transcripts = input.required<readonly Packed<TranscriptRegion>[]>();
  readonly view = input.required<View>();
  /**
   * Must match the value given to `packTranscripts`, which reserved room for the label in that
   * form. Longer labels than it reckoned with could overlap.
   */
  readonly showIds = input.required<boolean>();
  /** The stretch of the track's height that is on the screen or near it. A chromosome fills a thousand rows. */
  readonly near = input.required<Stretch>();
  readonly picked = output<ItemClick>();

  /**
   * Runs again when the stretch, the rows, the view or `showIds` changes.
   */
  protected readonly drawn = computed(() => {
    const { top, bottom } = this.near();
    return this.transcripts().flatMap(({ region: transcript, row }) => {
      const y = row * TRANSCRIPT_ROW_HEIGHT;
      // Compares just the row's top: with 50 pixels a row, a stretch of 100 to 300 keeps rows 2 to
      // 6. A row that begins above `top` is dropped even if its lower part reaches in, so the
      // stretch needs a margin of a row above the screen. The test stands before
      // `transcriptShapes`, which spares that work for the dropped rows.
      if (y < top || y > bottom) return [];
      const label = labelOf(transcript, this.showIds());
      return { transcript, label, place: `translate(0 ${y})`, ...transcriptShapes(transcript, this.view()) };
    });
  });

  /**
   * A template reaches only members of its class, so the imported functions are repeated as
   * fields.
   */
  protected readonly aminoAcidColor = aminoAcidColor;
  protected readonly describeTranscript = describeTranscript;
  protected readonly describeExon = describeExon;
  protected readonly describeResidue = describeResidue;

  protected pickPart(item: ItemClick['item'], event: MouseEvent): void {
    // The part lies inside the row's group. Without this the click would go on to the row's
    // handler, and a second event would put the transcript in the part's place.
    event.stopPropagation();
    this.picked.emit({ item, event });
  }
}
