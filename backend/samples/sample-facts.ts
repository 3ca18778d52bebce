import { BOX_FACTS, PERSON_FACTS, SAMPLE_FACTS } from '#shared/api/sample-facts';
import type { Assignee, OrganizationRef } from '#shared/sample';
import { tidyLabels } from '#shared/sample-labels';
import { audit } from '../account/audit.ts';
import type { Database } from '../database/database.ts';
import { LOCAL_OWNER_ID, ownedBy } from '../database/owners.ts';
import { sql } from '../database/sql.ts';
import type { Caller } from '../http/caller.ts';
import { found, HttpError } from '../http/http-error.ts';
import { nowReads, replaced } from '../http/replaced.ts';
import { FACT_NAMES, factChanges, type Facts } from './fact-changes.ts';
import type { SampleEvents } from './sample-events.ts';
import { ASSIGNEE_NAME, belongsTo, CAN_OPEN } from './sample-search.ts';

type Sample = { id: number };

const CONTROLS: { [Fact in keyof Facts]?: { control: string } } = SAMPLE_FACTS;

/** What users have entered of their samples, and whom it names. The sample comes from `Samples`, which checks whose it is. */
export class SampleFacts {
  private readonly database: Database;
  private readonly events: SampleEvents;

  constructor(database: Database, events: SampleEvents) {
    this.database = database;
    this.events = events;
  }

  of({ id }: Sample): Facts {
    const row = this.database.get<Pick<Facts, 'name' | 'experimentType'> & { document: string }>`
      SELECT name, experimentType, project, sequencingId, target, assignment, reviewAssignment, document
      FROM samples WHERE position = ${id}`;
    const { document, ...columns } = found(row, 'The sample');
    const labels = this.database.all<{ label: string }>`
      SELECT label FROM sample_labels WHERE sampleId = ${id} ORDER BY position`;
    return { phenotypeHO: [], ...JSON.parse(document), ...columns, labels: labels.map(({ label }) => label) };
  }

  /** Of a new sample. Call it in the transaction that makes it. */
  enter(caller: Caller, sample: Sample, facts: Partial<Facts>): void {
    this.checkTargetFile(caller, facts.targetManagedFileId);
    this.write(sample, tidied({ ...this.of(sample), ...facts }));
  }

  /** An absent member stays as it is, and one that is `undefined` is cleared. */
  change(caller: Caller, sample: Sample, changes: Partial<Facts>, seen?: Partial<Facts>): void {
    this.database.atomically(() => {
      const before = boxesOf(this.of(sample));
      const describe = (fact: keyof Facts) => this.nowReads(before, fact);
      const after = tidied(replaced(before, boxesOf(changes), seen && boxesOf(seen), describe));
      const changed = factChanges(before, after, (id) => this.person(id)?.name);
      const facts = changed.map(({ fact }) => fact);

      if (facts.includes('assignment')) this.checkAssignee(caller, sample, after.assignment);
      if (facts.includes('reviewAssignment')) this.checkAssignee(caller, sample, after.reviewAssignment);
      if (facts.includes('targetManagedFileId')) this.checkTargetFile(caller, after.targetManagedFileId);
      this.write(sample, after);

      const type = facts.join() === 'labels' ? 'sample_label' : 'sample_edit';
      this.events.add(caller, sample, type, changed.map(({ text }) => text).join(' ') || 'Saved without a change.');
      // Administrators read the log, and may not see the sample: it names the facts, and none of their values.
      const subject = { type: 'SAMPLE', id: sample.id };
      audit(this.database, caller, { type: 'SAMPLE_EDITED', subject, metadata: { fields: facts } });
    });
  }

  person(accountId: number | undefined): Assignee | undefined {
    return this.database.get`SELECT id, document ->> 'name' AS name FROM accounts WHERE id = ${accountId}`;
  }

  assignee({ id }: Sample, accountId: number | undefined): Assignee | undefined {
    return this.database.get`
      SELECT accounts.id, ${ASSIGNEE_NAME} AS name FROM accounts, samples
      WHERE accounts.id = ${accountId} AND samples.position = ${id}`;
  }

  /** The user of this computer is neither. */
  holdersOf({ id }: Sample): { owner?: { name: string }; organizations: OrganizationRef[] } {
    return {
      owner: this.database.get`
        SELECT accounts.document ->> 'name' AS name FROM samples JOIN accounts ON id = ownerId WHERE position = ${id}`,
      organizations: this.database.all`
        SELECT id, organizations.publicId, organizations.name FROM samples, organizations
        WHERE position = ${id} AND ${belongsTo(sql`organizations.id`)}`,
    };
  }

  /** Also of one that is deleted: nobody could tell any more which panel the patient was tested with. */
  targetFileName(fileId: string | undefined): string | undefined {
    if (!fileId) return undefined;
    const file = this.database.get<{ name: string }>`
      SELECT originalFilename AS name FROM managed_files WHERE id = ${fileId}
      UNION ALL SELECT name || ' (deleted)' FROM deleted_targets WHERE id = ${fileId}`;
    return file?.name ?? 'A deleted file';
  }

  private nowReads(stored: Facts, fact: keyof Facts): string {
    const [caption, value] = [CONTROLS[fact]?.control ?? fact, stored[fact]];
    if (fact === 'targetManagedFileId') return nowReads(caption, this.targetFileName(stored[fact]));
    return nowReads(caption, fact in PERSON_FACTS && typeof value === 'number' ? this.person(value)?.name : value);
  }

  private write({ id }: Sample, facts: Facts): void {
    const { name, experimentType, project, sequencingId, target, ...others } = facts;
    const { assignment, reviewAssignment, labels, ...document } = others;
    this.database.run`
      UPDATE samples SET name = ${name}, experimentType = ${experimentType}, project = ${project},
        sequencingId = ${sequencingId}, target = ${target}, assignment = ${assignment},
        reviewAssignment = ${reviewAssignment}, document = ${JSON.stringify(document)}
      WHERE position = ${id}`;
    this.database.run`DELETE FROM sample_labels WHERE sampleId = ${id}`;
    for (const label of labels) this.database.run`INSERT INTO sample_labels (sampleId, label) VALUES (${id}, ${label})`;
  }

  private checkAssignee(caller: Caller, { id }: Sample, accountId: number | undefined): void {
    if (accountId === undefined || (accountId === caller.id && this.person(accountId))) return;
    const theirs = this.database.all<{ organizationId: number }>`
      SELECT organizationId FROM memberships WHERE accountId = ${accountId}`;
    const common = caller.organizations.filter((one) => theirs.some(({ organizationId }) => organizationId === one.id));
    // Otherwise anybody could read every account's name by its number.
    if (common.length === 0) throw new HttpError(400, 'Only a member of one of your organisations can be assigned.');

    const colleague = this.database.get<{ name: string; isEnabled: number; isLocal: number; canOpen: number }>`
      SELECT accounts.document ->> 'name' AS name, accounts.document ->> 'enabled' AS isEnabled,
        samples.ownerId = ${LOCAL_OWNER_ID} AS isLocal, ${CAN_OPEN} AS canOpen
      FROM accounts, samples WHERE accounts.id = ${accountId} AND samples.position = ${id}`;
    const { name, isEnabled, isLocal, canOpen } = found(colleague, 'The colleague');
    if (canOpen && !isLocal) return;
    const wayOut = !isEnabled
      ? 'Their account is disabled.'
      : isLocal
        ? 'It stays on this computer.'
        : `Share it with ${common.map((one) => one.name).join(' or ')} first.`;
    throw new HttpError(400, `${name} cannot open this sample. ${wayOut}`);
  }

  private checkTargetFile(caller: Caller, fileId: string | undefined): void {
    if (!fileId) return;
    const file = this.database.get`
      SELECT id FROM managed_files WHERE id = ${fileId} AND fileType = 'BED_TARGET' AND ${ownedBy(caller)}`;
    if (!file) throw new HttpError(400, 'The target file is not among your BED files.');
  }
}

function tidied({ labels, phenotypeHO, ...others }: Facts): Facts {
  return { ...others, labels: tidyLabels(labels), phenotypeHO: [...new Set(phenotypeHO)] };
}

/** A form sends its boxes also when nobody has ever ticked them. */
function boxesOf<Some extends Partial<Facts>>(facts: Some): Some {
  const unticked = FACT_NAMES.filter((fact) => fact in BOX_FACTS && facts[fact] === false);
  return { ...facts, ...Object.fromEntries(unticked.map((box) => [box, undefined])) };
}
