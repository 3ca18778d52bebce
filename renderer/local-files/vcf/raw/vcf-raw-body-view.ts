/*
 * Shows raw data lines of the open VCF and lets the user search them. The form fields write into
 * one signal of wanted lines, which the load methods pass to the store; the store's answer comes
 * back as body lines. From the lines, the query and the column layout, one computed value counts
 * the matches and numbers them through the whole text, not line by line. Each recount puts the
 * current match back on the first one, or on none. Stepping replaces the current match, and a hook
 * after rendering scrolls its mark into view.
 */
import { afterEveryRender, Component, computed, ElementRef, inject, linkedSignal, signal } from '@angular/core';
import { form, FormField, min } from '@angular/forms/signals';
import { provideIcons } from '@ng-icons/core';
import { lucideFileText } from '@ng-icons/lucide';
import { DEFAULT_PREVIEW_LINES, DEFAULT_RANGE_LINES } from '#shared/api/imports';
import { LoadState } from '../../../frame/loading/load-state';
import { ScreenState } from '../../../frame/widgets/screen-state';
import { ToolbarOverflow } from '../../../frame/widgets/toolbar-overflow';
import { VcfStore } from '../vcf-store';
import { buildFormatRegistry, countMatches, holdsMatch, PLAIN_LAYOUT } from './vcf-body-lines';
import { chromColumns } from './vcf-header-entries';
import { VcfRawLine } from './vcf-raw-line';

const NO_MATCH = -1;

interface WantedLines {
  chromosome: string;
  start: number | null;
  end: number | null;
  limit: number | null;
}

/** The file's own data lines, from its start or from a range, coloured by column and searchable. */
@Component({
  selector: 'app-vcf-raw-body-view',
  imports: [FormField, LoadState, ScreenState, ToolbarOverflow, VcfRawLine],
  viewProviders: [provideIcons({ lucideFileText })],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  templateUrl: './vcf-raw-body-view.component.html',
})
export class VcfRawBodyView {
  protected readonly store = inject(VcfStore);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  private readonly wanted = signal<WantedLines>({
    chromosome: '',
    start: null,
    end: null,
    limit: DEFAULT_PREVIEW_LINES,
  });
  protected readonly fields = form(this.wanted, ({ limit }) => min(limit, 1));
  protected readonly searchQuery = signal('');
  protected readonly searchField = form(this.searchQuery);

  protected readonly rangeRequirement =
    'Raw range preview requires a BGZF-compressed VCF with a current tabix (.tbi) index';
  protected readonly rangeEnabled = computed(() => this.store.status()?.capabilities?.rawRangeReady === true);
  /**
   * Stays null until the chromosome is more than blanks and both positions are filled in. The
   * positions are compared with null and not tested for truth, so a start of 0 counts as filled
   * in.
   */
  protected readonly range = computed(() => {
    const { start, end } = this.wanted();
    const chromosome = this.wanted().chromosome.trim();
    return chromosome && start !== null && end !== null ? { chromosome, start, end } : null;
  });

  private readonly headerLines = this.store.headerLines;
  private readonly columns = computed(() => chromColumns(this.headerLines()));
  private readonly bodyLines = computed(() => this.store.rawBody.value()?.lines ?? []);

  protected readonly holdsMatch = holdsMatch;
  protected readonly headerChromLine = computed(() => this.columns().join('\t'));
  protected readonly query = computed(() => this.searchQuery().trim());
  /**
   * Without a FORMAT column there are no sample fields to interpret, so the plain layout does.
   * Otherwise the registry depends on the header and the loaded lines, and is rebuilt when either
   * changes.
   */
  protected readonly layout = computed(() => {
    const formatIndex = this.columns().indexOf('FORMAT');
    if (formatIndex === -1) return PLAIN_LAYOUT;
    return { formatIndex, registry: buildFormatRegistry(this.headerLines(), this.bodyLines()) };
  });
  /**
   * Each line carries the number of matches before it, so that a match's index is unique in the
   * whole body. Lines with 2, 0 and 3 matches get a firstMatch of 0, 2 and 2, and the total of 5
   * gives the indexes 0 to 4.
   */
  protected readonly highlightedBody = computed(() => {
    let matchCount = 0;
    const lines = this.bodyLines().map((text) => {
      const line = { text, firstMatch: matchCount, matchCount: countMatches(text, this.query(), this.layout()) };
      matchCount += line.matchCount;
      return line;
    });
    return { lines, matchCount };
  });
  protected readonly matchCount = computed(() => this.highlightedBody().matchCount);
  /** A record, so that stepping onto the same match again still brings it into view. */
  protected readonly currentMatch = linkedSignal(() => ({ index: this.highlightedBody().matchCount ? 0 : NO_MATCH }));

  constructor() {
    // The match's line may be coloured only a render after it became current.
    let revealed: unknown;
    afterEveryRender(() => {
      const current = this.currentMatch();
      // Compared by identity: a step makes a new record even when the index stays the same, as
      // with a single match, while renders for other reasons leave the record alone and must not
      // scroll.
      if (current === revealed || current.index === NO_MATCH) return;
      const mark = this.element.querySelector('mark[aria-current]');
      // Returning before the record is noted as revealed makes the next render try again.
      if (!mark) return;
      mark.scrollIntoView({ behavior: 'smooth', block: 'nearest', inline: 'nearest' });
      revealed = current;
    });
  }

  protected loadHead(): void {
    // An emptied field holds null; both null and 0 fall back to the default.
    this.store.loadRawBodyPreview(this.wanted().limit || DEFAULT_PREVIEW_LINES);
  }

  protected loadRange(): void {
    const range = this.range();
    if (range) this.store.loadRawRange(range, this.wanted().limit || DEFAULT_RANGE_LINES);
  }

  protected stepMatch(step: 1 | -1): void {
    const count = this.matchCount();
    // Adding the count keeps the remainder from going negative. With 5 matches, a step back from 0
    // gives (0 - 1 + 5) % 5 = 4, and a step on from 4 gives 0. With no matches the remainder would
    // be NaN, hence the check.
    if (count) this.currentMatch.update(({ index }) => ({ index: (index + step + count) % count }));
  }

  /**
   * Enter steps on, Shift+Enter steps back and Escape empties the search. These keys stop here, so
   * handlers further up do not act on them too; other keys pass through untouched.
   */
  protected onSearchKeydown(event: KeyboardEvent): void {
    if (event.key !== 'Enter' && event.key !== 'Escape') return;
    event.preventDefault();
    event.stopPropagation();
    if (event.key === 'Escape') this.searchQuery.set('');
    else this.stepMatch(event.shiftKey ? -1 : 1);
  }
}
