import { HttpClient, HttpErrorResponse, type HttpResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { catchError, type Observable } from 'rxjs';
import type { AnswerOf, Endpoint } from '#shared/api/endpoint';
import { type AnyRequest, type BodyOf, type CallArguments, outgoing } from '#shared/api/outgoing';
import { ATTEMPT_HEADER, type createAnalysis, type joinSamples, type linkSamples } from '#shared/api/submission';
import { PAGE_HEADER } from '#shared/backend-access';
import { parseJson } from '#shared/json';
import { API_BASE_URL } from '../boot/runtime-tokens';

type SampleMaker = typeof createAnalysis | typeof linkSamples | typeof joinSamples;

/** It also stands after "… was not created". Changed entries would make another sample, and so would a page that was loaded again. */
const LOST_ANSWER =
  'The server did not answer. If it made the sample all the same, another try with the same entries makes no second one. Before you change them, look for it among your samples.';

type QueryValue = string | number | boolean;

export interface CallOptions {
  /** The session cookie travels unless this is false. */
  withCredentials?: boolean;
  headers?: Record<string, string>;
}

export interface ApiRequestOptions extends CallOptions {
  /** Absent values are left out; a list repeats its parameter. */
  params?: Record<string, QueryValue | readonly QueryValue[] | null | undefined>;
}

/** What every REST client sends through: paths below `API_BASE_URL`, with the session's credentials. */
@Injectable({ providedIn: 'root' })
export class ApiHttp {
  private readonly http = inject(HttpClient);
  private readonly baseUrl = inject(API_BASE_URL);
  private readonly page = crypto.randomUUID();
  private readonly failedAttempts = new Map<string, string>();

  /** Sends a request that `shared/api/` declares. */
  call<E extends Endpoint>(endpoint: E, ...request: CallArguments<E, CallOptions>): Observable<AnswerOf<E>>;
  call(endpoint: Endpoint, request: AnyRequest & CallOptions = {}): Observable<unknown> {
    const { path, query, body } = outgoing(endpoint, request);
    const { withCredentials = true } = request;
    const headers = { [PAGE_HEADER]: this.page, ...request.headers };
    const options = { params: query, body, withCredentials, headers, responseType: endpoint.answer.format };
    return this.http.request(endpoint.method, this.baseUrl + path, options).pipe(catchError(failWithDecodedBody));
  }

  /**
   * For what makes something new. After a failure it may be there all the same: the same request names the same attempt
   * then, and makes nothing twice.
   */
  make<E extends Endpoint>(endpoint: E, ...request: CallArguments<E>): Observable<AnswerOf<E>>;
  make(endpoint: Endpoint, request: AnyRequest = {}): Observable<unknown> {
    const key = endpoint.path + JSON.stringify(request);
    const attempt = this.failedAttempts.get(key) ?? crypto.randomUUID();
    this.failedAttempts.delete(key);
    return this.call(endpoint, { ...request, headers: { [ATTEMPT_HEADER]: attempt } }).pipe(
      catchError((failure: unknown) => {
        this.failedAttempts.set(key, attempt);
        throw failure;
      }),
    );
  }

  makeSample<E extends SampleMaker>(endpoint: E, body: BodyOf<E>): Observable<AnswerOf<E>>;
  makeSample(endpoint: Endpoint, body: unknown): Observable<unknown> {
    return this.make(endpoint, { body }).pipe(
      catchError((failure: HttpErrorResponse) => {
        throw failure.status === 0 ? new Error(LOST_ANSWER, { cause: failure }) : failure;
      }),
    );
  }

  // For addresses that are put together elsewhere, and for requests that no screen sends.

  get<Answer>(path: string, options?: ApiRequestOptions): Observable<Answer> {
    return this.http.get<Answer>(this.baseUrl + path, settings(options));
  }

  post<Answer>(path: string, body: unknown, options?: ApiRequestOptions): Observable<Answer> {
    return this.http.post<Answer>(this.baseUrl + path, body, settings(options));
  }

  /** A text answer together with its headers. */
  getText(path: string, options?: ApiRequestOptions): Observable<HttpResponse<string>> {
    return this.http.get(this.baseUrl + path, { ...settings(options), responseType: 'text', observe: 'response' });
  }
}

/** A request for bytes or text gets the server's explanation in that form too. */
export function failWithDecodedBody(failure: unknown): Promise<never> {
  if (!(failure instanceof HttpErrorResponse)) throw failure;
  const { error, headers, status, url } = failure;
  const fail = (text: string): never => {
    throw new HttpErrorResponse({ error: parseJson(text) ?? text, headers, status, url: url ?? undefined });
  };
  if (error instanceof Blob) return error.text().then(fail);
  if (typeof error === 'string') fail(error);
  throw failure;
}

function settings({ params = {}, withCredentials = true, headers }: ApiRequestOptions = {}) {
  const present = Object.entries(params).flatMap(([name, value]) => (value == null ? [] : [[name, value] as const]));
  return { params: Object.fromEntries(present), withCredentials, headers };
}
