import { createHmac, hash, randomBytes, timingSafeEqual } from 'node:crypto';
import { addressOf } from '#shared/api/outgoing';
import { getSignedFile, type SignedAddress } from '#shared/api/sample-files';
import type { Caller, Client } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import type { Asked } from '../http/route.ts';
import type { FilePart } from './file-locations.ts';

const LIFE_SECONDS = 24 * 3600;

type Presented = Pick<Asked<typeof getSignedFile>, 'params' | 'query' | 'client'>;

/** Makes addresses that open one file without a token or a sign-in. Its key, and so every address, ends with the service. */
export class AddressSigner {
  private readonly key = randomBytes(32);

  /** It names the caller: their right to the file is asked for again whenever the address is used. */
  sign(caller: Caller, baseUrl: string, { file: { id }, part }: FilePart, name: string): SignedAddress {
    const expiresAt = nowInSeconds() + LIFE_SECONDS;
    const signature = this.signatureOf(caller.client, id, name, part, caller.id, expiresAt);
    const query = { part, account: caller.id, expiresAt, signature };
    return { url: baseUrl + addressOf(getSignedFile, { params: { id, name }, query }), expiresAt };
  }

  /** Returns when it was made. */
  check({ client, params: { id, name }, query: { part, account, expiresAt, signature } }: Presented): string {
    const expected = this.signatureOf(client, id, name, part, account, expiresAt);
    // Hashes have one length, which a comparison in constant time needs.
    const isOurs = timingSafeEqual(hash('sha256', signature, 'buffer'), hash('sha256', expected, 'buffer'));
    if (!isOurs || expiresAt <= nowInSeconds()) throw new HttpError(403, 'This address is not valid, or no longer.');
    return new Date((expiresAt - LIFE_SECONDS) * 1000).toISOString();
  }

  /** It holds at one door only: behind the desktop's, other files are the caller's. */
  private signatureOf({ source }: Client, ...facts: (string | number)[]): string {
    const text = JSON.stringify([source === 'DESKTOP', ...facts]);
    return createHmac('sha256', this.key).update(text).digest('base64url');
  }
}

const nowInSeconds = () => Math.floor(Date.now() / 1000);
