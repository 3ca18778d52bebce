import type { MemberLack } from '#shared/sample';
import type { Database } from '../database/database.ts';
import { isSharedWith, ofReadableSample } from '../database/owners.ts';
import { sql, type Sql } from '../database/sql.ts';
import type { Caller } from '../http/caller.ts';
import { IS_EMPTY } from './holdings.ts';
import type { SampleEvents } from './sample-events.ts';

type Sample = { id: number };

/** A sample that an analysis was made of, also by way of another one. */
export interface Member extends Sample {
  /** "father" */
  role: string;
  name: string;
  /** Where the analysis lists the member's files. */
  folder: string;
  lack?: MemberLack;
}

/** Of the member's row of `samples` beside the `link` to it. */
function lackFor(caller: Caller): Sql {
  // A file that was opened in place stays with the analysis when it is taken off the member.
  const isStillListed = sql`EXISTS (
    SELECT 1 FROM json_each((SELECT files FROM samples AS analysis WHERE analysis.position = link.sampleId))
    WHERE instr(value ->> 'place', link.folder || '/') = 1)`;
  // Any sample of the member's owner, and so an analysis of theirs, passes its files on to those who may read it.
  const isPassedOn = sql`EXISTS (
    SELECT 1 FROM samples AS member, json_each(member.files) CROSS JOIN sample_holdings ON fileId = value ->> 'id'
      CROSS JOIN samples ON samples.position = sampleId
    WHERE member.position = link.memberId AND samples.ownerId = member.ownerId
      AND ${isSharedWith(caller, sql`samples.position`)})`;
  return sql`CASE
    WHEN samples.deletedDate NOT NULL THEN 'removed'
    WHEN ${IS_EMPTY} AND NOT ${isStillListed} THEN 'no file'
    WHEN NOT ${ofReadableSample(caller, sql`samples.position`)} AND NOT ${isPassedOn} THEN 'not shared' END`;
}

/** The links of one sample to its members, to theirs and so on. `place` is where the sample lists their files. */
const linksOf = (sampleId: Sql) => sql`
  WITH RECURSIVE links(memberId, sampleId, folder, place) AS (
    SELECT memberId, sampleId, folder, folder FROM sample_links WHERE sampleId = ${sampleId}
    UNION ALL SELECT below.memberId, below.sampleId, below.folder, place || '/' || below.folder
      FROM links JOIN sample_links AS below ON below.sampleId = links.memberId)`;

const HAS_LOST_A_FILE = sql`samples.position IN (SELECT sampleId FROM awaited_files WHERE receiverPid IS NULL)`;

/** Whether the row of `samples` lacks something, or a member of it does. */
export function isIncomplete(caller: Caller): Sql {
  return sql`(${HAS_LOST_A_FILE} OR EXISTS (${linksOf(sql`samples.position`)}
    SELECT 1 FROM links AS link JOIN samples ON position = memberId
    WHERE ${HAS_LOST_A_FILE} OR ${lackFor(caller)} NOT NULL))`;
}

/** Every analysis that was made of these samples, also by way of another one, with what it calls the member. */
const analysesOf = (sampleIds: number[]) => sql`
  WITH RECURSIVE analyses(id, member) AS (
    SELECT sampleId, folder FROM sample_links
    WHERE memberId IN (SELECT value FROM json_each(${JSON.stringify(sampleIds)}))
    UNION SELECT sampleId, member FROM analyses JOIN sample_links ON memberId = analyses.id)`;

/** Which samples an analysis was made of: a trio, a pair or a joint one. */
export class SampleLinks {
  private readonly database: Database;
  private readonly events: SampleEvents;

  constructor(database: Database, events: SampleEvents) {
    this.database = database;
    this.events = events;
  }

  membersOf(caller: Caller, { id }: Sample): Member[] {
    const isReadable = ofReadableSample(caller, sql`samples.position`);
    const rows = this.database.all<Omit<Member, 'role' | 'name'> & { calledHere: string; name?: string }>`
      ${linksOf(sql`${id}`)}
      SELECT memberId AS id, place AS folder, folder AS calledHere, iif(${isReadable}, name, NULL) AS name,
        ${lackFor(caller)} AS lack
      FROM links AS link JOIN samples ON position = memberId ORDER BY place`;
    return rows.map(({ calledHere, name, ...row }) => {
      const role = /^(sample \d+|\w+)/.exec(calledHere)?.[0] ?? '';
      return { ...row, role, name: name ?? calledHere.slice(role.length + 1) };
    });
  }

  /** Those that the caller may see, but for the samples themselves. */
  analysesOf(caller: Caller, sampleIds: number[]): { publicId: string; name: string }[] {
    return this.database.all`${analysesOf(sampleIds)}
      SELECT DISTINCT publicId, name FROM analyses JOIN samples ON position = id
      WHERE deletedDate IS NULL AND ${ofReadableSample(caller, sql`samples.position`)}
        AND position NOT IN (SELECT value FROM json_each(${JSON.stringify(sampleIds)})) ORDER BY name, position`;
  }

  /**
   * Into the activity of each analysis, under the name that it knows: its readers may not see the member. The answer is
   * what each was told.
   */
  tell(caller: Caller, sample: Sample, what: string): { id: number; text: string }[] {
    const analyses = this.database.all<{ id: number; text: string }>`${analysesOf([sample.id])}
      SELECT id, member || ' ' || ${what} AS text FROM analyses`;
    for (const { text, ...analysis } of analyses) this.events.add(caller, analysis, 'sample_edit', text);
    return analyses;
  }
}

/** What an analysis calls a member: "father Sample_Dad". */
export const folderOf = ({ role, sample }: { role: string; sample: { name: string } }) =>
  `${role} ${sample.name}`.replaceAll('/', '_');
