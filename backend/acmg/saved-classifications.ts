/*
 * Stores each classification as a JSON document, with its owner, dates and variant identity in
 * columns for the queries. Apart from the insert, all SQL goes through `where` and `update`, which
 * both add the `ownedBy` condition, so another user's record looks the same as a missing one.
 * Methods that change a record answer with it as it then reads. The points and the short summary
 * are not stored but worked out in `recordOf` at each reading.
 */
import { countPoints } from '#shared/acmg';
import type { GenomicVariant } from '#shared/genome-records';
import type { CuratedClassification, SavedAcmgClassification } from '#shared/saved-classification';
import { variantText } from '#shared/variant-text';
import type { Database } from '../database/database.ts';
import { ownedBy } from '../database/owners.ts';
import { sql, type Sql } from '../database/sql.ts';
import { identitiesOf, variantIdentity } from '../genes/variant-alleles.ts';
import type { Caller } from '../http/caller.ts';
import { found } from '../http/http-error.ts';
import { lostChanges } from './classification-changes.ts';
import { nowReads, replaced } from '../http/replaced.ts';

type Id = number | string;

/**
 * The columns that `recordOf` needs. The queries also return others, such as `variant`, which
 * serve the conditions only.
 */
interface Row {
  id: number;
  authorName: string;
  createdDate: string;
  deletedDate?: string;
  document: string;
}

/** The classifications that users have curated. Deleting only marks one, so that it can be restored. */
export class SavedClassifications {
  private readonly database: Database;

  constructor(database: Database) {
    this.database = database;
  }

  /** Newest first, as every list here. The text is looked for in the variant, gene, phenotype and comment. */
  search(caller: Caller, text: string, includeDeleted: boolean): SavedAcmgClassification[] {
    const wanted = text.trim().toLowerCase();
    // The text is compared here and not in SQL, because SQLite by itself folds the case of ASCII
    // letters only and LIKE would read % and _ as wildcards. The price is that all of the caller's
    // records are parsed for each search.
    return this.where(caller, includeDeleted ? sql`true` : sql`deletedDate IS NULL`).filter((record) => {
      const { summary, transcriptDetails } = record.classificationResult;
      const texts = [variantText(record), transcriptDetails.geneName, record.phenotype, summary];
      return texts.some((one) => one.toLowerCase().includes(wanted));
    });
  }

  /** Of a variant in hg38, best from `acrossRepeat`, however it was spelled. Without the deleted ones; nobody has none. */
  ofVariant(caller: Caller | undefined, variant: GenomicVariant): SavedAcmgClassification[] {
    if (!caller) return [];
    // As one JSON text the identities need a single parameter, however many there are.
    const identities = JSON.stringify(identitiesOf(variant));
    return this.where(caller, sql`variant IN (SELECT value FROM json_each(${identities})) AND deletedDate IS NULL`);
  }

  get(caller: Caller, id: Id): SavedAcmgClassification {
    // Deleted records are found too. `update` relies on that, as it reads the record back after
    // marking it.
    return found(this.where(caller, sql`id = ${id}`)[0], 'The classification');
  }

  add(caller: Caller, curated: CuratedClassification): SavedAcmgClassification {
    // The author's name is copied into the row, so the record keeps the name under which it was
    // saved. The `variant` column must hold the same kind of identity that `ofVariant` looks for.
    const added = this.database.get<Row>`
      INSERT INTO saved_classifications (ownerId, authorName, createdDate, variant, document)
      VALUES (${caller.id}, ${caller.displayName}, ${new Date().toISOString()}, ${variantIdentity(curated)},
        ${JSON.stringify(curated)})
      RETURNING *`;
    return recordOf(found(added, 'The classification'));
  }

  /**
   * Reads, compares and writes in one transaction, so no other save can slip in between the
   * comparison and the update. `seen` is what the caller had before editing; stored changes that
   * it lacks and `wanted` would undo are refused with a text that names them.
   */
  replace(caller: Caller, id: Id, wanted: CuratedClassification, seen?: Partial<CuratedClassification>) {
    return this.database.atomically(() => {
      // Only the curated members are picked, so that the id, the dates, the user and the computed
      // summary do not end up in the document.
      const { variantId, chr, pos, ref, alt, sampleIds, phenotype, classificationResult } = this.get(caller, id);
      const stored = { variantId, chr, pos, ref, alt, sampleIds, phenotype, classificationResult };
      // A verdict, its criteria and the comment on them are one judgement: two halves of two would be nobody's.
      const lost = lostChanges(classificationResult, seen?.classificationResult, wanted.classificationResult);
      // When `wanted` loses nothing of the stored judgement, that judgement counts as seen, even
      // if the caller's copy was older. The phenotype and the variant are still compared with what
      // was really seen.
      const known = seen && lost.length === 0 ? { ...seen, classificationResult } : seen;
      // Words the conflict for one member. The judgement lists its lost criteria, such as "BP4
      // (now empty)"; members other than these two are told as the whole variant.
      const describe = (member: keyof CuratedClassification) => {
        if (member === 'phenotype') return nowReads('Phenotype', phenotype);
        return member === 'classificationResult' ? lost.join(', ') : nowReads('Variant', variantText(stored));
      };
      const curated = replaced<CuratedClassification>(stored, wanted, known, describe);
      // The replacement may name another variant, so its identity is written along with the
      // document; otherwise `ofVariant` would go on finding the record under the old one.
      return this.update(caller, id, sql`variant = ${variantIdentity(curated)}, document = ${JSON.stringify(curated)}`);
    });
  }

  delete(caller: Caller, id: Id): SavedAcmgClassification {
    // Deleting again keeps the date of the first deletion.
    return this.update(caller, id, sql`deletedDate = coalesce(deletedDate, ${new Date().toISOString()})`);
  }

  undelete(caller: Caller, id: Id): SavedAcmgClassification {
    return this.update(caller, id, sql`deletedDate = NULL`);
  }

  private update(caller: Caller, id: Id, change: Sql): SavedAcmgClassification {
    // For an unknown id or another user's record this changes no row and raises nothing; the `get`
    // after it then refuses.
    this.database.run`UPDATE saved_classifications SET ${change} WHERE id = ${id} AND ${ownedBy(caller)}`;
    return this.get(caller, id);
  }

  private where(caller: Caller, condition: Sql): SavedAcmgClassification[] {
    // Ids grow with each insert, so this order puts the newest first without comparing dates.
    const rows = this.database.all<Row>`
      SELECT * FROM saved_classifications WHERE ${condition} AND ${ownedBy(caller)} ORDER BY id DESC`;
    return rows.map(recordOf);
  }
}

/**
 * The document is spread after the id and before the dates and the user, so the columns win for
 * the latter. Without criteria the points stay undefined instead of 0, which could also be the sum
 * of criteria that cancel out.
 */
function recordOf({ id, authorName, createdDate, deletedDate, document }: Row): SavedAcmgClassification {
  const curated: CuratedClassification = JSON.parse(document);
  const { verdict, details, transcriptDetails } = curated.classificationResult;
  return {
    id,
    ...curated,
    createdDate,
    deletedDate,
    user: { name: authorName },
    classificationResultSummaryCarrier: {
      verdict,
      points: details.length > 0 ? countPoints(details) : undefined,
      transcriptDetails: { geneName: transcriptDetails.geneName },
    },
  };
}
