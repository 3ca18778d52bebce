import type { ColumnSemantic } from '#shared/enumerations';
import type { OrderByColumn, QueryNode, StructuredQuery } from '#shared/query-model';
import type {
  CellValue,
  ColumnConfig,
  ColumnConfigEntry,
  DistinctValues,
  RecordsPage,
  TableRecord,
} from '#shared/table-database';
import { withPauses } from '../http/with-pauses.ts';
import { factOf } from './column-facts.ts';
import { withAddedColumns } from './column-order.ts';
import { findColumn, matchedColumn, ROW_NUMBER, rowColumns, storedColumns } from './columns.ts';
import { type Clauses, comparedKeys, conditionSql, gravestPlaceSql, needsSurvey } from './condition-sql.ts';
import { extremeSql, surveyText, type TextContent } from './numbers-in-text.ts';
import { rankingOf } from './ranked-values.ts';
import type { Portions, QueryEngine } from './query-engine.ts';
import { SortedIds } from './sorted-ids.ts';
import { quoteName, Statement } from './sql.ts';
import { findingValuesSql } from './text-equality.ts';

export const DEFAULT_PAGE_ROWS = 100;

/** Up to here from either end, picking the top rows is cheaper than sorting them all. */
const SHALLOW_ROWS = 2_000;

/** Columns that are kept beside a table, its own or further ones. They are joined only to the statements that name one. */
export interface TableLayer {
  /** SQL: has `_row_number`, each at most once, and the columns. */
  relation: string;
  columns: ColumnConfigEntry[];
}

export interface TableDefinition {
  config: ColumnConfig;
  /** SQL: a table or a subquery in parentheses, with `_row_number` and the columns in their `sqlType`. */
  relation: string;
  layers?: readonly TableLayer[];
  /** For the preview of a file: the number of its rows. */
  firstRows?: number;
  /** For a file that is read in place, which may have changed or be damaged: every read goes through it. */
  guard?: <Result>(read: () => Promise<Result>) => Promise<Result>;
  /** How the file comes by a fact, such as the gene, that no column tells. */
  advice?: (fact: ColumnSemantic) => string | undefined;
}

/** What a column is in a view. `sql` works its cell out from the stored one; the hidden columns behind it stay. */
export type ColumnView = (
  column: ColumnConfigEntry,
  config: ColumnConfig,
) => { column: ColumnConfigEntry; sql?: string };

/** A further column of a view, worked out from stored ones. */
export interface DerivedColumn {
  column: ColumnConfigEntry;
  from: readonly ColumnConfigEntry[];
  sql: string;
}

/** Rows that never change, and the questions that the page asks about them. */
export class Table {
  /** With the columns of the layers. */
  readonly config: ColumnConfig;
  readonly #engine: QueryEngine;
  readonly #definition: TableDefinition;
  readonly #sortedIds: SortedIds;
  readonly #contents = new Map<ColumnConfigEntry, TextContent>();
  readonly #views = new Map<ColumnView, Table>();

  constructor(engine: QueryEngine, definition: TableDefinition) {
    const { config, layers = [] } = definition;
    const added = layers.flatMap((layer) => layer.columns).filter((column) => !config.columns.includes(column));
    this.config = withAddedColumns(config, added);
    this.#engine = engine;
    this.#definition = definition;
    this.#sortedIds = new SortedIds(engine);
  }

  async search(query: StructuredQuery, signal?: AbortSignal): Promise<RecordsPage> {
    const columns = this.columnsOf(query);
    await this.#survey(query, signal);
    const [records, totalSize] = await Promise.all([
      this.#pageIds(query, signal).then((ids) => this.#fetch(ids, columns, signal)),
      query.skipCount ? undefined : this.count(query.conditions, signal),
    ]);
    const { firstRows } = this.#definition;
    return { records, totalSize, ...(firstRows !== undefined && { firstRows }) };
  }

  async byRowIds(ids: number[], signal?: AbortSignal): Promise<RecordsPage> {
    return { records: await this.#fetch(ids, this.config.columns, signal) };
  }

  async count(conditions: QueryNode | undefined, signal?: AbortSignal): Promise<number> {
    await this.#survey({ conditions }, signal);
    const statement = this.#statement((clauses) => ['SELECT count(*)', `WHERE ${conditionSql(conditions, clauses)}`]);
    return Number((await this.#run(statement, signal))[0]?.[0]);
  }

  /** Each value with the number of rows that a filter for it finds: of a cell with several, its items. */
  async distinctValues(key: string, limit: number, signal?: AbortSignal): Promise<DistinctValues> {
    const statement = this.#statement(({ bind, columnOf }) => {
      const column = columnOf(key);
      const list = findingValuesSql(matchedColumn(column));
      const cell = quoteName(column.name);
      // An empty cell is found by its gap and by what the row's other transcripts say.
      const value = list ? `unnest(list_concat(if(${cell} IS NULL, [NULL], []), list_distinct(${list})))` : cell;
      return [`SELECT v, count(*) FROM (SELECT ${value} AS v`, `) GROUP BY 1 ORDER BY 2 DESC, 1 LIMIT ${bind(limit)}`];
    });
    const rows = await this.#run(statement, signal);
    return {
      values: rows.map(([value = null, count]) => ({
        value: Array.isArray(value) ? null : value,
        count: Number(count),
      })),
    };
  }

  /** The columns that a query asks for, in its order. */
  columnsOf({ columns: keys }: StructuredQuery): ColumnConfigEntry[] {
    const { columns } = this.config;
    const named = new Set([...new Set(keys)].map((key) => this.#find(key)).filter(({ name }) => name !== ROW_NUMBER));
    return named.size > 0 ? [...named] : columns;
  }

  /** Hands every matching row to `consume`, sorted and in portions, whatever page the query names. */
  async readAll(
    query: StructuredQuery,
    consume: (portions: Portions) => Promise<void>,
    signal?: AbortSignal,
  ): Promise<void> {
    await this.#survey(query, signal);
    const statement = this.#statement((clauses) => [
      `SELECT ${selectList(this.columnsOf(query), clauses)}`,
      filterAndSort(query, clauses),
    ]);
    await this.#guarded(() => this.#engine.stream(statement, consume, signal));
  }

  /**
   * The same rows with the columns under other names, and with those that `derive` adds. Nothing is copied, and the view is
   * released with this table.
   */
  viewedAs(view: ColumnView, derive: (config: ColumnConfig) => DerivedColumn[] = () => []): Table {
    const known = this.#views.get(view);
    if (known) return known;

    const { config, layers = [], ...rest } = this.#definition;
    const beside = new Set(layers.flatMap((layer) => layer.columns));
    const stored = config.columns.filter((column) => !beside.has(column));
    const isStored = ({ from }: DerivedColumn) => from.every((column) => stored.includes(column));
    const [own = [], mixed = []] = [true, false].map((wanted) =>
      derive(this.config).filter((one) => isStored(one) === wanted),
    );
    const cellsOf = (derived: DerivedColumn[]) =>
      derived.map(({ column, sql }) => `${sql} AS ${quoteName(column.name)}`);
    const shown = new Map(this.config.columns.map((column) => [column, view(column, this.config)]));
    const shownOf = (columns: readonly ColumnConfigEntry[]) =>
      columns.map((column) => shown.get(column)?.column ?? column);
    const viewed = ({ relation, columns }: TableLayer, derived: DerivedColumn[] = []): TableLayer => {
      const cells = storedColumns(columns).map((one) => {
        const { column = one, sql = quoteName(one.name) } = shown.get(one) ?? {};
        return `${sql} AS ${quoteName(column.name)}`;
      });
      return {
        relation: `(SELECT ${[ROW_NUMBER, ...cells, ...cellsOf(derived)].join()} FROM ${relation} AS stored)`,
        columns: [...shownOf(columns), ...derived.map(({ column }) => column)],
      };
    };
    const { relation } = viewed({ relation: rest.relation, columns: stored }, own);
    // Joined, like a layer, only to the statements that name such a column.
    const needed = new Set(mixed.flatMap(({ from }) => from));
    const joined = layers
      .filter((layer) => layer.columns.some((column) => needed.has(column)))
      .map((layer) => `LEFT JOIN ${layer.relation} USING (${ROW_NUMBER})`)
      .join(' ');
    const mixture: TableLayer = {
      relation: `(SELECT ${[ROW_NUMBER, ...cellsOf(mixed)].join()} FROM ${rest.relation} AS stored ${joined})`,
      columns: mixed.map(({ column }) => column),
    };
    const table = new Table(this.#engine, {
      ...rest,
      config: {
        columns: [...shownOf(config.columns), ...own.map(({ column }) => column)],
        viewPresets: [],
        identifierColumnIds: [],
      },
      relation,
      layers: [...layers.map((layer) => viewed(layer)), ...(mixed.length > 0 ? [mixture] : [])],
    });
    this.#views.set(view, table);
    return table;
  }

  /** Frees what was kept for paging. The relation belongs to whoever made it. */
  async release(): Promise<void> {
    for (const view of this.#views.values()) await view.release();
    await this.#sortedIds.release();
  }

  async #pageIds(query: StructuredQuery, signal?: AbortSignal): Promise<number[]> {
    const { conditions, orderByColumns = [], offset = 0, pageSize = DEFAULT_PAGE_ROWS } = query;
    const top = async (skip: number, limit: number, reversed: boolean) => {
      const statement = this.#statement((clauses) => [
        `SELECT ${ROW_NUMBER}`,
        `${filterAndSort(query, clauses, reversed)} LIMIT ${limit} OFFSET ${skip}`,
      ]);
      return (await this.#run(statement, signal)).map(([id]) => Number(id));
    };

    const key = JSON.stringify([conditions, orderByColumns]);
    if (!this.#sortedIds.has(key)) {
      if (offset <= SHALLOW_ROWS) return top(offset, pageSize, false);
      const rest = (await this.count(conditions, signal)) - offset;
      if (rest <= 0) return [];
      if (rest <= SHALLOW_ROWS)
        return (await top(Math.max(rest - pageSize, 0), Math.min(pageSize, rest), true)).reverse();
    }
    const sortInto = (table: string) =>
      this.#statement((clauses) => [`CREATE TABLE ${table} AS SELECT ${ROW_NUMBER}`, filterAndSort(query, clauses)]);
    return this.#guarded(() => this.#sortedIds.page(key, sortInto, offset, pageSize));
  }

  async #fetch(ids: number[], columns: ColumnConfigEntry[], signal?: AbortSignal): Promise<TableRecord[]> {
    if (ids.length === 0) return [];
    const keys = rowColumns(columns).map(({ name }) => name);
    const wanted = `WHERE ${isOneOfSql(ids)}`;
    const statement = this.#statement(({ columnOf }) => {
      for (const { name } of columns) columnOf(name);
      return [`SELECT ${ROW_NUMBER}, ${keys.map(quoteName).join()}`, wanted];
    }, wanted);
    const records = new Map<number, TableRecord>();
    for await (const [id, ...cells] of withPauses(await this.#run(statement, signal), signal)) {
      const named = Object.fromEntries(keys.map((key, index) => [key, cells[index]]));
      records.set(Number(id), { ...named, _row_number: Number(id) });
    }
    return ids.flatMap((id) => records.get(id) ?? []);
  }

  /** Looks once into each text column that is sorted or compared. */
  async #survey({ conditions, orderByColumns = [] }: StructuredQuery, signal?: AbortSignal): Promise<void> {
    for (const key of [...comparedKeys(conditions), ...orderByColumns.map(({ name }) => name)]) {
      const column = this.#find(key);
      if (!needsSurvey(column) || this.#contents.has(column)) continue;
      const ask = (sql: string) => this.#run(sql, signal);
      this.#contents.set(column, await surveyText(matchedColumn(column), this.#relationOf(column), ask));
    }
  }

  #find(key: string): ColumnConfigEntry {
    return findColumn(this.config.columns, key, this.#definition.advice);
  }

  #relationOf(column: ColumnConfigEntry): string {
    const { relation, layers } = this.#definition;
    return layers?.find(({ columns }) => columns.includes(column))?.relation ?? relation;
  }

  /**
   * `write` gives the text before and after the FROM clause, which depends on the columns that it named. The engine doesn't
   * carry a list of rows over into the layers by itself: `ofLayers` is their own WHERE clause.
   */
  #statement(write: (clauses: Clauses) => [before: string, after: string], ofLayers = ''): Statement {
    const { relation, layers = [] } = this.#definition;
    const named = new Set<ColumnConfigEntry>();
    const columnOf = (key: string) => {
      const column = this.#find(key);
      named.add(column);
      return column;
    };
    return new Statement((bind) => {
      const [before, after] = write({
        bind,
        columns: this.config.columns,
        columnOf,
        relationOf: (column) => this.#relationOf(column),
        contentOf: (column) => this.#contents.get(column),
      });
      const joins = layers
        .filter((layer) => layer.columns.some((column) => named.has(column)))
        .map(
          (layer, index) => `LEFT JOIN (FROM ${layer.relation} ${ofLayers}) AS layer_${index} USING (${ROW_NUMBER})`,
        );
      return `${before} FROM ${relation} AS base ${joins.join(' ')} ${after}`;
    });
  }

  #run(statement: Statement | string, signal?: AbortSignal): Promise<CellValue[][]> {
    return this.#guarded(() => this.#engine.query(statement, signal));
  }

  #guarded<Result>(read: () => Promise<Result>): Promise<Result> {
    return this.#definition.guard?.(read) ?? read();
  }
}

/**
 * Reading a list of numbers takes the engine longer than finding the rows; those of most pages follow one another. Others
 * are joined: compared with every row, they take twice as long.
 */
function isOneOfSql(ids: number[]): string {
  const [first = 0, ...others] = ids.toSorted((a, b) => a - b);
  const last = others.at(-1) ?? first;
  return last - first === others.length
    ? `${ROW_NUMBER} BETWEEN ${first} AND ${last}`
    : `${ROW_NUMBER} IN (SELECT unnest([${ids.join()}]))`;
}

function selectList(columns: ColumnConfigEntry[], { columnOf }: Clauses): string {
  return columns.map(({ name }) => quoteName(columnOf(name).name)).join();
}

/** The row number always ends the sort: without it, rows with equal keys repeat on one page and never come on another. */
function filterAndSort(query: StructuredQuery, clauses: Clauses, reversed = false): string {
  const order: OrderByColumn[] = [...(query.orderByColumns ?? []), { name: ROW_NUMBER }];
  const keys = order.flatMap(({ name, ascending = true, nullsLast = true }) => {
    const direction = `${ascending === reversed ? 'DESC' : 'ASC'} NULLS ${nullsLast === reversed ? 'FIRST' : 'LAST'}`;
    return sortKeys(clauses.columnOf(name), ascending, clauses).map((key) => `${key} ${direction}`);
  });
  return `WHERE ${conditionSql(query.conditions, clauses)} ORDER BY ${keys.join()}`;
}

/** A cell with several numbers stands where the foremost of them would. */
function sortKeys(column: ColumnConfigEntry, ascending: boolean, { contentOf }: Clauses): string[] {
  const byValue = contentOf(column) === 'numbers' ? extremeSql(column, ascending ? 'min' : 'max') : undefined;
  const leading = rankingOf(column)?.sql(quoteName(column.name)) ?? byValue ?? mildestFirstSql(column);
  return [...(leading ? [leading] : []), quoteName(column.name)];
}

/** The table shows ClinVar's gravest word first, wherever the file has it. */
function mildestFirstSql(column: ColumnConfigEntry): string | undefined {
  const list = factOf(column) === 'significance' ? findingValuesSql(column) : undefined;
  return list && `-${gravestPlaceSql('significance', list)}`;
}
