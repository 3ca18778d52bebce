/*
 * Lets a user gather terms in one list, by a search while typing, by a pasted text or by a tree of
 * HPO terms in a dialog. Typed text becomes a query, the query a delayed request, and its answer
 * the suggestions, less what is already held or of a kind not enabled. Pasted text goes through
 * resolveTerms instead, which gives back the terms to add, the remarks on them and what failed.
 * Additions from all three ways meet in one private method that passes over terms already held.
 * The single field and the box for pasted text take turns, and text moves from the first to the
 * second when it has several lines.
 */
import { CdkConnectedOverlay } from '@angular/cdk/overlay';
import {
  Component,
  computed,
  type ElementRef,
  forwardRef,
  inject,
  input,
  linkedSignal,
  model,
  resource,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideSearch } from '@ng-icons/lucide';
import { switchMap, timer } from 'rxjs';
import {
  formatHpoId,
  type HpoTerm,
  isSameTerm,
  PHENOTYPE_TERM_TYPES,
  type PhenotypeTerm,
  type PhenotypeTermType,
} from '#shared/phenotype-terms';
import { causeText } from '../../frame/api/failure-text';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { TopmostLayer } from '../../frame/directives/topmost-layer';
import { InlineError } from '../../frame/loading/inline-error';
import { keepingLast } from '../../frame/loading/keeping-last';
import { ANCHORED_BELOW } from '../../frame/widgets/anchored-below';
import { randomElementId } from '../../frame/widgets/random-element-id';
import { stepHighlight } from '../../frame/widgets/suggestion-list';
import { Picker } from '../../samples/pickers/picker';
import { UnusedText } from '../../samples/unused-text';
import { browseHpo } from '../hpo/hpo-browser-dialog';
import { GenePanelBuilderService } from './gene-panel-builder-service';
import { PastedOutcome } from './pasted-outcome';
import { type Resolution, resolveTerms } from './resolve-terms';
import { TermChips } from './term-chips';
import { TermFacts } from './term-facts';

const TYPING_PAUSE_MS = 250;

/** Picks phenotypes, diseases, panels and genes: by searching, from a pasted text, or in the HPO browser. */
@Component({
  selector: 'app-term-autosuggest',
  imports: [CdkConnectedOverlay, InlineError, NgIcon, PastedOutcome, TermChips, TermFacts, TopmostLayer],
  providers: [{ provide: Picker, useExisting: forwardRef(() => TermAutosuggest) }],
  viewProviders: [provideIcons({ lucideSearch })],
  hostDirectives: [KeepFocus],
  host: { class: 'flex min-w-0 flex-col gap-2' },
  templateUrl: './term-autosuggest.component.html',
})
export class TermAutosuggest extends Picker {
  private readonly client = inject(GenePanelBuilderService);
  private readonly dialogs = inject(DialogService);

  /**
   * The one record of what is picked. It is replaced and not changed in place, so that the signals
   * computed from it notice.
   */
  readonly selectedTerms = model<readonly PhenotypeTerm[]>([]);
  readonly enabledTypes = input<readonly PhenotypeTermType[]>(PHENOTYPE_TERM_TYPES);
  readonly placeholder = input('Search HPO, MONDO, PanelApp, or gene...');
  readonly inputId = input<string>();
  readonly showBrowseHpo = input(false);

  protected readonly id = randomElementId();
  protected readonly positions = ANCHORED_BELOW;
  protected readonly searchText = signal('');
  protected readonly isOpen = signal(false);
  protected readonly isBulkMode = signal(false);
  protected readonly bulkText = signal('');
  protected readonly isResolving = signal(false);
  protected readonly bulkFailure = signal('');
  private readonly resolution = signal<Resolution | undefined>(undefined);
  /** Of the text that was pasted last. It stays while the user works through it. */
  protected readonly outcome = computed(() => {
    const resolution = this.resolution();
    const names = new Set(this.selectedTerms().map(({ name }) => name));
    // Remarks ask the user to check a term, so they go when that term is removed. The pieces that
    // were not found stay, as no term stands for them.
    return resolution && { ...resolution, remarks: resolution.remarks.filter(({ termName }) => names.has(termName)) };
  });

  private readonly field = viewChild<ElementRef<HTMLInputElement>>('field');
  private readonly pasted = viewChild<ElementRef<HTMLElement>>('pasted');
  private readonly options = viewChildren<ElementRef<HTMLElement>>('option');
  /**
   * An empty field gives undefined, which keeps the resource idle. Spaces at the ends make no new
   * query.
   */
  private readonly query = computed(() => this.searchText().trim() || undefined);
  protected readonly answer = keepingLast(
    rxResource({
      params: this.query,
      // The wait belongs to the stream, and a new query ends the old stream. "s", "se" and "sei"
      // typed within 250 ms of each other thus send one request, for "sei".
      stream: ({ params }) =>
        timer(TYPING_PAUSE_MS).pipe(switchMap(() => this.client.autosuggest(params, true, undefined, true))),
    }),
  );
  protected readonly failure = computed(() => this.answer.error() && causeText(this.answer.error()));
  protected readonly suggestions = computed(() =>
    (this.answer.value() ?? []).filter(
      (term) => !term.isModifier && !this.heldAs(term) && this.enabledTypes().includes(term.type),
    ),
  );
  /** Also those that were found by an old code. */
  protected readonly alreadySelected = computed(() =>
    (this.answer.value() ?? [])
      .filter((term) => this.heldAs(term))
      .map(({ name }) => name)
      .join(', '),
  );
  /** It stays on its term: in a newer list, the same place may be another's. */
  protected readonly highlighted = linkedSignal<readonly PhenotypeTerm[], number>({
    source: this.suggestions,
    // With GJB2 highlighted at 0, a new list of GJB3 and GJB2 gives 1. When the term is gone, or
    // nothing was highlighted, the id matches none and the result is -1.
    computation: (terms, last) => {
      const id = last?.source[last.value]?.id;
      return terms.findIndex((term) => term.id === id);
    },
  });
  /**
   * An empty list is shown only once loading has ended, as until then it does not mean that
   * nothing was found.
   */
  protected readonly showsList = computed(
    () => this.isOpen() && !!this.query() && (this.suggestions().length > 0 || !this.answer.isLoading()),
  );
  protected readonly looksLikeSeveral = computed(() => /[,;]/.test(this.searchText()));

  protected readonly unused = new UnusedText(
    // What could not be resolved has been told, and may stay.
    () => (this.isBulkMode() ? (this.bulkFailure() ? '' : this.bulkText().trim()) : this.searchText().trim()),
    'This text is not among the terms yet. Add what it stands for, or empty the field.',
  );

  /** A search by name passes over the kinds that are not installed, so the picker says which those are. */
  private readonly isInUse = computed(() => !!this.query() || this.isBulkMode() || undefined);
  /**
   * Asked for at the first use and not when the picker is drawn. Further typing keeps the
   * parameter at true, so it does not load again.
   */
  private readonly sources = resource({ params: this.isInUse, loader: () => this.client.sources() });
  protected readonly missingSources = computed(() =>
    (this.sources.hasValue() ? this.sources.value() : [])
      .filter(({ type, isInstalled }) => !isInstalled && this.enabledTypes().includes(type))
      .map(({ note }) => note)
      .join(' '),
  );

  /**
   * Takes the same way as the box, without opening it first. The box opens afterwards only if some
   * piece failed.
   */
  bulkAddText(text: string): Promise<Resolution | undefined> {
    this.bulkText.set(text);
    return this.parseAndAddBulkTerms();
  }

  override isFetching(): boolean {
    return this.isResolving();
  }

  override refusesUnusedText(): boolean {
    return this.unused.isRefused((this.field() ?? this.pasted())?.nativeElement);
  }

  protected onInput(text: string): void {
    this.searchText.set(text);
    this.isOpen.set(true);
    // Enter right after typing therefore adds nothing: the user has to choose a suggestion with
    // the arrows first.
    this.highlighted.set(-1);
  }

  protected onKeydown(event: KeyboardEvent): void {
    const terms = this.suggestions();
    // While the list is on its way, the key would send the form around the field, and without this term.
    if (event.key === 'Enter' && this.query()) event.preventDefault();
    if (!this.showsList() || terms.length === 0) return;
    if (event.key === 'ArrowDown' || event.key === 'ArrowUp') {
      event.preventDefault();
      this.highlighted.update((index) => stepHighlight(index, event.key === 'ArrowDown' ? 1 : -1, terms.length));
      this.options()[this.highlighted()]?.nativeElement.scrollIntoView?.({ block: 'nearest' });
    } else if (event.key === 'Enter') {
      const term = terms[this.highlighted()];
      if (term) this.addTerm(term);
    }
  }

  /** A field of one line would join the lines: "Seizure" and "Ataxia" to "SeizureAtaxia". */
  protected onPaste(event: ClipboardEvent): void {
    // A table may begin with an empty cell.
    const text =
      event.clipboardData
        ?.getData('text/plain')
        .replace(/^[\r\n]+/, '')
        .trimEnd() ?? '';
    // A single line is left to the browser, which puts it in at the cursor.
    if (!/[\r\n]/.test(text)) return;
    event.preventDefault();
    // What was typed before becomes a line of its own above the pasted ones. This has to come
    // before the switch below, which takes its text from here.
    this.searchText.update((typed) => (typed.trim() ? `${typed.trim()}\n${text}` : text));
    this.convertToBulkPaste();
  }

  protected addTerm(term: PhenotypeTerm): void {
    this.append([term]);
    this.onInput('');
    // At once: the next key may come before the next drawing, and would join the old text.
    const field = this.field()?.nativeElement;
    if (field) field.value = '';
  }

  protected removeTerm(id: string): void {
    this.selectedTerms.update((terms) => terms.filter((term) => term.id !== id));
  }

  protected toggleBulkMode(): void {
    this.isBulkMode.update((isOn) => !isOn);
    this.isOpen.set(false);
  }

  protected convertToBulkPaste(): void {
    // The order matters: the next call empties the search text, and also opens the list, which the
    // toggle then closes again.
    this.bulkText.set(this.searchText());
    this.onInput('');
    this.toggleBulkMode();
  }

  /** The pieces whose request failed stay in the box, to be tried again. */
  protected async parseAndAddBulkTerms(): Promise<Resolution | undefined> {
    this.isResolving.set(true);
    // Cleared before the lookup, since a failure excuses the text in the box. While it is being
    // tried again, the text counts as unused.
    this.bulkFailure.set('');
    const resolution = await resolveTerms(this.bulkText(), this.enabledTypes(), (text) =>
      this.client.autosuggest(text, true),
    );
    this.isResolving.set(false);
    // A text with nothing to look for leaves the box, the terms and the outcome of the earlier
    // text as they are.
    if (!resolution) return undefined;
    const { terms, failed } = resolution;
    this.append(terms);
    this.resolution.set(resolution);
    // If "Seizure" fails among three lines, only that piece remains and the box stays open. If
    // nothing fails, the box is emptied and the single field comes back.
    this.bulkText.set(failed.map(({ piece }) => piece).join('\n'));
    // Many pieces may fail for one reason, and it is told once.
    this.bulkFailure.set([...new Set(failed.map(({ cause }) => causeText(cause)))].join(' '));
    this.isBulkMode.set(failed.length > 0);
    return resolution;
  }

  protected openBrowser(): void {
    void browseHpo(this.dialogs, {
      // The browser counts in numbers and the selection holds written ids, so each is formatted
      // before the two are compared.
      isSelected: ({ id, name }) => this.heldAs({ id: formatHpoId(id), name }) !== undefined,
      toggle: (term) => this.toggleHpoTerm(term),
      count: () => this.selectedTerms().length,
    });
  }

  private toggleHpoTerm({ name, description = '', ...term }: HpoTerm): void {
    const id = formatHpoId(term.id);
    const held = this.heldAs({ id, name });
    // Removed by the id it is held by. That may be an older one, and the id from the browser would
    // then match nothing.
    if (held) this.removeTerm(held.id);
    else this.append([{ id, type: 'HPO', name, description, geneCount: 0 }]);
  }

  private heldAs(term: Pick<PhenotypeTerm, 'id' | 'name'>): PhenotypeTerm | undefined {
    return this.selectedTerms().find((one) => isSameTerm(one, term));
  }

  private append(terms: PhenotypeTerm[]): void {
    // Keyed by id, so a term named twice in a text is added once. The fields are copied one by one
    // to keep what belongs to the search, such as fullMatch, out of the selection.
    const added = new Map(
      terms
        .filter((term) => !this.heldAs(term))
        .map(({ id, type, name, description, geneCount }) => [id, { id, type, name, description, geneCount }]),
    );
    // With nothing new the model is left alone, and whoever is bound to it hears of no change.
    if (added.size > 0) this.selectedTerms.update((selected) => [...selected, ...added.values()]);
  }
}
