/*
 * Sends API requests for pages that may be rendered on a server first. Reads pass through `get`,
 * which stores answers in the transfer state on the server and looks there before asking. What has
 * to be sent goes through `send`, which adds the visitor's headers, signs the parameters if asked
 * to, and decodes the body of a failure. `call` with a method other than GET, `make` and `post`
 * set a shared flag, after which transferred answers are no longer used.
 */
import { HttpClient, HttpHeaders } from '@angular/common/http';
import { inject, Injectable, makeStateKey, TransferState } from '@angular/core';
import { catchError, defer, type Observable, of, switchMap, tap } from 'rxjs';
import type { AnswerOf, Endpoint, Method } from '#shared/api/endpoint';
import { type AnyRequest, type CallArguments, outgoing } from '#shared/api/outgoing';
import { API_BASE_URL, injectIsBrowser } from '../boot/runtime-tokens';
import { ApiHttp, failWithDecodedBody } from './api-http';
import { HasherService, type QueryParams } from './hasher-service';
import { IpService } from './ip-service';

export interface WrapperOptions {
  withCredentials?: boolean;
  responseType?: 'json' | 'text' | 'blob';
}

export interface WrapperRequest {
  /** Without a leading "/". */
  endpoint: string;
  params?: QueryParams;
  options?: WrapperOptions;
  headers?: HttpHeaders;
  appendToken?: boolean;
}

interface WrapperCallOptions extends Pick<WrapperRequest, 'headers' | 'appendToken'> {
  /** The session cookie travels unless this is false. */
  withCredentials?: boolean;
  /**
   * Applies to GET; when false, an answer is neither taken from the transfer state nor stored
   * there.
   */
  transferCache?: boolean;
}

/** For pages that are also rendered on a server: the browser takes over the answers that the server already had. */
@Injectable({ providedIn: 'root' })
export class HttpClientWrapperService {
  private readonly http = inject(HttpClient);
  private readonly baseUrl = inject(API_BASE_URL);
  private readonly transferState = inject(TransferState);
  private readonly hasher = inject(HasherService);
  private readonly ipService = inject(IpService);
  private readonly isBrowser = injectIsBrowser();
  private readonly apiHttp = inject(ApiHttp);
  /**
   * Nothing sets this back to false, so after the first invalidation `get` asks the server for as
   * long as this service lives.
   */
  private transferStateInvalid = false;

  /** Sends a request that `shared/api/` declares. */
  call<E extends Endpoint>(endpoint: E, ...request: CallArguments<E, WrapperCallOptions>): Observable<AnswerOf<E>>;
  call(endpoint: Endpoint, request: AnyRequest & WrapperCallOptions = {}): Observable<unknown> {
    const { path, query, body } = outgoing(endpoint, request);
    const { withCredentials = true, headers, appendToken, transferCache } = request;
    const options = { withCredentials, responseType: endpoint.answer.format };
    // `send` puts its own "/" before the endpoint, so the leading one is cut:
    // `/api-x/v1/genes/HLA%2FA` becomes `api-x/v1/genes/HLA%2FA`.
    const wrapped = { endpoint: path.slice(1), params: query, options, headers, appendToken };
    if (endpoint.method === 'GET') return this.get({ ...wrapped, transferCache });
    // Happens when the method is called, before anyone subscribes and whether or not the change
    // succeeds.
    this.invalidateTransferState();
    return this.send(endpoint.method, wrapped, body);
  }

  /** For what makes something new, as in `ApiHttp`. */
  make<E extends Endpoint>(endpoint: E, ...request: CallArguments<E>): Observable<AnswerOf<E>> {
    this.invalidateTransferState();
    return this.apiHttp.make(endpoint, ...request);
  }

  get<Answer>({ transferCache = true, ...request }: WrapperRequest & { transferCache?: boolean }): Observable<Answer> {
    // Server and browser must arrive at the same string, such as
    // `{"q":"TP53","path":"api-x/search"}`. The order of the parameters counts, because JSON keeps
    // it; headers and options are not part of the key.
    const key = makeStateKey<Answer | null>(JSON.stringify({ ...request.params, path: request.endpoint }));
    const transferred = transferCache && !this.transferStateInvalid && this.transferState.get(key, null);
    // A falsy answer, such as an empty text, counts as not transferred and is requested.
    if (transferred) return of(transferred);

    const answer = this.send<Answer>('GET', request);
    // Stored during a server render only, and only when the request succeeds.
    return transferCache && !this.isBrowser ? answer.pipe(tap((body) => this.transferState.set(key, body))) : answer;
  }

  post<Answer>(
    endpoint: string,
    body: unknown = {},
    options?: WrapperOptions,
    headers?: HttpHeaders,
  ): Observable<Answer> {
    this.invalidateTransferState();
    return this.send('POST', { endpoint, options, headers }, body);
  }

  delete<Answer>(request: WrapperRequest): Observable<Answer> {
    return this.send('DELETE', request);
  }

  invalidateTransferState(): void {
    this.transferStateInvalid = true;
  }

  ip(): string | undefined {
    return this.ipService.ip();
  }

  private send<Answer>(method: Method, request: WrapperRequest, body?: unknown): Observable<Answer> {
    const { endpoint, params = {}, options, appendToken } = request;
    const headers = this.withVisitor(request.headers);
    // `defer` puts off the signing until someone subscribes, so each subscription gets a fresh
    // timestamp. On the server `appendToken` has no effect.
    const signed = appendToken && this.isBrowser ? defer(() => this.withToken(endpoint, params)) : of(params);
    return signed.pipe(
      switchMap((params) =>
        this.http.request(method, `${this.baseUrl}/${endpoint}`, { ...options, headers, params, body }),
      ),
      catchError(failWithDecodedBody),
    );
  }

  private withVisitor(headers = new HttpHeaders()): HttpHeaders {
    const ip = this.ip();
    // Without a bound `REQUEST`, as in a browser, there is no address and the caller's headers go
    // out as they are.
    if (!ip) return headers;
    const userAgent = this.ipService.userAgent();
    // `HttpHeaders` is immutable: `append` returns a new object, and the result has to be passed
    // on.
    const withIp = headers.append('x-real-ip', ip);
    return userAgent ? withIp.append('x-user-agent', userAgent) : withIp;
  }

  private async withToken(endpoint: string, queryParams: QueryParams): Promise<QueryParams> {
    // The same value is hashed and sent. Reading the clock twice could cross into the next second,
    // and the token would no longer match its timestamp.
    const timestamp = this.hasher.getTimestampSeconds();
    const token = await this.hasher.countHash({ endpoint, queryParams, timestampSeconds: timestamp });
    return { ...queryParams, token, timestamp };
  }
}
