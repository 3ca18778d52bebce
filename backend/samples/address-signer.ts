import { createHmac, hash, randomBytes, timingSafeEqual } from 'node:crypto';
import { addressOf } from '#shared/api/outgoing';
import { getSignedFile, type SignedAddress } from '#shared/api/sample-files';
import type { Caller } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import type { Asked } from '../http/route.ts';
import type { FilePart } from './file-locations.ts';
import type { SampleFile } from './local-sample.ts';

const LIFE_SECONDS = 24 * 3600;

type Presented = Pick<Asked<typeof getSignedFile>, 'params' | 'query'>;

/** Makes addresses that open one file without the token. Its key, and so every address, ends with the service. */
export class AddressSigner {
  private readonly key = randomBytes(32);
  private readonly isReadable: (caller: Caller, file: SampleFile) => boolean;

  constructor(isReadable: (caller: Caller, file: SampleFile) => boolean) {
    this.isReadable = isReadable;
  }

  /** Whoever has the address needs no right, so there is none for a caller who may not read the file. */
  sign(caller: Caller, baseUrl: string, { file, part }: FilePart, name: string): SignedAddress | undefined {
    if (!this.isReadable(caller, file)) return undefined;
    const { id } = file;
    const expiresAt = nowInSeconds() + LIFE_SECONDS;
    const query = { part, expiresAt, signature: this.signatureOf(id, name, part, expiresAt) };
    return { url: baseUrl + addressOf(getSignedFile, { params: { id, name }, query }), expiresAt };
  }

  check({ params: { id, name }, query: { part, expiresAt, signature } }: Presented): void {
    const expected = this.signatureOf(id, name, part, expiresAt);
    // Hashes have one length, which a comparison in constant time needs.
    const isOurs = timingSafeEqual(hash('sha256', signature, 'buffer'), hash('sha256', expected, 'buffer'));
    if (!isOurs || expiresAt <= nowInSeconds()) throw new HttpError(403, 'This address is not valid, or no longer.');
  }

  private signatureOf(...facts: (string | number)[]): string {
    return createHmac('sha256', this.key).update(JSON.stringify(facts)).digest('base64url');
  }
}

const nowInSeconds = () => Math.floor(Date.now() / 1000);
