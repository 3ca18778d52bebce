import { FileType, SampleRole, VariantTier, WorkspaceStatus, WorkspaceVariantType } from '#shared/enumerations';
import { isRecord } from '#shared/json';
import type { VariantSnapshot } from '#shared/workspace';
import { LOCAL_USER as caller } from '../account/local-user.ts';
import { route, type Method, type Route } from '../http/route.ts';
import {
  boolean,
  filledText,
  listOf,
  object,
  oneOf,
  optional,
  requiredQuery,
  satisfying,
  text,
} from '../http/shape.ts';
import type { Samples } from '../samples/samples.ts';
import * as notebook from './notebook-edits.ts';
import { sampleActivity } from './sample-activity.ts';
import * as variants from './variant-edits.ts';
import { checkEditable, type WorkspaceEdit } from './workspace-edit.ts';
import type { Workspaces } from './workspaces.ts';

const BASE = '/api-x/v1/workspace';

const person = object({ userPublicId: text, displayName: text });
const tier = oneOf(Object.values(VariantTier));
const naming = { name: optional(text), description: optional(text) };
const phenotype = object({ description: optional(text), hpoTerms: optional(listOf(text)) });

const newVariant = object({
  id: filledText,
  variantRef: object({ type: oneOf(Object.values(WorkspaceVariantType)), sourceId: text, variantId: filledText }),
  involvedRoles: optional(listOf(oneOf(Object.values(SampleRole)))),
  // The page's own copy of a row: it is kept as it comes.
  variantSnapshot: optional(satisfying((value): value is VariantSnapshot => isRecord(value), 'an object')),
});

const newFile = object({
  fileRef: object({ location: filledText, displayName: optional(text), samplePublicId: optional(text) }),
  fileType: optional(oneOf(Object.values(FileType))),
  label: optional(text),
});

type Change<Edit> = (edit: Edit, body: unknown, itemId: string) => void;

export function workspaceRoutes(workspaces: Workspaces, samples: Samples): Route[] {
  /** A write that answers the whole notebook. `path` follows the notebook's id and may hold an `:item`. */
  const write = (method: Method, path: string, change: Change<WorkspaceEdit>) =>
    route(method, `${BASE}/:id/${path}`, ({ params, body }) => {
      const { item = '' }: Partial<Record<string, string>> = params;
      return workspaces.edit(caller, params.id, (edit) => change(edit, body, item));
    });

  /** A write of findings, which a final or archived notebook refuses. */
  const writeContent = (method: Method, path: string, change: Change<WorkspaceEdit>) =>
    write(method, path, (edit, body, item) => {
      checkEditable(edit.workspace);
      change(edit, body, item);
    });

  const writeVariant = (method: Method, path: string, change: Change<variants.VariantEdit>) =>
    writeContent(method, path, (edit, body, item) => change(variants.variantEdit(edit, item), body, item));

  return [
    route('POST', BASE, ({ body }) => {
      const { samplePublicId, name, description } = object({ samplePublicId: filledText, ...naming })(body);
      return workspaces.create(caller, samples.get(caller, samplePublicId), name, description);
    }),
    route('GET', `${BASE}/by-sample/:id`, ({ params }) => ({ workspaces: workspaces.ofSample(caller, params.id) })),
    route('GET', `${BASE}/:id`, ({ params }) => workspaces.get(caller, params.id)),
    route('GET', `${BASE}/:id/history`, ({ params }) => workspaces.history(caller, params.id)),
    route('POST', `${BASE}/:id/copy`, ({ params }) => workspaces.copy(caller, params.id)),
    route('DELETE', `${BASE}/:id`, ({ params }) => workspaces.delete(caller, params.id)),
    route('GET', '/api-events/events', ({ query }) => {
      const sample = samples.get(caller, requiredQuery(query, 'sample'));
      return sampleActivity(
        sample,
        workspaces.historyOfSample(caller, sample.publicId),
        query.get('coarseOnly') === 'true',
      );
    }),

    write('PUT', 'status', (edit, body) =>
      notebook.moveTo(edit, object({ status: oneOf(Object.values(WorkspaceStatus)) })(body).status),
    ),
    write('POST', 'move-to-review', (edit) => notebook.moveTo(edit, 'REVIEW')),
    write('POST', 'move-to-final', (edit) => notebook.moveTo(edit, 'FINAL')),
    write('POST', 'archive', (edit) => notebook.moveTo(edit, 'ARCHIVED')),
    // Looking at a file attaches it, and that must stay possible in a signed notebook.
    write('POST', 'files', (edit, body) => notebook.addFile(edit, newFile(body))),
    writeContent('DELETE', 'files/:item', (edit, _, fileId) => notebook.removeFile(edit, fileId)),

    writeContent('PUT', 'name', (edit, body) => notebook.rename(edit, object({ name: filledText })(body).name)),
    writeContent('PUT', 'metadata', (edit, body) => {
      const { name, description } = object(naming)(body);
      if (name) notebook.rename(edit, name);
      if (description !== undefined) notebook.setPhenotype(edit, { ...edit.workspace.phenotype, description });
    }),
    writeContent('PUT', 'assignment', (edit, body) =>
      notebook.assign(edit, object({ assignedTo: optional(person) })(body).assignedTo),
    ),
    writeContent('PUT', 'phenotype', (edit, body) =>
      notebook.setPhenotype(edit, object({ phenotype })(body).phenotype),
    ),

    writeContent('POST', 'variants', (edit, body) => {
      const action = object({ variant: newVariant, initialTier: optional(tier), initialComment: optional(text) })(body);
      variants.addVariant(edit, action.variant, action.initialTier, action.initialComment);
    }),
    writeVariant('DELETE', 'variants/:item', (edit, body) =>
      variants.removeVariant(edit, isRecord(body) && body['hardDelete'] === true),
    ),
    writeVariant('PUT', 'variants/:item/tier', (edit, body) => {
      const { newTier, reason } = object({ newTier: tier, reason: optional(text) })(body);
      variants.changeTier(edit, newTier, reason);
    }),
    writeVariant('PUT', 'variants/:item/interest', (edit, body) =>
      variants.setInterest(edit, object({ variantOfInterest: optional(boolean) })(body).variantOfInterest),
    ),
    writeVariant('POST', 'variants/:item/comments', (edit, body) =>
      variants.addComment(edit, object({ commentText: filledText })(body).commentText),
    ),
    writeVariant('PUT', 'variants/:item/hypothesis', (edit, body) =>
      variants.setHypothesis(edit, object({ hypothesis: object({ summary: filledText }) })(body).hypothesis.summary),
    ),
    writeVariant('DELETE', 'variants/:item/hypothesis', variants.removeHypothesis),

    writeContent('POST', 'report/variants', (edit, body) =>
      variants.addToReport(variants.variantEdit(edit, object({ variantId: text })(body).variantId)),
    ),
    writeVariant('DELETE', 'report/variants/:item', variants.removeFromReport),
    writeVariant('PUT', 'report/variants/:item/comment', (edit, body) =>
      variants.setReportComment(edit, object({ commentText: text })(body).commentText),
    ),
    writeContent('PUT', 'report/text', (edit, body) =>
      notebook.setReportText(edit, object({ reportText: text })(body).reportText),
    ),
  ];
}
