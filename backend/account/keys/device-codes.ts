import { randomInt } from 'node:crypto';
import { LONGEST_KEY_NAME } from '#shared/api/api-keys';
import type { Database } from '../../database/database.ts';
import type { Caller } from '../../http/caller.ts';
import { HttpError } from '../../http/http-error.ts';
import type { ApiKeys } from './api-keys.ts';
import { secretHash } from '../secrets.ts';

export interface DeviceRequest {
  deviceName: string;
  accountId?: number;
  decision?: 'approved' | 'denied';
  /** What an approval gave the device, unless the account had no room for it. */
  keyId?: string;
}

export const UNKNOWN_CODE = 'This code is invalid or has expired. Please restart the connection from the app.';

const LIFETIME_MS = 15 * 60_000;
/** No vowels, so that no word comes of them and no I or O is taken for a digit. */
const LETTERS = 'BCDFGHJKLMNPQRSTVWXZ';

/** The codes by which devices ask to act for an account. Another process may take the decision. */
export class DeviceCodes {
  private readonly database: Database;
  private readonly apiKeys: ApiKeys;

  constructor(database: Database, apiKeys: ApiKeys) {
    this.database = database;
    this.apiKeys = apiKeys;
  }

  issue(deviceName: string): string {
    const code = `${fourOf(LETTERS)}-${fourOf('0123456789')}`;
    this.database.atomically(() => {
      this.database.run`DELETE FROM device_codes WHERE expiresAt <= ${Date.now()}`;
      this.database.run`
        INSERT INTO device_codes (codeHash, deviceName, expiresAt)
        VALUES (${secretHash(code)}, ${deviceName}, ${Date.now() + LIFETIME_MS})`;
    });
    return code;
  }

  /** For a code whose device has given up. The key of an approval that it has not taken up goes too. */
  withdraw(code: string): void {
    this.database.atomically(() => {
      const request = this.database.get<{ keyId?: string }>`
        DELETE FROM device_codes WHERE codeHash = ${secretHash(code)} RETURNING keyId`;
      if (request?.keyId) this.apiKeys.giveBack(request.keyId, { source: 'DESKTOP' });
    });
  }

  /** Nothing for a code that has expired undecided. */
  find(code: string): DeviceRequest | undefined {
    return this.database.get`
      SELECT deviceName, accountId, decision, keyId FROM device_codes
      WHERE codeHash = ${secretHash(code)} AND (expiresAt > ${Date.now()} OR decision IS NOT NULL)`;
  }

  /** The first decision holds. Repeating it changes nothing. */
  decide(caller: Caller, code: string, decision: 'approved' | 'denied'): DeviceRequest {
    return this.database.atomically(() => {
      const request = this.find(code);
      if (!request) throw new HttpError(404, UNKNOWN_CODE);
      if (request.decision === decision && request.accountId === caller.id) return request;
      if (request.decision) throw new HttpError(409, `This request has already been ${request.decision}.`);

      const getsKey = decision === 'approved' && this.apiKeys.hasRoom(caller.id);
      const name = request.deviceName.slice(0, LONGEST_KEY_NAME);
      const keyId = getsKey ? this.apiKeys.create(caller, name).keyId : undefined;
      this.database.run`
        UPDATE device_codes SET accountId = ${caller.id}, decision = ${decision}, keyId = ${keyId}
        WHERE codeHash = ${secretHash(code)}`;
      return { ...request, accountId: caller.id, decision, keyId };
    });
  }
}

function fourOf(characters: string): string {
  return Array.from({ length: 4 }, () => characters[randomInt(characters.length)]).join('');
}
