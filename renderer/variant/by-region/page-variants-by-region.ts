/*
 * Loads the variants that the user's samples carry in a region, and shows them as a table that is
 * filtered, sorted and paged in memory. A submit sets one signal, which starts the resource: it
 * turns a gene into a range if need be, finds the variants, annotates them and makes rows. From
 * the rows, computed signals lead through columns, filter and matching rows to the visible page.
 * The state of the table is linked to the rows, so each new load starts with all columns, no
 * conditions and the first page.
 */
import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import { Component, computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { firstValueFrom } from 'rxjs';
import type { StructuredQuery, WhereQueryExtended } from '#shared/query-model';
import { causeText } from '../../frame/api/failure-text';
import { MirevoApiService } from '../../frame/api/mirevo-api-service';
import { PageGeneService } from '../../frame/api/page-gene-service';
import { InlineError } from '../../frame/loading/inline-error';
import { Field } from '../../frame/widgets/field';
import { ScreenState } from '../../frame/widgets/screen-state';
import { writeConditions } from '../../query/filter-text';
import { orderBy } from '../../query/order-by';
import { conditionsOf } from '../../query/query-nodes';
import { isAmong } from '../../table/dataframe/column-layouts';
import { DataframeChipsInput } from '../../table/dataframe/dataframe-chips-input';
import { DataframeColumnFilters } from '../../table/dataframe/dataframe-column-filters';
import { DataframePagination } from '../../table/dataframe/dataframe-pagination';
import { DataframeTable } from '../../table/dataframe/dataframe-table';
import { LazyInjector } from '../../table/dataframe/lazy-injector';
import type { LooseRow } from '../../table/in-memory/row-matching';
import { type ColumnDescription, describeColumns, queryRows } from '../../table/in-memory/row-query';
import { parseRangeString } from '../cnv/typed-range';
import { rowsByGene } from '../pages/batch-rows';
import { RegionFilter } from './region-filter';
import { VariantByRegionVariantDetails } from './variant-by-region-variant-details';
import { VariantsByRegionService } from './variants-by-region-service';

const PAGE_SIZE = 100;
/**
 * Lists of records, which make no sensible cells. They are kept out of the columns but stay in the
 * rows, where the row details and the export find them.
 */
const SAMPLE_FIELDS = ['myHetSamples', 'myHomSamples'];

/** What the user's own samples carry in a gene or a range of hg38. Filters, order and pages need no further request. */
@Component({
  selector: 'app-page-variants-by-region',
  imports: [
    DataframeChipsInput,
    DataframeColumnFilters,
    DataframePagination,
    DataframeTable,
    Field,
    FormField,
    InlineError,
    ScreenState,
  ],
  host: { class: 'flex w-full grow bg-base-100 max-md:flex-col-reverse max-md:justify-end' },
  templateUrl: './page-variants-by-region.component.html',
})
export class PageVariantsByRegionComponent {
  private readonly variants = inject(VariantsByRegionService);
  private readonly genes = inject(PageGeneService);
  private readonly api = inject(MirevoApiService);
  private readonly lazyInjector = inject(LazyInjector);

  protected readonly pageSize = PAGE_SIZE;
  protected readonly rowDetails = VariantByRegionVariantDetails;

  protected readonly regionForm = form(signal({ symbol: '', range: '' }));
  /**
   * While this is undefined the resource stays idle. Each submit sets a new object, so the same
   * text submitted twice loads twice.
   */
  private readonly submitted = signal<{ symbol: string; range: string } | undefined>(undefined);
  private readonly step = signal('');

  /**
   * A new submit aborts the load before it. Errors thrown in the loader end up in region.error(),
   * from where errorMsg takes its text.
   */
  protected readonly region = resource({
    params: this.submitted,
    loader: async ({ params: { symbol, range }, abortSignal }) => {
      // Every step is announced, so this is also where a load ends that a newer one has replaced.
      const announce = (step: string) => {
        abortSignal.throwIfAborted();
        this.step.set(step);
      };
      if (!symbol) return this.loadExact(range, announce);
      announce(`Loading gene details for ${symbol}...`);
      const text = await this.rangeOfGene(symbol);
      // The form is written before the next step is announced, so this needs its own check.
      // Without it, a replaced load could overwrite the range that the user has typed since.
      abortSignal.throwIfAborted();
      this.regionForm.range().value.set(text);
      return this.loadExact(text, announce);
    },
  });
  protected readonly statusMessage = computed(() => (this.region.isLoading() ? this.step() : 'Ready'));
  protected readonly errorMsg = computed(() => (this.region.error() ? causeText(this.region.error()) : ''));

  /**
   * The value is read only after hasValue(), because reading it from a failed resource throws.
   * While a load runs or after it fails there are no rows, so the old ones don't linger.
   */
  protected readonly rows = computed(() => (this.region.hasValue() ? this.region.value() : []));
  private readonly columns = computed(() =>
    describeColumns(this.rows()).filter(({ name }) => !SAMPLE_FIELDS.includes(name)),
  );
  /**
   * A writable copy: changes to it last until the columns are derived anew from other rows.
   */
  protected readonly columnsAvailable = linkedSignal(this.columns);
  private readonly hidden = linkedSignal({ source: this.rows, computation: (): ColumnDescription[] => [] });
  protected readonly columnsVisible = computed(() =>
    this.columnsAvailable().filter((column) => !isAmong(this.hidden(), column)),
  );
  /**
   * Undefined although the query below already orders by pos. So the first click on the header of
   * pos sorts upwards and marks it, and only the second turns the order round.
   */
  protected readonly sorting = linkedSignal({
    source: this.rows,
    computation: (): { column: ColumnDescription; ascending: boolean } | undefined => undefined,
  });
  protected readonly query = linkedSignal({
    source: this.rows,
    computation: (): StructuredQuery => ({ offset: 0, orderByColumns: orderBy('pos', true) }),
  });
  /** The query for rows that are already filtered. */
  private readonly order = computed(() => ({ ...this.query(), conditions: undefined }));
  protected readonly sql = computed(() => writeConditions(this.query().conditions, true));
  /**
   * Depends on rows and columns alone. Respelling all rows is the costly part, and a new
   * condition, order or page doesn't repeat it.
   */
  private readonly filter = computed(() => new RegionFilter(this.rows(), this.columns()));
  protected readonly refusal = computed(() => this.filter().refusal(this.query().conditions));
  /**
   * Conditions that name an unknown column match nothing; the refusal says why.
   */
  private readonly matching = computed(() => (this.refusal() ? [] : this.filter().matching(this.query().conditions)));
  /**
   * Takes the matching rows, not all rows, so the pages are counted after filtering. The order
   * carries no conditions, else they would be applied a second time to cells that are not
   * respelled.
   */
  protected readonly page = computed(() => queryRows(this.matching(), this.order(), PAGE_SIZE));

  /** A symbol wins over a range. */
  protected onSubmitExact(): void {
    const { symbol, range } = this.regionForm().value();
    // Blank fields submit nothing, so the last result stays.
    if (symbol.trim() || range.trim()) this.submitted.set({ symbol: symbol.trim(), range });
  }

  protected sortTable(column: ColumnDescription): void {
    const sorting = this.sorting();
    // Another column starts upwards; the same column flips. The offset goes back to 0 below, since
    // the old page would show an arbitrary part of the new order.
    const ascending = sorting?.column.name !== column.name || !sorting.ascending;
    this.sorting.set({ column, ascending });
    this.query.update((query) => ({ ...query, offset: 0, orderByColumns: orderBy(column.name, ascending) }));
  }

  protected sqlSubmit(parsed: WhereQueryExtended): void {
    // Fewer rows may match the new conditions, and an old offset could lie past their end.
    this.query.update((query) => ({ ...query, offset: 0, conditions: conditionsOf(parsed) }));
  }

  protected goToPage(page: number): void {
    // Pages count from 1: page 1 starts at offset 0, page 3 at 200. A page below 1 is taken as the
    // first.
    this.query.update((query) => ({ ...query, offset: Math.max(0, PAGE_SIZE * (page - 1)) }));
  }

  protected hideColumn(column: ColumnDescription): void {
    this.hidden.update((hidden) => [...hidden, column]);
  }

  protected showColumn(column: ColumnDescription): void {
    this.hidden.update((hidden) => hidden.filter(({ name }) => name !== column.name));
  }

  protected async saveAllAsXlsx(): Promise<void> {
    // Without a page size, queryRows returns every matching row in the order of the table. Hidden
    // columns are not taken out here.
    const { data } = queryRows(this.matching(), { ...this.order(), offset: 0 });
    // The export is imported on the first save, so the page loads without it.
    const service = await this.lazyInjector.get(
      async () => (await import('../../query/export/save-as-xlsx-service')).SaveAsXlsxService,
    );
    await service.saveVisibleAsXlsx(data, 'mrv-variants-by-region.xlsx');
  }

  private async rangeOfGene(symbol: string): Promise<string> {
    // Only a 404 means that the gene is unknown. It becomes undefined and so shares the message
    // below with a gene that has no position; other failures keep their own cause.
    const answer = await firstValueFrom(this.genes.geneDetails(symbol)).catch((failure: unknown) => {
      if (failure instanceof HttpErrorResponse && failure.status === HttpStatusCode.NotFound) return undefined;
      throw failure;
    });
    const { chr, start, end } = answer?.gene ?? {};
    if (chr && start && end) return `${chr}:${start}-${end}`;
    throw new Error(`Gene ${symbol} couldn't be translated to a genomic region. Type by hand.`);
  }

  private async loadExact(text: string, announce: (step: string) => void): Promise<LooseRow[]> {
    // Parsed before anything is announced or requested, so a bad text fails at once.
    const range = parseRangeString(text, 'hg38');
    if (!range) throw new Error(`"${text}" is no range. Write it like 6:160585130-160585150.`);
    announce(`Loading variants for ${text}...`);
    const found = await this.variants.find(range);
    announce(`Annotating variants for ${text}...`);
    // The reporter is announce itself, so a replaced load also stops when the service reports
    // progress between its requests.
    const records = await this.api.annotateVariants({
      variants: found.map(({ chr, pos, ref, alt }) => ({ chr, pos, ref, alt })),
      statusReporter: { set: announce },
    });
    announce(`Processing variants for ${text}...`);
    // Records belong to variants by index, so neither list may be reordered or filtered before
    // this. The variant is spread last and its own fields win over those of the annotation. A
    // variant with two genes gives two rows.
    return found.flatMap((variant, index) => rowsByGene({ ...records[index], ...variant }));
  }
}
