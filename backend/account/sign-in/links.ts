import type { Account } from '#shared/account-record';
import type { Database } from '../../database/database.ts';
import type { Accounts } from '../accounts.ts';
import { newSecret, secretHash } from '../secrets.ts';

export type LinkPurpose = 'confirm' | 'reset' | 'admin-reset';

const HOUR_MS = 3_600_000;
const LIFETIME_MS: Record<LinkPurpose, number> = { confirm: Infinity, reset: HOUR_MS, 'admin-reset': 24 * HOUR_MS };

export interface Link {
  account: Account;
  issuedAt: number;
  used: boolean;
}

/** The links that confirm an address or set a password. Each holds for one account with the address that it had then. */
export class Links {
  private readonly database: Database;
  private readonly accounts: Accounts;

  constructor(database: Database, accounts: Accounts) {
    this.database = database;
    this.accounts = accounts;
  }

  /** `path` follows the portal's address. `expiresAt` is in milliseconds. */
  issue({ id, email }: Account, purpose: LinkPurpose): { path: string; expiresAt: number } {
    const secret = newSecret();
    const issuedAt = Date.now();
    this.database.run`
      INSERT INTO links (secretHash, purpose, accountId, email, issuedAt)
      VALUES (${secretHash(secret)}, ${purpose}, ${id}, ${email}, ${issuedAt})`;
    const paths = {
      confirm: `/confirm-email?id=${id}&hash=${secret}`,
      reset: `/reset-password?accountId=${id}&time=${issuedAt}&hash=${secret}`,
      'admin-reset': `/admin-reset-password?accountId=${id}&token=${secret}`,
    };
    return { path: paths[purpose], expiresAt: issuedAt + LIFETIME_MS[purpose] };
  }

  /** Only a link that has not expired. */
  find(purpose: LinkPurpose, accountId: string, secret: string): Link | undefined {
    const account = this.accounts.find(Number(accountId));
    const link = this.database.get<{ issuedAt: number; usedAt?: number }>`
      SELECT issuedAt, usedAt FROM links
      WHERE secretHash = ${secretHash(secret)} AND purpose = ${purpose}
        AND accountId = ${account?.id} AND email = ${account?.email}`;
    if (!account || !link || Date.now() > link.issuedAt + LIFETIME_MS[purpose]) return undefined;
    return { account, issuedAt: link.issuedAt, used: link.usedAt !== undefined };
  }

  useUp(accountId: number, purpose: LinkPurpose): void {
    this.database.run`
      UPDATE links SET usedAt = ${Date.now()} WHERE accountId = ${accountId} AND purpose = ${purpose} AND usedAt IS NULL`;
  }
}
