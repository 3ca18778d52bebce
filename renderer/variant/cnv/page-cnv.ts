/*
 * Loads and shows one CNV from the range and genome build in its inputs. The `cnv` resource parses
 * the typed range, then `load` gathers two independent parts, the calls at the place on hg38 and
 * the annotations, and merges them into one `Loaded`. The signals below it derive the gene list,
 * its colours and the established names from the annotations. When an input changes, the running
 * load is aborted; its remaining steps check the signal, so that it sends no further request,
 * raises no toast and sets no title.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, ElementRef, inject, input, resource } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { CnvAnnotation, CnvMatchGroup, CnvRange } from '#shared/cnv-record';
import { VERDICT_COLORS } from '../../acmg/widgets/verdict-colors';
import { causeText } from '../../frame/api/failure-text';
import { DESKTOP_BRIDGE } from '../../frame/boot/runtime-tokens';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { ToastService } from '../../frame/dialogs/toast-service';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { Notice } from '../../frame/widgets/notice';
import { GenomicViewerComponent } from '../../genome/region-browser/genomic-viewer';
import { InternalLink } from '../../notebook/layout/internal-link';
import { LayoutStore } from '../../notebook/layout/layout-store';
import { LinkList } from '../links/link-list';
import { ClickableLinksPipe } from '../literature/clickable-links';
import { absentData, missingData } from '../missing-data';
import { NotInstalled } from '../not-installed';
import { scrollToSection } from '../scroll-to-section';
import { SummaryBox } from '../summary/summary-box';
import { CnvAcmgResults } from './cnv-acmg-results';
import { CnvGeneOverlapDetails } from './cnv-gene-overlap-details';
import { apiAddress, cnvLinks, cnvText } from './cnv-links';
import { CnvService } from './cnv-service';
import {
  establishedNames,
  geneSummaryCarrierToUrgency,
  symbolOf,
  type Urgency,
  withGenesBySymbol,
} from './gene-urgency';
import { parseRangeString } from './typed-range';

/**
 * `find` and `annotate` fill different fields, so `load` can spread their results into one object
 * without either overwriting the other. An object with no fields means that the typed range could
 * not be read.
 */
interface Loaded {
  /** The range on hg38, which the browser draws and the calls were searched at. */
  queryExact?: CnvRange;
  annotations?: CnvAnnotation;
  /** Why there are no `annotations`. */
  refusal?: string;
  /** As much of a refused range as can be lifted over. */
  placedPart?: string;
  dataExact?: CnvMatchGroup[];
  /** Why there is no `dataExact`. */
  errorMsg?: string;
}

const URGENCY_COLORS: Record<Urgency, string> = {
  2: 'font-bold text-pathogenic',
  1: 'text-likely-pathogenic',
  0: '',
  [-1]: 'text-benign',
};

function placedPartOf(failure: unknown): string | undefined {
  // The body of a failed response can have any shape, so the part is taken only if it is text; for
  // another kind of failure this is false.
  const part: unknown = failure instanceof HttpErrorResponse && failure.error?.placedPart;
  return typeof part === 'string' ? part : undefined;
}

/** The page of one copy-number variant: at an address of its own, in a workspace's tab, or in its right panel. */
@Component({
  selector: 'app-page-cnv',
  imports: [
    ClickableLinksPipe,
    CnvAcmgResults,
    CnvGeneOverlapDetails,
    ExternalLinkComponent,
    GenomicViewerComponent,
    InternalLink,
    LinkList,
    Notice,
    NotInstalled,
    RouterLink,
    SummaryBox,
  ],
  host: { class: '@container block w-full grow bg-base-100' },
  templateUrl: './page-cnv.component.html',
})
export class PageCnvComponent {
  readonly range = input('');
  readonly genome = input('hg38');

  private readonly cnvService = inject(CnvService);
  private readonly toast = inject(ToastService);
  private readonly seoTags = inject(SeoTagsService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** The header has none on the desktop or over a workspace. */
  protected readonly hasSearch = !inject(DESKTOP_BRIDGE) && !inject(LayoutStore, { optional: true });
  protected readonly example = 'del 7-72846244-74187855';
  protected readonly verdictColors = VERDICT_COLORS;
  protected readonly links = { apiAddress, cnvLinks, cnvText };

  protected readonly cnv = resource({
    // An empty range gives no params, which keeps the resource idle and the loader from running.
    params: () => (this.range() ? { text: this.range(), genome: this.genome() } : undefined),
    loader: async ({ params: { text, genome }, abortSignal }): Promise<Loaded> => {
      const range = parseRangeString(text, genome);
      // An unreadable range still resolves, to an empty object, so that the page can explain how a
      // range is written instead of showing a failure.
      const loaded = range ? await this.load(range, abortSignal) : {};
      // After the wait a newer range may have taken over, and its title must stay.
      if (!abortSignal.aborted) this.seoTags.setTitle(`CNV ${text}, annotations and ACMG scores | Mirevo`);
      return loaded;
    },
  });

  /**
   * Sorted once here, so that the panel and the list of symbols share one order.
   */
  protected readonly overlap = computed(() => {
    const overlap = this.cnv.value()?.annotations?.annotations;
    return overlap && withGenesBySymbol(overlap);
  });
  /**
   * Urgency picks the colour alone; the order stays that of the symbols.
   */
  protected readonly overlappedGenes = computed(() =>
    (this.overlap()?.overlappedGenes ?? []).map((gene) => ({
      symbol: symbolOf(gene),
      color: URGENCY_COLORS[geneSummaryCarrierToUrgency(gene.geneSummaryLongCarrier, this.overlap()?.svType)],
    })),
  );
  protected readonly missingGenes = computed(() => missingData(this.overlap() ?? {}, 'genes'));
  protected readonly missingDosage = computed(() => absentData(this.overlap() ?? {}, 'dosage'));
  protected readonly established = computed(() => establishedNames(this.overlap() ?? {}));

  protected scrollToSection(id: string): void {
    scrollToSection(this.element, id);
  }

  private async load(range: CnvRange, signal: AbortSignal): Promise<Loaded> {
    // One after the other: the annotations are requested once the search has ended, whether it
    // succeeded or failed.
    if (range.genome === 'hg38')
      return { ...(await this.find(range, signal)), ...(await this.annotate(range, signal)) };

    // The same numbers are another place on hg38, with other genes and other calls.
    const annotated = await this.annotate(range, signal);
    const lifted = annotated.annotations?.cnvChange;
    // A refused range, or one without a place on hg38, has nowhere to search for calls, so the
    // refusal is all there is to show.
    if (!lifted) return annotated;
    const { chr, start, end } = lifted;
    // The type stays as typed; place and build are replaced together, as neither makes sense
    // without the other.
    return { ...annotated, ...(await this.find({ ...range, chr, start, end, genome: 'hg38' }, signal)) };
  }

  /**
   * Catches its own failure, so a failed search still leaves the annotations on the page.
   * `queryExact` is returned either way, because the browser can draw the range without any calls.
   */
  private async find(queryExact: CnvRange, signal: AbortSignal): Promise<Loaded> {
    // The signal is not handed to the service, so a request already sent runs on; this check stops
    // the next one from being sent.
    if (signal.aborted) return {};
    try {
      return { queryExact, dataExact: await this.cnvService.find(queryExact) };
    } catch {
      this.report('fetching', signal);
      return { queryExact, errorMsg: 'An error occurred while fetching data. Please try again.' };
    }
  }

  private async annotate(range: CnvRange, signal: AbortSignal): Promise<Loaded> {
    // On hg38 this is reached after the search, during which the range may have changed.
    if (signal.aborted) return {};
    try {
      return { annotations: await this.cnvService.annotate(range) };
    } catch (failure) {
      const placedPart = placedPartOf(failure);
      // The toast would outlast the click on that part, and stand over a sound page.
      if (!placedPart) this.report('annotating', signal);
      // Returned and not thrown, as an error here would also lose the calls that `find` has
      // already fetched.
      return { refusal: causeText(failure), placedPart };
    }
  }

  private report(step: 'fetching' | 'annotating', signal: AbortSignal): void {
    const message = `Error while ${step} the data. If error persists, please let us know. `;
    // A load that was given up fails in silence, since the user has moved on to another range.
    if (!signal.aborted) this.toast.open(null, { message, duration: 0 });
  }
}
