/*
 * Keeps penetrance findings as JSON documents, one row for each evidence, beside the owner and
 * gene columns that queries filter on. Reading goes through `list`, which returns just what the
 * caller owns for one gene. Replacing and deleting first fetch the evidence through `get`, which
 * searches that same list, so they follow the same rule of ownership.
 */
import { randomUUID } from 'node:crypto';
import type { PenetranceFindings, PenetranceUpdate } from '#shared/api/penetrance';
import type { PenetranceEvidence } from '#shared/gene-page';
import type { Database } from '../database/database.ts';
import { ownedBy } from '../database/owners.ts';
import type { Caller } from '../http/caller.ts';
import { found } from '../http/http-error.ts';
import { nowReads, replaced } from '../http/replaced.ts';

/**
 * `replace` looks captions up by member name, so a member added to the findings needs one here
 * too.
 */
const CAPTIONS = {
  incompletePenetrance: 'Incomplete penetrance',
  level: 'Level',
  pmids: 'PMIDs',
  comment: 'Comment',
} as const;

/** What each person has recorded of the penetrance of genes. */
export class PenetranceEvidences {
  private readonly database: Database;

  constructor(database: Database) {
    this.database = database;
  }

  list(caller: Caller, hgncId: number): PenetranceEvidence[] {
    return this.database.documents`
      SELECT document FROM penetrance_evidences WHERE hgncId = ${hgncId} AND ${ownedBy(caller)} ORDER BY position`;
  }

  /**
   * The same new id goes into the row and into the document; `get` compares the document's id,
   * while updates and deletes use the row's.
   */
  add(caller: Caller, hgncId: number, findings: PenetranceFindings): PenetranceEvidence {
    const evidence = evidenceOf(randomUUID(), caller.id, findings);
    this.database.run`
      INSERT INTO penetrance_evidences (id, ownerId, hgncId, document)
      VALUES (${evidence.id}, ${caller.id}, ${hgncId}, ${JSON.stringify(evidence)})`;
    return evidence;
  }

  replace(caller: Caller, hgncId: number, id: string, { seen, ...findings }: PenetranceUpdate): PenetranceEvidence {
    // Reading, comparing with `seen` and writing happen in one transaction, so no other write can
    // fall between them.
    return this.database.atomically(() => {
      const { accountId, incompletePenetrance, level, pmids, comment } = this.get(caller, hgncId, id);
      const stored: PenetranceFindings = { incompletePenetrance, level, pmids, comment };
      // The explicit undefined clears a level that the request leaves out, instead of keeping the
      // stored one.
      const wanted = replaced(stored, { level: undefined, ...findings }, seen, (member) =>
        nowReads(CAPTIONS[member], stored[member]),
      );
      const evidence = evidenceOf(id, accountId, wanted);
      this.database.run`UPDATE penetrance_evidences SET document = ${JSON.stringify(evidence)} WHERE id = ${id}`;
      return evidence;
    });
  }

  delete(caller: Caller, hgncId: number, id: string): void {
    // `get` is evaluated before the statement runs, so an evidence that is not the caller's, or
    // belongs to another gene, fails there and nothing is deleted.
    this.database.run`DELETE FROM penetrance_evidences WHERE id = ${this.get(caller, hgncId, id).id}`;
  }

  private get(caller: Caller, hgncId: number, id: string): PenetranceEvidence {
    const evidence = this.list(caller, hgncId).find((one) => one.id === id);
    return found(evidence, 'The evidence');
  }
}

function evidenceOf(id: string, accountId: number, findings: PenetranceFindings): PenetranceEvidence {
  // The id and account come after the spread so that members of the same name in a request cannot
  // replace them. `??` turns a null level into undefined, which JSON leaves out, but keeps a level
  // of 0.
  return { ...findings, level: findings.level ?? undefined, id, accountId };
}
