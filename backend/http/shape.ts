// Readers for what a request carries: each returns the typed value or refuses the request, naming the field.
import { isRecord } from '#shared/json';
import { HttpError } from './http-error.ts';

/**
 * Without a name the value is the body itself, and a refusal says so.
 */
export type Shape<Value> = (value: unknown, name?: string) => Value;

function refuse(name: string | undefined, expected: string): never {
  throw new HttpError(400, `${name ? `"${name}"` : 'The request body'} must be ${expected}.`);
}

/**
 * Turns a type guard into a shape. `expected` has to complete the sentence "… must be …".
 */
export function satisfying<Value>(test: (value: unknown) => value is Value, expected: string): Shape<Value> {
  return (value, name) => (test(value) ? value : refuse(name, expected));
}

export const text = satisfying((value) => typeof value === 'string', 'a text');
export const number = satisfying((value) => typeof value === 'number', 'a number');
export const boolean = satisfying((value) => typeof value === 'boolean', 'true or false');
export const record = satisfying(isRecord, 'an object');

/**
 * Spaces alone count as empty, but a text that passes is returned untrimmed.
 */
export const filledText: Shape<string> = (value, name) =>
  typeof value === 'string' && value.trim() !== '' ? value : refuse(name, 'a text that is not empty');

/**
 * Beyond the safe integers neighbouring numbers can't be told apart, so those are refused too.
 */
export const integer: Shape<number> = (value, name) =>
  typeof value === 'number' && Number.isSafeInteger(value) ? value : refuse(name, 'a whole number');

export function oneOf<const Value extends string>(values: readonly Value[]): Shape<Value> {
  return (value, name) => values.find((known) => known === value) ?? refuse(name, `one of ${values.join(', ')}`);
}

/** Null counts as absent. */
export function optional<Value>(shape: Shape<Value>): Shape<Value | undefined> {
  return (value, name) => (value == null ? undefined : shape(value, name));
}

/**
 * An item is refused under the name of the list, without its position: `[1]` as "names" in a list
 * of texts gives "names" must be a text.
 */
export function listOf<Value>(shape: Shape<Value>): Shape<Value[]> {
  return (value, name) => (Array.isArray(value) ? value.map((item) => shape(item, name)) : refuse(name, 'a list'));
}

/** Keeps the named members only. */
export function object<Value>(members: { [Key in keyof Value]: Shape<Value[Key]> }): Shape<Value>;
export function object(members: Record<string, Shape<unknown>>): Shape<unknown> {
  return (value, name) => {
    const given = record(value, name);
    // Goes by the declared members, so a missing one reaches its shape as undefined and is refused
    // unless that is `optional`. A nested member is named by its own key alone, not by its path.
    return Object.fromEntries(Object.entries(members).map(([key, shape]) => [key, shape(given[key], key)]));
  };
}

/**
 * An absent parameter is null here and is refused just like a blank one. Of repeated ones the
 * first counts.
 */
export function requiredQuery(query: URLSearchParams, name: string): string {
  return filledText(query.get(name), name);
}
