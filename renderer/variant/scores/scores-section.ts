/*
 * Shows the main and the splicing scores of a record and says where they come from. Everything is
 * computed from `variant`: the row builders give the two lists, and `missing` decides between
 * naming dbNSFP, naming the record's own sources, and a note that the data set is not installed.
 * On the mitochondrion the whole splicing part is left out, with the link to the lookup.
 */
import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { VariantSearchResult } from '#shared/variant-record';
import { environment } from '../../frame/boot/environment';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { outside } from '../links/outside-address';
import { missingData } from '../missing-data';
import { NotInstalled } from '../not-installed';
import { isMitochondrial } from '../record-facts';
import { ScoreList } from './score-list';
import { mainScoreRows, ownScoreSources, splicingScoreRows } from './score-rows';

/** What the predictors say. */
@Component({
  selector: 'app-scores-section',
  imports: [ExternalLinkComponent, NotInstalled, RouterLink, ScoreList],
  template: `
    @let missing = this.missing();
    <h3>Computational scores</h3>
    @if (!missing) {
      <p class="mb-1 text-xs text-muted">
        Source: <cite><app-external-link [href]="dbNsfpAddress">dbNSFP v4.9</app-external-link></cite>
      </p>
    } @else if (rows().length + splicingRows().length > 0) {
      <p class="mb-1 text-xs text-muted">Source: {{ sources().join(', ') }}</p>
    } @else {
      <app-not-installed [dataSet]="missing" />
    }
    @if (!missing || rows().length > 0) {
      <app-score-list [rows]="rows()" />
    }

    @if (!isMitochondrial()) {
      @if (!missing || splicingRows().length > 0) {
        <h4 class="mt-2">Splicing</h4>
      }
      @if (splicingRows().length > 0) {
        <app-score-list [rows]="splicingRows()" />
      }
      @if (lookupAddress(); as href) {
        <p class="mt-1 text-xs text-muted">
          Find out detailed SpliceAI scores and Pangolin per-transcript scores at
          <app-external-link [href]="href">{{ lookupHost }}</app-external-link>
        </p>
      }
    }
    @if (variant().model?.maxEntScanVariantData; as context) {
      <p class="mt-1 text-xs text-muted">
        <a
          class="link link-primary link-hover"
          routerLink="/tools/maxentscan"
          [queryParams]="{ wt: context.contextRef, mut: context.contextAlt }"
          >MaxEntScan Visualizer</a
        >
        can be used to analyze the impact of this mutation on the neighboring sequence.
      </p>
    }
  `,
})
export class ScoresSectionComponent {
  readonly variant = input.required<VariantSearchResult>();

  protected readonly dbNsfpAddress = environment.outsideResources.dbNsfp;
  /**
   * The link's text is taken from the configured address, so it follows when that changes.
   */
  protected readonly lookupHost = new URL(environment.outsideResources.spliceAiLookup).host;
  /**
   * Holds the data set itself and not a yes or no, since the template hands it to
   * `app-not-installed`. It can be set while there are rows, which are then shown under their own
   * sources.
   */
  protected readonly missing = computed(() => missingData(this.variant(), 'scores'));
  protected readonly sources = computed(() => ownScoreSources(this.variant()));
  protected readonly rows = computed(() => mainScoreRows(this.variant()));
  /**
   * Counted together with the main rows for the source line: a splicing score alone is enough to
   * name the sources instead of the note.
   */
  protected readonly splicingRows = computed(() => splicingScoreRows(this.variant()));
  protected readonly isMitochondrial = computed(() => isMitochondrial(this.variant()));
  protected readonly lookupAddress = computed(() => {
    const change = this.variant().canonicalChange;
    // Without a canonical change this gives a falsy value, and the template leaves out the
    // paragraph. The change goes in as it is, such as 7-100-A-G, next to a fixed hg38.
    return change && outside('spliceAiLookup')`/#variant=${change}&hg=38&distance=50&mask=1&precomputed=0`;
  });
}
