// Whether what was opened is still the last patient's, where only the user can know.
import { hash } from 'node:crypto';
import { basename } from 'node:path';
import type { ChangedFiles } from '#shared/desktop-api';
import type { FilePatients } from '../files/imports/file-patients.ts';
import type { GenomicFile } from '../samples/identify-file.ts';
import type { SampleFile } from '../samples/local-sample.ts';

const hasCalls = ({ version }: GenomicFile) => Object.keys(version.calls ?? {}).length > 0;

/** Of an opened folder. `former` are the genomic files of the sample that it would open in. */
export function filesInDoubt(found: GenomicFile[], former: SampleFile[], patients: FilePatients): GenomicFile[] {
  const isFormer = ({ file, version }: GenomicFile) =>
    former.some(({ id }) => id === file.id || patients.isOfOnePatient(id, version.calls));

  // A VCF with the patient's calls speaks for the files that have none.
  const isVouchedFor = found.some((one) => hasCalls(one) && isFormer(one));
  const changed = found.filter((one) => one.standing === 'unclear' && (hasCalls(one) || !isVouchedFor));
  if (changed.length > 0) return changed;

  // On a stick each patient's file may have a name of its own.
  const hadCalls = former.some(({ id }) => patients.hasCalls(id));
  const isFollowed = found.some((one) => isFormer(one) && (hasCalls(one) || !hadCalls));
  return !isFollowed && former.some(({ id }) => patients.lastWordOn(id)) ? found : [];
}

export function changedFiles(
  kind: ChangedFiles['kind'],
  path: string,
  files: GenomicFile[],
  last: ChangedFiles['last'],
): ChangedFiles {
  const versions = files.map(({ version }) => [version.path, version.size, version.modifiedMs]);
  return {
    kind,
    path,
    names: files.map(({ file }) => basename(file.path)),
    haveCalls: files.some(({ version }) => version.calls !== undefined),
    last,
    version: hash('sha256', JSON.stringify(versions)),
  };
}
