/*
 * Finds the path from which a listed sample file or its index can be sent, and first makes sure
 * that the path still holds the file that was listed. servedBytes checks that the file exists,
 * lets presentFile read its identity anew from the disk and compares that with the listed id
 * before it gives out a path. The same reading yields the genome, which goes along with content
 * and index alike. intervalGenome stands apart and answers for the genome of interval and signal
 * files.
 */
import { existsSync } from 'node:fs';
import { basename } from 'node:path';
import type { ServedGenome } from '#shared/backend-access';
import type { FileType } from '#shared/enumerations';
import { inspectFile, isDamage } from '../files/compression/source-file.ts';
import type { RunFileJob } from '../files/imports/file-jobs.ts';
import { findRegionIndex } from '../files/imports/find-region-index.ts';
import { copyOwner, fileIdOf } from '../files/imports/file-identity.ts';
import { isSettled, type Whose } from '../files/imports/file-patients.ts';
import type { Imports } from '../files/imports/imports.ts';
import { HttpError } from '../http/http-error.ts';
import { findAlignmentIndex, findMissingReads, type AlignmentIndex } from './alignment-index.ts';
import type { Sender } from '../reader/readers.ts';
import type { FilePart } from './file-locations.ts';
import { nameOf } from './file-places.ts';
import { isAlignment } from './file-types.ts';
import type { SampleFile } from './local-sample.ts';
import { bigWigGenomes, servedGenome, trackHeaders, type TrackHeader } from './track-header.ts';

/** Genomic files that say nothing of whose they are. */
const NAMELESS: readonly FileType[] = ['BED', 'BIGBED', 'BIGWIG', 'PARQUET'];

/** Where the bytes lie. Refuses a file that is gone, or whose place another patient's has taken. */
export async function servedBytes(sender: Sender, { file, part, indexed }: FilePart, imports: Imports) {
  const name = nameOf(file);
  if (!existsSync(file.path)) throw new HttpError(404, `"${name}" has been moved or deleted.`);
  // A path proves nothing by itself, as another file may have been written there since the
  // listing. So the id is worked out from what lies there now.
  const present = await presentFile(sender, file, imports);
  // Equal ids are not enough where a standing is known: an unsettled one is refused too. Without a
  // standing the id alone decides.
  if (present.fileId !== file.id || (present.standing && !isSettled({ standing: present.standing }))) {
    throw new HttpError(409, `"${name}" has been replaced by another file. Open it again.`);
  }
  if (part === 'content') {
    // An index can itself be asked for as content. Then indexed is the reads file it serves, so
    // the reads give path and this file gives indexPath.
    const missingReads =
      indexed && isAlignment(indexed.fileType)
        ? await imports.jobsOf(sender)(findMissingReads, { path: indexed.path, indexPath: file.path })
        : undefined;
    return { path: file.path, name, genome: present.genome, missingReads };
  }
  const index = await indexOf(file, imports.jobsOf(sender));
  if (!index) throw new HttpError(404, missingIndexText(file));
  return { ...index, name: basename(index.path), genome: present.genome };
}

function missingIndexText(file: SampleFile): string {
  const name = nameOf(file);
  // An index can be laid beside a file without a copy owner, so that text speaks of the place. The
  // texts further down are for copies.
  if (copyOwner(file.path) === undefined) return `No index that fits "${name}" lies beside it.`;
  // A VCF sample has room for one file.
  if (file.fileType === 'VCF') return `"${name}" has no index. Look at it in its table.`;
  const ending = file.fileType === 'CRAM' ? '.crai' : '.bai';
  // As an attachment, which is the tab's first choice, it would help nobody.
  return `"${name}" has no index. Upload its ${ending} file on the sample's Files tab, as analysis input. The reads stay.`;
}

/** What a file of intervals or of a signal tells of its genome. Most tell nothing. */
export async function intervalGenome(
  sender: Sender,
  file: SampleFile,
  imports: Imports,
): Promise<ServedGenome | undefined> {
  if (file.fileType === 'BIGWIG') {
    // Of a damaged one its reader says what is wrong.
    return bigWigGenomes.find(await inspectFile(file.path), imports.jobsOf(sender)).catch(() => undefined);
  }
  if (file.fileType !== 'BED' && file.fileType !== 'BIGBED') return undefined;
  const identified = await imports.identify(sender, file.path, nameOf(file)).catch(() => undefined);
  const genome = servedGenome(identified?.opened.details);
  // An assumed genome is not something that the file tells, so it counts as no answer.
  return genome === 'assumed' ? undefined : genome;
}

async function presentFile(
  sender: Sender,
  file: SampleFile,
  imports: Imports,
): Promise<Partial<Whose> & Pick<TrackHeader, 'genome'>> {
  const { path, fileType, sampleNames } = file;
  if (fileType === 'VCF') {
    // A damaged VCF names nobody, and was listed so.
    const identified = await imports.identify(sender, path, nameOf(file)).catch((error: unknown) => {
      // Other errors go on to the caller. Were they swallowed as well, the id would be made
      // without names, and a passing failure could come out as "replaced".
      if (!isDamage(error)) throw error;
      return undefined;
    });
    return identified ? { ...identified, genome: servedGenome(identified.opened.details) } : { fileId: fileIdOf(path) };
  }
  if (!isAlignment(fileType) && !NAMELESS.includes(fileType)) return { fileId: file.id };
  const source = await inspectFile(path, nameOf(file));
  // Nameless files cannot contradict their listing, so the listed names are used for them. Reads
  // must give their names from the header, and a header that is not found counts as naming nobody.
  const header = isAlignment(fileType) ? await trackHeaders.find(source, imports.jobsOf(sender)) : { sampleNames };
  return { ...header, ...imports.patients.whose({ ...source, sampleNames: header?.sampleNames ?? [] }) };
}

async function indexOf({ path, fileType }: SampleFile, run: RunFileJob): Promise<AlignmentIndex | undefined> {
  if (fileType === 'VCF') {
    const indexPath = await run(findRegionIndex, { file: await inspectFile(path) });
    return indexPath === undefined ? undefined : { path: indexPath };
  }
  return fileType === 'BAM' || fileType === 'CRAM' ? findAlignmentIndex(path, fileType, run) : undefined;
}
