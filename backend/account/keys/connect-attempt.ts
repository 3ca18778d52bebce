import { hostname } from 'node:os';
import type { AccountConnectStatus } from '#shared/api/devices';
import type { ApiKeys } from './api-keys.ts';
import type { DeviceCodes } from './device-codes.ts';

/** This desktop's asking to act for an account: one code at a time, which lives only while somebody waits for it. */
export class ConnectAttempt {
  private readonly deviceCodes: DeviceCodes;
  private readonly apiKeys: ApiKeys;
  private code: string | undefined;

  constructor(deviceCodes: DeviceCodes, apiKeys: ApiKeys) {
    this.deviceCodes = deviceCodes;
    this.apiKeys = apiKeys;
  }

  /** Returns the code. */
  start(): string {
    this.cancel();
    this.code = this.deviceCodes.issue(hostname());
    return this.code;
  }

  /** Takes up an approval. Undefined while nothing is awaited. */
  poll(): AccountConnectStatus | undefined {
    if (!this.code) return undefined;
    const request = this.deviceCodes.find(this.code);
    if (!request) return { status: 'expired' };
    if (request.decision !== 'approved') return { status: request.decision ?? 'pending' };
    if (!request.keyId) return { status: 'failed', reason: 'api_key_limit_reached' };
    if (!this.apiKeys.connectDesktop(request.keyId)) return { status: 'failed' };
    this.code = undefined;
    return { status: 'connected' };
  }

  cancel(): void {
    if (this.code) this.deviceCodes.withdraw(this.code);
    this.code = undefined;
  }
}
