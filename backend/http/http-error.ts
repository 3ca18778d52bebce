/** A refusal whose message is meant for the user. Anything else that a route throws is a 500. */
export class HttpError extends Error {
  readonly status: number;
  /** Further members of the error's JSON body. */
  readonly extra: Record<string, unknown>;

  constructor(status: number, message: string, extra: Record<string, unknown> = {}) {
    super(message);
    this.status = status;
    this.extra = extra;
  }
}

/** The value, or a 404 that names what was looked for. */
export function found<Value>(value: Value | null | undefined, what: string): Value {
  if (value == null) throw new HttpError(404, `${what} was not found.`);
  return value;
}

export const MEGABYTE = 1024 * 1024;

export function tooLarge(maxBytes: number): HttpError {
  return new HttpError(413, `The request is larger than ${maxBytes / MEGABYTE} MB.`);
}
