/*
 * Opens the database, the table engines and the readers, builds the stores on them, and hands all
 * of it out as one object. Construction runs from the bottom up: the database first, then the
 * stores that only need it, then the imports, which join readers, engine and samples, and last the
 * jobs, which work through the imports. One instance of each shared part, such as the sample
 * events or the workspaces, is passed to all that need it here. The returned close method takes
 * the parts down again, the database last.
 */
import { join } from 'node:path';
import { accountStores } from './account/account-stores.ts';
import { SavedClassifications } from './acmg/saved-classifications.ts';
import { Attempts } from './database/attempts.ts';
import { Database } from './database/database.ts';
import { annotateFully } from './files/annotations/annotate.ts';
import { ReferenceTables } from './files/annotations/reference-tables.ts';
import { openBigBed } from './files/bed/big-bed-file.ts';
import { AnnotatedFiles } from './files/imports/annotated-files.ts';
import { FileGenomes } from './files/imports/file-genomes.ts';
import { FilePatients } from './files/imports/file-patients.ts';
import { Imports } from './files/imports/imports.ts';
import { openRecords } from './files/imports/open-records.ts';
import { openParquet } from './files/parquet/parquet-file.ts';
import { BrowserData } from './genes/browser-data/browser-data.ts';
import { RecentFiles } from './home/recent-files.ts';
import { Hub } from './hub/hub.ts';
import { JobRunner } from './jobs/job-runner.ts';
import { Jobs } from './jobs/jobs.ts';
import { KeptFiles } from './database/kept-files.ts';
import { GenesLists } from './lists/genes-lists.ts';
import { PenetranceEvidences } from './lists/penetrance-evidences.ts';
import { VariantsLists } from './lists/variants-lists.ts';
import { ManagedFiles } from './managed-files/managed-files.ts';
import { Presets } from './presets/presets.ts';
import { UserSettingsStore } from './presets/user-settings.ts';
import { Attachments } from './samples/attachments.ts';
import { AwaitedFiles } from './samples/awaited-files.ts';
import { nameOf } from './samples/file-places.ts';
import { InputFiles } from './samples/input-files.ts';
import { Population } from './samples/population.ts';
import { SampleCommands } from './samples/sample-commands.ts';
import { SampleEvents } from './samples/sample-events.ts';
import { SampleFacts } from './samples/sample-facts.ts';
import { SampleLinks } from './samples/sample-links.ts';
import { Samples } from './samples/samples.ts';
import { Submissions } from './samples/submissions.ts';
import { Readers } from './reader/readers.ts';
import type { RunningServices } from './running-services.ts';
import type { Settings } from './settings.ts';
import { EngineApart } from './tables/engine-apart.ts';
import { TableEngine } from './tables/table-engine.ts';
import { ClinvarSubmissions } from './tools/clinvar-submissions.ts';
import { lastWordOn } from './workspaces/last-word.ts';
import { Workspaces } from './workspaces/workspaces.ts';

/**
 * Resolved against this module's own address, so the service may be started from any working
 * directory.
 */
export const READER_PROGRAM = new URL('./reader-worker.ts', import.meta.url);

/**
 * Derived from what the function returns: a store added there is in the type at once, and needs no
 * second declaration.
 */
export type Stores = Awaited<ReturnType<typeof openStores>>;

/** Everything that routes read and write. `scratch` is this run's own folder. */
export async function openStores(
  settings: Settings,
  scratch: string,
  services: RunningServices,
  portalAddress: () => Promise<string>,
) {
  // Comes first, because nearly everything below is given this one connection.
  const database = await Database.open(settings.dataDir);
  const ofAccounts = accountStores(database, settings.dataDir, portalAddress);
  // Three sets of kept copies share the database and the data directory, and differ by the name
  // given last. Samples gets the folder of the first, while the input files further down get the
  // set itself.
  const sampleCopies = new KeptFiles(database, settings.dataDir, 'sample-files');
  const attachedCopies = new KeptFiles(database, settings.dataDir, 'attachments');
  const managedCopies = new KeptFiles(database, settings.dataDir, 'managed-files');
  const samples = new Samples(database, sampleCopies.folder);
  const sampleEvents = new SampleEvents(database);
  // The order of these lines matters: links need the events, and the commands need events, links
  // and workspaces.
  const sampleLinks = new SampleLinks(database, sampleEvents);
  const workspaces = new Workspaces(database);
  const sampleCommands = new SampleCommands(database, sampleEvents, sampleLinks, workspaces);
  const sampleFacts = new SampleFacts(database, sampleEvents);
  const attachments = new Attachments(database, sampleEvents, attachedCopies);
  const awaitedFiles = new AwaitedFiles(database, services);
  // Awaited before any store is returned, so no route of this service can be adding a copy
  // meanwhile. A new set of copies has to join this list as well, or its unfinished ones stay on
  // the disk.
  for (const copies of [sampleCopies, attachedCopies, managedCopies]) await copies.removeUnfinished(services);
  const readers = new Readers(READER_PROGRAM, settings.readerMs);
  // Both engines keep their tables in this run's scratch folder, each in a subfolder of its own.
  // What they write there is not meant to outlive the run, unlike the data directory.
  const engine = await TableEngine.start(join(scratch, 'tables'));
  const engineApart = new EngineApart(join(scratch, 'tables-apart'));
  // Passed as a function, so that the genomes can reach the workspaces without holding them.
  const genomes = new FileGenomes(database, (known, caller) => workspaces.followGenome(known, caller));
  // Two of the formats are wrapped to fit the common call of file, start and run. Parquet is given
  // the separate engine in place of the run, and plain records leave out the start.
  const imports = await Imports.start({
    readers,
    engine,
    genomes,
    annotated: new AnnotatedFiles(database),
    patients: new FilePatients(database, (fileId) => lastWordOn(database, fileId)),
    cacheDir: settings.cacheDir,
    tierBytes: settings.tierBytes,
    formats: [
      openBigBed,
      (file, start) => openParquet(file, start, engineApart),
      (file, _, run) => openRecords(file, run),
    ],
    // The caller goes along to the samples, which find nothing for a stranger. That undefined is
    // passed on as it is, so an import learns neither the path nor the name of another's file.
    findFile(caller, fileId) {
      const file = samples.findFile(caller, fileId);
      return file && { path: file.path, name: nameOf(file) };
    },
  });
  const browserData = new BrowserData(settings);
  const referenceTables = new ReferenceTables(engine);
  const jobs = new Jobs(database, sampleEvents, services);
  // A job annotates inside withFile, so it depends on the imports, the reference tables and the
  // browser data at once. The signal goes to the annotation, not to withFile.
  const jobRunner = new JobRunner(jobs, (caller, fileId, signal) =>
    imports.withFile(caller, fileId, (file) => annotateFully({ referenceTables, browserData }, file, signal)),
  );

  // The input files know the workspaces as notebooks, but it is the same instance. The two preset
  // stores share a database and are kept apart by their kind, filter or view.
  return {
    ...ofAccounts,
    attempts: new Attempts(database),
    samples,
    sampleEvents,
    sampleLinks,
    inputFiles: new InputFiles(
      { database, samples, sampleFacts, sampleEvents, sampleLinks, imports, awaitedFiles, notebooks: workspaces },
      sampleCopies,
    ),
    awaitedFiles,
    attachments,
    submissions: new Submissions({ database, samples, sampleFacts, sampleCommands, sampleEvents }),
    population: new Population(database, sampleEvents),
    sampleCommands,
    sampleFacts,
    workspaces,
    recentFiles: new RecentFiles(database),
    filterPresets: new Presets(database, 'filter'),
    viewPresets: new Presets(database, 'view'),
    userSettings: new UserSettingsStore(database),
    managedFiles: new ManagedFiles(database, managedCopies),
    savedClassifications: new SavedClassifications(database),
    genesLists: new GenesLists(database),
    variantsLists: new VariantsLists(database),
    penetranceEvidences: new PenetranceEvidences(database),
    browserData,
    clinvarSubmissions: new ClinvarSubmissions(settings.clinvar),
    hub: new Hub(settings.dataDir, engine, engineApart),
    readers,
    engine,
    referenceTables,
    genomes,
    imports,
    jobs,
    jobRunner,
    // Stops the users of a part before the part itself. Whoever adds a store that works in the
    // background has to stop it here, ahead of the engine or database it uses.
    async close(): Promise<void> {
      readers.stop();
      // Jobs and imports are stopped together, and both are awaited: a job runs through the
      // imports, and either may still be using an engine.
      await Promise.all([jobRunner.stop(), imports.stop()]);
      engineApart.stop();
      // These tables were built on the engine, so they have to finish before it stops.
      await referenceTables.stop();
      await engine.stop();
      ofAccounts.connectAttempt.cancel();
      // Last, since the stores and the jobs hold this connection.
      database.close();
    },
  };
}
