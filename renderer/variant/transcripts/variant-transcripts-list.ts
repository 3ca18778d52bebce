import { Component, computed, input, output, signal } from '@angular/core';
import { matchingTranscript } from '../record-facts';
import { DEMO_ENSEMBL_ROWS, DEMO_REFSEQ_ROWS } from './demo-transcripts';
import { VariantTranscriptsTableComponent } from './variant-transcripts-table';

/** The variant's effect on each transcript, and the choice of the one that it is classified on. */
@Component({
  selector: 'app-variant-transcripts-list',
  imports: [VariantTranscriptsTableComponent],
  host: { class: 'block' },
  template: `
    <h3>Variant Effect in Transcripts</h3>
    @if (analysedId(); as transcript) {
      <p class="text-muted">
        Automated classification analysis was done for transcript: <b class="text-base-content">{{ transcript }}</b>.
        You can select a different transcript below to see updated classification assignments.
      </p>
    }
    <!-- A form keeps these radio buttons apart from those of a variant beside this one. -->
    <form>
      @for (table of tables(); track table.title) {
        <app-variant-transcripts-table
          class="mt-2"
          [title]="table.title"
          [variants]="table.rows"
          [selectedTranscriptId]="mainTranscriptId()"
          (transcriptSelected)="choose($event)"
        />
      } @empty {
        <p class="text-faint">No installed or annotated transcript is known for this variant.</p>
      }
    </form>
  `,
})
export class VariantTranscriptsListComponent {
  /** A real page always binds both lists, if only empty ones: the defaults are invented. */
  readonly ensemblVariants = input(DEMO_ENSEMBL_ROWS);
  readonly refseqVariants = input(DEMO_REFSEQ_ROWS);
  /** The transcript of the analysis. While it has a row, a choice counts only once it comes back here. */
  readonly selectedTranscriptId = input<string>();
  /** Where not all transcripts were asked, an empty table is left out: it would say that there are none. */
  readonly partial = input(false);
  readonly transcriptSelected = output<string>();

  private readonly chosenId = signal('');
  private readonly rows = computed(() => [...this.ensemblVariants(), ...this.refseqVariants()]);
  private readonly ids = computed(() => this.rows().map(({ id }) => id));
  private readonly givenId = computed(() => matchingTranscript(this.ids(), this.selectedTranscriptId()));

  protected readonly mainTranscriptId = computed(
    () => this.givenId() ?? this.ids().find((id) => id === this.chosenId()) ?? this.likeliest()?.id ?? '',
  );
  /** None where the host tells of no transcript at all: the variant's gene has none here, and these are its neighbour's. */
  private readonly likeliest = computed(() =>
    this.selectedTranscriptId() === '' ? undefined : (this.rows().find(({ mane }) => mane) ?? this.rows()[0]),
  );
  /** A host that tells of its analysis, if only by an empty text, is not said to have used another transcript. */
  protected readonly analysedId = computed(() =>
    this.selectedTranscriptId() === undefined ? this.mainTranscriptId() : this.givenId(),
  );
  protected readonly tables = computed(() =>
    [
      { title: 'RefSeq Transcripts', rows: this.refseqVariants() },
      { title: 'Ensembl Transcripts', rows: this.ensemblVariants() },
    ].filter(({ rows }) => rows.length > 0 || !this.partial()),
  );

  protected choose(id: string): void {
    this.chosenId.set(id);
    this.transcriptSelected.emit(id);
  }
}
