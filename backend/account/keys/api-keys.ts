import { randomUUID } from 'node:crypto';
import { type ApiKey, MAX_API_KEYS } from '#shared/api/api-keys';
import type { Database } from '../../database/database.ts';
import type { Caller, Client } from '../../http/caller.ts';
import { found, HttpError } from '../../http/http-error.ts';
import type { Accounts } from '../accounts.ts';
import { audit } from '../audit.ts';
import { LOCAL_USER } from '../local-user.ts';
import { newSecret, secretHash } from '../secrets.ts';

/** The keys by which programs act for an account. A connected desktop is one of them. */
export class ApiKeys {
  private readonly database: Database;
  private readonly accounts: Accounts;

  constructor(database: Database, accounts: Accounts) {
    this.database = database;
    this.accounts = accounts;
  }

  /** Oldest first. */
  list(accountId: number): ApiKey[] {
    return this.database.all`
      SELECT keyId, name, createdAt FROM api_keys WHERE ownerId = ${accountId} ORDER BY position`;
  }

  hasRoom(accountId: number): boolean {
    return this.list(accountId).length < MAX_API_KEYS;
  }

  /** The secret `key` cannot be had again. */
  create(caller: Caller, name?: string): { keyId: string; key: string } {
    // It would outlive the impersonation, and the administrator's own account.
    if (caller.impersonator) {
      throw new HttpError(403, `Only "${caller.login}" can make an API key or connect a device for this account.`);
    }
    return this.database.atomically(() => {
      if (!this.hasRoom(caller.id)) {
        throw new HttpError(409, `An account can have ${MAX_API_KEYS} API keys at most. Delete one first.`);
      }
      const keyId = randomUUID();
      const key = newSecret();
      this.database.run`
        INSERT INTO api_keys (keyId, ownerId, secretHash, name, createdAt)
        VALUES (${keyId}, ${caller.id}, ${secretHash(key)}, ${name}, ${new Date().toISOString()})`;
      audit(this.database, caller, {
        type: 'API_KEY_CREATED',
        subject: { type: 'API_KEY', id: keyId },
        metadata: { name },
      });
      return { keyId, key };
    });
  }

  /** An administrator may withdraw anybody's. */
  delete(caller: Caller, keyId: string): void {
    this.database.atomically(() => {
      const deleted = this.database.get<{ accountId: number; name?: string }>`
        DELETE FROM api_keys
        WHERE keyId = ${keyId} AND (ownerId = ${caller.id} OR ${Number(caller.rights.includes('administrator'))})
        RETURNING ownerId AS accountId, name`;
      const metadata = found(deleted, 'The API key');
      audit(this.database, caller, { type: 'API_KEY_DELETED', subject: { type: 'API_KEY', id: keyId }, metadata });
    });
  }

  /** A device deletes its own key, if that is still there, in the name of the key's account. */
  giveBack(keyId: string, client: Client): void {
    const ownerId = this.ownerOf(keyId);
    if (ownerId) this.delete(this.accounts.asCaller(this.accounts.get(ownerId), client), keyId);
  }

  findCaller(email: string, key: string, client: Client): Caller | undefined {
    const holder = this.database.get<{ id: number }>`
      SELECT id FROM accounts JOIN api_keys ON ownerId = id WHERE secretHash = ${secretHash(key)} AND email = ${email}`;
    return holder && this.accounts.findCaller(holder.id, client);
  }

  /** From now on the desktop acts for this key's account. It gives back the key that it had. False if the new one is gone. */
  connectDesktop(keyId: string): boolean {
    return this.database.atomically(() => {
      if (!this.ownerOf(keyId)) return false;
      this.disconnectDesktop({ source: 'DESKTOP' });
      this.database.run`INSERT INTO desktop_connection (id, keyId) VALUES (1, ${keyId})`;
      return true;
    });
  }

  disconnectDesktop(client: Client): void {
    const key = this.desktopKey();
    if (key) this.giveBack(key.keyId, client);
  }

  /** Whom the desktop acts for now: the account that it is connected to, or the user of this computer. */
  desktopUser(client: Client): Caller {
    const key = this.desktopKey();
    const user = (key && this.accounts.findCaller(key.ownerId, client)) ?? { ...LOCAL_USER, client };
    return { ...user, rights: [...user.rights, 'desktop'] };
  }

  private ownerOf(keyId: string): number | undefined {
    return this.database.get<{ ownerId: number }>`SELECT ownerId FROM api_keys WHERE keyId = ${keyId}`?.ownerId;
  }

  private desktopKey(): { keyId: string; ownerId: number } | undefined {
    return this.database.get`SELECT keyId, ownerId FROM desktop_connection JOIN api_keys USING (keyId)`;
  }
}
