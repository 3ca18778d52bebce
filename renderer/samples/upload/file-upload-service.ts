import { HttpClient, HttpErrorResponse, HttpEventType } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { firstValueFrom, identity, lastValueFrom, type MonoTypeOperatorFunction, tap, throwError, timeout } from 'rxjs';
import { UPLOAD_HEADER, type UploadNotice } from '#shared/api/awaited-files';
import type { Endpoint } from '#shared/api/endpoint';
import { type AnyRequest, outgoing } from '#shared/api/outgoing';
import { uploadArtFile, uploadInputFile } from '#shared/api/sample-files';
import { isRecord } from '#shared/json';
import { environment } from '../../frame/boot/environment';
import { API_BASE_URL, APP_RUNTIME_PLATFORM } from '../../frame/boot/runtime-tokens';
import { LeaveGuard } from '../../frame/browser/leave-guard';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { mapWithConcurrency } from '../transfer/map-with-concurrency';
import { retryWithBackoff } from '../transfer/retry-with-backoff';
import { type OutgoingUpload, sendFromBrowser, UploadRefusal, UploadTimeoutError } from './browser-upload';

/** Of the initiate call, of every part and of the complete call. */
export const UPLOAD_MAX_ATTEMPTS = 6;
export const UPLOAD_RETRY_BASE_DELAY_MS = 2000;
export const UPLOAD_RETRY_MAX_DELAY_MS = 30_000;
export const UPLOAD_PART_STALL_TIMEOUT_MS = 30_000;
export const UPLOAD_REQUEST_TIMEOUT_MS = 20_000;
export const DEFAULT_PART_CONCURRENCY = 4;

export interface UploadOptions {
  /** The public id of the sample that receives the file. */
  analysisId: string;
  uploadType: string;
  /** "art" puts the file among the sample's attachments; anything else is input. */
  destination?: string;
  /** Replaces a file of the same name. */
  force?: boolean;
  deduplicate?: boolean;
  target?: string;
  /** Through an object store, in parts that are sent again when they fail. */
  useS3?: boolean;
  /** Told the fraction done. It can go down, when a part starts again. */
  onProgress?: (fraction: number) => void;
}

interface InitiateUploadResponse {
  uploadId?: string;
  /** One for each part, in their order. */
  presignedUrls?: string[];
  key: string;
  chunkSize: number;
  parallelism?: number;
  contentType: string;
  multipart: boolean;
}

/** One for each chosen file, so that the service knows it again when it is sent once more. */
const marks = new WeakMap<File, string>();

export function markOf(file: File): string {
  const mark = marks.get(file) ?? crypto.randomUUID();
  marks.set(file, mark);
  return mark;
}

/** Sends local files into samples. It keeps nothing between calls, so uploads may overlap. */
@Injectable({ providedIn: 'root' })
export class FileUploadService {
  private readonly http = inject(HttpClient);
  private readonly baseUrl = inject(API_BASE_URL);
  private readonly platform = inject(APP_RUNTIME_PLATFORM);
  private readonly leaveGuard = inject(LeaveGuard);
  private readonly session = inject(AppSignalStateService);

  /** Ends when the server holds the whole file. Fails with a message for the user. */
  uploadFile(file: File, options: UploadOptions): Promise<void> {
    return this.leaveGuard.during(this.sendFile(file, options));
  }

  private async sendFile(file: File, options: UploadOptions): Promise<void> {
    const { analysisId, uploadType, force = false, deduplicate, target, onProgress = () => undefined } = options;
    if (options.destination === 'art') {
      return this.uploadDirectly(uploadArtFile, { params: { sampleId: analysisId }, body: { file } }, onProgress);
    }
    if (options.useS3 ?? environment.useS3) return this.uploadInParts(file, options, onProgress);
    const body = { file, analysisPublicId: analysisId, uploadType, force, deduplicate, target };
    const notice: UploadNotice = { id: analysisId, name: file.name, upload: markOf(file) };
    const headers = { [UPLOAD_HEADER]: `${new URLSearchParams({ ...notice })}` };
    return this.uploadDirectly(uploadInputFile, { body }, onProgress, headers);
  }

  private async uploadDirectly(
    endpoint: Endpoint,
    request: AnyRequest,
    onProgress: OutgoingUpload['onProgress'],
    headers?: Record<string, string>,
  ): Promise<void> {
    const { path, body } = outgoing(endpoint, request);
    if (!(body instanceof FormData)) throw new Error('An upload must be a form.');
    try {
      await this.send({ method: 'POST', url: this.baseUrl + path, body, headers, withCredentials: true, onProgress });
    } catch (error) {
      const refusal = error instanceof HttpErrorResponse ? new UploadRefusal(error.status, error.error) : error;
      if (!(refusal instanceof UploadRefusal) || refusal.status !== 409) throw refusal;
      const message = 'File with this name already exists. Remove it first if you want to reupload.';
      throw new Error(message, { cause: refusal });
    }
  }

  private async uploadInParts(
    file: File,
    options: UploadOptions,
    onProgress: OutgoingUpload['onProgress'],
  ): Promise<void> {
    const { analysisId, uploadType, force = false } = options;
    const metadata = { analysisId };
    const opening = { fileName: file.name, fileSize: file.size, force, uploadType, metadata };
    const upload = await this.postWithTimeout<InitiateUploadResponse>('initiate-upload', opening);
    const { presignedUrls = [], uploadId = '', key, chunkSize, contentType, multipart } = upload;
    if (presignedUrls.length === 0) throw new Error('Failed to get presigned URLs.');

    const fractions = presignedUrls.map(() => 0);
    const report = (index: number, fraction: number) => {
      fractions[index] = fraction;
      onProgress(fractions.reduce((sum, one) => sum + one, 0) / fractions.length);
    };
    const sendPart = (url: string, index: number) => {
      report(index, 0);
      return this.send(
        {
          method: 'PUT',
          url,
          // Sliced only now, so that the file never lies in memory as a whole.
          body: file.slice(index * chunkSize, Math.min((index + 1) * chunkSize, file.size)),
          headers: { 'Content-Type': contentType },
          withCredentials: false,
          onProgress: (fraction) => report(index, fraction),
          stallTimeoutMs: UPLOAD_PART_STALL_TIMEOUT_MS,
        },
        index,
      );
    };
    const parts = await mapWithConcurrency(
      presignedUrls,
      upload.parallelism || DEFAULT_PART_CONCURRENCY,
      async (url, index) => {
        await withRetries(() => sendPart(url, index));
        return { partNumber: index + 1 };
      },
    );
    const closing = { uploadId, parts: multipart ? parts : [], key, uploadType, metadata };
    await this.postWithTimeout('complete-upload', closing);
  }

  private async postWithTimeout<Answer>(call: string, body: unknown): Promise<Answer> {
    const url = `${this.baseUrl}/api-x/v2/s3/${call}`;
    const lateness = `Request to ${url} timed out after ${UPLOAD_REQUEST_TIMEOUT_MS}ms`;
    const request = this.http
      .post<Answer>(url, body, { withCredentials: true })
      .pipe(failAfter(UPLOAD_REQUEST_TIMEOUT_MS, lateness));
    try {
      return await withRetries(() => firstValueFrom(request), isRetryableUploadError);
    } catch (error) {
      const answer = error instanceof HttpErrorResponse && isRecord(error.error) ? error.error : {};
      const reason = answer['error'] || answer['detail'];
      throw typeof reason === 'string' ? new Error(reason, { cause: error }) : error;
    }
  }

  private async send(upload: OutgoingUpload, part = 0): Promise<void> {
    if (this.platform === 'web') {
      // A part goes to another server, without the session.
      const accountHeader = upload.withCredentials ? this.session.accountHeader() : {};
      return sendFromBrowser({ ...upload, headers: { ...upload.headers, ...accountHeader } });
    }
    const { method, url, body, headers, withCredentials, onProgress, stallTimeoutMs } = upload;
    const events = this.http.request(method, url, {
      body,
      headers,
      withCredentials,
      reportProgress: true,
      observe: 'events',
      responseType: 'text',
    });
    await lastValueFrom(
      events.pipe(
        stallTimeoutMs === undefined
          ? identity
          : failAfter(stallTimeoutMs, `Part ${part} stalled: no progress for ${stallTimeoutMs}ms`),
        tap((event) => {
          if (event.type === HttpEventType.UploadProgress && event.total) onProgress(event.loaded / event.total);
        }),
      ),
    );
  }
}

/** Of the initiate and the complete call: what the server refuses for good is not asked again. */
export function isRetryableUploadError(error: unknown): boolean {
  const status = error instanceof HttpErrorResponse ? error.status : 0;
  return status < 400 || status > 499 || status === 408 || status === 429;
}

function withRetries<Result>(operation: () => Promise<Result>, shouldRetry?: (error: unknown) => boolean) {
  return retryWithBackoff(
    operation,
    UPLOAD_MAX_ATTEMPTS,
    UPLOAD_RETRY_BASE_DELAY_MS,
    UPLOAD_RETRY_MAX_DELAY_MS,
    shouldRetry,
  );
}

/** When a stream is silent for longer. */
function failAfter<Value>(silenceMs: number, message: string): MonoTypeOperatorFunction<Value> {
  return timeout({ each: silenceMs, with: () => throwError(() => new UploadTimeoutError(message)) });
}
