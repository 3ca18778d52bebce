// Cookie values, API keys and the secrets of links. They cannot be guessed, so a quick hash protects them.
import { hash, randomBytes } from 'node:crypto';

export function newSecret(): string {
  return randomBytes(32).toString('hex');
}

/** The only form in which a secret is stored. */
export function secretHash(secret: string): string {
  return hash('sha256', secret);
}
