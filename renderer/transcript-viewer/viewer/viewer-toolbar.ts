/*
 * Turns clicks and choices into calls on the view, the axis and the track choice, and reads the
 * state of its controls back from their signals. The only state it declares is the help flag,
 * which it shares with its parent. Choosing a transcript merely emits an event, so the view stays
 * as it is until its inputs change. The exon jumps are disabled in CDS mode and for a transcript
 * without exons, and the buttons for variants and help need mutations to be allowed.
 */
import { Component, inject, model } from '@angular/core';
import { ClickOutsideDirective } from '../../frame/directives/click-outside';
import { ColumnAxis } from './column-axis';
import { type OptionalTrack, TrackChoice } from './track-choice';
import { TranscriptView } from './transcript-view';

/**
 * A factor, not an amount. Zooming out passes 1 / 1.5, so a step in and a step out multiply to 1
 * and cancel out.
 */
const ZOOM_STEP = 1.5;
/**
 * The sign gives the direction: the left button passes -0.8 and the right one 0.8.
 */
const MOVE_SHARE = 0.8;

/** Which transcript, which part of it, and what is drawn of it. */
@Component({
  selector: 'app-viewer-toolbar',
  imports: [ClickOutsideDirective],
  host: { class: 'flex flex-wrap items-center gap-x-3 gap-y-1.5 text-xs' },
  template: `
    <div class="flex min-w-0 items-center gap-2">
      @if (view.possibleTranscriptIds().length > 0) {
        <select
          #transcript
          class="select w-40 select-xs"
          aria-label="Transcript"
          (change)="view.transcriptSelected.emit(transcript.value)"
        >
          @for (id of view.possibleTranscriptIds(); track id) {
            <option [value]="id" [selected]="id === view.transcriptId()">{{ id }}</option>
          }
        </select>
      } @else {
        <span class="truncate font-semibold">{{ view.transcriptId() }}</span>
      }
      <span class="tag block max-w-40 truncate text-primary" [title]="view.geneSymbol()">{{ view.geneSymbol() }}</span>
    </div>
    <select
      #mode
      class="select w-32 view-select select-xs"
      aria-label="Mode"
      title="Toggle intron visibility"
      (change)="axis.setHideIntrons(mode.value === 'cds')"
    >
      <option value="genome" [selected]="!view.hideIntrons()">Genome mode</option>
      <option value="cds" [selected]="view.hideIntrons()" [disabled]="!view.isCoding()">CDS mode</option>
    </select>
    <div class="flex items-center gap-1">
      <button
        type="button"
        class="btn btn-xs"
        title="Jump to previous exon"
        [disabled]="view.hideIntrons() || !view.isCoding()"
        (click)="axis.jumpToExon('previous')"
      >
        &lt;&lt;E
      </button>
      <button type="button" class="btn btn-square btn-xs" title="Move left" (click)="axis.move(-moveShare)">
        &lt;
      </button>
      <button type="button" class="btn btn-square btn-xs" title="Move right" (click)="axis.move(moveShare)">
        &gt;
      </button>
      <button
        type="button"
        class="btn btn-xs"
        title="Jump to next exon"
        [disabled]="view.hideIntrons() || !view.isCoding()"
        (click)="axis.jumpToExon('next')"
      >
        E&gt;&gt;
      </button>
      <button type="button" class="btn ml-1 btn-square btn-xs" title="Zoom out" (click)="axis.changeZoom(1 / zoomStep)">
        -
      </button>
      <button type="button" class="btn btn-square btn-xs" title="Zoom in" (click)="axis.changeZoom(zoomStep)">+</button>
    </div>
    <div class="flex items-center gap-1">
      @if (view.allowMutations()) {
        <button
          type="button"
          class="btn btn-xs"
          title="Manage variants and splice site boundaries"
          [class.btn-primary]="view.managementPanelOpen()"
          [attr.aria-pressed]="view.managementPanelOpen()"
          (click)="view.managementPanelOpen.set(!view.managementPanelOpen())"
        >
          Variants / Splicing
          @if (view.totalPendingChanges() > 0) {
            <span class="badge badge-xs badge-neutral">{{ view.totalPendingChanges() }}</span>
          }
        </button>
        <button
          type="button"
          class="btn btn-xs"
          title="Show help"
          [class.btn-primary]="helpExpanded()"
          [attr.aria-expanded]="helpExpanded()"
          (click)="helpExpanded.set(!helpExpanded())"
        >
          Help
        </button>
      }
      <details
        #menu
        class="relative"
        (appClickOutside)="menu.open = false"
        (keydown.escape)="menu.open = false; summary.focus()"
      >
        <summary #summary class="btn list-none btn-xs" title="Choose which tracks to display">Select Tracks</summary>
        <div class="popup absolute top-full right-0 z-10 mt-1 w-64">
          @for (title of fixedTracks; track title) {
            <label class="popup-item text-muted">
              <input type="checkbox" class="checkbox checkbox-xs" checked disabled /> {{ title }}
            </label>
          }
          @for (track of optionalTracks(); track track.id) {
            <label class="popup-item cursor-pointer" [class.border-t]="track.id === 'minimap'">
              <input
                type="checkbox"
                class="checkbox checkbox-xs"
                [checked]="choice.isOn(track.id)"
                (change)="choice.toggle(track.id)"
              />
              {{ track.title }}
            </label>
          }
        </div>
      </details>
    </div>
  `,
})
export class ViewerToolbar {
  /**
   * The view and the axis come from the viewer around this toolbar, so its buttons act on that
   * viewer alone. The track choice is one instance for the app, and a toggle reaches the other
   * viewers too.
   */
  protected readonly view = inject(TranscriptView);
  /**
   * The mode select shows `view.hideIntrons` but hands a change to the axis instead of setting
   * that signal itself.
   */
  protected readonly axis = inject(ColumnAxis);
  protected readonly choice = inject(TrackChoice);

  /**
   * Bound in both directions, so the parent sees each click on the help button. Being required, it
   * has to be bound by the parent, and reading it before it has a value throws.
   */
  readonly helpExpanded = model.required<boolean>();

  /**
   * Copies for the template, which cannot see constants of the module.
   */
  protected readonly zoomStep = ZOOM_STEP;
  protected readonly moveShare = MOVE_SHARE;
  /**
   * Shown with ticked, disabled boxes, as these tracks have no switch. The titles are also the
   * keys of the loop, so they must differ.
   */
  protected readonly fixedTracks = ['Position', 'Reference Sequence', 'Ref Amino Acid'];

  /**
   * A plain method, so the list is built anew whenever the template is checked. The loop tracks
   * the entries by id and therefore keeps its checkboxes.
   */
  protected optionalTracks(): { id: OptionalTrack; title: string }[] {
    // Without `as const` the ids would widen to `string` and no longer fit `OptionalTrack`.
    const edited = [
      { id: 'altAA', title: 'Alt Amino Acid' },
      { id: 'altSeq', title: 'Modified Sequence' },
    ] as const;
    // The menu has seven entries with mutations and PhyloP, and four with neither: ClinVar,
    // frequency, UniProt and minimap. Leaving an entry out does not change its stored choice,
    // because a toggle goes through all optional tracks and not just the listed ones.
    return [
      ...(this.view.allowMutations() ? edited : []),
      { id: 'clinvar', title: 'Clinical Significance (ClinVar)' },
      { id: 'frequency', title: 'Allele Frequency' },
      { id: 'uniprot', title: 'UniProt Features' },
      ...(this.view.showPhylop() ? [{ id: 'phylop' as const, title: 'PhyloP 100-way' }] : []),
      { id: 'minimap', title: 'Minimap' },
    ];
  }
}
