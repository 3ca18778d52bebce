/*
 * Lists a gene's transcripts in a table that can be narrowed by source and folded. The state lives
 * in the view made by transcriptView: the chosen source, whether the list is unfolded, and the
 * filtered and visible rows that the template reads. The source buttons go through a method of the
 * class, while the button in the footer flips the unfolded state directly. The footer is there
 * only while the view has a text for it.
 */
import { Component, input } from '@angular/core';
import type { GeneTranscript } from '#shared/gene-page';
import { Notice } from '../../frame/widgets/notice';
import { Section } from '../../frame/widgets/section';
import { reservations, type TranscriptSource } from '../gene/transcript-source';
import { transcriptView } from '../gene/transcript-view';

/**
 * The buttons appear in this order. The source is what the view is set to and what marks the
 * pressed button, so the labels can change freely.
 */
const SOURCES: { source: TranscriptSource; label: string }[] = [
  { source: 'both', label: 'Both' },
  { source: 'ensembl', label: 'Ensembl' },
  { source: 'refseq', label: 'RefSeq' },
];

@Component({
  selector: 'app-gene-transcripts',
  imports: [Notice, Section],
  host: { class: 'block' },
  template: `
    <app-section heading="Transcripts" flush>
      <div actions role="group" aria-label="Source" class="segments">
        @for (choice of sources; track choice.source) {
          <button
            type="button"
            [attr.aria-pressed]="choice.source === view.source()"
            (click)="setTranscriptSourceFilter(choice.source)"
          >
            {{ choice.label }}
          </button>
        }
      </div>
      <p class="px-4 py-2 text-xs text-muted">
        Transcript IDs starting with <code>ENST</code> are treated as Ensembl, all others as RefSeq. Showing
        {{ view.visible().length }} of {{ view.filtered().length }}. {{ reservations(transcripts()) }}
      </p>
      @if (view.filtered().length === 0) {
        <app-notice tone="info" icon class="mx-4 mb-3">No transcripts for selected source.</app-notice>
      }
      <div class="max-h-96 overflow-auto">
        <table class="list-table dense">
          <thead class="sticky top-0">
            <tr>
              <th>Transcript ID</th>
              <th>Protein ID</th>
              <th>Coding exons</th>
              <th>MANE Select</th>
              <th>MANE Plus Clinical</th>
            </tr>
          </thead>
          <tbody>
            @for (transcript of view.visible(); track transcript.id) {
              <tr>
                <td class="whitespace-nowrap"><code class="text-xs">{{ transcript.id }}</code></td>
                <td class="whitespace-nowrap"><code class="text-xs">{{ transcript.proteinId }}</code></td>
                <td>{{ transcript.numCodingExons }}</td>
                <td>{{ transcript.maneSelect ? 'yes' : '-' }}</td>
                <td>{{ transcript.manePlusClinical ? 'yes' : '-' }}</td>
              </tr>
            }
          </tbody>
        </table>
      </div>
      @if (view.toggleText(); as text) {
        <footer>
          <button type="button" class="btn btn-sm" (click)="view.showAll.set(!view.showAll())">{{ text }}</button>
        </footer>
      }
    </app-section>
  `,
})
export class GeneTranscripts {
  readonly transcripts = input.required<readonly GeneTranscript[]>();

  protected readonly sources = SOURCES;
  /**
   * The input is handed over as a signal and is not read here. A required input has no value yet
   * while the fields are set up, and reading it would throw. As fields are set up in order, this
   * one must also stay below the input.
   */
  protected readonly view = transcriptView(this.transcripts);
  /**
   * A template reaches only members of its class, so the imported function needs a field.
   */
  protected readonly reservations = reservations;

  /**
   * Folds the list again along with the change of source, so a list unfolded for one source does
   * not stay so for the next. With one RefSeq and five Ensembl transcripts all shown, choosing
   * Ensembl shows four of its five.
   */
  protected setTranscriptSourceFilter(source: TranscriptSource): void {
    this.view.source.set(source);
    this.view.showAll.set(false);
  }
}
