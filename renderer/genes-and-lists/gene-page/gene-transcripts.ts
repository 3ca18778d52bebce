import { Component, computed, input } from '@angular/core';
import type { GeneTranscript } from '#shared/gene-page';
import { Notice } from '../../frame/widgets/notice';
import { Section } from '../../frame/widgets/section';
import { lacksMane, type TranscriptSource } from '../gene/transcript-source';
import { transcriptView } from '../gene/transcript-view';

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
        Transcript IDs starting with <code>ENST</code> and names like <code>TP53-201</code> are treated as Ensembl, all
        others as RefSeq. Showing {{ view.visible().length }} of {{ view.filtered().length }}.
        @if (lacksMane()) {
          RefSeq transcripts, protein IDs and MANE marks are not part of this installation.
        }
      </p>
      @if (view.filtered().length === 0) {
        <app-notice tone="info" icon class="mx-4 mb-3">No transcripts for selected source.</app-notice>
      }
      <table class="list-table dense">
        <thead>
          <tr>
            <th>Transcript ID</th>
            <th [hidden]="lacksMane()">Protein ID</th>
            <th>Coding exons</th>
            <th [hidden]="lacksMane()">MANE Select</th>
            <th [hidden]="lacksMane()">MANE Plus Clinical</th>
          </tr>
        </thead>
        <tbody>
          @for (transcript of view.visible(); track transcript.id) {
            <tr>
              <td class="whitespace-nowrap"><code class="text-xs">{{ transcript.id }}</code></td>
              <td [hidden]="lacksMane()"><code class="text-xs">{{ transcript.proteinId }}</code></td>
              <td>{{ transcript.numCodingExons }}</td>
              <td [hidden]="lacksMane()">{{ transcript.maneSelect ? 'yes' : '-' }}</td>
              <td [hidden]="lacksMane()">{{ transcript.manePlusClinical ? 'yes' : '-' }}</td>
            </tr>
          }
        </tbody>
      </table>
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
  protected readonly view = transcriptView(this.transcripts);
  protected readonly lacksMane = computed(() => lacksMane(this.transcripts()));

  protected setTranscriptSourceFilter(source: TranscriptSource): void {
    this.view.source.set(source);
    this.view.showAll.set(false);
  }
}
