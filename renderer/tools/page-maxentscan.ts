/*
 * Compares the splice sites of two sequences that come from the form or from the address.
 * `analyse` writes the typed text to the address and puts the cleaned sequences into `request`,
 * which starts the scoring; the resulting columns feed both strips. Changes of the address arrive
 * through an effect, and `written` tells the page's own address from a new one.
 */
import { Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { concatMap, defer, map, type Observable } from 'rxjs';
import { environment } from '../frame/boot/environment';
import { SeoTagsService } from '../frame/browser/seo-tags-service';
import { injectReportingFailure } from '../frame/loading/reporting-failure';
import { ExternalLinkComponent } from '../frame/widgets/external-link';
import { Notice } from '../frame/widgets/notice';
import { Page } from '../frame/widgets/page';
import { Section } from '../frame/widgets/section';
import { MaxentscanService } from './maxentscan-service';
import { MaxentscanSpliceStrengthSequenceComponent } from './maxentscan-splice-strength-sequence';
import { compareSpliceSites, MOST_CELLS, type SpliceComparisonColumn } from './splice-comparison';
import type { SpliceStrengthColumn } from './splice-strength';

/** The window of an acceptor site. */
const SHORTEST = 23;

interface Sequences {
  wt: string;
  mut: string;
}

@Component({
  selector: 'app-page-maxentscan',
  imports: [ExternalLinkComponent, MaxentscanSpliceStrengthSequenceComponent, Notice, Page, Section],
  templateUrl: './page-maxentscan.component.html',
})
export class PageMaxentscanComponent {
  private readonly service = inject(MaxentscanService);
  private readonly router = inject(Router);
  private readonly reportingFailure = injectReportingFailure();

  readonly wt = input<string>();
  readonly mut = input<string>();

  protected readonly sourceUrl = environment.maxentscanSourceUrl;
  protected readonly wtText = signal('');
  protected readonly mutText = signal('');
  protected readonly isReady = computed(() => isLongEnough({ wt: this.wtText(), mut: this.mutText() }));

  private readonly request = signal<Sequences | undefined>(undefined);
  /** The page's own address comes back as inputs, and must not start the analysis again. */
  private written: Sequences = { wt: '', mut: '' };

  protected readonly analysis = rxResource({
    params: this.request,
    stream: ({ params }) => this.reportingFailure('The sequences were not compared.', this.compare(params)),
  });
  /**
   * Both strips use the same aligned columns. While there are none, as before the first answer,
   * the result is undefined and not a pair of empty strips.
   */
  protected readonly strips = computed(() => {
    const columns = this.analysis.value() ?? [];
    return columns.length > 0 ? { donor: columns, acceptor: columns.map(acceptorColumn) } : undefined;
  });

  constructor() {
    const seo = inject(SeoTagsService);
    seo.setTitle('MaxEntScan Visualizer – Splice Site Mutation Analysis | Mirevo');
    seo.setDescription(
      "Free online MaxEntScan tool. Analyze the impact of 5' (Donor) and 3' (Acceptor) splice site mutations. Paste your wild-type and mutant DNA sequences to visualize splice site strength changes.",
    );
    seo.createLinkForCanonicalURL(`${environment.baseUrl}/tools/maxentscan`);

    effect(() => {
      const given = { wt: this.wt() ?? '', mut: this.mut() ?? '' };
      // The effect must depend on the two inputs alone. `analyse` reads the text signals, and
      // without `untracked` every later edit of the text would run the effect again.
      untracked(() => this.receive(given));
    });
  }

  protected analyse(): void {
    const [wt, mut] = [this.wtText(), this.mutText()];
    // Has to be set before navigating, because `receive` compares the returning inputs with it.
    this.written = { wt, mut };
    // A null removes its parameter, `merge` keeps those of others, and `replaceUrl` adds no step
    // to the history.
    void this.router.navigate([], {
      queryParams: { wt: wt || null, mut: mut || null },
      queryParamsHandling: 'merge',
      replaceUrl: true,
    });
    // Cleaned for the request alone, so the form and the address keep the text as typed. The
    // object is new each time, so another press repeats the analysis.
    this.request.set({ wt: wt.trim().toUpperCase(), mut: mut.trim().toUpperCase() });
  }

  private receive(given: Sequences): void {
    // Both sides start empty, so an address without sequences leaves the page as it is.
    if (given.wt === this.written.wt && given.mut === this.written.mut) return;
    this.written = given;
    // A sequence missing from the address does not clear the text in its field.
    if (given.wt) this.wtText.set(given.wt);
    if (given.mut) this.mutText.set(given.mut);
    // The given pair is tested, not the text in the form, so an address with one sequence starts
    // nothing. `analyse` reads the text signals, which is why they are set first.
    if (isLongEnough(given)) this.analyse();
    // The strips were those of the last address.
    else this.request.set(undefined);
  }

  private compare({ wt, mut }: Sequences): Observable<SpliceComparisonColumn[]> {
    // `defer` turns the throw into an error of the stream, where the failure report of `analysis`
    // can take it. The mutant sequence is sent after the scores of the first have arrived, so a
    // failure of the first saves the second request.
    return defer(() => {
      // One is added to each length: two sequences of 23 bases count as 24 × 24 = 576 cells. The
      // test comes before any request.
      if ((wt.length + 1) * (mut.length + 1) > MOST_CELLS) {
        throw new Error('They are too long to be aligned here. Cut them to the surroundings of the variant.');
      }
      return this.service.computeMaxentscanForSequence(wt);
    }).pipe(
      concatMap((wtScores) =>
        this.service
          .computeMaxentscanForSequence(mut)
          .pipe(map((mutScores) => compareSpliceSites(wt, mut, wtScores, mutScores))),
      ),
    );
  }
}

/**
 * Stands below the class that uses it, which works because it is first called when an instance
 * exists.
 */
const isLongEnough = ({ wt, mut }: Sequences) => wt.length >= SHORTEST && mut.length >= SHORTEST;

/**
 * Puts the acceptor values into the donor fields, which are the ones the strip component reads, so
 * that one component can draw both kinds of site. The spread comes first, or it would overwrite
 * them again.
 */
function acceptorColumn(column: SpliceComparisonColumn): SpliceStrengthColumn {
  const { wtAcceptor, mutAcceptor, acceptorDiff } = column;
  return { ...column, wtDonor: wtAcceptor, mutDonor: mutAcceptor, donorDiff: acceptorDiff };
}
