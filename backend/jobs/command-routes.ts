/*
 * Turns requests about one sample into changes of its sharing, labels, removal state and
 * annotation, and drops the locally stored variants of its files. Both handlers look the sample up
 * for the caller before they change anything. Recomputing queues an annotation job and answers
 * without waiting for it, whereas removing variants is refused while a job is active and answers
 * only once the files are discarded.
 */
import { removeSampleVariants } from '#shared/api/population';
import { executeSampleCommand } from '#shared/api/sample-commands';
import { isJobActive } from '#shared/orchestrator-job';
import { tidyLabels } from '#shared/sample-labels';
import type { Imports } from '../files/imports/imports.ts';
import type { Caller } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import { nameOf } from '../samples/file-places.ts';
import type { SampleCommands } from '../samples/sample-commands.ts';
import type { SampleFacts } from '../samples/sample-facts.ts';
import type { LocalSample } from '../samples/local-sample.ts';
import type { Samples } from '../samples/samples.ts';
import { variantFilesOf } from '../samples/variant-files.ts';
import type { JobRunner } from './job-runner.ts';
import type { Jobs } from './jobs.ts';

interface Stores {
  samples: Samples;
  sampleFacts: SampleFacts;
  sampleCommands: SampleCommands;
  imports: Imports;
  jobs: Jobs;
  jobRunner: JobRunner;
}

export function commandRoutes({ samples, sampleFacts, sampleCommands, imports, jobs, jobRunner }: Stores): Route[] {
  function addLabels(caller: Caller, sample: LocalSample, labels: string[]): void {
    const added = tidyLabels(labels);
    if (added.length === 0) throw new HttpError(400, 'Name at least one label.');
    const present = sampleFacts.of(sample).labels;
    // With the labels a and b present, adding b ends here without a change, while adding b and c
    // goes on.
    if (added.every((label) => present.includes(label))) return;
    sampleFacts.change(caller, sample, { labels: [...present, ...added] }, { labels: present });
  }

  /** Does not wait for the job, which would hold up the next sample's command. */
  function compute(caller: Caller, sample: LocalSample, text: string): void {
    // A refusal, for want of a variant file or because a job is already active, is thrown by the
    // call itself and not through the promise. It therefore reaches the caller, and the event
    // below is not recorded. Later failures are caught in the runner, so the promise can be
    // dropped.
    void jobRunner.annotate(caller, sample);
    sampleCommands.record(caller, sample, 'sample_recompute', 'SAMPLE_TASK_EXECUTED', text);
  }

  function continueComputations(caller: Caller, sample: LocalSample): void {
    const [last] = jobs.list(caller, sample);
    // The list is newest first, so the latest job alone decides: after a failed or cancelled one,
    // or with none at all, a new job starts, even if an earlier one succeeded.
    if (last && (last.status === 'SUCCEEDED' || isJobActive(last))) return;
    compute(caller, sample, 'The computations are continued.');
  }

  return [
    route(executeSampleCommand, 'signed-in', ({ caller, body: { name, sampleId, organization, comment, labels } }) => {
      const sample = samples.get(caller, sampleId);
      const commands = {
        ORGANIZATION_ADD: () => sampleCommands.share(caller, sample, organization),
        ORGANIZATION_REMOVE: () => sampleCommands.unshare(caller, sample, organization),
        SAMPLE_REMOVE: () => sampleCommands.remove(caller, sample, comment),
        SAMPLE_RESTORE: () => sampleCommands.restore(caller, sample, comment),
        SAMPLE_RECOMPUTE_FROM_BEGINNING: () => compute(caller, sample, 'The computations start from the beginning.'),
        SAMPLE_CONTINUE_COMPUTATIONS: () => continueComputations(caller, sample),
        SAMPLE_ADD_LABELS: () => addLabels(caller, sample, labels),
      };
      // The table holds functions, so looking one up runs nothing but the command that was asked
      // for.
      commands[name]();
    }),

    route(removeSampleVariants, 'signed-in', async ({ caller, body }) => {
      const sample = samples.get(caller, body.id);
      // A job that still waits counts as active too, as it has yet to go through these same files.
      if (jobs.list(caller, sample).some(isJobActive)) throw new HttpError(409, 'This sample is being annotated.');
      for (const file of variantFilesOf(sample)) {
        if (imports.isReadable(caller, file.id)) await imports.discard(file.id, nameOf(file));
      }
      const text = 'Its variants were removed from the local tables.';
      // Comes after the loop, so that a discard that fails leaves no event claiming the removal.
      sampleCommands.record(caller, sample, 'variants_db_removal', 'SAMPLE_ACTION_EXECUTED', text);
    }),
  ];
}
