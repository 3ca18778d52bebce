/*
 * Filters, sorts and windows a gene's ClinVar variants for a table with rows of equal height. Data
 * flows one way through computed signals: from the input rows through the filters and the sort
 * order to the slice around the scroll offset. The host can preset filters through inputs while
 * the user changes local copies of them, and a preset that changes overwrites just the filter it
 * belongs to.
 */
import { Component, computed, input, linkedSignal, type Signal, signal } from '@angular/core';
import { form, FormField, min } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown } from '@ng-icons/lucide';
import type { ClinvarGeneVariant } from '#shared/gene-page';
import { environment } from '../../frame/boot/environment';
import { clamp } from '../../frame/format/clamp';
import { Mark } from '../../frame/genetics/mark';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { InternalLink } from '../../notebook/layout/internal-link';
import { toggled } from '../../query/toggled';
import { formatAf } from '../gene/gene-figures';
import { type ClinvarSortColumn, effectTerms, filterClinvarVariants, sortClinvarVariants } from './clinvar-variants';

/**
 * In pixels, like the viewport's height. Rows must really be drawn this high, because scroll
 * offsets are turned into row indices by dividing by it.
 */
const itemHeight = 58;
const viewportHeight = 600;
/**
 * Extra rows above and below the view, so that a short scroll does not uncover a blank strip
 * before the next rendering.
 */
const OVERSCAN = 5;

/**
 * The codes are in lower case because the host's preset is lowered before it is compared with
 * them.
 */
const CHIPS = [
  { code: 'p', label: 'Pathogenic', outline: 'text-pathogenic', filled: 'bg-pathogenic' },
  { code: 'lp', label: 'Likely P.', outline: 'text-pathogenic', filled: 'bg-pathogenic' },
  { code: 'us', label: 'Uncertain', outline: 'text-uncertain', filled: 'bg-uncertain' },
  { code: 'lb', label: 'Likely B.', outline: 'text-benign', filled: 'bg-benign' },
  { code: 'b', label: 'Benign', outline: 'text-benign', filled: 'bg-benign' },
];

const HEADERS: { column: ClinvarSortColumn; label: string }[] = [
  { column: 'position', label: 'Position' },
  { column: 'significance', label: 'Significance' },
  { column: 'phenotype', label: 'Phenotype' },
  { column: 'effect', label: 'Effect' },
  { column: 'af', label: 'AF' },
];

/**
 * An empty preset means no filter, so it has to become an empty list and not a list holding an
 * empty text.
 */
const listOf = (item: string) => (item ? [item] : []);

/**
 * A number field that starts from the host's preset and that the user can overwrite until the
 * preset changes. Undefined becomes null, the value of an empty field. `min` reports a negative
 * number as an error but does not alter it.
 */
function frequencyField(preset: Signal<number | undefined>) {
  return form(
    linkedSignal(() => preset() ?? null),
    (bound) => min(bound, 0),
  );
}

@Component({
  selector: 'app-clinvar-variants-table',
  imports: [ExternalLinkComponent, FormField, InternalLink, Mark, NgIcon],
  viewProviders: [provideIcons({ lucideChevronDown })],
  host: { class: '@container flex flex-col gap-3' },
  templateUrl: './clinvar-variants-table.component.html',
})
export class ClinvarVariantsTable {
  readonly clinvarData = input.required<readonly ClinvarGeneVariant[]>();
  readonly significanceFilterInput = input('');
  readonly effectFilterInput = input('');
  readonly alleleFrequencyMinInput = input<number>();
  readonly alleleFrequencyMaxInput = input<number>();
  /** Which variants these are, where they are not all of ClinVar's. */
  readonly scope = input<string>();

  /**
   * Being linked, it keeps the user's choices until the input takes a different value; binding the
   * same text again resets nothing. `LP` from the host becomes `lp`, the code of a chip.
   */
  protected readonly significance = linkedSignal(() => listOf(this.significanceFilterInput().toLowerCase()));
  protected readonly effects = linkedSignal(() => listOf(this.effectFilterInput()));
  protected readonly phenotype = form(signal(''));
  protected readonly minAf = frequencyField(this.alleleFrequencyMinInput);
  protected readonly maxAf = frequencyField(this.alleleFrequencyMaxInput);
  protected readonly isEffectListOpen = signal(false);
  /**
   * Without a column until a heading is pressed, so that `sortOrder` answers `none` for all of
   * them.
   */
  private readonly sort = signal<{ column?: ClinvarSortColumn; ascending: boolean }>({ ascending: true });

  /**
   * Collected from all rows, not the filtered ones, so that choosing one term does not take the
   * others off the list.
   */
  private readonly uniqueEffects = computed(() => new Set(this.clinvarData().flatMap(effectTerms)));
  /** With the host's term even where no row has it: otherwise it would hide all rows and could not be taken off. */
  protected readonly offeredEffects = computed(() =>
    [...new Set([...this.uniqueEffects(), ...listOf(this.effectFilterInput())])].sort(),
  );
  private readonly filteredData = computed(() =>
    filterClinvarVariants(this.clinvarData(), {
      significance: this.significance(),
      phenotype: this.phenotype().value(),
      effects: this.effects(),
      minAf: this.minAf().value(),
      maxAf: this.maxAf().value(),
    }),
  );
  /**
   * Kept apart from the filtering, so that a change of order does not filter the rows again.
   */
  protected readonly sortedData = computed(() =>
    sortClinvarVariants(this.filteredData(), this.sort().column, this.sort().ascending),
  );

  /**
   * A computed boolean notifies its readers only when it flips, so a filter that merely shortens
   * the list does not reset the scroll offset.
   */
  protected readonly isEmpty = computed(() => this.filteredData().length === 0);
  /** A list that has gone away comes back at its top. */
  protected readonly scrollOffset = linkedSignal({ source: this.isEmpty, computation: () => 0 });

  /**
   * Gives the height of the whole list, for the scroll range, with the index of the first drawn
   * row and the slice to draw. 1000 rows at offset 5800 give a height of 58000, a top of 100, and
   * rows 95 up to but not including 116.
   */
  protected readonly window = computed(() => {
    const rows = this.sortedData();
    const height = rows.length * itemHeight;
    // The browser reports only later that a list which has shrunk is scrolled less far.
    const top = Math.floor(clamp(this.scrollOffset(), 0, height - viewportHeight) / itemHeight);
    // Near the top the index would turn negative, and `slice` would then count from the end of the
    // list. `end` needs no such limit, as `slice` stops at the last row.
    const first = Math.max(0, top - OVERSCAN);
    const end = top + Math.ceil(viewportHeight / itemHeight) + OVERSCAN;
    return { height, first, rows: rows.slice(first, end) };
  });

  protected readonly itemHeight = itemHeight;
  protected readonly viewportHeight = viewportHeight;
  protected readonly chips = CHIPS;
  protected readonly headers = HEADERS;
  protected readonly formatAf = formatAf;
  protected readonly ncbi = environment.outsideResources.ncbi;

  protected toggleSignificance(code: string): void {
    this.significance.update((codes) => toggled(codes, code));
  }

  protected toggleEffect(term: string): void {
    this.effects.update((terms) => toggled(terms, term));
  }

  protected setSort(column: ClinvarSortColumn): void {
    // Another column starts ascending. On the same column the first test is false, so the
    // direction flips: ascending, descending, ascending again.
    this.sort.update((last) => ({ column, ascending: last.column !== column || !last.ascending }));
  }

  /**
   * The three answers are also the keys of the table in `sortIndicator`, so both must change
   * together.
   */
  protected sortOrder(column: ClinvarSortColumn) {
    if (this.sort().column !== column) return 'none';
    return this.sort().ascending ? 'ascending' : 'descending';
  }

  protected sortIndicator(column: ClinvarSortColumn): string {
    return { none: '↕', ascending: '↑', descending: '↓' }[this.sortOrder(column)];
  }

  protected positionOf({ chr, pos, ref, alt }: ClinvarGeneVariant, absent = ''): string {
    // An empty or zero part becomes `absent` but keeps its place between the dashes: without `ref`
    // the result is `1-96--C`.
    return [chr, pos, ref, alt].map((part) => part || absent).join('-');
  }

  protected getSignificanceChipClass({ code, outline, filled }: (typeof CHIPS)[number]): string {
    const isChosen = this.significance().includes(code);
    return isChosen ? `text-base-100 ${filled}` : `bg-transparent ring hover:bg-base-200 ${outline}`;
  }

  protected getSignificanceClass({ clinicalSignificance }: ClinvarGeneVariant): string {
    const words = clinicalSignificance?.toLowerCase() ?? '';
    // Must come first: "Conflicting classifications of pathogenicity" also contains "pathogenic"
    // and would otherwise get that colour.
    if (/conflicting|uncertain/.test(words)) return 'text-uncertain';
    if (words.includes('pathogenic')) return 'text-pathogenic';
    // An absent significance has become an empty text, matches none of the words and ends up
    // muted.
    return words.includes('benign') ? 'text-benign' : 'text-muted';
  }
}
