import { basename } from 'node:path';
import { audit } from '../account/audit.ts';
import type { Database } from '../database/database.ts';
import { copyOwner, newCopyName } from '../files/imports/file-identity.ts';
import type { Imports } from '../files/imports/imports.ts';
import type { Caller } from '../http/caller.ts';
import { found, HttpError } from '../http/http-error.ts';
import type { UploadedFile } from '../http/upload.ts';
import type { KeptFiles } from '../kept-files.ts';
import { isInput, labelsIn, nameOf } from './file-places.ts';
import { identifyFolderFile, identifyGenomicFile } from './identify-file.ts';
import type { SampleEvents } from './sample-events.ts';
import type { SampleFacts } from './sample-facts.ts';
import type { LocalSample, SampleFile, Samples } from './samples.ts';

interface Stores {
  database: Database;
  samples: Samples;
  sampleFacts: SampleFacts;
  sampleEvents: SampleEvents;
  imports: Imports;
}

interface Wishes {
  /** Replaces a file of the same name. */
  force: boolean;
  deduplicate?: boolean;
  target?: string;
}

/** What a sample is made from: files that were opened alone, and copies of what was sent. */
export class InputFiles {
  private readonly stores: Stores;
  private readonly copies: KeptFiles;

  constructor(stores: Stores, copies: KeptFiles) {
    this.stores = stores;
    this.copies = copies;
  }

  async add(caller: Caller, sampleId: string, upload: UploadedFile, wishes: Wishes): Promise<void> {
    const { database, samples, sampleFacts, sampleEvents } = this.stores;
    const { force, ...reads } = wishes;
    const place = checkedName(upload.name);
    let replaced: SampleFile | undefined;
    this.checkRoom(samples.get(caller, sampleId), place, force);

    const copy = newCopyName();
    await this.copies.keep(
      upload,
      copy,
      async (received): Promise<SampleFile> => {
        const isVcfSample = sampleFacts.of(samples.get(caller, sampleId)).experimentType === 'VCF';
        const identified = await this.identify({ path: received, place }, isVcfSample);
        const file = { ...identified, path: this.copies.pathOf(copy) };
        return reads.deduplicate === undefined && !reads.target ? file : { ...file, reads };
      },
      (file) => {
        const sample = samples.get(caller, sampleId);
        replaced = this.checkRoom(sample, place, force);
        if (replaced) this.takeOff(caller, replaced);
        samples.addFile(sample, file);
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

  /** A file that was opened in place is the user's own and only leaves its sample. Of one that was sent, no copy stays. */
  async remove(caller: Caller, fileId: string): Promise<void> {
    const { database, samples } = this.stores;
    const file = database.atomically(() => {
      const known = found(samples.findFile(caller, fileId), 'The input file');
      this.takeOff(caller, known);
      return known;
    });
    await this.deleteCopy(file);
  }

  /** The file that the new one replaces. */
  private checkRoom(sample: LocalSample, name: string, force: boolean): SampleFile | undefined {
    const inputs = sample.files.filter((file) => isInput(sample, file));
    const namesake = inputs.find((file) => nameOf(file) === name);
    if (namesake && !force) throw new HttpError(409, `"${sample.name}" already has a file "${name}".`);
    const [other] = inputs.filter((file) => file !== namesake);
    if (other && this.stores.sampleFacts.of(sample).experimentType === 'VCF') {
      throw new HttpError(400, `"${sample.name}" is made from "${nameOf(other)}". Delete that file first.`);
    }
    return namesake;
  }

  /** Reads are stored as they are. */
  private async identify(at: Pick<SampleFile, 'path' | 'place'>, isVcfSample: boolean): Promise<SampleFile> {
    if (!isVcfSample) return identifyFolderFile(at, this.stores.imports);
    const { file } = await identifyGenomicFile(at, this.stores.imports);
    if (file.fileType !== 'VCF') throw new HttpError(400, `"${at.place}" is not a VCF file.`);
    return file;
  }

  private takeOff(caller: Caller, file: SampleFile): void {
    const { database, samples, sampleEvents } = this.stores;
    const holders = samples.allHolding(file.id);
    const isInputOf = (sample: LocalSample) => sample.files.some((one) => one.id === file.id && isInput(sample, one));
    const isKnown = ({ id }: LocalSample) => samples.find(caller, id) !== undefined;
    const own = found(
      holders.find((sample) => isInputOf(sample) && isKnown(sample)),
      'The input file',
    );
    // A joined sample and its sources have the file alike, and only one of them is meant.
    const losing = holders.filter((sample) => isInputOf(sample) && !sample.deletedDate);
    if (losing.length > 1) {
      const names = losing.filter(isKnown).map(({ name }) => `"${name}"`);
      if (names.length < losing.length) names.push('a sample that you cannot see');
      const sharers = names.join(' and ');
      throw new HttpError(
        409,
        `"${nameOf(file)}" belongs to ${sharers}, and all would lose it. Remove the others first.`,
      );
    }
    const isCopy = copyOwner(file.path) !== undefined;
    for (const sample of isCopy ? holders : holders.filter(isInputOf)) {
      const listed = sample.files.find(({ id }) => id === file.id) ?? file;
      samples.removeFile(sample, file.id);
      const what = isCopy ? 'deleted' : 'taken off the sample';
      sampleEvents.add(caller, sample, 'sample_edit', `Input file "${labelsIn(sample)(listed)}" ${what}.`);
    }
    const metadata = { sampleId: own.id };
    audit(database, caller, { type: 'FILE_DELETED', subject: { type: 'FILE', id: file.id }, metadata });
  }

  /** With the rows that were cached of it. */
  private async deleteCopy(file: SampleFile): Promise<void> {
    if (copyOwner(file.path) === undefined) return;
    await this.stores.imports.discard(file.id, nameOf(file));
    await this.copies.delete(basename(file.path));
  }
}

/** A name is only shown and stored, so that almost any will do. */
export function checkedName(name: string): string {
  if (['', '.', '..'].includes(name.trim())) throw new HttpError(400, 'The file needs a name.');
  return name;
}
