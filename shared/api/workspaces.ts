/*
 * Declares the requests that create, list, read, change, copy and delete the notebooks of a
 * sample, with their status, files, variants and report. The bodies are put together from shared
 * groups of fields: one for what is accepted but not used, others for the revision that the sender
 * has read, and `replacing` for values that take the place of earlier ones. The types at the end
 * are derived from these schemas, so a changed body changes its type as well.
 */
import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { count, filledText, keptAsSent, listOf, replacing } from '#shared/api/fields';
import type { BodyOf } from '#shared/api/outgoing';
import { MAX_FULL_ROWS } from '#shared/api/tables';
import { FileType, SampleRole, VariantTier, WorkspaceStatus, WorkspaceVariantType } from '#shared/enumerations';
import type { VariantSnapshot, Workspace, WorkspaceHistoryEvent, WorkspaceList } from '#shared/workspace';

const NOTEBOOK = '/api-x/v1/workspace/:workspaceId';
/** `variantId` is the `id` of a `WorkspaceVariant`, not its key. */
const VARIANT = `${NOTEBOOK}/variants/:variantId`;
/**
 * Differs from `VARIANT` by the `report` segment: a DELETE here belongs to
 * `removeVariantFromReport`, one there to `removeVariant`.
 */
const REPORTED_VARIANT = `${NOTEBOOK}/report/variants/:variantId`;

/** Every change answers the whole notebook. */
const answer = answers<Workspace>();

/**
 * Lets a missing or undefined value pass, and an empty string, but not null. Where null has to
 * pass, as in `updateAssignment`, `v.nullish` is needed.
 */
const optionalText = v.optional(v.string());
/**
 * Any value passes, so a malformed one cannot fail the request. The keys are declared all the
 * same, because `v.object` drops those it does not know and the derived types would lack them.
 */
const ignored = v.optional(v.unknown());

/** The page sends these along, but the author is the caller and the ids are those of the path. */
const action = { actor: ignored, workspaceId: ignored };
/**
 * For paths that hold `:variantId`. `addVariantToReport` has no such path, so it starts from
 * `action` and requires the id in its body.
 */
const variantAction = { ...action, variantId: ignored };

/**
 * Does not spread `action`, since there is no notebook yet whose id could be sent along. The
 * sample is named in the body, not in the path.
 */
export const createWorkspace = endpoint('POST', '/api-x/v1/workspace', {
  body: v.object({ actor: ignored, samplePublicId: filledText, name: optionalText, description: optionalText }),
  answer,
});

export const listWorkspacesBySample = endpoint('GET', '/api-x/v1/workspace/by-sample/:sampleId', {
  answer: answers<WorkspaceList>(),
});

export const getWorkspace = endpoint('GET', NOTEBOOK, { answer });

export const getWorkspaceHistory = endpoint('GET', `${NOTEBOOK}/history`, {
  answer: answers<WorkspaceHistoryEvent[]>(),
});

export const copyWorkspace = endpoint('POST', `${NOTEBOOK}/copy`, { answer });

/** The revision that its sender has read: another one is not deleted. */
export const deleteWorkspace = endpoint('DELETE', NOTEBOOK, {
  body: v.object({ ...action, revision: v.optional(count) }),
  answer: answers<void>(),
});

// Status

/** What its signer has read of a notebook that becomes final or archived: another one is not locked. */
const signature = {
  revision: v.optional(count),
  subject: v.optional(
    v.object({
      patientSex: v.string(),
      primaryDiagnosis: v.string(),
      hpoTerms: listOf(v.string()),
      collectionDate: v.string(),
    }),
  ),
};

/**
 * Takes any status, so the body has room for a signature. Both of its fields are optional, and a
 * change that locks nothing passes without them.
 */
export const updateStatus = endpoint('PUT', `${NOTEBOOK}/status`, {
  body: v.object({ ...action, ...signature, status: v.enum(WorkspaceStatus) }),
  answer,
});

/**
 * Takes no signature: a `revision` sent here is dropped by `v.object` and does not reach the
 * parsed body.
 */
export const moveToReview = endpoint('POST', `${NOTEBOOK}/move-to-review`, { body: v.object(action), answer });

export const moveToFinal = endpoint('POST', `${NOTEBOOK}/move-to-final`, {
  body: v.object({ ...action, ...signature }),
  answer,
});

/**
 * Has the same body as `moveToFinal`. `SignAction` is derived from this one alone, so a field
 * added to only one of the two would make the type wrong for the other.
 */
export const archive = endpoint('POST', `${NOTEBOOK}/archive`, { body: v.object({ ...action, ...signature }), answer });

// Description and files

export const updateName = endpoint('PUT', `${NOTEBOOK}/name`, {
  body: v.object({ ...action, ...replacing({ name: filledText }) }),
  answer,
});

/** What is absent stays as it is. */
export const updateMetadata = endpoint('PUT', `${NOTEBOOK}/metadata`, {
  body: v.object({ ...action, ...replacing({ name: optionalText, description: optionalText }) }),
  answer,
});

/** Naming nobody takes the assignment back. */
export const updateAssignment = endpoint('PUT', `${NOTEBOOK}/assignment`, {
  body: v.object({
    ...action,
    ...replacing({
      assignedTo: v.pipe(
        v.nullish(v.object({ userPublicId: v.string(), displayName: v.string() })),
        v.transform((assignee) => assignee ?? undefined),
      ),
    }),
  }),
  answer,
});

/**
 * Description and terms go through `replacing` as one value, `phenotype`, whereas `updateMetadata`
 * hands over its name and description as two.
 */
export const updatePhenotype = endpoint('PUT', `${NOTEBOOK}/phenotype`, {
  body: v.object({
    ...action,
    ...replacing({ phenotype: v.object({ description: optionalText, hpoTerms: v.optional(listOf(v.string())) }) }),
  }),
  answer,
});

/**
 * Of the file only `location` has to be given. A body without names, type or label passes.
 */
export const addFile = endpoint('POST', `${NOTEBOOK}/files`, {
  body: v.object({
    ...action,
    fileRef: v.object({ location: filledText, displayName: optionalText, samplePublicId: optionalText }),
    fileType: v.optional(v.enum(FileType)),
    label: optionalText,
  }),
  answer,
});

export const removeFile = endpoint('DELETE', `${NOTEBOOK}/files/:fileId`, { answer });

// Variants

const addition = {
  variant: v.object({
    id: filledText,
    variantRef: v.object({ type: v.enum(WorkspaceVariantType), sourceId: v.string(), variantId: filledText }),
    involvedRoles: v.optional(listOf(v.enum(SampleRole))),
    variantSnapshot: v.optional(keptAsSent<VariantSnapshot>()),
  }),
  initialTier: v.optional(v.enum(VariantTier)),
  initialComment: optionalText,
};

/**
 * The fields of `addition` lie directly in the body here. In `addVariants` each addition is an
 * object of its own in a list, so a new field in `addition` reaches both requests.
 */
export const addVariant = endpoint('POST', `${NOTEBOOK}/variants`, {
  body: v.object({ ...action, ...addition }),
  answer,
});

/** All of them or none. */
export const addVariants = endpoint('POST', `${NOTEBOOK}/variants/all`, {
  body: v.object({ ...action, additions: listOf(v.object(addition), MAX_FULL_ROWS) }),
  // A long deletion names thousands of genes, in some 130 kB. A page of a table has few of those.
  maxBodyMegabytes: 24,
  answer,
});

/** The revision that its sender has read: what somebody has changed since is not taken out. */
const removal = { revision: v.optional(count) };

/**
 * Without `hardDelete` the parsed body holds false, so a hard deletion has to be asked for
 * explicitly.
 */
export const removeVariant = endpoint('DELETE', VARIANT, {
  body: v.object({ ...variantAction, ...removal, hardDelete: v.optional(v.boolean(), false) }),
  answer,
});

/**
 * `reason` stands outside `replacing`: it accompanies the change and is not itself a value that
 * gets replaced.
 */
export const changeVariantTier = endpoint('PUT', `${VARIANT}/tier`, {
  body: v.object({ ...variantAction, ...replacing({ newTier: v.enum(VariantTier) }), reason: optionalText }),
  answer,
});

/** Without a value the flag is flipped. */
export const toggleVariantInterest = endpoint('PUT', `${VARIANT}/interest`, {
  body: v.object({ ...variantAction, variantOfInterest: v.optional(v.boolean()) }),
  answer,
});

/**
 * A comment is added and replaces nothing, so the body has neither a `revision` nor the `seen`
 * that comes with `replacing`. It may not be empty, unlike the comment of the report.
 */
export const addVariantComment = endpoint('POST', `${VARIANT}/comments`, {
  body: v.object({ ...variantAction, commentText: filledText }),
  answer,
});

/**
 * `replacing` adds a `seen` field to those it is given. Kept as a constant because setting a
 * hypothesis needs all of the fields and removing it needs `seen` alone.
 */
const hypothesis = replacing({ hypothesis: v.object({ summary: filledText, actor: ignored }) });

export const setVariantHypothesis = endpoint('PUT', `${VARIANT}/hypothesis`, {
  body: v.object({ ...variantAction, ...hypothesis }),
  answer,
});

/**
 * There is no new summary to send, so only `seen` is taken over. It has the same schema as in
 * `setVariantHypothesis`, and the two stay in step.
 */
export const removeVariantHypothesis = endpoint('DELETE', `${VARIANT}/hypothesis`, {
  body: v.object({ seen: hypothesis.seen }),
  answer,
});

// Report

export const addVariantToReport = endpoint('POST', `${NOTEBOOK}/report/variants`, {
  body: v.object({ ...action, variantId: v.string() }),
  answer,
});

export const removeVariantFromReport = endpoint('DELETE', REPORTED_VARIANT, { body: v.object(removal), answer });

/**
 * Plain `v.string()`, so an empty text is a valid new comment. The same holds for
 * `updateReportText`.
 */
export const updateVariantReportComment = endpoint('PUT', `${REPORTED_VARIANT}/comment`, {
  body: v.object({ ...variantAction, ...replacing({ commentText: v.string() }) }),
  answer,
});

export const updateReportText = endpoint('PUT', `${NOTEBOOK}/report/text`, {
  body: v.object({ ...action, ...replacing({ reportText: v.string() }) }),
  answer,
});

export type CreateWorkspaceRequest = BodyOf<typeof createWorkspace>;
/**
 * Derived from `moveToReview` because its body is `action` and nothing else.
 */
export type WorkspaceAction = BodyOf<typeof moveToReview>;
export type DeleteAction = BodyOf<typeof deleteWorkspace>;
export type SignAction = BodyOf<typeof archive>;
export type UpdateStatusAction = BodyOf<typeof updateStatus>;
export type UpdateNameAction = BodyOf<typeof updateName>;
export type UpdateMetadataAction = BodyOf<typeof updateMetadata>;
export type UpdateAssignmentAction = BodyOf<typeof updateAssignment>;
export type UpdatePhenotypeAction = BodyOf<typeof updatePhenotype>;
export type AddFileAction = BodyOf<typeof addFile>;
export type AddVariantAction = BodyOf<typeof addVariant>;
export type AddVariantsAction = BodyOf<typeof addVariants>;
/**
 * The schema leaves `variantId` optional and unknown, as the path has it. The intersection with
 * `VariantAction` makes it a required string, because unknown & string is string, so code that
 * builds the path from such an action can rely on it.
 */
export type RemoveVariantAction = VariantAction & BodyOf<typeof removeVariant>;
export type ChangeTierAction = VariantAction & BodyOf<typeof changeVariantTier>;
export type VariantInterestAction = VariantAction & BodyOf<typeof toggleVariantInterest>;
export type VariantCommentAction = VariantAction & BodyOf<typeof addVariantComment>;
export type SetHypothesisAction = VariantAction & BodyOf<typeof setVariantHypothesis>;
/**
 * The body declares only `seen`. Here the intersection also brings in `variantId`, `actor` and
 * `workspaceId`.
 */
export type RemoveHypothesisAction = VariantAction & BodyOf<typeof removeVariantHypothesis>;
export type ReportCommentAction = VariantAction & BodyOf<typeof updateVariantReportComment>;
/**
 * The base of the variant actions above, taken from the one body that requires `variantId` as a
 * string. Making the id optional in `addVariantToReport` would loosen all of them.
 */
export type VariantAction = BodyOf<typeof addVariantToReport>;
export type ReportTextAction = BodyOf<typeof updateReportText>;
