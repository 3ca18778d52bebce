/*
 * Opens popups for clicks on bases, residues, features, the filter and positions, and sees to it
 * that one replaces another. There are two holders: `popups`, a list with one entry at most, and
 * the region popup, which manages itself. Each way of opening closes the other holder first. Since
 * a click anywhere in the document closes both, an opening click must be kept from travelling on.
 */
import { Component, inject, linkedSignal, viewChild } from '@angular/core';
import { RegionPopup } from '../../genome/region-browser/region-popup';
import type { ItemClick } from '../../genome/region-browser/selection';
import { placeOf, PointerPopup, type PopupPlace } from '../../genome/track-kit/popups/pointer-popup';
import type { FeatureClick } from '../bands/annotation-bands';
import { FeatureFilter } from '../bands/feature-filter';
import type { AlignedColumn } from '../mutation-effect-engine';
import type { BaseClick } from '../viewer/nucleotide-row';
import type { ResidueClick } from '../viewer/residue-row';
import { TranscriptView } from '../viewer/transcript-view';
import { EditPopup } from './edit-popup';
import { baseFacts, type Facts, featureFacts, residueFacts } from './facts';

/**
 * The template tests for `edit` and `filter` and takes the rest as facts, so a further kind needs
 * a branch of its own before that last one.
 */
type Content = { type: 'edit'; column: AlignedColumn } | { type: 'filter' } | ({ type: 'facts' } & Facts);

/** The one open popup of a transcript viewer, at the place of its click. */
@Component({
  selector: 'app-viewer-popup',
  imports: [EditPopup, FeatureFilter, PointerPopup, RegionPopup],
  host: { '(document:click)': 'close()' },
  template: `
    <app-region-popup />
    @for (popup of popups(); track popup) {
      @let content = popup.content;
      <app-pointer-popup [place]="popup.place" (closed)="close()">
        @if (content.type === 'edit') {
          <app-edit-popup [column]="content.column" (closed)="close()" />
        } @else if (content.type === 'filter') {
          <app-feature-filter (closed)="close()" />
        } @else {
          <div role="dialog" class="popup max-w-72 p-3 text-xs" [attr.aria-label]="content.title">
            <h3 class="mb-1.5 border-b pb-1 font-semibold">{{ content.title }}</h3>
            <dl class="grid grid-cols-[auto_1fr] gap-x-3 gap-y-0.5 wrap-anywhere">
              @for (fact of content.facts; track fact.name) {
                <dt class="text-muted">{{ fact.name }}:</dt>
                <dd>{{ fact.value }}</dd>
              }
            </dl>
          </div>
        }
      </app-pointer-popup>
    }
  `,
})
export class ViewerPopup {
  private readonly view = inject(TranscriptView);
  /**
   * Stands outside the loop in the template, so it exists whether or not a popup is open.
   */
  private readonly positions = viewChild.required(RegionPopup);

  /** An edit closes it, for it may have moved the column. */
  protected readonly popups = linkedSignal<unknown, { place: PopupPlace; content: Content }[]>({
    source: this.view.model,
    // Each new model empties the list, whatever was in it.
    computation: () => [],
  });

  /**
   * Only bases of the edited row can be changed; those of another row just show their facts.
   */
  openBase({ event, track, column }: BaseClick): void {
    if (track.source === 'mutated') this.open(event, { type: 'edit', column });
    else this.open(event, { type: 'facts', ...baseFacts(this.view.engine(), column) });
  }

  openResidue({ event, track, segment }: ResidueClick): void {
    // The leftmost column of the codon as displayed. On a reversed view, codon columns 6, 5, 4
    // give column 4, which holds the codon's last base.
    const column = this.view.columns()[Math.min(...segment.codonColumns)];
    if (column) this.open(event, { type: 'facts', ...residueFacts(this.view.engine(), column, track, segment) });
  }

  openFeature({ event, feature }: FeatureClick): void {
    this.open(event, { type: 'facts', ...featureFacts(feature) });
  }

  openFilter(event: MouseEvent): void {
    this.open(event, { type: 'filter' });
  }

  /** What is known of a position, once it has come. */
  openPosition(click: ItemClick): void {
    // Otherwise the same click would reach the document and close what it has just opened.
    click.event.stopPropagation();
    // Has to come before the opening, because it closes the region popup too.
    this.close();
    this.positions().open(this.view.engine().chr, click);
  }

  protected close(): void {
    this.positions().close();
    // Runs on every click in the document. A new empty array would count as a change, so it is set
    // only when there is something to clear.
    if (this.popups().length > 0) this.popups.set([]);
  }

  private open(event: MouseEvent, content: Content): void {
    event.stopPropagation();
    this.positions().close();
    // Replaces the list instead of adding to it. The new entry is a new object, so the template
    // builds a new popup even for a second click of the same kind.
    this.popups.set([{ place: placeOf(event), content }]);
  }
}
