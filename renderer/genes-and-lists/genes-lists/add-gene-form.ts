/*
 * Turns typed text into one gene and emits it with an optional comment. A symbol goes to `prefix`,
 * which fetches suggestions, and a number goes to `asked`, which looks the gene up without further
 * action. Enter takes the highlighted suggestion or, without one, looks up the text as it stands.
 * Both ways end in `resolved`, which enables the button and is what `addGene` emits. The form
 * keeps its text after emitting, until `reset` is called or the user types.
 */
import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import { Component, computed, type ElementRef, inject, output, signal, viewChild } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { switchMap, timer } from 'rxjs';
import type { GenesListEntryRequest } from '#shared/api/genes-lists';
import type { GeneLookupResult } from '#shared/genome-records';
import { isRecord } from '#shared/json';
import { causeText } from '../../frame/api/failure-text';
import { keepingLast } from '../../frame/loading/keeping-last';
import { ListBelow, stepHighlight, SuggestionList } from '../../frame/widgets/suggestion-list';
import { GenesListApi } from './genes-list-api';

/** Nothing for a blank text. */
function parseGeneQuery(text: string): { hgncId: number } | { symbol: string } | undefined {
  const symbol = text.trim();
  // "1100" and " hgnc:1100 " both give the number 1100. "1100A" has more than digits after the
  // optional prefix, so it counts as a symbol.
  const digits = /^(?:HGNC:)?(\d+)$/i.exec(symbol)?.[1];
  if (digits) return { hgncId: Number(digits) };
  return symbol ? { symbol } : undefined;
}

const TYPING_PAUSE_MS = 300;

type GeneQuery = NonNullable<ReturnType<typeof parseGeneQuery>>;

/** Finds one gene by symbol or number. Every keystroke drops what was found or asked for before it. */
@Component({
  selector: 'app-add-gene-form',
  imports: [ListBelow, SuggestionList],
  host: { class: 'block' },
  template: `
    <form class="flex flex-wrap items-end gap-x-3 gap-y-1" (submit)="$event.preventDefault(); addGene()">
      <label class="grow basis-48 space-y-1">
        <span class="block font-medium"
          >Gene Symbol or HGNC ID <span class="text-error" aria-hidden="true">*</span></span
        >
        <input
          #field
          class="input w-full uppercase placeholder:normal-case"
          placeholder="e.g. BRCA1 or HGNC:1100 or 1100"
          [appListBelow]="list"
          [value]="text()"
          (input)="onGeneQueryInput(field.value)"
          (keydown)="onKeydown($event)"
          (blur)="prefix.set(undefined)"
        />
      </label>
      <label class="grow basis-48 space-y-1">
        <span class="block font-medium">Comment</span>
        <input
          #note
          class="input w-full"
          placeholder="Optional notes"
          [value]="comment()"
          (input)="comment.set(note.value)"
        />
      </label>
      <button class="btn" [disabled]="!resolved()">Add</button>
      @if (text() && text() === refusedText()) {
        <p role="alert" class="w-full text-xs wrap-anywhere text-error">
          "{{ text() }}" is not in the list yet. Press "Add", or clear the field.
        </p>
      }
      <p role="status" class="min-h-5 w-full text-xs wrap-anywhere">
        @if (lookup.isLoading()) {
          <span class="text-muted">Looking up…</span>
        } @else if (resolved(); as gene) {
          <span class="text-success"
            >✓ {{ gene.symbol }} · HGNC:{{ gene.hgncId }} {{ gene.name ? '· ' + gene.name : '' }}</span
          >
        } @else {
          <span class="text-error">{{ lookupError() }}</span>
        }
      </p>
    </form>
    <app-suggestion-list
      #list
      [anchor]="field"
      [items]="items()"
      [(highlighted)]="highlighted"
      (chosen)="selectSuggestion($event)"
    />
  `,
})
export class AddGeneForm {
  private readonly api = inject(GenesListApi);
  private readonly field = viewChild.required<ElementRef<HTMLElement>>('field');

  readonly added = output<GenesListEntryRequest>();

  protected readonly text = signal('');
  protected readonly comment = signal('');
  protected readonly highlighted = signal(-1);
  /**
   * What suggestions are fetched for. Undefined asks for none, which is how Escape, leaving the
   * field, choosing and looking up end the suggesting.
   */
  protected readonly prefix = signal<string | undefined>(undefined);
  private readonly suggestions = keepingLast(
    rxResource({
      params: this.prefix,
      // A new prefix ends the stream of the one before, its timer included, so the request goes
      // out only after 300 ms without a change.
      stream: ({ params }) => timer(TYPING_PAUSE_MS).pipe(switchMap(() => this.api.autocompleteGene(params))),
    }),
  );
  protected readonly items = computed(() =>
    (this.suggestions.value() ?? []).map(({ symbol, hgncId, name }) => ({
      title: symbol,
      label: `HGNC:${hgncId}`,
      secondary: name,
    })),
  );

  /**
   * Holds a new object for each request, so that asking for the same text again, say after a
   * failure, starts a new lookup.
   */
  private readonly asked = signal<{ query: GeneQuery; pauseMs: number } | undefined>(undefined);
  protected readonly lookup = rxResource({
    params: this.asked,
    // The pause is part of the request: 300 ms for a number still being typed, 0 for a lookup by
    // Enter.
    stream: ({ params: { query, pauseMs } }) =>
      timer(pauseMs).pipe(
        switchMap(() =>
          'hgncId' in query ? this.api.getGeneByHgncId(query.hgncId) : this.api.getGeneBySymbol(query.symbol),
        ),
      ),
  });
  /**
   * The gene chosen from the suggestions. It already has symbol and number, so no lookup follows.
   */
  private readonly taken = signal<GeneLookupResult | undefined>(undefined);
  /**
   * `hasValue` is false while a lookup is idle, loading or failed. Then the chosen suggestion
   * counts, if there is one.
   */
  protected readonly resolved = computed(() => (this.lookup.hasValue() ? this.lookup.value() : this.taken()));
  protected readonly lookupError = computed(() => {
    const [error, query] = [this.lookup.error(), this.asked()?.query];
    if (!error || !query) return '';
    // Only a 404 says that the gene does not exist. Other failures must not be worded that way,
    // since the gene may well be there.
    if (!(error instanceof HttpErrorResponse && error.status === HttpStatusCode.NotFound)) {
      return `The gene could not be looked up. ${causeText(error)}`;
    }
    if ('hgncId' in query) return `Gene with HGNC ID ${query.hgncId} not found.`;
    // A 404 for a symbol can carry `genes`, the candidates of an ambiguous alias. Then the
    // service's text is added, as in: Gene "NOPE" not found. Enter A or B.
    const isAmbiguous = isRecord(error.error) && 'genes' in error.error;
    return `Gene "${query.symbol}" not found.${isAmbiguous ? ` ${causeText(error)}` : ''}`;
  });
  /**
   * The text that was refused at the last attempt to save. The template compares it with the
   * current text, so the alert goes away with the next edit.
   */
  protected readonly refusedText = signal('');

  /** Makes ready for the next gene. */
  reset(): void {
    // Goes the way of a keystroke, so that text, suggestion, highlight and lookup are all cleared
    // together.
    this.onGeneQueryInput('');
    this.comment.set('');
    this.field().nativeElement.focus();
  }

  /** For whoever is about to save the list: a gene that is only typed would be missing from it. */
  refusesUnusedText(): boolean {
    // Blank text gives '' and refuses nothing. Otherwise the untrimmed text is kept, because the
    // alert shows only while it equals `text`.
    this.refusedText.set(this.text().trim() && this.text());
    if (this.refusedText()) this.field().nativeElement.focus();
    return this.refusedText() !== '';
  }

  /**
   * Clears the chosen gene and the highlight before new answers can arrive. At most one of
   * `prefix` and `asked` is set afterwards, and blank text sets neither, which also ends a lookup
   * under way.
   */
  protected onGeneQueryInput(text: string): void {
    const query = parseGeneQuery(text);
    this.text.set(text);
    this.taken.set(undefined);
    this.highlighted.set(-1);
    this.prefix.set(query && 'symbol' in query ? query.symbol : undefined);
    this.asked.set(query && 'hgncId' in query ? { query, pauseMs: TYPING_PAUSE_MS } : undefined);
  }

  protected onKeydown(event: KeyboardEvent): void {
    const { length } = this.items();
    if (event.key === 'Enter') {
      // Without this, Enter would submit the form and add the gene at once instead of choosing or
      // looking up.
      event.preventDefault();
      // With nothing highlighted the index is -1, which finds no item, so the text itself is
      // looked up.
      if (this.items()[this.highlighted()]) this.selectSuggestion(this.highlighted());
      else this.lookupCurrentQuery();
    } else if (event.key === 'Escape') {
      this.prefix.set(undefined);
    } else if (length > 0 && (event.key === 'ArrowDown' || event.key === 'ArrowUp')) {
      event.preventDefault();
      this.highlighted.update((index) => stepHighlight(index, event.key === 'ArrowDown' ? 1 : -1, length));
    }
  }

  protected selectSuggestion(index: number): void {
    const gene = this.suggestions.value()?.[index];
    if (!gene) return;
    // Sets the signal directly rather than through `onGeneQueryInput`, which would drop the chosen
    // gene and ask for suggestions again.
    this.text.set(gene.symbol);
    this.taken.set(gene);
    this.prefix.set(undefined);
  }

  protected addGene(): void {
    const gene = this.resolved();
    // Submitting does nothing without a resolved gene. A blank comment is emitted as undefined,
    // not as ''.
    if (gene)
      this.added.emit({ symbol: gene.symbol, hgncId: gene.hgncId, comment: this.comment().trim() || undefined });
  }

  private lookupCurrentQuery(): void {
    const query = parseGeneQuery(this.text());
    // Enter on a gene that is already resolved asks nothing again.
    if (!query || this.resolved()) return;
    this.prefix.set(undefined);
    this.asked.set({ query, pauseMs: 0 });
  }
}
