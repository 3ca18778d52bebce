/*
 * Loads the coverage statistics of each added sample and derives from them what the plots and the
 * details show. An added sample is read in the background, and the state of that read goes into
 * `loads` under the sample's id. `entries` joins the samples with their loads, and the loading
 * flag, the selected details and the measured samples all follow from it. A result therefore
 * reaches the screen only by way of `loads`.
 */
import { DecimalPipe } from '@angular/common';
import { Component, computed, inject, input, type OnInit, signal, viewChildren } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiService } from '../../../frame/api/api-service';
import { causeText } from '../../../frame/api/failure-text';
import { ScreenState } from '../../../frame/widgets/screen-state';
import { Section } from '../../../frame/widgets/section';
import { fetchFile } from '../../../notebook/editors/tab-file-url';
import { type ComparedSample, ComparedSamples, initialSample, type AddedSample } from '../compared-samples';
import { SignalSampleList, type SampleLoad } from '../sample-list';
import { METRIC_DETAILS } from './metric-details';
import { type MeasuredSample, SexCovPlot } from './sex-cov-plot';
import { AXES, type Metric, parseSexCoverage, type SexCoverageStats } from './sex-coverage-stats';

const PALETTE = ['indigo', 'amber', 'emerald', 'red', 'violet', 'pink', 'teal', 'orange'];
const DETAILS = (['xratio', 'yratio', 'xmap', 'ymap', 'xheterozygosity', 'srymap', 'totalmap'] as const).map(
  (metric) => ({ metric, ...METRIC_DETAILS[metric] }),
);

/**
 * State of one sample's read: `isLoading` while it runs, then either `data` or `error`.
 */
type StatsLoad = SampleLoad & { data?: SexCoverageStats };

/** Compares samples by the coverage of their sex chromosomes. */
@Component({
  selector: 'app-sex-cov-visualisation',
  imports: [DecimalPipe, SignalSampleList, ScreenState, Section, SexCovPlot],
  host: { class: '@container block h-full overflow-y-auto bg-canvas' },
  templateUrl: './sex-cov-visualisation.component.html',
})
export class SexCovVisualisation implements OnInit {
  private readonly api = inject(ApiService);

  readonly initialSamplePublicId = input<string | null>(null);
  readonly initialFileName = input<string | null>(null);

  protected readonly axes = AXES;
  protected readonly details = DETAILS;
  /**
   * Made here and not injected, so each open viewer compares its own set of samples.
   */
  protected readonly samples = new ComparedSamples(PALETTE);
  protected readonly loads = signal<ReadonlyMap<string, StatsLoad>>(new Map());
  protected readonly graph2X = signal<Metric>('xmap');
  protected readonly graph2Y = signal<Metric>('xheterozygosity');
  private readonly plots = viewChildren(SexCovPlot);

  /**
   * A sample whose read has not been noted yet gets no extra fields, since spreading undefined
   * adds nothing. Where both sides have a field of the same name, that of the load wins.
   */
  private readonly entries = computed(() =>
    this.samples.all().map((sample) => ({ ...sample, ...this.loads().get(sample.publicId) })),
  );
  protected readonly hasLoading = computed(() => this.entries().some(({ isLoading }) => isLoading));
  protected readonly selectedDetails = computed(() =>
    this.entries().find(({ publicId }) => publicId === this.samples.selectedId()),
  );
  /** Changes, and so resets the zoom, only when a result comes or goes. */
  protected readonly measured = computed(
    (): MeasuredSample[] => this.entries().flatMap(({ data, ...sample }) => (data ? { ...sample, data } : [])),
    { equal: (a, b) => a.length === b.length && a.every(({ data }, index) => data === b[index]?.data) },
  );

  /**
   * Inputs have no bound values in the constructor yet, so the first sample is added here.
   */
  ngOnInit(): void {
    this.addAndLoad(initialSample(this.initialSamplePublicId(), this.initialFileName()));
  }

  /**
   * Loads only what `add` returns. The reads run side by side and nothing waits for them; a failed
   * one ends as an `error` in `loads`, not as a rejected promise.
   */
  protected addAndLoad(chosen: AddedSample[]): void {
    for (const sample of this.samples.add(chosen)) void this.loadSampleData(sample);
  }

  protected resetZoom(): void {
    for (const plot of this.plots()) plot.resetZoom();
  }

  /**
   * An index outside the list, such as -1 or 7, gives the first axis, `xratio`.
   */
  protected metricAt(index: number): Metric {
    return AXES[index] ?? AXES[0];
  }

  private async loadSampleData(sample: ComparedSample): Promise<void> {
    // Builds a new map each time: a signal compares by identity, so changing the old map in place
    // would update nothing.
    const note = (load: StatsLoad) => this.loads.update((loads) => new Map(loads).set(sample.publicId, load));
    note({ isLoading: true });
    const load = await this.fetchStats(sample);
    // The sample may have been removed during the read. The check is for this very object, not for
    // its id, and a late result for a removed sample is dropped before it can be noted or rename
    // anything.
    if (!this.samples.all().includes(sample)) return;
    note(load);
    // A missing or empty name in the file leaves the sample's present name as it is.
    if (load.data?.name) this.samples.rename(sample.publicId, load.data.name);
  }

  /**
   * A failed presign, download or parse all end as `error` in the result, so the caller needs no
   * catch and the loading state is replaced either way.
   */
  private async fetchStats({ publicId, fileLocation }: ComparedSample): Promise<StatsLoad> {
    try {
      const { url } = await firstValueFrom(this.api.presignFile(publicId, 'result', fileLocation));
      return { data: parseSexCoverage(await (await fetchFile(url)).text()) };
    } catch (failure) {
      return { error: causeText(failure, 'Failed to load') };
    }
  }
}
