// A request is declared once, in shared/api/<family>.ts. The backend answers it with `route`, the page sends it with `call`.
import type * as v from 'valibot';

export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';

/** A `v.object` for a query or a form. Its numbers, booleans and lists are declared as such, though they travel as texts. */
export type Fields = v.GenericSchema & { readonly entries: v.ObjectEntries };

export interface TextBody {
  kind: 'text';
}

export interface Upload<Part extends string = string, Form extends Fields | undefined = Fields | undefined> {
  kind: 'upload';
  part: Part;
  fields?: Form;
}

/** A schema stands for JSON. */
export type Body = v.GenericSchema | TextBody | Upload;

export interface Answer<Received = unknown, Returned = Received> {
  format: 'json' | 'text' | 'blob';
  /** For the compiler only. */
  types?: { received: Received; returned: Returned };
}

interface Declaration<Query, Content, Reply> {
  query?: Query;
  /** Members that are not declared are dropped. One that is absent stays absent, and null is a value of its own. */
  body?: Content;
  /** 4 unless it is given. */
  maxBodyMegabytes?: number;
  answer: Reply;
  /** The host shows the raw body of a failure, so its requests are refused in plain text. */
  plainErrors?: boolean;
}

export interface Endpoint<
  Path extends string = string,
  Query extends Fields | undefined = Fields | undefined,
  Content extends Body | undefined = Body | undefined,
  Reply extends Answer = Answer,
> extends Declaration<Query, Content, Reply> {
  method: Method;
  path: Path;
}

/** In the path, `:name` is one segment, and a last `*name` is all that remains. */
/* @__NO_SIDE_EFFECTS__ */
export function endpoint<
  Path extends `/${string}`,
  Reply extends Answer,
  Query extends Fields | undefined = undefined,
  Content extends Body | undefined = undefined,
>(
  method: Method,
  path: Path,
  declaration: Declaration<Query, Content, Reply>,
): NoInfer<Endpoint<Path, Query, Content, Reply>> {
  return { method, path, ...declaration };
}

/** JSON, or 204 for `void`. */
/* @__NO_SIDE_EFFECTS__ */
export function answers<Value>(): Answer<Value> {
  return { format: 'json' };
}

/** The handler returns a `Response`, which may stream. The page gets a `Blob`. */
export const answersBytes: Answer<Blob, Response> = { format: 'blob' };

export const answersText: Answer<string> = { format: 'text' };

export const textBody: TextBody = { kind: 'text' };

/** A form with one file, in the part of this name. The backend streams it into a temporary file. */
/* @__NO_SIDE_EFFECTS__ */
export function upload<Part extends string, Form extends Fields | undefined = undefined>(
  part: Part,
  fields?: Form,
): NoInfer<Upload<Part, Form>> {
  return { kind: 'upload', part, fields };
}

export type ParameterNames<Path> = Path extends `${infer Segment}/${infer Rest}`
  ? ParameterNames<Segment> | ParameterNames<Rest>
  : Path extends `${':' | '*'}${infer Name}`
    ? Name
    : never;

/** What the sender of a request receives. */
export type AnswerOf<E extends Endpoint> = NonNullable<E['answer']['types']>['received'];
