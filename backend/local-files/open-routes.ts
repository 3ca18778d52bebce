/*
 * Answers the two desktop requests that open a local file or a whole folder. Each first identifies
 * what lies at the path and, where it is unclear whose data a changed file holds, returns only
 * `changed` and registers no sample. The caller then asks again with `patient`, whose version must
 * equal the one just computed. After that the patient is settled, the files are identified once
 * more, and sample, recent entry and notebook are handled in one database transaction. The order
 * counts: identification depends on what was settled before it.
 */
import { stat } from 'node:fs/promises';
import { basename, isAbsolute, relative, resolve } from 'node:path';
import { openLocalFile, openLocalFolder, type OpenAnswer } from '#shared/api/local-files';
import type { ChangedFiles } from '#shared/desktop-api';
import type { Database } from '../database/database.ts';
import { isReadFailure } from '../files/compression/source-file.ts';
import { statusUrlOf } from '../files/imports/file-identity.ts';
import { isSettled } from '../files/imports/file-patients.ts';
import type { IdentifiedFile, Imports } from '../files/imports/imports.ts';
import type { RecentFiles } from '../home/recent-files.ts';
import { HttpError } from '../http/http-error.ts';
import { route, type Asked, type Route } from '../http/route.ts';
import { isOfSequencing, mayBeGenomic, nameWithoutEnding } from '../samples/file-types.ts';
import { identifyFolderFile, identifyGenomicFile } from '../samples/identify-file.ts';
import type { SampleFile } from '../samples/local-sample.ts';
import type { SampleCommands } from '../samples/sample-commands.ts';
import type { Samples } from '../samples/samples.ts';
import type { Workspaces } from '../workspaces/workspaces.ts';
import { changedFiles, filesInDoubt } from './changed-files.ts';
import { folderFiles } from './folder-files.ts';

/**
 * `openFolder` takes this type too, so the bodies of both endpoints have to keep the same shape.
 */
type Opening = Asked<typeof openLocalFile>;

interface Stores {
  database: Database;
  samples: Samples;
  sampleCommands: SampleCommands;
  workspaces: Workspaces;
  recentFiles: RecentFiles;
  imports: Imports;
}

/** Opening a file or a folder makes it a listed sample, finds it a notebook that is not signed and puts it among the recent ones. */
export function openRoutes({ database, samples, sampleCommands, workspaces, recentFiles, imports }: Stores): Route[] {
  /** Whom "Same patient" would mean. */
  const lastOf = (files: SampleFile[]): ChangedFiles['last'] =>
    files.flatMap(({ id }) => imports.patients.lastWordOn(id) ?? []).sort((a, b) => b.date.localeCompare(a.date))[0];

  // The editor type is the kind itself, except that 'parquet' is shown as 'table'.
  async function startImport(table: IdentifiedFile): Promise<OpenAnswer> {
    const { kind, format } = table.opened;
    const importId = await imports.open(table);
    return {
      importId,
      statusUrl: statusUrlOf(kind, importId),
      editorType: kind === 'parquet' ? 'table' : kind,
      format,
    };
  }

  async function openFile({ caller, body }: Opening): Promise<OpenAnswer> {
    const path = requestedPath(body);
    // The first look only tells whether the file is settled. Its result is replaced below once the
    // patient has been decided.
    let identified = await identifyGenomicFile(caller, { path }, imports);
    if (!isSettled(identified)) {
      const changed = changedFiles('file', path, [identified], lastOf([identified.file]));
      const isUnclear = identified.standing === 'unclear';
      // A first request has no `patient`, so its version is undefined and the question goes out.
      // An answer to an older state of the file fails the same comparison and is asked anew.
      if (isUnclear && body.patient?.version !== changed.version) return { changed };
      // A standing that is unsettled but not unclear needs no answer: it is settled with false,
      // whatever the body says.
      imports.patients.settle(identified.version, isUnclear && body.patient?.isNew);
      identified = await identifyGenomicFile(caller, { path }, imports);
    }
    const { file, table } = identified;
    // Asked before the import starts, so a file that has gone by now fails here and leaves no
    // import behind.
    const { size } = await stat(path);
    const shown = table
      ? await startImport(table)
      : { editorType: file.fileType === 'BIGWIG' ? 'bigwig' : 'igv', format: file.fileType.toLowerCase() };

    // The callback is synchronous, so all waiting for files and imports is done before it. A
    // failure inside leaves neither a sample without its recent entry nor the reverse.
    return database.atomically(() => {
      const sample = samples.registerFile(nameWithoutEnding(path), file);
      sampleCommands.restore(caller, sample, 'Its file was opened again.');
      recentFiles.add({ kind: 'file', name: basename(path), path, size });
      const workspaceId = workspaces.openOf(caller, sample)?.id;
      const source = { sourceId: file.id, fileLocation: file.location, fileName: basename(path), path };
      const others = [...imports.patients.othersAt(identified.version, file.id), ...samples.othersAt(file)];
      const othersNotebooks = workspaces.ofFiles(caller, others);
      return { ...shown, ...source, samplePublicId: sample.publicId, workspaceId, othersNotebooks };
    });
  }

  async function openFolder({ caller, body }: Opening): Promise<OpenAnswer> {
    const path = requestedPath(body);
    // The root has an empty basename: for "/" the name is "/" itself.
    const name = basename(path) || path;
    const identify = (filePath: string) => identifyFolderFile(caller, { path: filePath }, imports);
    const found = await folderFiles(path);
    const identified: Awaited<ReturnType<typeof identify>>[] = [];
    for (const filePath of found.files) {
      try {
        identified.push(await identify(filePath));
      } catch (error) {
        // A file that cannot be read is left out and reported. Any other failure ends the whole
        // request.
        if (!isReadFailure(error)) throw error;
        found.unread.push(filePath);
      }
    }

    // Files without a standing raise no question about the patient, but they stay in `identified`
    // and become part of the sample.
    const genomic = identified.filter((one) => one.standing !== undefined);
    const former = samples.folderAt(
      path,
      identified.map(({ file }) => file),
    );
    const formerGenomic = former?.files.filter((file) => mayBeGenomic(file.path)) ?? [];
    const inDoubt = filesInDoubt(genomic, formerGenomic, imports.patients);
    const formerWord = lastOf(formerGenomic);
    // What was last said of the folder's former files goes before what is known of the files in
    // doubt.
    const last = formerWord ?? lastOf(inDoubt.map(({ file }) => file));
    const changed = changedFiles('folder', path, inDoubt, last);
    if (inDoubt.length > 0 && body.patient?.version !== changed.version) return { changed };
    // An answer that comes along when nothing is in doubt must not make a new patient of the
    // folder.
    const isNewPatient = inDoubt.length > 0 && body.patient?.isNew === true;
    for (const { file, standing, version } of genomic) {
      if (isSettled({ standing })) continue;
      // It may have stayed from the patient before, whose notebook must not get this one's rows.
      const isOthers = formerWord
        ? !formerGenomic.some(({ id }) => id === file.id)
        : samples.allHolding(file.id).some((one) => one.path === path && one.id !== former?.id);
      imports.patients.settle(version, standing === 'unclear' && (isNewPatient || isOthers));
      // Replaced in its place, so the order of the files stays. The search works by object
      // identity, as `genomic` holds the very entries of `identified`.
      identified[identified.findIndex((one) => one.file === file)] = await identify(file.path);
    }
    const files = identified.map(({ file }) => file);

    // Undefined and not an empty list, because the checks below go by truthiness and an empty
    // array would count as unread files. For the folder /data/run, /data/run/a.vcf becomes a.vcf.
    const unreadEntries = found.unread.length > 0 ? found.unread.map((one) => relative(path, one)) : undefined;
    if (files.length === 0) {
      const reason = unreadEntries ? `no files that can be read. Left out: ${unreadEntries.join(', ')}` : 'no files';
      throw new HttpError(400, `The folder "${name}" holds ${reason}.`);
    }

    // What could not be read may have been one.
    const lacksGenomicFile = !unreadEntries && !found.files.some(isOfSequencing);

    return database.atomically(() => {
      const sample = samples.registerFolder(name, path, files, isNewPatient);
      sampleCommands.restore(caller, sample, 'Its folder was opened again.');
      recentFiles.add({ kind: 'folder', name, path, fileCount: files.length });
      const workspaceId = workspaces.openOf(caller, sample)?.id;
      const { publicId: samplePublicId, name: sampleName } = sample;
      return { samplePublicId, workspaceId, sampleName, fileCount: files.length, unreadEntries, lacksGenomicFile };
    });
  }

  return [route(openLocalFile, 'desktop', openFile), route(openLocalFolder, 'desktop', openFolder)];
}

/**
 * `resolve` gives each place one spelling, so "/data/run/" and "/data/x/../run" both become
 * "/data/run" before samples are looked up by path.
 */
function requestedPath({ path, liftover }: Opening['body']): string {
  if (liftover) throw new HttpError(400, 'The local backend cannot lift a file over to another genome build.');
  if (!isAbsolute(path)) throw new HttpError(400, `"${path}" is not an absolute path.`);
  return resolve(path);
}
