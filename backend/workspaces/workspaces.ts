import { randomUUID } from 'node:crypto';
import { defaultWorkspaceName } from '#shared/default-workspace-name';
import { isSigned } from '#shared/signed-notebook';
import type { ReportSubject, WorkspaceActor, WorkspaceHistoryEvent, WorkspaceVariant } from '#shared/workspace';
import type { Database } from '../database/database.ts';
import { ofReadableSample } from '../database/owners.ts';
import { checkRoom } from '../database/room.ts';
import { sql, type Sql } from '../database/sql.ts';
import { authorId, type Caller } from '../http/caller.ts';
import { found, HttpError } from '../http/http-error.ts';
import { checkRead } from './signature.ts';
import { correctedVariant, type KnownGenome } from './variant-genomes.ts';
import type { StoredWorkspace, WorkspaceEdit } from './workspace-edit.ts';

interface SampleName {
  publicId: string;
  name: string;
}

interface NamedFile {
  id: string;
  name: string;
}

interface Correction {
  /** Undefined for a variant that stays as it is. */
  corrected: (variant: WorkspaceVariant) => WorkspaceVariant | undefined;
  log: (log: WorkspaceEdit['log'], count: number) => void;
}

/** What is read beside the stored document. */
type Current = Pick<StoredWorkspace, 'revision' | 'othersRevision' | 'sampleName'>;

type EventRow = Omit<WorkspaceHistoryEvent, 'actor'> & WorkspaceActor;

/** Looking at a file attaches it, which changes nothing that a reader of the notebook has to know. */
const isChange = sql`workspaceEventType <> 'FILE_ADDED'`;

const FULL = 'The notebooks of this sample are full. Choose fewer variants, or delete a notebook that nobody needs.';

/** As its index has it. */
const isSignedWithoutSubject = sql`status IN ('FINAL', 'ARCHIVED') AND document ->> 'subject' IS NULL`;

/** Whoever has changed something knows of it on the page where they did, and on no other. */
const isFromElsewhere = ({ client }: Caller) => sql`page IS NOT ${client.page ?? ''}`;

const EVENT_COLUMNS = sql`workspaceId, workspaceName, workspaceEventType, description, date, userPublicId, displayName`;

/**
 * The notebooks and their audit trail, which belong to their sample. A change and its history are stored
 * together or not at all.
 */
export class Workspaces {
  private readonly database: Database;

  constructor(database: Database) {
    this.database = database;
  }

  get(caller: Caller, id: string): StoredWorkspace {
    return found(this.select(caller, sql`id = ${id}`)[0], 'The notebook');
  }

  /** Newest first. */
  ofSample(caller: Caller, samplePublicId: string): StoredWorkspace[] {
    return this.select(caller, sql`samplePublicId = ${samplePublicId}`);
  }

  /** Oldest first, with that of deleted notebooks. */
  historyOfSample(caller: Caller, samplePublicId: string): WorkspaceHistoryEvent[] {
    return this.selectEvents(caller, sql`samplePublicId = ${samplePublicId}`);
  }

  history(caller: Caller, id: string): WorkspaceHistoryEvent[] {
    return this.selectEvents(caller, sql`workspaceId = ${this.get(caller, id).id}`);
  }

  /** What the caller's page has not changed itself. A script that names no revision has read everything. */
  changesSince(caller: Caller, id: string, revision: number | undefined): WorkspaceHistoryEvent[] {
    if (revision === undefined) return [];
    return this.selectEvents(
      caller,
      sql`workspaceId = ${id} AND position > ${revision} AND ${isChange} AND ${isFromElsewhere(caller)}`,
    );
  }

  create(caller: Caller, sample: SampleName, name?: string, description = ''): StoredWorkspace {
    const workspace: StoredWorkspace = {
      ...newDraft(caller, name),
      samplePublicId: sample.publicId,
      sampleName: sample.name,
      phenotype: { description, hpoTerms: [] },
      files: [],
      variants: [],
      report: { variants: [], reportText: '' },
    };
    return this.apply(caller, workspace, ({ log }) => log('WORKSPACE_CREATED', ''));
  }

  /**
   * The notebook that a file of the sample opens in: the newest that is still worked on, or the sample's first. Where all
   * are signed there is none, and the page says that it begins another one.
   */
  openOf(caller: Caller, sample: SampleName): StoredWorkspace | undefined {
    return this.database.atomically(() => {
      const all = this.ofSample(caller, sample.publicId);
      return all.length > 0 ? all.find(({ status }) => !isSigned(status)) : this.create(caller, sample);
    });
  }

  /** The ids of those whose sample has one of the files. */
  ofFiles(caller: Caller, fileIds: string[]): string[] {
    const holders = sql`SELECT publicId FROM samples JOIN sample_holdings ON sampleId = samples.position
      WHERE fileId IN (SELECT value FROM json_each(${JSON.stringify(fileIds)}))`;
    const rows = this.database.all<{ id: string }>`
      SELECT id FROM workspaces WHERE samplePublicId IN (${holders}) AND ${readableBy(caller)}`;
    return rows.map(({ id }) => id);
  }

  /** What has become of their sample, in all its notebooks that are still to be signed: whoever signs has to know. */
  tell(caller: Caller, sample: { id: number }, what: string): void {
    this.database.atomically(() => {
      const unsigned = this.database.documents<StoredWorkspace>`
        SELECT document FROM workspaces
        WHERE samplePublicId = (SELECT publicId FROM samples WHERE position = ${sample.id})
          AND status NOT IN ('FINAL', 'ARCHIVED')`;
      for (const workspace of unsigned) this.write(workspace, caller, ({ log }) => log('METADATA_UPDATED', what));
    });
  }

  followGenome(known: KnownGenome, caller?: Caller): void {
    const { fileId, fileName, genomeBuild } = known;
    this.correct(caller, fileId, {
      corrected: (variant) => correctedVariant(variant, known),
      log: (log, count) =>
        log('METADATA_UPDATED', `"${fileName}" is on ${genomeBuild}, also for its variants here (${count})`),
    });
  }

  /** It may have been another patient's: who signs a report with its variants has to know. */
  followDeletion(caller: Caller, { id, name }: NamedFile, samplePublicId: string): void {
    this.correct(caller, id, {
      corrected: (variant) =>
        variant.variantRef.sourceId === id ? { ...variant, fileDeletedFrom: samplePublicId } : undefined,
      log: (log, count) => log('FILE_REMOVED', `"${name}" was deleted, and ${count} of the variants here were from it`),
    });
  }

  /** As `followDeletion`, of a file that was opened in place: opened again, it is there again. */
  followRemoval(caller: Caller, { id, name }: NamedFile): void {
    this.correct(caller, id, {
      corrected: (variant) => (variant.variantRef.sourceId === id ? variant : undefined),
      log: (log, count) =>
        log('FILE_REMOVED', `"${name}" was taken off the sample, and ${count} of the variants here were from it`),
    });
  }

  /** The sample's deleted files that notebooks have variants of. */
  deletedFilesOf(samplePublicId: string): string[] {
    const rows = this.database.all<{ id: string }>`
      SELECT DISTINCT value -> '$.variantRef' ->> 'sourceId' AS id FROM workspaces, json_each(document, '$.variants')
      WHERE instr(document, '"fileDeletedFrom"') > 0 AND value ->> 'fileDeletedFrom' = ${samplePublicId}`;
    return rows.map(({ id }) => id);
  }

  /** The new file has the same patient's calls as the deleted one. Their variants are its own from now on. */
  followExchange(caller: Caller, deletedId: string, { id, name }: NamedFile): void {
    this.correct(caller, deletedId, {
      corrected: ({ fileDeletedFrom, ...variant }) =>
        fileDeletedFrom !== undefined && variant.variantRef.sourceId === deletedId
          ? {
              ...variant,
              variantRef: { ...variant.variantRef, sourceId: id },
              variantSnapshot: variant.variantSnapshot && { ...variant.variantSnapshot, fileName: name },
            }
          : undefined,
      log: (log, count) =>
        log('METADATA_UPDATED', `"${name}" has the same calls as the deleted file: its variants here (${count}) stay`),
    });
  }

  /** Of everybody. */
  signedWithoutSubject(): { id: string; sampleId: number }[] {
    return this.database.all`
      SELECT id, (SELECT position FROM samples WHERE publicId = samplePublicId) AS sampleId
      FROM workspaces WHERE ${isSignedWithoutSubject}`;
  }

  /** Nobody has changed these reports, so their history tells nothing of it. */
  keepSubjects(reports: { id: string; subjectOf: (workspace: StoredWorkspace) => ReportSubject }[]): void {
    this.database.atomically(() => {
      for (const { id, subjectOf } of reports) {
        // Another service on the same data may have been first.
        const [workspace] = this.database.documents<StoredWorkspace>`
          SELECT document FROM workspaces WHERE id = ${id} AND ${isSignedWithoutSubject}`;
        if (!workspace) continue;
        const document = JSON.stringify({ ...workspace, subject: subjectOf(workspace) });
        this.database.run`UPDATE workspaces SET document = ${document} WHERE id = ${id}`;
      }
    });
  }

  copy(caller: Caller, id: string): StoredWorkspace {
    const { name, samplePublicId, sampleName, phenotype, files, variants, report } = this.get(caller, id);
    const copy = {
      ...newDraft(caller, `Copy of ${name}`),
      samplePublicId,
      sampleName,
      phenotype,
      files,
      variants: this.withDeletions(variants, samplePublicId),
      report,
    };
    return this.apply(caller, copy, ({ log }) => log('WORKSPACE_CLONED', `From "${name}"`));
  }

  edit(caller: Caller, id: string, change: (edit: WorkspaceEdit) => void): StoredWorkspace {
    return this.database.atomically(() => this.apply(caller, this.get(caller, id), change));
  }

  delete(caller: Caller, id: string, revision?: number): void {
    this.database.atomically(() => {
      this.edit(caller, id, ({ workspace, log }) => {
        checkRead(caller, workspace, { changes: this.changesSince(caller, id, revision), purpose: 'delete' });
        if (workspace.status !== 'DRAFT') throw new HttpError(409, 'Only a draft can be deleted. Archive it instead.');
        log('STATUS_CHANGE', 'Deleted');
      });
      this.database.run`DELETE FROM workspaces WHERE id = ${id}`;
    });
  }

  /** For what is begun from a signed notebook, which does not say so, and for what comes from a page that is not told yet. */
  withDeletions(variants: WorkspaceVariant[], samplePublicId: string): WorkspaceVariant[] {
    const sources = JSON.stringify([...new Set(variants.map(({ variantRef }) => variantRef.sourceId))]);
    const deleted = this.database.all<{ id: string }>`
      SELECT id FROM sample_files WHERE id IN (SELECT value FROM json_each(${sources}))
        AND document ->> 'path' LIKE 'kept-%' AND id NOT IN (SELECT fileId FROM sample_holdings)`;
    const isDeleted = new Set(deleted.map(({ id }) => id));
    return variants.map((variant) =>
      isDeleted.has(variant.variantRef.sourceId) ? { fileDeletedFrom: samplePublicId, ...variant } : variant,
    );
  }

  /** In every notebook with variants of that file, whoever's it is. What was signed stays. */
  private correct(caller: Caller | undefined, fileId: string, { corrected, log: tell }: Correction): void {
    this.database.atomically(() => {
      const holding = this.database.documents<StoredWorkspace>`
        SELECT document FROM workspaces WHERE instr(document, ${fileId}) > 0`;
      for (const workspace of holding) {
        const variants = workspace.variants.map(corrected);
        const count = variants.filter(Boolean).length;
        if (count === 0 || isSigned(workspace.status)) continue;
        this.write(workspace, caller, ({ log }) => {
          tell(log, count);
          workspace.variants = workspace.variants.map((variant, index) => variants[index] ?? variant);
        });
      }
    });
  }

  private apply(caller: Caller, workspace: StoredWorkspace, change: (edit: WorkspaceEdit) => void): StoredWorkspace {
    return this.database.atomically(() => {
      this.write(workspace, caller, change);
      // What the caller could not read again is not written. The record itself is in hand, and may be megabytes.
      const [current] = this.database.all<Current>`
        SELECT ${currentFor(caller)} FROM workspaces WHERE id = ${workspace.id} AND ${readableBy(caller)}`;
      return broughtUpToDate(workspace, found(current, 'The notebook'));
    });
  }

  /** Without a caller it is the service itself that writes. */
  private write(workspace: StoredWorkspace, caller: Caller | undefined, change: (edit: WorkspaceEdit) => void): void {
    const { id, samplePublicId } = workspace;
    const actor = caller ? actorOf(caller) : { userPublicId: '', displayName: 'Mirevo' };
    const now = new Date().toISOString();
    const log: WorkspaceEdit['log'] = (type, description) => this.database.run`
      INSERT INTO workspace_events (samplePublicId, page, ${EVENT_COLUMNS})
      VALUES (${samplePublicId}, ${caller?.client.page}, ${id}, ${workspace.name}, ${type}, ${description}, ${now},
        ${actor.userPublicId}, ${actor.displayName})`;

    change({ workspace, actor, now, log });
    const document = JSON.stringify({ ...workspace, revision: undefined, othersRevision: undefined });
    const before = this.bytesOf(samplePublicId);
    this.database.run`
      INSERT INTO workspaces (id, samplePublicId, status, document)
      VALUES (${id}, ${samplePublicId}, ${workspace.status}, ${document})
      ON CONFLICT (id) DO UPDATE SET status = excluded.status, document = excluded.document`;
    checkRoom(before, this.bytesOf(samplePublicId), FULL);
  }

  private bytesOf(samplePublicId: string): number {
    return this.database.bytes`SELECT document FROM workspaces WHERE samplePublicId = ${samplePublicId}`;
  }

  private select(caller: Caller, condition: Sql): StoredWorkspace[] {
    const rows = this.database.all<Current & { document: string }>`
      SELECT document, ${currentFor(caller)} FROM workspaces
      WHERE ${condition} AND ${readableBy(caller)} ORDER BY position DESC`;
    return rows.map(({ document, ...current }) => broughtUpToDate(JSON.parse(document), current));
  }

  private selectEvents(caller: Caller, condition: Sql): WorkspaceHistoryEvent[] {
    const rows = this.database.all<EventRow>`
      SELECT ${EVENT_COLUMNS} FROM workspace_events WHERE ${condition} AND ${readableBy(caller)} ORDER BY position`;
    return rows.map(({ userPublicId, displayName, ...event }) => ({ ...event, actor: { userPublicId, displayName } }));
  }
}

function actorOf(caller: Caller): WorkspaceActor {
  return { userPublicId: authorId(caller), displayName: caller.displayName };
}

function newDraft(caller: Caller, name?: string) {
  const createdAt = new Date().toISOString();
  const defaultName = defaultWorkspaceName(createdAt);
  const createdBy = actorOf(caller);
  return { id: randomUUID(), name: name?.trim() || defaultName, status: 'DRAFT', createdAt, createdBy } as const;
}

function currentFor(caller: Caller): Sql {
  const newest = sql`SELECT max(position) FROM workspace_events WHERE workspaceId = id AND ${isChange}`;
  return sql`(${newest}) AS revision, (${newest} AND ${isFromElsewhere(caller)}) AS othersRevision,
    (SELECT name FROM samples WHERE publicId = samplePublicId) AS sampleName`;
}

/** A report prints the sample's name, and keeps the one that it was signed with. */
function broughtUpToDate(stored: StoredWorkspace, { sampleName, ...revisions }: Current): StoredWorkspace {
  return { ...stored, ...revisions, sampleName: isSigned(stored.status) ? stored.sampleName : sampleName };
}

/** A notebook and its history have no owner of their own: they go with their sample. */
function readableBy(caller: Caller): Sql {
  return sql`EXISTS (SELECT 1 FROM samples
    WHERE publicId = samplePublicId AND ${ofReadableSample(caller, sql`samples.position`)})`;
}
