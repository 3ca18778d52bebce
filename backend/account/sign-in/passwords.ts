import { argon2, randomBytes, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import { isPassword } from '#shared/credentials';
import { hashInTurn } from './password-turns.ts';

/** Stored beside each hash, so that it can be raised without locking anybody out. Memory is in KiB. */
const COST = { memory: 19 * 1024, passes: 2, parallelism: 1 };

/** Why this cannot be a new password, if that is so. */
export function objectionToPassword(password: string, repeated: string, longest = 30): string | undefined {
  if (password !== repeated) return 'The two passwords differ.';
  if (password.length > longest) return `A password has ${longest} characters at most.`;
  if (isPassword(password, longest)) return undefined;
  return 'A password has at least 8 characters, including one uppercase, one lowercase and one digit.';
}

export async function hashPassword(password: string, name = ''): Promise<string> {
  const salt = randomBytes(16).toString('hex');
  const tag = await derive(password, salt, COST, name);
  return JSON.stringify({ algorithm: 'argon2id', cost: COST, salt, tag: tag.toString('hex') });
}

/** Without a stored hash it does the same work, so that its time does not tell which logins exist. `name` is who signs in. */
export async function isRightPassword(password: string, stored: string | undefined, name: string): Promise<boolean> {
  if (!stored) return hashPassword(password, name).then(() => false);
  const { cost, salt, tag }: { cost: typeof COST; salt: string; tag: string } = JSON.parse(stored);
  return timingSafeEqual(await derive(password, salt, cost, name), Buffer.from(tag, 'hex'));
}

function derive(password: string, salt: string, cost: typeof COST, name: string): Promise<Buffer> {
  const nonce = Buffer.from(salt, 'hex');
  return hashInTurn(name, () => promisify(argon2)('argon2id', { ...cost, message: password, nonce, tagLength: 32 }));
}
