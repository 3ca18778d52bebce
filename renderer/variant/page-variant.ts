/*
 * Searches for one variant and holds what the page's template shows of it. The query and genome
 * form a subject, an object whose identity marks which variant is meant; together with the
 * transcript, annotator, tree, version, mode and monitored lists it makes up the request. Each
 * answer becomes an outcome, a record or a problem, and the last one is kept while the next search
 * runs. A record also sets the title and tags, can redirect, and in a browser is reported as a
 * visit. In a workspace, a chosen transcript or a redirect changes local signals and so searches
 * in place; elsewhere it goes through the router.
 */
import { Component, computed, ElementRef, inject, input, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { catchError, map, of, switchMap, timer } from 'rxjs';
import type { RecordDataSetId, VariantSearchResult } from '#shared/variant-record';
import { PageVariantService, type VariantSearchRequest } from '../frame/api/page-variant-service';
import { environment } from '../frame/boot/environment';
import { injectIsBrowser } from '../frame/boot/runtime-tokens';
import { SeoTagsService } from '../frame/browser/seo-tags-service';
import { SafeJsonPipe } from '../frame/format/safe-json-pipe';
import { AppSignalStateService } from '../frame/session/app-signal-state-service';
import { isAdmin } from '../frame/session/roles';
import { ErrorPageComponent, type Problem } from '../frame/widgets/error-page';
import { ExternalLinkComponent } from '../frame/widgets/external-link';
import { FeedbackButtonComponent } from '../frame/widgets/feedback-button';
import { JsonLdComponent } from '../frame/widgets/json-ld';
import { GenesListsPresenceWidget } from '../genes-and-lists/list-presence/genes-lists-presence-widget';
import { VariantsListsPresenceWidget } from '../genes-and-lists/list-presence/variants-lists-presence-widget';
import { InternalLink } from '../notebook/layout/internal-link';
import { LayoutStore } from '../notebook/layout/layout-store';
import { ClassificationSectionComponent } from './classification-section';
import { PhenotypeSectionComponent } from './clinvar/phenotype-section';
import { FrequencySectionComponent } from './frequencies/frequency-section';
import { GenomeWindow } from './genome-window';
import { LinkList } from './links/link-list';
import { OtherLinks } from './links/other-links';
import { variantLinks } from './links/variant-links';
import { PublicationsSectionComponent } from './literature/publications-section';
import { MavedbSectionComponent } from './mavedb/mavedb-section';
import { missingData } from './missing-data';
import { judgedTranscript } from './record-facts';
import { FrequencyMySamplesComponent } from './samples/frequency-my-samples';
import { ScoresSectionComponent } from './scores/scores-section';
import { scrollToSection } from './scroll-to-section';
import { refusalReason, searchProblem } from './search-problem';
import { GenesAffected } from './summary/genes-affected';
import { SummaryBoxes } from './summary/summary-boxes';
import { VariantHeader } from './summary/variant-header';
import { VerdictSummary } from './summary/verdict-summary';
import { transformEffectsToTranscripts } from './transcripts/transcript-rows';
import { VariantTranscriptsListComponent } from './transcripts/variant-transcripts-list';
import { variantSchemaJson } from './variant-json-ld';

/**
 * A failed search is a value here too, so one signal can carry both results. The `subject` of a
 * found record is the very object the request was made for, which `variant` compares by identity.
 */
type Outcome =
  | { kind: 'found'; record: VariantSearchResult; subject: object }
  | { kind: 'failed'; problem: Problem; failure: unknown };

const MODES = [
  { mode: 'germline', label: 'Germline' },
  { mode: 'cancer', label: 'Cancer (beta)' },
];

/** The page of one variant: at an address of its own, in a workspace's tab, or in its right panel. */
@Component({
  selector: 'app-page-variant',
  imports: [
    ClassificationSectionComponent,
    ErrorPageComponent,
    ExternalLinkComponent,
    FeedbackButtonComponent,
    FrequencyMySamplesComponent,
    FrequencySectionComponent,
    GenesAffected,
    GenesListsPresenceWidget,
    GenomeWindow,
    InternalLink,
    JsonLdComponent,
    LinkList,
    MavedbSectionComponent,
    OtherLinks,
    PhenotypeSectionComponent,
    PublicationsSectionComponent,
    SafeJsonPipe,
    ScoresSectionComponent,
    SummaryBoxes,
    VariantHeader,
    VariantsListsPresenceWidget,
    VariantTranscriptsListComponent,
    VerdictSummary,
  ],
  host: { class: '@container block w-full grow bg-base-100' },
  templateUrl: './page-variant.component.html',
})
export class PageVariantComponent {
  readonly query = input('');
  readonly genome = input('hg38');
  readonly transcript = input<string>();
  readonly annotator = input<string>();
  readonly tree = input<string>();
  readonly version = input<string>();
  readonly mode = input<string | undefined>('germline');

  private readonly pageVariantService = inject(PageVariantService);
  private readonly seoTags = inject(SeoTagsService);
  private readonly router = inject(Router);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly user = inject(AppSignalStateService).user;
  /** There the address is the workspace's, so the page searches again in place. */
  private readonly isInWorkspace = inject(LayoutStore, { optional: true }) !== null;

  protected readonly isBrowser = injectIsBrowser();
  protected readonly kwt = environment.kwt;
  /**
   * Templates reach only members of the class, so the imported function is handed on as one.
   */
  protected readonly refusalReason = refusalReason;
  protected readonly judgedTranscript = judgedTranscript;
  protected readonly formatsAddress = environment.variantFormatsUrl;
  protected readonly isAdmin = computed(() => isAdmin(this.user()));
  /**
   * Case does not matter, and whatever is not "cancer" counts as germline: "Cancer" gives
   * "cancer", while undefined or "other" gives "germline".
   */
  protected readonly normalizedMode = computed(() => (this.mode()?.toLowerCase() === 'cancer' ? 'cancer' : 'germline'));

  /**
   * A redirect in a workspace can overwrite this until the query or genome input changes, which
   * sets it back to the inputs. Each computation makes a new object, so even equal texts count as
   * a new subject.
   */
  private readonly subject = linkedSignal(() => ({ query: this.query(), genome: this.genome() }));
  /**
   * The subject is part of the source although the computation ignores it: a new subject discards
   * a transcript chosen in place and returns to the input's.
   */
  private readonly shownTranscript = linkedSignal({
    source: () => ({ subject: this.subject(), transcript: this.transcript() }),
    computation: ({ transcript }) => transcript,
  });
  /** For the list widgets to set, which searches again. */
  protected readonly monitoredListIds = signal<readonly number[]>([]);
  protected readonly monitoredGenesListIds = signal<readonly number[]>([]);

  private readonly searchParams = computed<VariantSearchRequest>(() => ({
    ...this.subject(),
    transcript: this.shownTranscript(),
    annotator: this.annotator(),
    classificationTree: this.tree(),
    classificationVersion: this.version(),
    mode: this.normalizedMode(),
    variantsListsToCheck: this.monitoredListIds(),
    genesListsToCheck: this.monitoredGenesListIds(),
  }));
  /**
   * An empty query gives no params, so nothing is requested. The subject travels beside the
   * request so that the outcome can tell which variant it answers.
   */
  protected readonly search = rxResource({
    params: () => (this.subject().query ? { request: this.searchParams(), subject: this.subject() } : undefined),
    stream: ({ params: { request, subject } }) =>
      this.pageVariantService.search(request).pipe(
        map((record): Outcome => {
          this.announce(record);
          return { kind: 'found', record, subject };
        }),
        catchError((failure: unknown) => {
          const problem = searchProblem(failure, request.query);
          if (problem.status) this.seoTags.status(problem.status);
          // Turning the failure into a value keeps the resource out of its error state, so
          // `lastOutcome` receives the problem like any other outcome.
          return of<Outcome>({ kind: 'failed', problem, failure });
        }),
      ),
  });
  /**
   * The resource's value is undefined while it loads new params. Falling back to the previous
   * outcome bridges that gap.
   */
  private readonly lastOutcome = linkedSignal<Outcome | undefined, Outcome | undefined>({
    source: this.search.value,
    computation: (outcome, previous) => outcome ?? previous?.value,
  });

  /** While the same variant is searched again its record stays, and with it the reader's place and focus. */
  protected readonly variant = computed(() => {
    const outcome = this.lastOutcome();
    // A change of mode keeps the subject object, so the old record stays until the answer comes. A
    // change of genome makes a new one, and the record is gone at once.
    return outcome?.kind === 'found' && outcome.subject === this.subject() ? outcome.record : undefined;
  });
  /**
   * Failures are not compared with the subject, so one stays until the next outcome replaces it.
   */
  protected readonly error = computed(() => {
    const outcome = this.lastOutcome();
    return outcome?.kind === 'failed' ? outcome : undefined;
  });

  protected readonly linkedData = computed(() => variantSchemaJson(this.variant() ?? {}));
  protected readonly links = computed(() => variantLinks(this.variant() ?? {}));
  protected readonly transcriptRows = computed(() => transformEffectsToTranscripts(this.variant()?.details?.effects));
  /**
   * A version counts only together with a tree. An empty version becomes undefined, which the
   * router leaves out of the address.
   */
  protected readonly treeQueryParams = computed(() =>
    this.tree() ? { tree: this.tree(), version: this.version() || undefined } : undefined,
  );
  /**
   * Builds the query parameters for switching modes from the inputs, not from a transcript chosen
   * in place. Empty values are dropped: with only transcript "T1" given, the cancer entry gets
   * transcript "T1" and mode "cancer".
   */
  protected readonly modes = computed(() => {
    const shared = {
      transcript: this.transcript(),
      annotator: this.annotator(),
      tree: this.tree(),
      version: this.version(),
    };
    const given = Object.fromEntries(Object.entries(shared).filter(([, value]) => value));
    return MODES.map(({ mode, label }) => ({ mode, label, queryParams: { ...given, mode } }));
  });

  /**
   * True only for a loaded record that has a position, no raw ClinVar data, and none of the three
   * data sets left that may hold something. Without a record it is false.
   */
  protected readonly isPlain = computed(
    () =>
      !!this.variant()?.position &&
      !this.variant()?.details?.clinvarRaw &&
      !(['frequencies', 'scores', 'publications'] as const).some((dataSet) => this.mayHold(dataSet)),
  );

  /**
   * Only the state "none" rules a data set out. If `missingData` returns nothing, or another
   * state, the answer is true.
   */
  protected mayHold(dataSet: RecordDataSetId): boolean {
    return missingData(this.variant() ?? {}, dataSet)?.state !== 'none';
  }

  protected scrollToSection(id: string): void {
    // The bare name is the imported function, not this method, so this does not call itself.
    scrollToSection(this.element, id);
  }

  protected monitorVariantsLists(ids: number[]): void {
    console.debug('Monitored lists changed:', ids);
    this.monitoredListIds.set(ids);
  }

  /**
   * An empty transcript changes nothing. Outside a workspace the empty command list keeps the
   * path, "merge" keeps the other query parameters, and null removes `gene` from them.
   */
  protected selectMainTranscript(transcript: string): void {
    console.debug('Selecting main transcript:', transcript);
    if (!transcript) return;
    if (this.isInWorkspace) this.shownTranscript.set(transcript);
    else void this.router.navigate([], { queryParams: { transcript, gene: null }, queryParamsHandling: 'merge' });
  }

  /** Unlike the transcripts' list, the chooser starts afresh, with the default mode and tree. */
  protected classifyOn(transcript: string, { position, canonicalChange }: VariantSearchResult): void {
    // Without a position and a canonical change no address can be built, so the choice is made in
    // place. Otherwise the new address carries the transcript as its sole query parameter.
    if (this.isInWorkspace || !position || !canonicalChange) this.selectMainTranscript(transcript);
    else void this.router.navigate(['/variant', position.genome, canonicalChange], { queryParams: { transcript } });
  }

  /**
   * Runs inside the search's stream, before the outcome is passed on. Missing titles and
   * descriptions fall back to fixed texts, and a record with a redirect or an error sets status
   * 404 although its outcome is "found".
   */
  private announce(record: VariantSearchResult): void {
    this.seoTags.setTitle(record.title ?? record.userQuery ?? 'Mirevo');
    this.seoTags.setDescription(record.description ?? 'Variant details from Mirevo');
    if (record.canonicalUrl) this.seoTags.createLinkForCanonicalURL(record.canonicalUrl);
    if (record.redirectUrl || record.error) this.seoTags.status(404);
    if (record.redirectUrl) this.redirect(record.redirectUrl);
    if (this.isBrowser) this.markVisit(record);
  }

  /**
   * In a workspace only the subject changes, since the address is not the page's own. The record
   * that redirected still carries the earlier subject, so `variant` does not show it.
   */
  private redirect(address: string): void {
    if (!this.isInWorkspace) return void this.router.navigateByUrl(address);
    // "/variant/hg38/7-2-A-G" splits into "variant", "hg38" and "7-2-A-G". An address without a
    // path has no primary child, and all three stay undefined.
    const [kind, genome, query] =
      this.router.parseUrl(address).root.children['primary']?.segments.map(({ path }) => path) ?? [];
    const shown = this.subject();
    // Setting an equal subject would still make a new object and search again, so a redirect to
    // the variant already shown would repeat without end.
    if (kind === 'variant' && genome && query && (query !== shown.query || genome !== shown.genome))
      this.subject.set({ query, genome });
  }

  /**
   * Records without a position are not reported. The `hgvs` text needs both parts, for example
   * "T1" and "c.5A>G" giving "T1:c.5A>G"; otherwise it is undefined.
   */
  private markVisit({ position, details }: VariantSearchResult): void {
    if (!position) return;
    const { geneName, transcript, hgvsCoding } = details?.classification?.transcriptDetails ?? {};
    const visit = {
      variant: position,
      gene: geneName,
      hgvs: transcript && hgvsCoding ? `${transcript}:${hgvsCoding}` : undefined,
    };
    // The timer starts the request in a later task, after the outcome has been passed on. A
    // failure is only logged and leaves the page as it is.
    timer(0)
      .pipe(switchMap(() => this.pageVariantService.markVisit(visit)))
      .subscribe({ error: (failure: unknown) => console.warn('The visit was not recorded.', failure) });
  }
}
