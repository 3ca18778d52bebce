/*
 * Draws the transcripts of the chosen source and tracks one selected exon or intron. The raw list
 * and the source are signals; the scale and the tracks are computed from them, so a change of
 * source rebuilds the tracks without further calls. The selection is kept apart and must be
 * cleared by hand when the source changes.
 */
import { DecimalPipe } from '@angular/common';
import { Component, computed, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideX } from '@ng-icons/lucide';
import { CHART_TRANSCRIPTS, type ChartExon, type ChartTranscript } from './chart-transcripts';
import { locusOf, trackOf } from './transcript-track';

interface FeatureSelection {
  transcriptId: string;
  type: 'exon' | 'intron';
  /**
   * Introns use the shape of an exon too, so type is what tells them apart.
   */
  data: ChartExon;
}

const SOURCES = ['RefSeq', 'Ensembl', 'All'] as const;

/** The exons and introns of a gene's transcripts, one below the other on one scale. */
@Component({
  selector: 'app-gene-transcripts-chart',
  imports: [DecimalPipe, NgIcon],
  viewProviders: [provideIcons({ lucideX })],
  host: { class: 'panel block overflow-clip' },
  templateUrl: './gene-transcripts-chart.component.html',
})
export class GeneTranscriptsChartComponent {
  protected readonly sources = SOURCES;

  private readonly rawTranscripts = signal(CHART_TRANSCRIPTS);
  protected readonly transcriptSource = signal<(typeof SOURCES)[number]>('RefSeq');
  protected readonly selection = signal<FeatureSelection | null>(null);

  /** Of all transcripts, so that the scale stays when others are shown. */
  protected readonly locus = computed(() => locusOf(this.rawTranscripts()));
  /**
   * Keeps the order of the raw list. 'All' lets everything through, and the others must match the
   * transcript's source exactly.
   */
  protected readonly displayTranscripts = computed(() => {
    const source = this.transcriptSource();
    return this.rawTranscripts()
      .filter((transcript) => source === 'All' || transcript.source === source)
      .map((transcript) => trackOf(transcript, this.locus()));
  });

  protected setSource(source: (typeof SOURCES)[number]): void {
    this.transcriptSource.set(source);
    // Otherwise a feature could stay selected whose transcript is no longer drawn.
    this.selection.set(null);
  }

  protected isSelected({ id }: ChartTranscript, type: FeatureSelection['type'], feature: ChartExon): boolean {
    const selection = this.selection();
    // Compares ids, not objects, since trackOf makes new intron objects whenever the tracks are
    // computed again.
    return selection?.transcriptId === id && selection.type === type && selection.data.id === feature.id;
  }

  protected selectFeature(transcript: ChartTranscript, type: FeatureSelection['type'], data: ChartExon): void {
    // Choosing the selected feature again clears it; any other choice replaces it.
    const wasSelected = this.isSelected(transcript, type, data);
    this.selection.set(wasSelected ? null : { transcriptId: transcript.id, type, data });
  }
}
