import { HttpClient, HttpErrorResponse, type HttpResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { catchError, type Observable } from 'rxjs';
import { parseJson } from '#shared/json';
import { API_BASE_URL } from '../boot/runtime-tokens';

type QueryValue = string | number | boolean;

export interface ApiRequestOptions {
  /** Absent values are left out; a list repeats its parameter. */
  params?: Record<string, QueryValue | readonly QueryValue[] | null | undefined>;
  /** The session cookie travels unless this is false. */
  withCredentials?: boolean;
  headers?: Record<string, string>;
}

/** What every REST client sends through: paths below `API_BASE_URL`, with the session's credentials. */
@Injectable({ providedIn: 'root' })
export class ApiHttp {
  private readonly http = inject(HttpClient);
  private readonly baseUrl = inject(API_BASE_URL);

  get<Answer>(path: string, options?: ApiRequestOptions): Observable<Answer> {
    return this.http.get<Answer>(this.baseUrl + path, settings(options));
  }

  post<Answer>(path: string, body: unknown, options?: ApiRequestOptions): Observable<Answer> {
    return this.http.post<Answer>(this.baseUrl + path, body, settings(options));
  }

  put<Answer>(path: string, body: unknown, options?: ApiRequestOptions): Observable<Answer> {
    return this.http.put<Answer>(this.baseUrl + path, body, settings(options));
  }

  patch<Answer>(path: string, body: unknown, options?: ApiRequestOptions): Observable<Answer> {
    return this.http.patch<Answer>(this.baseUrl + path, body, settings(options));
  }

  delete<Answer>(path: string, options?: ApiRequestOptions & { body?: unknown }): Observable<Answer> {
    return this.http.delete<Answer>(this.baseUrl + path, { ...settings(options), body: options?.body });
  }

  /** A text answer together with its headers. */
  getText(path: string, options?: ApiRequestOptions): Observable<HttpResponse<string>> {
    return this.http.get(this.baseUrl + path, { ...settings(options), responseType: 'text', observe: 'response' });
  }

  getBlob(path: string, options?: ApiRequestOptions): Observable<Blob> {
    return this.http.get(this.baseUrl + path, { ...settings(options), responseType: 'blob' });
  }

  postForBlob(path: string, body: unknown, options?: ApiRequestOptions): Observable<Blob> {
    return this.http
      .post(this.baseUrl + path, body, { ...settings(options), responseType: 'blob' })
      .pipe(catchError(failWithDecodedBody));
  }
}

/** A request for bytes gets the server's explanation as bytes too. */
async function failWithDecodedBody(failure: unknown): Promise<never> {
  if (!(failure instanceof HttpErrorResponse && failure.error instanceof Blob)) throw failure;
  const { headers, status, url } = failure;
  throw new HttpErrorResponse({ error: parseJson(await failure.error.text()), headers, status, url: url ?? undefined });
}

function settings({ params = {}, withCredentials = true, headers }: ApiRequestOptions = {}) {
  const present = Object.entries(params).flatMap(([name, value]) => (value == null ? [] : [[name, value] as const]));
  return { params: Object.fromEntries(present), withCredentials, headers };
}
