/*
 * Keeps saved filters and views as JSON documents in one table, told apart by their kind. Reading
 * goes by what the caller may reach, while writing first turns the namespace into the owner whose
 * room the preset takes. A save compares, writes and measures in one atomic step, and then answers
 * with what a later read would give.
 */
import type { FilterPreset } from '#shared/filter-preset';
import { isSame } from '#shared/merged';
import type { ViewPreset } from '#shared/view-preset';
import type { Database } from '../database/database.ts';
import { ownedBy, ownerOfNamespace } from '../database/owners.ts';
import { checkRoom } from '../database/room.ts';
import type { Caller } from '../http/caller.ts';
import { found, HttpError } from '../http/http-error.ts';

/**
 * The keys are also the values of the `kind` column and the words in messages to the user.
 */
interface PresetKinds {
  filter: FilterPreset;
  view: ViewPreset;
}

/** The saved filters or the saved views. A preset's id is its full name: "namespace/name". */
export class Presets<Kind extends keyof PresetKinds> {
  private readonly database: Database;
  private readonly kind: Kind;

  constructor(database: Database, kind: Kind) {
    this.database = database;
    this.kind = kind;
  }

  /**
   * The query finds nothing for a preset that the caller can't reach, just as for one that does
   * not exist.
   */
  get(caller: Caller, fullName: string): PresetKinds[Kind] {
    const [preset] = this.database.documents<PresetKinds[Kind]>`
      SELECT document FROM presets WHERE kind = ${this.kind} AND fullName = ${fullName} AND ${ownedBy(caller)}`;
    return found(preset, 'The preset');
  }

  /** By name; pages count from 0. */
  list(caller: Caller, page: number, pageSize: number): PresetKinds[Kind][] {
    // Page 2 with 10 presets a page skips 20. The full name settles the order of equal names from
    // several namespaces, so that no preset moves between pages.
    return this.database.documents`
      SELECT document FROM presets WHERE kind = ${this.kind} AND ${ownedBy(caller)}
      ORDER BY name COLLATE NOCASE, fullName LIMIT ${pageSize} OFFSET ${page * pageSize}`;
  }

  /** Takes the place of a preset of the same full name, unless its sender does not know of that one. */
  save(
    caller: Caller,
    { seen, ...given }: Omit<PresetKinds[Kind], 'id' | 'fullName'> & { seen?: Partial<PresetKinds[Kind]> | null },
  ): PresetKinds[Kind] {
    // Comes first, so that nothing is read or written for a namespace that the caller may not use.
    const ownerId = ownerOfNamespace(caller, given.namespace);
    const fullName = `${given.namespace}/${given.name}`;
    const preset = { ...given, id: fullName, fullName };
    // If the comparison stood outside, two senders could both find the name free, and the later
    // would replace the other's preset unasked.
    return this.database.atomically(() => {
      const [stored] = this.database.documents<PresetKinds[Kind]>`
        SELECT document FROM presets WHERE kind = ${this.kind} AND fullName = ${fullName}`;
      // Passes when the name is free, when `seen` is left out, when it equals the stored preset,
      // or when the stored one is already what is being saved, as after a repeated request.
      if (stored && seen !== undefined && !isSame(stored, seen) && !isSame(stored, preset)) {
        const news = seen
          ? `This ${this.kind} has changed meanwhile.`
          : `There is already a ${this.kind} of this name.`;
        throw new HttpError(409, `${news} Save again to replace it.`, { now: stored });
      }
      // Measured before and after the write, so that `checkRoom` can compare the two. A refusal
      // comes when the row is already written, and relies on `atomically` to take it back.
      const before = this.bytesOf(ownerId);
      this.database.run`
        INSERT INTO presets (kind, fullName, ownerId, name, document)
        VALUES (${this.kind}, ${fullName}, ${ownerId}, ${given.name}, ${JSON.stringify(preset)})
        ON CONFLICT (kind, fullName) DO UPDATE SET document = excluded.document`;
      const refusal = `Your saved ${this.kind}s are full. Delete one that you no longer need, and save again.`;
      checkRoom(before, this.bytesOf(ownerId), refusal);
      return this.get(caller, fullName);
    });
  }

  delete(caller: Caller, fullName: string): void {
    // The namespace ends at the first slash. A name that is not stored matches no row, and nothing
    // happens.
    const ownerId = ownerOfNamespace(caller, fullName.split('/')[0]);
    this.database.run`
      DELETE FROM presets WHERE kind = ${this.kind} AND fullName = ${fullName} AND ownerId = ${ownerId}`;
  }

  private bytesOf(ownerId: number): number {
    return this.database.bytes`SELECT document FROM presets WHERE kind = ${this.kind} AND ownerId = ${ownerId}`;
  }
}
