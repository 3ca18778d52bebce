/*
 * Words the reasons why a sample failed. Files come first: those that are awaited but no longer on
 * their way, then listed files with a fault. Only if neither gives a text are the jobs asked. What
 * its members lack is worded apart, by lackTexts.
 */
import { hasImportFailed } from '#shared/failed-import';
import { lostFileText } from '#shared/lost-file-text';
import type { OrchestratorJob } from '#shared/orchestrator-job';
import type { MemberLack } from '#shared/sample';
import type { FileImport } from '../files/imports/file-import.ts';
import type { Caller } from '../http/caller.ts';
import type { AwaitedFiles } from './awaited-files.ts';
import { labelsIn } from './file-places.ts';
import type { LocalSample } from './local-sample.ts';
import type { Member } from './sample-links.ts';

export interface FailureSources {
  awaitedFiles: AwaitedFiles;
  jobs: { list(caller: Caller, sample: LocalSample): OrchestratorJob[] };
}

const LACKS: Record<MemberLack, string> = {
  removed: 'was removed. This takes a new analysis, unless that sample is restored.',
  'no file': "has no file. Send it on that sample's own page.",
  'not shared': 'is no longer shared with you. Ask its owner.',
};

export const lackTexts = (members: Member[]) =>
  members.flatMap(({ role, name, lack }) => (lack ? `${role} ${name} ${LACKS[lack]}` : []));

/** Why a sample whose status says so has failed, but for its members. */
export function failureTexts(
  { awaitedFiles, jobs }: FailureSources,
  caller: Caller,
  sample: LocalSample,
  open: FileImport[],
): string[] {
  const lost = awaitedFiles.of(sample).filter(({ isOnItsWay }) => !isOnItsWay);
  const labelOf = labelsIn(sample);
  const texts = [
    ...lost.map((file) => `"${file.name}" ${lostFileText(file)} Send it again.`),
    ...sample.files.flatMap((file) => {
      const status = open.find(({ fileId }) => fileId === file.id)?.status(file.id);
      // The message of a failed import outranks the stored fault. Without an open import, or with
      // one that has not failed, the fault kept with the file counts.
      const fault = status && hasImportFailed(status) ? status.message : file.fault;
      return fault ? `"${labelOf(file)}": ${fault}` : [];
    }),
  ];
  if (texts.length > 0) return texts;
  // Only the first listed job is looked at: unless it failed with a message, the result is empty,
  // whatever the others say.
  const [last] = jobs.list(caller, sample);
  return last?.status === 'FAILED' && last.errorMessage ? [last.errorMessage] : [];
}
