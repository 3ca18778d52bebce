/*
 * Places the genome browser around a variant and, where a transcript can be drawn, a link to the
 * Mutation Effect Viewer below it. The position fixes the window and the marked region, while the
 * record decides on the transcript and on the tracks that are worth showing.
 */
import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { VariantPosition, VariantSearchResult } from '#shared/variant-record';
import { variantText } from '#shared/variant-text';
import { environment } from '../frame/boot/environment';
import { GenomicViewerComponent } from '../genome/region-browser/genomic-viewer';
import { answeringFile, missingData } from './missing-data';

/** The variant among its neighbours. The viewer's code is fetched only once the window comes into view. */
@Component({
  selector: 'app-genome-window',
  imports: [GenomicViewerComponent, RouterLink],
  template: `
    @let place = position();
    @defer (on viewport) {
      <app-genomic-viewer
        [chr]="place.chr"
        [start]="place.pos - 40"
        [end]="place.pos + 40"
        [roiStart]="place.pos"
        [roiEnd]="place.pos + place.ref.length"
        [showFrequency]="tracks().frequency"
        [showFeatures]="false"
        [showSamples]="kwt"
        [showClinicalSignificance]="true"
        [showConservation]="false"
        [showLinePlot]="false"
        [showPhylop]="tracks().phylop"
        [showCbioportalSamples]="kwt"
        [transcriptIdForDomains]="proteinsTranscript()"
        [onlyManeTranscriptsInput]="place.chr !== 'M'"
      />
    } @placeholder {
      <p class="h-96 rounded-box bg-base-200 p-3 text-muted">Genome browser will be placed here</p>
    } @loading (after 100ms; minimum 1s) {
      <p class="h-96 rounded-box bg-base-200 p-3 text-muted">Loading the genome browser...</p>
    } @error {
      <p role="alert" class="text-error">Failed to load the browser.</p>
    }
    @if (drawableTranscript(); as transcript) {
      <p class="mt-2 text-xs text-muted">
        <span class="tag text-info">new</span> If you want to explore the variant's impact on the transcript
        {{ transcript }}, check out the
        <a
          class="link link-primary link-hover"
          [routerLink]="['/tools/mutation-effect-viewer', transcript]"
          [queryParams]="{ mutations: change() }"
          >Mutation Effect Viewer</a
        >. This is especially useful for frameshift variants or if you want to visualize the effect of exon loss /
        intron retention.
      </p>
    }
  `,
})
export class GenomeWindow {
  /**
   * The window reaches 40 bases to either side, and the marked region grows with the reference
   * allele: for position 100 and ref "AT" it is 60 to 140, with 100 to 102 marked.
   */
  readonly position = input.required<VariantPosition>();
  readonly variant = input.required<VariantSearchResult>();

  protected readonly kwt = environment.kwt;
  protected readonly change = computed(() => variantText(this.position()));
  /**
   * A record that lists its data sets names the transcript in `drawableTranscript`; any other is
   * asked for the transcript of its classification. There is no fallback from the first to the
   * second, so a record with data sets but no such transcript gets no link.
   */
  protected readonly drawableTranscript = computed(() => {
    const { details, dataSets } = this.variant();
    return dataSets ? details?.drawableTranscript : details?.classification?.transcriptDetails.transcript;
  });

  /** An NR_ number is that of a transcript without a protein. */
  protected readonly proteinsTranscript = computed(() => {
    const transcript = this.drawableTranscript();
    // Only the browser goes without the NR_ transcript; the link below it uses
    // `drawableTranscript` and still offers it.
    return transcript?.startsWith('NR_') ? undefined : transcript;
  });

  /** A track that could only say "not installed" is left out: the summary has said so in one line. */
  protected readonly tracks = computed(() => {
    const record = this.variant();
    // Only the state "none" hides a track. If nothing is missing, the optional chain gives
    // undefined, which differs from "none", so the track is shown, as it is for a set that is
    // there in part. For frequencies, an answering file overrides even "none".
    return {
      // An annotated file may have frequencies for the neighbours.
      frequency: missingData(record, 'frequencies')?.state !== 'none' || !!answeringFile(record),
      phylop: missingData(record, 'conservation')?.state !== 'none',
    };
  });
}
