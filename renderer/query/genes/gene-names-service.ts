/*
 * Finds the names under which a table holds genes that its filter asks for by a different name.
 * The symbols are taken out of the conditions on the gene column and sent to the API for their
 * other names. Those names become a condition of their own, and a search with it shows which of
 * them occur in the records. Each step that comes out empty ends the work before the next request.
 */
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { findOtherGeneNames, type OtherGeneName } from '#shared/api/terms';
import type { Operator } from '#shared/enumerations';
import type { QueryNode } from '#shared/query-model';
import { ApiHttp } from '../../frame/api/api-http';
import { genePanelCondition } from '../bar/gene-panel-condition';
import { findColumnByRole } from '../columns/row-roles';
import type { TableColumn } from '../columns/table-column';
import { conditionsIn, valueAsArray } from '../query-nodes';
import { VBrowserService } from '../vbrowser-service';

export interface FilteredTable {
  sampleId: string;
  databaseId: string;
  columns: readonly TableColumn[];
  conditions?: QueryNode;
}

/**
 * Negative operators are absent: a filter that excludes a gene does not ask for it.
 */
const ASKING_FOR_GENES: readonly Operator[] = ['EQUAL', 'IN', 'CONTAINS', 'CONTAINS_ANY'];

/** A gene's symbol changes over the years, and a file has the one that its annotator knew. */
@Injectable({ providedIn: 'root' })
export class GeneNamesService {
  private readonly api = inject(ApiHttp);
  private readonly tables = inject(VBrowserService);

  otherNames(genes: { symbol: string; hgncId?: number }[]): Promise<OtherGeneName[]> {
    return firstValueFrom(this.api.call(findOtherGeneNames, { body: genes }));
  }

  /** Those under which the table has a gene that its filter asks for by another one. */
  async missedNames({ sampleId, databaseId, columns, conditions }: FilteredTable): Promise<OtherGeneName[]> {
    const column = findColumnByRole(columns, 'GENE_SYMBOL')?.key;
    // Without a gene column the key is undefined, and the check below returns before any request.
    const symbols = conditionsIn(conditions)
      .filter((one) => one.column === column && ASKING_FOR_GENES.includes(one.operator))
      .flatMap(({ value }) => valueAsArray(value).map((symbol) => ({ symbol: String(symbol) })));
    if (!column || symbols.length === 0) return [];

    const otherNames = await this.otherNames(symbols);
    const underOthers = genePanelCondition({ geneSymbols: [], hgncIds: [], otherNames }, columns);
    if (!underOthers) return [];
    // One page of 100 records is searched and no total is asked for, so a name counts as held when
    // it is among these records.
    const query = { conditions: underOthers, columns: [column], pageSize: 100, skipCount: true };
    const { records } = await firstValueFrom(this.tables.searchRecords(sampleId, query, databaseId));
    // A cell may hold a list of symbols; flatMap spreads it so that each one is looked up by
    // itself.
    const held = new Set(records.flatMap((record) => record[column]));
    return otherNames.filter(({ name }) => held.has(name));
  }
}
