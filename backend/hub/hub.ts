/*
 * Keeps annotation databases as folders of versions, each with a record that describes it and a
 * file of rows, and answers who may see or change them. Reads wait for the built-in database to be
 * published, load versions from the folders and drop those the caller may not read before anything
 * else is decided. Changes run through one queue, look up the version again inside their turn, and
 * then write to its record. Column names and types come from the rows while a version is active,
 * and from the record afterwards.
 */
import { join } from 'node:path';
import { isDeepStrictEqual } from 'node:util';
import type * as v from 'valibot';
import type {
  browseHub,
  HubColumn,
  HubDatabase,
  HubDatabaseDetails,
  hubDescription,
  HubRow,
  saveHubDatabase,
} from '#shared/api/hub';
import { inTurn } from '#shared/in-turn';
import { lazily } from '#shared/lazily';
import { actsForNamespace, LOCAL_LOGIN } from '../database/owners.ts';
import type { Caller } from '../http/caller.ts';
import { found, HttpError } from '../http/http-error.ts';
import { nowReads, replaced } from '../http/replaced.ts';
import type { QueryEngine } from '../tables/query-engine.ts';
import type { TableEngine } from '../tables/table-engine.ts';
import { publishClinvar } from './clinvar-database.ts';
import { DatabaseFolders, type HubVersion } from './database-folders.ts';
import { columnsOf, regionRows, type Region } from './region-rows.ts';

/**
 * Reading works without a caller; `save` and `delete` demand one.
 */
type Asker = Caller | undefined;
type BrowseQuery = v.InferOutput<typeof browseHub.body & {}>;
type Described = Omit<v.InferOutput<typeof hubDescription>, 'columns'>;
type Changes = v.InferOutput<typeof saveHubDatabase.body & {}>;

const WHAT = 'The database';

const CAPTIONS: Record<keyof Described, string> = {
  title: 'Title',
  species: 'Species',
  genome: 'Genome',
  labels: 'Labels',
  githubUrl: 'Database Home URL',
  descriptionText: 'Description',
  publiclyAvailable: 'Publicly Available',
  licenseAcceptRequired: 'License Accept Required',
  licenseType: 'License Type',
  licenseText: 'License Text',
};

/** The shelf of annotation tables. Ids have passed their declarations, so they can stand in a path. */
export class Hub {
  readonly #reader: QueryEngine;
  readonly #folders: DatabaseFolders;
  /**
   * `#readable`, `ofOwner` and `browse` await this before they touch the folders, so the published
   * database is there for the first request too. A new method that reads the folders directly has
   * to do the same.
   */
  readonly #ready: () => Promise<void>;
  /** A change begins with the record that the last one has left. */
  readonly #change = inTurn();

  /** The databases of others are read by `reader`. */
  constructor(dataDir: string, engine: TableEngine, reader: QueryEngine) {
    const root = join(dataDir, 'hub');
    this.#reader = reader;
    this.#folders = new DatabaseFolders(root);
    this.#ready = lazily(() => publishClinvar(root, engine));
  }

  async find(caller: Asker, id: string): Promise<HubDatabaseDetails> {
    const [version, versions] = await this.#versionAndItsSiblings(caller, id);
    // The id is dropped, and `publiclyAvailable` and `status` are taken out because the answer
    // carries them beside the description, not in it.
    const { id: _, publiclyAvailable, status, ...listed } = listEntry(version);
    const { type, githubUrl, licenseType, licenseAcceptRequired, descriptionText, licenseText, createdDate } =
      version.record;
    const columns = await this.#columnsOf(version);
    return {
      description: { ...listed, type, githubUrl, columns, licenseType, licenseAcceptRequired },
      descriptionText,
      publiclyAvailable,
      licenseText,
      status,
      createdDate,
      versions: versions.map((one) => one.version),
    };
  }

  /**
   * Takes an id without a version, such as `anna/genes`. With nothing readable the list is empty,
   * where `find` would refuse.
   */
  async versions(caller: Asker, id: string): Promise<string[]> {
    const [owner = '', name = ''] = id.split('/');
    return (await this.#readable(caller, owner, name)).map(({ version }) => version);
  }

  /** One entry for each database. */
  async ofOwner(caller: Asker, owner: string, showAllTypes: boolean): Promise<HubDatabase[]> {
    await this.#ready();
    const databases = await this.#folders.databasesOf(owner);
    const shown = (version: HubVersion) =>
      isReadable(caller, version) && (showAllTypes || version.record.status === 'ACTIVE');
    // The first version that passes stands for its database, so an inactive first version gives
    // way to a later active one. A database with no such version adds nothing.
    return databases.flatMap((versions) => versions.find(shown) ?? []).map(listEntry);
  }

  async browse(caller: Asker, query: BrowseQuery): Promise<HubDatabase[]> {
    await this.#ready();
    // Without an owner in the query, each owner is compared with itself and stays.
    const owners = (await this.#folders.owners()).filter((owner) => (query.owner ?? owner) === owner);
    const databases = (await Promise.all(owners.map((owner) => this.#folders.databasesOf(owner)))).flat();
    const fits = (version: HubVersion) => isReadable(caller, version) && matches(version, query);
    return databases.flatMap((versions) => versions.find(fits) ?? []).map(listEntry);
  }

  async rows(caller: Asker, id: string, region: Region, signal?: AbortSignal): Promise<HubRow[]> {
    const [version] = await this.#versionAndItsSiblings(caller, id);
    const { status } = version.record;
    // Deleting removes the rows but keeps the record, so a version can be found and still have
    // nothing to read.
    if (status !== 'ACTIVE') throw new HttpError(409, `This database is ${status}: it has no rows to show.`);
    return regionRows(this.#reader, this.#folders.rowsPath(version), region, signal);
  }

  /**
   * `seen` is what the caller had before them when they began to edit. Reading the record,
   * comparing and writing happen in one turn; with the read outside it, two saves could start from
   * the same record and one would undo the other.
   */
  save(caller: Caller, { id, seen, columns = [], ...fields }: Changes): Promise<void> {
    return this.#change(async () => {
      const version = await this.#own(caller, id);
      const before = await this.#columnsOf(version);
      const { columns: seenColumns = [], ...seenFields } = seen ?? {};
      const stored: Described = { licenseAcceptRequired: false, ...version.record };
      const wanted = replaced(stored, fields, seen && seenFields, (member) =>
        nowReads(CAPTIONS[member], stored[member]),
      );
      // Compares with the record itself, not with `stored`, whose default would hide that the
      // member is absent. A form that sends `licenseAcceptRequired: false` for a record without it
      // therefore writes nothing.
      const changed = Object.entries(wanted).filter(
        ([name, value]) => name in fields && !isSame(value, Object(version.record)[name]),
      );

      const [descriptions, last] = [descriptionsOf(before), seen && descriptionsOf(seenColumns)];
      // Columns that the request leaves out count as sent the way they were seen: with gene "x"
      // and pos "y" seen and only gene "z" sent, the wanted descriptions are gene "z" and pos "y".
      const described = replaced(
        descriptions,
        { ...last, ...descriptionsOf(columns) },
        last,
        (name) => nowReads(`Column ${name}`, descriptions[name]),
        () => ({ columns: before }),
      );
      // Walks the columns that exist, so a save can change descriptions but cannot add, drop,
      // rename or reorder columns.
      const after = before.map((column) => ({ ...column, description: described[column.name] ?? column.description }));
      await this.#folders.save(version, {
        ...Object.fromEntries(changed),
        ...(!isSame(after, before) && { columns: after }),
      });
    });
  }

  delete(caller: Caller, id: string): Promise<void> {
    return this.#change(async () => {
      const version = await this.#own(caller, id);
      // The columns' names and types are read from the rows, which will be gone.
      await this.#folders.save(version, { status: 'DELETED', columns: await this.#columnsOf(version) });
      // Comes after the record says DELETED. If the removal fails, `rows` already answers 409 and
      // `#columnsOf` no longer opens the file.
      await this.#folders.removeRows(version);
    });
  }

  /**
   * Takes names, types and order from the file of rows and joins the recorded descriptions by
   * name. A column that the record does not mention gets an empty description.
   */
  async #columnsOf(version: HubVersion): Promise<HubColumn[]> {
    const recorded = version.record.columns ?? [];
    if (version.record.status !== 'ACTIVE') return recorded;
    const descriptionOf = new Map(recorded.map(({ name, description }) => [name, description]));
    try {
      const stored = await columnsOf(this.#reader, this.#folders.rowsPath(version));
      return stored.map((column) => ({ ...column, description: descriptionOf.get(column.name) ?? '' }));
    } catch (error) {
      // A damaged file of rows can still be described, and deleted.
      if (error instanceof HttpError) return recorded;
      throw error;
    }
  }

  async #readable(caller: Asker, owner: string, name: string): Promise<HubVersion[]> {
    await this.#ready();
    return (await this.#folders.versionsOf(owner, name)).filter((version) => isReadable(caller, version));
  }

  async #versionAndItsSiblings(caller: Asker, id: string): Promise<[HubVersion, HubVersion[]]> {
    // `anna/genes:2` becomes owner `anna`, name `genes` and version `2`. A missing part turns into
    // an empty string, and the lookup then decides.
    const [owner = '', name = '', wanted = ''] = id.split(/[/:]/);
    const versions = await this.#readable(caller, owner, name);
    return [
      found(
        versions.find(({ version }) => version === wanted),
        WHAT,
      ),
      versions,
    ];
  }

  async #own(caller: Caller, id: string): Promise<HubVersion> {
    const [version] = await this.#versionAndItsSiblings(caller, id);
    // Reached for versions the caller can read, which includes the public ones of others; reading
    // is not enough to change them.
    if (!actsForNamespace(caller, version.owner)) throw new HttpError(403, 'This database belongs to somebody else.');
    return version;
  }
}

/** What the local user made stays on the desktop, public or not. */
function isReadable(caller: Asker, { owner, record }: HubVersion): boolean {
  return (caller && actsForNamespace(caller, owner)) || (record.publiclyAvailable && owner !== LOCAL_LOGIN);
}

/** A form sends blanks for what the record does not have. */
function isSame(value: unknown, before: unknown): boolean {
  // With nothing recorded, `''`, `false` and `[]` are no change. Once a title "A" is recorded,
  // `''` differs from it and is saved, which is how a field is cleared.
  const isBlank = value === '' || value === false || (Array.isArray(value) && value.length === 0);
  return before === undefined ? isBlank : isDeepStrictEqual(value, before);
}

function matches({ name, record }: HubVersion, query: BrowseQuery): boolean {
  // An absent or blank name becomes `''`, which every text includes, so it filters nothing.
  const part = query.name?.trim().toLowerCase() ?? '';
  // The name may match in part, in either the name or the title, but type, species, genome and
  // status must be equal. All tags must be among the labels, so a record without labels fails as
  // soon as one tag is asked for.
  return (
    [name, record.title ?? ''].some((text) => text.toLowerCase().includes(part)) &&
    query.tags.every((tag) => record.labels?.includes(tag)) &&
    (['type', 'species', 'genome', 'status'] as const).every(
      (field) => query[field] === undefined || query[field] === record[field],
    )
  );
}

function listEntry({ owner, name, version, record }: HubVersion): HubDatabase {
  const { title, species, genome, labels, publiclyAvailable, status } = record;
  // The form that `#versionAndItsSiblings` splits again; the two have to change together.
  const id = `${owner}/${name}:${version}`;
  return { id, owner, name, version, title, species, genome, labels, publiclyAvailable, status };
}

/** By the column's name. */
function descriptionsOf(columns: readonly HubColumn[]): Record<string, string> {
  return Object.fromEntries(columns.map(({ name, description }) => [name, description]));
}
