/*
 * Declares listing, creating and deleting API keys. The list gives each key's `keyId`, which is
 * what deletion takes in its path, and never the secret.
 */
import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { integer } from '#shared/api/fields';

export const MAX_API_KEYS = 10;
/**
 * Measured by the string's length: 50 passes, 51 is refused, and a key may go without a name.
 */
export const LONGEST_KEY_NAME = 50;

export interface ApiKey {
  keyId: string;
  name?: string;
  createdAt: string;
  expiresAt?: string;
}

const KEYS = '/api-x/v1/api-keys';

/** Another account's keys are for administrators. */
export const listApiKeys = endpoint('GET', KEYS, {
  query: v.object({ accountId: v.optional(integer) }),
  answer: answers<ApiKey[]>(),
});

/** The only answer that ever holds the secret. */
export const createApiKey = endpoint('POST', KEYS, {
  body: v.object({ name: v.optional(v.pipe(v.string(), v.maxLength(LONGEST_KEY_NAME))) }),
  answer: answers<{ key: string }>(),
});

export const deleteApiKey = endpoint('DELETE', `${KEYS}/:keyId`, { answer: answers<boolean>() });
