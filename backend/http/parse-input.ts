import * as v from 'valibot';
import type { Fields } from '#shared/api/endpoint';
import { HttpError } from './http-error.ts';

/** The typed value, or a 400 that names the field. A message that the declaration gives is said as it stands. */
export function parseInput<Schema extends v.GenericSchema>(schema: Schema, input: unknown): v.InferOutput<Schema> {
  // The library's own messages quote the value, which may be a password.
  const result = v.safeParse(schema, input, { abortEarly: true, message: () => '' });
  if (result.success) return result.output;
  const [issue] = result.issues;
  const field = v.getDotPath(issue);
  throw new HttpError(400, issue.message || `${field ? `"${field}"` : 'The request body'} ${complaint(issue)}.`);
}

/** A query or a form, in which every value came as a text. */
export function parseFields(schema: Fields, given: URLSearchParams): unknown {
  const values = Object.entries(schema.entries).map(([name, field]) => [name, fromTexts(field, given.getAll(name))]);
  return parseInput(schema, Object.fromEntries(values.filter(([, value]) => value !== undefined)));
}

interface FieldSchema {
  type: string;
  wrapped?: FieldSchema;
  item?: FieldSchema;
}

/** A text that is not of the declared type stays a text, for the schema to refuse. */
function fromTexts({ type, wrapped, item }: FieldSchema, texts: string[]): unknown {
  const [text] = texts;
  if (wrapped) return text === undefined ? undefined : fromTexts(wrapped, texts);
  if (item) return texts.map((one) => fromTexts(item, [one]));
  if (text === undefined || type === 'string') return text;
  if (type === 'number' && /^-?\d+(\.\d+)?$/.test(text)) return Number(text);
  if (type === 'boolean' && /^(true|false)$/.test(text)) return text === 'true';
  return text || undefined;
}

function complaint({ type, input, expected, requirement }: v.BaseIssue<unknown>): string {
  if (input === undefined) return 'is missing';
  const unit = typeof input === 'string' ? 'characters' : 'entries';
  switch (type) {
    case 'string':
      return 'must be a text';
    case 'number':
      return 'must be a number';
    case 'integer':
    case 'safe_integer':
      return 'must be a whole number';
    case 'boolean':
      return 'must be true or false';
    case 'array':
      return 'must be a list';
    case 'object':
    case 'record':
      return 'must be an object';
    case 'enum':
    case 'picklist':
      return `must be one of ${expected?.replace(/[()"]/g, '').replaceAll(' |', ',')}`;
    case 'min_value':
      return `must be at least ${Number(requirement)}`;
    case 'max_value':
      return `must be at most ${Number(requirement)}`;
    case 'min_length':
      return `must have at least ${Number(requirement).toLocaleString('en')} ${unit}`;
    case 'max_length':
      return `must have at most ${Number(requirement).toLocaleString('en')} ${unit}`;
    case 'email':
      return 'must be an e-mail address';
    default:
      return type === 'non_empty' || (typeof input === 'string' && !input.trim())
        ? 'must not be empty'
        : 'is not valid';
  }
}
