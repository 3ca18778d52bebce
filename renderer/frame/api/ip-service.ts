import { inject, Injectable, InjectionToken } from '@angular/core';

export interface ServerRequest {
  headers: Record<string, string | string[] | undefined>;
  socket?: { remoteAddress?: string };
}

export interface ServerResponse {
  statusCode: number;
}

/** Bound by the host of a server render; absent in a browser. */
export const REQUEST = new InjectionToken<ServerRequest>('REQUEST');
export const RESPONSE = new InjectionToken<ServerResponse>('RESPONSE');

/** The visitor for whom a page is rendered on the server. */
@Injectable({ providedIn: 'root' })
export class IpService {
  private readonly request = inject(REQUEST, { optional: true });

  ip(): string | undefined {
    return this.header('x-real-ip') || this.request?.socket?.remoteAddress;
  }

  userAgent(): string | undefined {
    return this.header('user-agent');
  }

  private header(name: string): string | undefined {
    return [this.request?.headers[name]].flat()[0];
  }
}
