/*
 * Builds the list of HTTP routes through which signed-in callers read, change, sign and delete
 * notebooks. A change to an existing notebook runs as a callback inside `workspaces.edit`, which
 * reads the notebook, lets the callback alter that object in place and log what it did, and then
 * stores both in one transaction. The local helpers wrap one another, from `takeOut` through
 * `writeVariant` and `write` to `writeAlsoSigned`, and each layer adds a check or narrows the
 * edit. Signing and attaching a file enter at the innermost layer, because they apply to signed
 * notebooks too.
 */
import type { Endpoint } from '#shared/api/endpoint';
import { listSampleEvents } from '#shared/api/samples';
import * as api from '#shared/api/workspaces';
import type { WorkspaceStatus } from '#shared/enumerations';
import { isSigned } from '#shared/signed-notebook';
import type { Caller } from '../http/caller.ts';
import { type Asked, route, type Route } from '../http/route.ts';
import { factsOfPatient } from '../samples/facts-of-patient.ts';
import type { DescribeTerm } from '../samples/sample-details.ts';
import type { SampleEvents } from '../samples/sample-events.ts';
import type { SampleFacts } from '../samples/sample-facts.ts';
import type { SampleLinks } from '../samples/sample-links.ts';
import type { Samples } from '../samples/samples.ts';
import * as notebook from './notebook-edits.ts';
import { subjectReader } from './report-subjects.ts';
import { sampleActivity } from './sample-activity.ts';
import { changedFacts, checkRead, checkSigner } from './signature.ts';
import * as variants from './variant-edits.ts';
import { type FileGenomes, onItsGenome } from './variant-genomes.ts';
import { checkEditable, type WorkspaceEdit } from './workspace-edit.ts';
import type { Workspaces } from './workspaces.ts';

/**
 * `Id` names further path parameters: `Target` alone asks for `workspaceId`, `Target<'variantId'>`
 * for both.
 */
interface Target<Id extends string = never> {
  caller: Caller;
  params: Record<'workspaceId' | Id, string>;
}

/**
 * Signing hands this on whole to `factsOfPatient`; the routes themselves use only the three stores
 * unpacked below.
 */
interface Stores {
  workspaces: Workspaces;
  samples: Samples;
  sampleFacts: SampleFacts;
  sampleEvents: SampleEvents;
  sampleLinks: SampleLinks;
}

export function workspaceRoutes(stores: Stores, describeTerm: DescribeTerm, genomes: FileGenomes): Route[] {
  const { workspaces, samples, sampleEvents } = stores;
  /** What a final or archived notebook takes too: another signature, and a file that is looked at. */
  const writeAlsoSigned = ({ caller, params }: Target, change: (edit: WorkspaceEdit) => void) =>
    workspaces.edit(caller, params.workspaceId, change);

  // The editable check sits inside the callback, so it judges the notebook as read in the same
  // transaction that stores the change, and a signature that came in just before is noticed.
  const write = (target: Target, change: (edit: WorkspaceEdit) => void) =>
    writeAlsoSigned(target, (edit) => {
      checkEditable(edit.workspace);
      change(edit);
    });

  const located = (addition: variants.Addition): variants.Addition => ({
    ...addition,
    variant: onItsGenome(addition.variant, genomes),
  });

  const add = (target: Target, additions: readonly variants.Addition[]) =>
    write(target, (edit) => {
      const { workspace } = edit;
      // Each variant is put on the genome of its file before it enters the notebook.
      variants.addVariants(edit, additions.map(located));
      // A page may still offer variants of a file that was deleted meanwhile. `withDeletions`
      // marks those with `fileDeletedFrom`, so it has to run after the additions are in the list.
      // It returns a new array, which must be assigned back to be stored.
      workspace.variants = workspaces.withDeletions(workspace.variants, workspace.samplePublicId);
    });

  const writeVariant = (target: Target<'variantId'>, change: (edit: variants.VariantEdit) => void) =>
    write(target, (edit) => change(variants.variantEdit(edit, target.params.variantId)));

  /** Takes a variant out, unless somebody has changed it since the page was read. */
  const takeOut = (
    { revision, ...target }: Target<'variantId'> & { revision?: number },
    removal: (edit: variants.VariantEdit) => void,
  ) =>
    writeVariant(target, (edit) => {
      // A revision is the position of an event in the history. With revision 40, and events 41
      // from the caller's own page, 42 `FILE_ADDED` and 43 from another page, only 43 is returned.
      // Without a revision the list is empty.
      const changes = workspaces.changesSince(target.caller, edit.workspace.id, revision);
      checkRead(target.caller, edit.workspace, {
        changes: changes.filter((change) => variants.isAbout(edit, change)),
        purpose: 'remove',
      });
      removal(edit);
    });

  /** What a request adds that can be added twice. The answer is always the notebook as it is by now. */
  const writeOnce = ({ caller, params, once }: Target & Pick<Asked<Endpoint>, 'once'>, write: () => unknown) => {
    // The braces drop the result of `write`, so no copy of the notebook passes through `once`; a
    // repeated request gets a fresh read instead of an old state.
    once(() => {
      write();
    });
    return workspaces.get(caller, params.workspaceId);
  };

  // For statuses that are no signature: `updateStatus` sends the signed ones to `sign`, so no
  // subject is stored here.
  const move = (target: Target, status: WorkspaceStatus) => write(target, (edit) => notebook.moveTo(edit, status));

  // Works in two steps, since the callback of an edit is synchronous and cannot wait for the
  // patient's facts: they are gathered first, and the notebook is then read again and signed in
  // one transaction.
  async function sign({ caller, params, body }: Asked<typeof api.archive>, status: WorkspaceStatus) {
    checkSigner(caller);
    // This first read serves only to find the sample.
    const sample = samples.get(caller, workspaces.get(caller, params.workspaceId).samplePublicId);
    // Others may change the notebook during this wait. That is why `subjectOf` is a function,
    // applied later to the notebook as the transaction reads it.
    const subjectOf = await subjectReader(() => factsOfPatient(stores, caller, sample), describeTerm);

    return writeAlsoSigned({ caller, params }, (edit) => {
      const { workspace } = edit;
      const changes = workspaces.changesSince(caller, workspace.id, body.revision);
      // A further signature, such as `FINAL` to `ARCHIVED`, keeps the subject of the first. A
      // draft that is archived directly takes the other branch and gets one.
      if (isSigned(workspace.status)) {
        checkRead(caller, workspace, { changes });
      } else {
        const subject = subjectOf(workspace);
        // `body.subject` is what the caller was shown. If it is left out, `facts` is undefined and
        // only the changes count.
        checkRead(caller, workspace, { changes, facts: body.subject && changedFacts(subject, body.subject) });
        workspace.subject = subject;
      }
      // Has to come last: the branch above depends on the status from before the signature.
      notebook.moveTo(edit, status);
    });
  }

  // What a page knew is told in two ways: `seen` accompanies a single value to its edit function,
  // while `revision` is compared with the history for removals, deletion and signatures.
  return [
    route(api.createWorkspace, 'signed-in', ({ caller, body, once }) =>
      once(() => workspaces.create(caller, samples.get(caller, body.samplePublicId), body.name, body.description)),
    ),
    route(api.listWorkspacesBySample, 'signed-in', ({ caller, params }) => ({
      workspaces: workspaces.ofSample(caller, samples.find(caller, params.sampleId)?.publicId ?? params.sampleId),
    })),
    route(api.getWorkspace, 'signed-in', ({ caller, params }) => workspaces.get(caller, params.workspaceId)),
    route(api.copyWorkspace, 'signed-in', ({ caller, params, once }) =>
      once(() => workspaces.copy(caller, params.workspaceId)),
    ),
    route(api.deleteWorkspace, 'signed-in', ({ caller, params, body }) =>
      workspaces.delete(caller, params.workspaceId, body.revision),
    ),
    route(api.getWorkspaceHistory, 'signed-in', ({ caller, params }) => workspaces.history(caller, params.workspaceId)),
    route(listSampleEvents, 'signed-in', ({ caller, query }) => {
      const sample = samples.get(caller, query.sample);
      // Events are stored under the sample's `publicId`, so the history is looked up by that and
      // not by the id in the query.
      const history = workspaces.historyOfSample(caller, sample.publicId);
      return sampleActivity(sample, sampleEvents.of(sample), history, query.coarseOnly);
    }),

    route(api.updateStatus, 'signed-in', (asked) =>
      isSigned(asked.body.status) ? sign(asked, asked.body.status) : move(asked, asked.body.status),
    ),
    route(api.moveToReview, 'signed-in', (asked) => move(asked, 'REVIEW')),
    route(api.moveToFinal, 'signed-in', (asked) => sign(asked, 'FINAL')),
    route(api.archive, 'signed-in', (asked) => sign(asked, 'ARCHIVED')),
    // Looking at a file attaches it.
    route(api.addFile, 'signed-in', ({ body: { fileRef, fileType, label }, ...target }) =>
      writeAlsoSigned(target, (edit) => notebook.addFile(edit, { fileRef, fileType, label })),
    ),
    route(api.removeFile, 'signed-in', (asked) =>
      write(asked, (edit) => notebook.removeFile(edit, asked.params.fileId)),
    ),

    route(api.updateName, 'signed-in', ({ body, ...target }) =>
      write(target, (edit) => notebook.rename(edit, body.name, body.seen)),
    ),
    route(api.updateMetadata, 'signed-in', ({ body: { name, description, seen }, ...target }) =>
      write(target, (edit) => {
        // An empty name counts as not given, but an empty description is a value: `{ name: '',
        // description: '' }` keeps the name and clears the description. Both run in one edit, so
        // if the second throws, the rename is not stored either.
        if (name) notebook.rename(edit, name, seen && { name: seen.name });
        if (description !== undefined) notebook.describe(edit, description, seen && { description: seen.description });
      }),
    ),
    route(api.updateAssignment, 'signed-in', ({ body, ...target }) =>
      write(target, (edit) => notebook.assign(edit, body.assignedTo, body.seen)),
    ),
    route(api.updatePhenotype, 'signed-in', ({ body, ...target }) =>
      write(target, (edit) => notebook.setPhenotype(edit, body.phenotype, body.seen)),
    ),

    route(api.addVariant, 'signed-in', ({ body, ...target }) => writeOnce(target, () => add(target, [body]))),
    route(api.addVariants, 'signed-in', ({ body, ...target }) => writeOnce(target, () => add(target, body.additions))),
    route(api.removeVariant, 'signed-in', ({ body, ...target }) =>
      takeOut({ ...target, ...body }, (edit) => variants.removeVariant(edit, body.hardDelete)),
    ),
    route(api.changeVariantTier, 'signed-in', ({ body, ...target }) =>
      writeVariant(target, (edit) => variants.changeTier(edit, body.newTier, body.seen, body.reason)),
    ),
    route(api.toggleVariantInterest, 'signed-in', ({ body, ...target }) =>
      writeVariant(target, (edit) => variants.setInterest(edit, body.variantOfInterest)),
    ),
    route(api.addVariantComment, 'signed-in', ({ body, attempt, ...target }) =>
      writeOnce(target, () => writeVariant(target, (edit) => variants.addComment(edit, body.commentText, attempt))),
    ),
    route(api.setVariantHypothesis, 'signed-in', ({ body, ...target }) =>
      writeVariant(target, (edit) => variants.setHypothesis(edit, body.hypothesis.summary, body.seen)),
    ),
    route(api.removeVariantHypothesis, 'signed-in', ({ body, ...target }) =>
      writeVariant(target, (edit) => variants.setHypothesis(edit, undefined, body.seen)),
    ),

    route(api.addVariantToReport, 'signed-in', ({ body, ...target }) =>
      write(target, (edit) => variants.addToReport(variants.variantEdit(edit, body.variantId))),
    ),
    route(api.removeVariantFromReport, 'signed-in', ({ body, ...target }) =>
      takeOut({ ...target, ...body }, variants.removeFromReport),
    ),
    route(api.updateVariantReportComment, 'signed-in', ({ body, ...target }) =>
      writeVariant(target, (edit) => variants.setReportComment(edit, body.commentText, body.seen)),
    ),
    route(api.updateReportText, 'signed-in', ({ body, ...target }) =>
      write(target, (edit) => notebook.setReportText(edit, body.reportText, body.seen)),
    ),
  ];
}
