import { errorMessage } from '#shared/error-message';
import { ROW_NUMBER } from './columns.ts';
import type { QueryEngine } from './query-engine.ts';
import type { Statement } from './sql.ts';

const KEPT_ORDERS = 3;

interface Order {
  /** The name of the table that holds the row numbers in sorted order. */
  table: Promise<string>;
  readers: number;
}

/** Keeps the row numbers of the last few sorted results, so that paging far into one sorts only once. */
export class SortedIds {
  readonly #engine: QueryEngine;
  /** The least recently used comes first. */
  readonly #orders = new Map<string, Order>();
  #kept = KEPT_ORDERS;

  constructor(engine: QueryEngine) {
    this.#engine = engine;
  }

  has(key: string): boolean {
    return this.#orders.has(key);
  }

  /** `create` writes the statement that fills a new table; it is called only when the key is not known. */
  async page(key: string, create: (table: string) => Statement, offset: number, limit: number): Promise<number[]> {
    const known = this.#orders.get(key);
    const order = known ?? { table: this.#sort(create), readers: 0 };
    this.#orders.delete(key);
    this.#orders.set(key, order);
    order.readers++;
    try {
      const range = `rowid >= ${offset} AND rowid < ${offset + limit}`;
      const rows = await this.#engine.query(
        `SELECT ${ROW_NUMBER} FROM ${await order.table} WHERE ${range} ORDER BY rowid`,
      );
      return rows.map(([id]) => Number(id));
    } catch (error) {
      if (this.#orders.get(key) === order) this.#orders.delete(key);
      // An engine that was started anew has lost it.
      if (known && errorMessage(error).startsWith('Catalog Error')) return await this.page(key, create, offset, limit);
      throw error;
    } finally {
      order.readers--;
      await this.#dropOldest();
    }
  }

  /** Keeps nothing from now on. An order that is being read goes when its last reader is done. */
  release(): Promise<void> {
    this.#kept = 0;
    return this.#dropOldest();
  }

  async #dropOldest(): Promise<void> {
    const oldest = [...this.#orders].slice(0, Math.max(this.#orders.size - this.#kept, 0));
    const idle = oldest.filter(([, order]) => order.readers === 0);
    for (const [key] of idle) this.#orders.delete(key);
    for (const [, order] of idle) await this.#engine.query(`DROP TABLE IF EXISTS ${await order.table}`);
  }

  async #sort(create: (table: string) => Statement): Promise<string> {
    const table = this.#engine.newName('sorted');
    await this.#engine.query(create(table));
    return table;
  }
}
