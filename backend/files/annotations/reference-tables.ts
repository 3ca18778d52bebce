/*
 * Lends out tables that are loaded from a `Reference`, one current table for each, and drops them
 * after a minute without use. `use` finds or starts the load, counts itself as a user while its
 * work runs, and sets the timer when the last user leaves. A table is replaced when the sequence
 * differs or the engine has lost its tables since; whoever still works with the old one keeps it
 * until done. `stop` must come before the engine's own end, as it waits for running loads.
 */
import { once } from 'node:events';
import { setImmediate } from 'node:timers/promises';
import type { CellValue, ColumnConfigEntry } from '#shared/table-database';
import type { ReferenceSequence } from '../../genes/browser-data/reference-sequence.ts';
import { loadRows } from '../../tables/load-rows.ts';
import { type RowBatch, RowWriter } from '../../tables/row-writer.ts';
import type { TableEngine } from '../../tables/table-engine.ts';

/**
 * The object itself is the key of its table, so the same one must be passed each time for the
 * table to be shared.
 */
export interface Reference {
  columns: ColumnConfigEntry[];
  /** In pieces, between which other requests are answered. */
  pieces(sequence: ReferenceSequence | undefined): AsyncIterable<CellValue[][]>;
}

interface LoadedTable {
  /**
   * Settles when the load does, so that later users can wait for the same load.
   */
  name: Promise<string>;
  sequence: ReferenceSequence | undefined;
  /** The engine's at the time: a later loss took the table too. */
  losses: number;
  users: number;
  /**
   * Runs only while there are no users.
   */
  ending?: NodeJS.Timeout;
}

const IDLE_MS = 60_000;

/** Loading what a file is annotated from takes longer than annotating a small one, so it stays a while for the next. */
export class ReferenceTables {
  readonly #engine: TableEngine;
  readonly #tables = new Map<Reference, LoadedTable>();
  readonly #stopping = new AbortController();

  constructor(engine: TableEngine) {
    this.#engine = engine;
  }

  /** The work is given the table's name. Whoever gives up meanwhile does not wait for the table. */
  async use<Result>(
    reference: Reference,
    sequence: ReferenceSequence | undefined,
    signal: AbortSignal,
    work: (table: string) => Promise<Result>,
  ): Promise<Result> {
    signal.throwIfAborted();
    const table = this.#tableOf(reference, sequence);
    // Nothing is awaited between finding the table and counting the user, so the timer can't drop
    // it in between.
    clearTimeout(table.ending);
    table.users++;
    try {
      // `once` resolves on an abort instead of rejecting, hence the check that follows. The load
      // itself goes on for other users.
      await Promise.race([table.name, once(signal, 'abort')]);
      signal.throwIfAborted();
      return await work(await table.name);
    } finally {
      table.users--;
      if (table.users === 0) table.ending = setTimeout(() => this.#drop(reference, table), IDLE_MS).unref();
    }
  }

  /** Before the engine stops. */
  async stop(): Promise<void> {
    this.#stopping.abort();
    // Aborted loads reject, which must not end the wait for the others.
    await Promise.allSettled([...this.#tables.values()].map(({ name }) => name));
  }

  #tableOf(reference: Reference, sequence: ReferenceSequence | undefined): LoadedTable {
    const { losses } = this.#engine;
    const known = this.#tables.get(reference);
    if (known && known.sequence === sequence && known.losses === losses) return known;
    const table = { name: this.#load(reference, sequence), sequence, losses, users: 0 };
    this.#tables.set(reference, table);
    // A failed load is forgotten, so the next use tries again; those who wait for this one still
    // get its error.
    table.name.catch(() => this.#forget(reference, table));
    return table;
  }

  async #load(reference: Reference, sequence: ReferenceSequence | undefined): Promise<string> {
    const { signal } = this.#stopping;
    const name = this.#engine.newName('reference');
    try {
      await loadRows(this.#engine, name, reference.columns, batchesOf(reference.pieces(sequence)), { signal });
      return name;
    } catch (error) {
      // A load that breaks off may leave a table with part of the rows.
      await this.#engine.query(`DROP TABLE IF EXISTS ${name}`);
      throw error;
    }
  }

  #forget(reference: Reference, table: LoadedTable): void {
    // By now a newer table may have taken the place, and it must stay.
    if (this.#tables.get(reference) === table) this.#tables.delete(reference);
  }

  async #drop(reference: Reference, table: LoadedTable): Promise<void> {
    // Forgotten before the first wait, so that nobody is given a table that is about to go.
    this.#forget(reference, table);
    const name = await table.name.catch(() => undefined);
    // A failed load has already dropped its table and gives no name. A table that was lost with
    // the engine's others still has its timer, hence `IF EXISTS`.
    if (name && !this.#stopping.signal.aborted) await this.#engine.query(`DROP TABLE IF EXISTS ${name}`);
  }
}

async function* batchesOf(pieces: AsyncIterable<CellValue[][]>): AsyncGenerator<RowBatch> {
  for await (const rows of pieces) {
    const writer = new RowWriter();
    for (const row of rows) writer.addRow(row);
    yield writer.batch();
    // Waiting for a turn of the event loop, not just a resolved promise, lets pending requests run
    // before the next piece is made.
    await setImmediate();
  }
}
