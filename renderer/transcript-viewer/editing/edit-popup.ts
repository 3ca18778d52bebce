/*
 * Offers the edits that start from one picked base. Changed, deleted and inserted bases go to
 * TranscriptEditing, while retyping and splitting a region run on the engine through the edit
 * method of the view. All of them address the base by its aligned index. The details of the region
 * and the structure buttons depend on one lookup, so where it finds no region the details are gone
 * and the buttons are disabled.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import type { AlignedColumn } from '../mutation-effect-engine';
import { TranscriptView } from '../viewer/transcript-view';
import { TranscriptEditing } from './transcript-editing';

/** Changes, deletes and inserts bases from one base on, and retypes the region that holds it. Its host closes it after that. */
@Component({
  selector: 'app-edit-popup',
  host: { role: 'dialog', class: 'popup block w-64 p-3 text-xs', 'aria-label': 'Edit Variant Sequence' },
  template: `
    @let at = column().alignedIndex;
    <header class="flex items-center justify-between">
      <h3 class="text-section">Edit Variant Sequence</h3>
      <button type="button" class="icon-button text-base" aria-label="Close" (click)="closed.emit()">×</button>
    </header>
    <div class="mt-1 text-muted">
      <p>Pos: <b class="text-base-content">{{ column().genomicPos ?? 'Ins' }}</b></p>
      @if (region(); as region) {
        <p class="wrap-anywhere">Region: {{ region.label }}</p>
        <p>L-Dist: {{ region.toTheLeft }} <span class="ml-2">R-Dist: {{ region.toTheRight }}</span></p>
      }
    </div>
    <div class="mt-2 grid grid-cols-4 gap-1">
      @for (base of bases; track base) {
        <button
          type="button"
          class="btn btn-sm"
          [class.btn-primary]="base === column().mutated.nt"
          [attr.aria-pressed]="base === column().mutated.nt"
          (click)="editing.changeBase(at, base)"
        >
          {{ base }}
        </button>
      }
    </div>
    <form
      class="mt-2 flex items-center gap-1"
      (submit)="$event.preventDefault(); editing.deleteBases(at, count.valueAsNumber)"
    >
      <button type="submit" class="btn btn-xs">Delete</button>
      <input
        #count
        type="number"
        class="input w-14 px-1.5 input-xs"
        min="1"
        value="1"
        required
        title="Count"
        aria-label="Count"
      />
      <button
        type="button"
        class="btn ml-auto btn-xs"
        [attr.aria-expanded]="showInsert()"
        (click)="showInsert.set(!showInsert())"
      >
        Insert...
      </button>
    </form>
    @if (showInsert()) {
      <form class="mt-1 flex gap-1" (submit)="$event.preventDefault(); insert(sequence.value)">
        <!-- Any other letter would be read as a base. -->
        <input
          #sequence
          type="text"
          class="input min-w-0 grow px-1.5 font-mono uppercase input-xs placeholder:text-muted"
          placeholder="SEQ"
          pattern="[ACGTNacgtn\\s]*"
          title="The letters A, C, G, T and N"
          aria-label="Bases to insert"
          autocomplete="off"
          spellcheck="false"
        />
        <button type="submit" class="btn btn-xs">Go</button>
      </form>
    }
    <h4 class="eyebrow mt-3">Structure Actions</h4>
    <div class="mt-1 grid grid-cols-2 gap-1">
      <button type="button" class="btn btn-xs" [disabled]="!region()" (click)="setType('exon')">Set as Exon</button>
      <button type="button" class="btn btn-xs" [disabled]="!region()" (click)="setType('intron')">Set as Intron</button>
      <button type="button" class="btn col-span-2 btn-xs" [disabled]="!region()" (click)="split()">
        Split region after this
      </button>
    </div>
  `,
})
export class EditPopup {
  private readonly view = inject(TranscriptView);
  /**
   * The template hands over the count as a number, which is NaN for an empty field. The required
   * and min attributes keep the browser from submitting that, and deleteBases does nothing for a
   * count that isn't at least 1.
   */
  protected readonly editing = inject(TranscriptEditing);

  /**
   * Edits go by its alignedIndex and not by its genomicPos, which an inserted base lacks; the
   * popup shows "Ins" for that.
   */
  readonly column = input.required<AlignedColumn>();
  readonly closed = output();

  /**
   * N has no button here, though the field for insertions takes it.
   */
  protected readonly bases = ['A', 'C', 'G', 'T'];
  /**
   * The form exists only while this is true, so hiding it drops what was typed.
   */
  protected readonly showInsert = signal(false);
  /** None for a deleted base. */
  protected readonly region = computed(() => {
    // Read from the edited structure, as that is the one the structure buttons change. The
    // information popup for a reference base reads the wild one instead.
    const details = this.view.engine().getRegionDetails(this.column().alignedIndex, 'mutated');
    if (!details) return undefined;
    const { label, distLeft, distRight } = details;
    // The distances are swapped with the strand to match the drawing: 3 to the left and 10 to the
    // right read as 10 and 3 when the view is reversed.
    const [toTheLeft, toTheRight] = this.view.viewStrand() ? [distLeft, distRight] : [distRight, distLeft];
    return { label, toTheLeft, toTheRight };
  });

  /**
   * The pattern of the field lets white space and small letters through, so both are evened out
   * here: "ac gt" is inserted as ACGT. It also lets an empty text through, which must not become
   * an edit.
   */
  protected insert(text: string): void {
    const bases = text.replace(/\s/g, '').toUpperCase();
    if (bases) this.editing.insertBases(this.column().alignedIndex, bases);
  }

  /**
   * Relies on the button being disabled where there is no region, and doesn't check for one
   * itself. The change goes through the edit method of the view and not straight to the engine
   * that the view holds.
   */
  protected setType(type: 'exon' | 'intron'): void {
    this.view.edit((engine) => engine.setStructureType(this.column().alignedIndex, type));
  }

  protected split(): void {
    this.view.edit((engine) => engine.splitRegion(this.column().alignedIndex));
  }
}
