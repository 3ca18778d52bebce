import type { AwaitedFile } from '#shared/api/awaited-files';
import type { Database } from '../database/database.ts';
import type { RunningServices } from '../running-services.ts';

type Sample = { id: number };

/** The record of what was sent to samples and has not arrived. */
export class AwaitedFiles {
  private readonly database: Database;

  constructor(database: Database, services: RunningServices) {
    this.database = database;
    // Nobody else would ever say so of what a killed service was receiving.
    const receivers = database.all<{ pid: number }>`
      SELECT DISTINCT receiverPid AS pid FROM awaited_files WHERE receiverPid NOT NULL`;
    for (const { pid } of receivers) {
      if (services.isOther(pid)) continue;
      database.run`UPDATE awaited_files SET receiverPid = NULL WHERE receiverPid = ${pid}`;
    }
  }

  /** Its own, and those of the samples that it links: it lacks what they lack. */
  of({ id }: Sample): AwaitedFile[] {
    const rows = this.database.all<{ name: string; pid?: number; refusal?: string; isMembers: number }>`
      SELECT name, receiverPid AS pid, refusal, FALSE AS isMembers FROM awaited_files WHERE sampleId = ${id}
      UNION ALL SELECT folder || '/' || name, receiverPid, refusal, TRUE
      FROM awaited_files JOIN sample_links ON memberId = awaited_files.sampleId WHERE sample_links.sampleId = ${id}
      ORDER BY isMembers, name`;
    return rows.map(({ name, pid, refusal, isMembers }) => {
      return { name, isOnItsWay: pid !== undefined, isMembers: isMembers === 1, refusal };
    });
  }

  expect(sample: Sample, name: string): void {
    this.enter(sample, name, process.pid);
  }

  lose(sample: Sample, name: string, refusal?: string): void {
    this.enter(sample, name, undefined, refusal);
  }

  forget({ id }: Sample, name: string): void {
    this.database.run`DELETE FROM awaited_files WHERE sampleId = ${id} AND name = ${name}`;
  }

  private enter({ id }: Sample, name: string, pid: number | undefined, refusal?: string): void {
    this.database.run`
      INSERT INTO awaited_files (sampleId, name, receiverPid, refusal) VALUES (${id}, ${name}, ${pid}, ${refusal})
      ON CONFLICT DO UPDATE SET receiverPid = excluded.receiverPid, refusal = excluded.refusal`;
  }
}
