import { basename } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import type { UploadNotice } from '#shared/api/awaited-files';
import { audit } from '../account/audit.ts';
import type { Database } from '../database/database.ts';
import { lacksEndBlock, MISSING_END } from '../files/compression/bgzf.ts';
import { inspectFile } from '../files/compression/source-file.ts';
import { copyOwner, newCopyName } from '../files/imports/file-identity.ts';
import { BROKEN_LINE, lastLineBreaksOff } from '../files/vcf/last-line.ts';
import type { Imports } from '../files/imports/imports.ts';
import type { Caller } from '../http/caller.ts';
import { found, HttpError } from '../http/http-error.ts';
import type { UploadedFile } from '../http/upload.ts';
import type { KeptFiles } from '../database/kept-files.ts';
import { isInput, labelsIn, nameOf } from './file-places.ts';
import { extensionOf } from './file-types.ts';
import { identifyFolderFile, identifyGenomicFile } from './identify-file.ts';
import type { AwaitedFiles } from './awaited-files.ts';
import type { SampleEvents } from './sample-events.ts';
import type { SampleFacts } from './sample-facts.ts';
import type { SampleLinks } from './sample-links.ts';
import type { LocalSample, SampleFile } from './local-sample.ts';
import type { Samples } from './samples.ts';

interface Stores {
  database: Database;
  samples: Samples;
  sampleFacts: SampleFacts;
  sampleEvents: SampleEvents;
  sampleLinks: SampleLinks;
  imports: Imports;
  awaitedFiles: AwaitedFiles;
  notebooks: Notebooks;
}

type NamedFile = Pick<SampleFile, 'id'> & { name: string };

/** They hold variants of the files. */
interface Notebooks {
  followDeletion(caller: Caller, file: NamedFile, samplePublicId: string): void;
  followRemoval(caller: Caller, file: NamedFile): void;
  deletedFilesOf(samplePublicId: string): string[];
  followExchange(caller: Caller, deletedId: string, file: NamedFile): void;
}

interface Wishes {
  /** The sender's own mark of the file. */
  upload?: string;
  /** Replaces a file of the same name. */
  force: boolean;
  deduplicate?: boolean;
  target?: string;
}

interface Transfer {
  sampleId: number;
  name: string;
  ended: Promise<void>;
}

/** A connection that is dead can look alive for hours. */
const LONGEST_WAIT_MS = 20_000;

/** What a sample is made from: files that were opened alone, and copies of what was sent. */
export class InputFiles {
  private readonly stores: Stores;
  private readonly copies: KeptFiles;
  private readonly transfers = new Set<Transfer>();

  constructor(stores: Stores, copies: KeptFiles) {
    this.stores = stores;
    this.copies = copies;
  }

  /** Until it is disposed of, the file is on its way. What has not arrived by then is lost. */
  expect(caller: Caller, { id, name }: Omit<UploadNotice, 'upload'>): Disposable | undefined {
    const sample = this.stores.samples.find(caller, id);
    if (!sample) return undefined;
    const { promise: ended, resolve } = Promise.withResolvers<void>();
    const transfer = { sampleId: sample.id, name, ended };
    this.transfers.add(transfer);
    this.stores.awaitedFiles.expect(sample, name);
    return {
      [Symbol.dispose]: () => {
        this.transfers.delete(transfer);
        resolve();
        this.conclude(caller, sample, name);
      },
    };
  }

  /** For a sender who has heard no answer: tells whether the file is there all the same. */
  async settle(caller: Caller, { id, name, upload }: UploadNotice, refusal?: string): Promise<boolean> {
    const { samples } = this.stores;
    const ended = Promise.all(this.transfersOf(samples.get(caller, id), name).map((transfer) => transfer.ended));
    await Promise.race([ended, setTimeout(LONGEST_WAIT_MS, undefined, { ref: false })]);
    const sample = samples.get(caller, id);
    if (holdsUpload(sample, upload)) return true;
    this.conclude(caller, sample, name, refusal);
    return false;
  }

  /** For a lost file that nobody will send again. */
  giveUp(caller: Caller, { id, name }: Omit<UploadNotice, 'upload'>): void {
    const { database, samples, sampleEvents, awaitedFiles } = this.stores;
    database.atomically(() => {
      const sample = samples.get(caller, id);
      if (!awaitedFiles.of(sample).some((file) => file.name === name && !file.isMembers)) return;
      awaitedFiles.forget(sample, name);
      sampleEvents.add(caller, sample, 'sample_edit', `Input file "${name}" did not arrive, and is not needed.`);
    });
  }

  async add(caller: Caller, sampleId: string, sent: UploadedFile, wishes: Wishes): Promise<void> {
    const { database, samples, sampleFacts, sampleEvents, awaitedFiles, notebooks, imports } = this.stores;
    const { force, upload, ...reads } = wishes;
    const place = checkedName(sent.name);
    let replaced: SampleFile | undefined;
    // Its sender has missed the answer and tries again.
    if (holdsUpload(samples.get(caller, sampleId), upload)) return;
    const expected = this.checkRoom(samples.get(caller, sampleId), place, force);
    if (expected) await this.readCalls(caller, expected);

    const copy = newCopyName();
    await this.copies.keep(
      sent,
      copy,
      async (received): Promise<SampleFile> => {
        const isVcfSample = sampleFacts.of(samples.get(caller, sampleId)).experimentType === 'VCF';
        const identified = await this.identify(caller, { path: received, place }, isVcfSample);
        const file = {
          ...identified,
          path: this.copies.pathOf(copy),
          fault: await faultOf(received, identified),
          upload,
        };
        return reads.deduplicate === undefined && !reads.target ? file : { ...file, reads };
      },
      (file) => {
        const sample = samples.get(caller, sampleId);
        replaced = this.checkRoom(sample, place, force);
        if (replaced) this.takeOff(caller, replaced);
        samples.addFile(sample, file);
        for (const deletedId of notebooks.deletedFilesOf(sample.publicId)) {
          if (!imports.patients.areOfOnePatient(deletedId, file.id)) continue;
          notebooks.followExchange(caller, deletedId, { id: file.id, name: place });
        }
        const isOnlyFile = sampleFacts.of(sample).experimentType === 'VCF';
        for (const { name } of awaitedFiles.of(sample)) {
          if (isOnlyFile || name === place) awaitedFiles.forget(sample, name);
        }
        sampleEvents.add(caller, sample, 'sample_edit', `Input file "${place}" uploaded.`);
        const subject = { type: 'SAMPLE', id: sample.id };
        if (!sample.files.some((one) => isInput(sample, one)))
          audit(database, caller, { type: 'SAMPLE_UPLOADED', subject });
        const metadata = { sampleId: sample.id };
        audit(database, caller, { type: 'FILE_UPLOADED', subject: { type: 'FILE', id: file.id }, metadata });
      },
    );
    if (replaced) await this.deleteCopy(replaced);
  }

  /** The names of the analyses that lose the file with the member that it was sent to. */
  analysesWith(caller: Caller, fileId: string): string[] {
    const { samples } = this.stores;
    const file = found(samples.findFile(caller, fileId), 'The input file');
    const others = samples.allHolding(fileId).filter((sample) => !isInputOf(sample, fileId) && !sample.deletedDate);
    return isCopy(file) ? others.filter(({ id }) => samples.find(caller, id)).map(({ name }) => name) : [];
  }

  /** A file that was opened in place is the user's own and only leaves its sample. Of one that was sent, no copy stays. */
  async remove(caller: Caller, fileId: string): Promise<void> {
    const { database, samples, sampleLinks } = this.stores;
    await this.readCalls(caller, found(samples.findFile(caller, fileId), 'The input file'));
    const file = database.atomically(() => {
      const known = found(samples.findFile(caller, fileId), 'The input file');
      const sample = this.takeOff(caller, known);
      if (isCopy(known) && samples.emptyOnes([sample.id]).length > 0) sampleLinks.tell(caller, sample, 'has no file.');
      return known;
    });
    await this.deleteCopy(file);
  }

  private transfersOf({ id }: LocalSample, name: string): Transfer[] {
    return [...this.transfers].filter((transfer) => transfer.sampleId === id && transfer.name === name);
  }

  /** After a transfer. A sample that has no room for the file has it, or another in its place: it lacks nothing. */
  private conclude(caller: Caller, earlier: LocalSample, name: string, refusal?: string): void {
    const { samples, awaitedFiles } = this.stores;
    const sample = samples.find(caller, earlier.id);
    const { namesake, other } = sample ? this.obstacles(sample, name) : {};
    if (namesake || other) awaitedFiles.forget(earlier, name);
    else if (this.transfersOf(earlier, name).length === 0) awaitedFiles.lose(earlier, name, refusal);
  }

  /** What stands in the way of a new file: its namesake, and in a VCF sample any other. */
  private obstacles(sample: LocalSample, name: string) {
    const inputs = sample.files.filter((file) => isInput(sample, file));
    const namesake = inputs.find((file) => nameOf(file) === name);
    const isVcfSample = this.stores.sampleFacts.of(sample).experimentType === 'VCF';
    return { namesake, other: isVcfSample ? inputs.find((file) => file !== namesake) : undefined };
  }

  /** The file that the new one replaces. */
  private checkRoom(sample: LocalSample, name: string, force: boolean): SampleFile | undefined {
    const { namesake, other } = this.obstacles(sample, name);
    if (namesake && !force) throw new HttpError(409, `"${sample.name}" already has a file "${name}".`);
    if (other) throw new HttpError(400, `"${sample.name}" is made from "${nameOf(other)}". Delete that file first.`);
    return namesake;
  }

  /** Reads are stored as they are. */
  private async identify(
    caller: Caller,
    at: Pick<SampleFile, 'path' | 'place'>,
    isVcfSample: boolean,
  ): Promise<SampleFile> {
    if (!isVcfSample) return (await identifyFolderFile(caller, at, this.stores.imports)).file;
    const { file } = await identifyGenomicFile(caller, at, this.stores.imports);
    if (file.fileType !== 'VCF') throw new HttpError(400, `"${at.place}" is not a VCF file.`);
    return file;
  }

  /** They are compared with those of the file that takes its place. Earlier versions did not keep them. */
  private async readCalls(caller: Caller, file: SampleFile): Promise<void> {
    const { imports } = this.stores;
    if (file.fileType !== 'VCF' || !isCopy(file) || imports.patients.hasCalls(file.id)) return;
    await imports.identify(caller, file.path, nameOf(file)).catch(() => undefined);
  }

  /** Returns the sample whose file it was. */
  private takeOff(caller: Caller, file: SampleFile): LocalSample {
    const { database, samples, sampleEvents, notebooks } = this.stores;
    const holders = samples.allHolding(file.id);
    const isKnown = ({ id }: LocalSample) => samples.find(caller, id) !== undefined;
    const own = found(
      holders.find((sample) => isInputOf(sample, file.id) && isKnown(sample)),
      'The input file',
    );
    // A joined sample and its sources have the file alike, and only one of them is meant.
    const losing = holders.filter((sample) => isInputOf(sample, file.id) && !sample.deletedDate);
    if (losing.length > 1) {
      const names = losing.filter(isKnown).map(({ name }) => `"${name}"`);
      if (names.length < losing.length) names.push('a sample that you cannot see');
      const sharers = names.join(' and ');
      throw new HttpError(
        409,
        `"${nameOf(file)}" belongs to ${sharers}, and all would lose it. Remove the others first.`,
      );
    }
    for (const sample of isCopy(file) ? holders : holders.filter((one) => isInputOf(one, file.id))) {
      const listed = sample.files.find(({ id }) => id === file.id) ?? file;
      samples.removeFile(sample, file.id);
      const what = isCopy(file) ? 'deleted' : 'taken off the sample';
      sampleEvents.add(caller, sample, 'sample_edit', `Input file "${labelsIn(sample)(listed)}" ${what}.`);
    }
    const named = { id: file.id, name: nameOf(file) };
    if (isCopy(file)) notebooks.followDeletion(caller, named, own.publicId);
    else notebooks.followRemoval(caller, named);
    const metadata = { sampleId: own.id };
    audit(database, caller, { type: 'FILE_DELETED', subject: { type: 'FILE', id: file.id }, metadata });
    return own;
  }

  /** With the rows that were cached of it. */
  private async deleteCopy(file: SampleFile): Promise<void> {
    if (!isCopy(file)) return;
    await this.stores.imports.discard(file.id, nameOf(file));
    await this.copies.delete(basename(file.path));
  }
}

const isInputOf = (sample: LocalSample, fileId: string) =>
  sample.files.some((file) => file.id === fileId && isInput(sample, file));

const isCopy = ({ path }: SampleFile) => copyOwner(path) !== undefined;

const holdsUpload = ({ files }: LocalSample, upload: string | undefined) =>
  upload !== undefined && files.some((file) => file.upload === upload);

/** One look at the end of variants and reads spares a surprise at their first use. */
async function faultOf(path: string, { fileType, sampleNames, ...at }: SampleFile): Promise<string | undefined> {
  // A BAM that is cut within its header is no longer known as one by its content.
  if (fileType !== 'VCF' && extensionOf(nameOf(at)) !== 'bam') return undefined;
  const file = await inspectFile(path);
  if (await lacksEndBlock(file)) return MISSING_END;
  return fileType === 'VCF' && (await lastLineBreaksOff(file, sampleNames.length)) ? BROKEN_LINE : undefined;
}

/** A name is only shown and stored, so that almost any will do. */
export function checkedName(name: string): string {
  if (['', '.', '..'].includes(name.trim())) throw new HttpError(400, 'The file needs a name.');
  return name;
}
