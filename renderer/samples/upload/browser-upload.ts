// A plain request of the browser's own: no interceptor adds anything to it, and it can be given up when it stalls.
import { isRecord, parseJson } from '#shared/json';

export interface OutgoingUpload {
  method: 'POST' | 'PUT';
  url: string;
  body: FormData | Blob;
  headers?: Record<string, string>;
  withCredentials: boolean;
  /** From 0 to 1. */
  onProgress: (fraction: number) => void;
  /** Fails when nothing has moved for this long. */
  stallTimeoutMs?: number;
}

export class UploadTimeoutError extends Error {
  override readonly name = 'UploadTimeoutError';
}

/** The server refused the upload, or with status 0 did not answer. */
export class UploadRefusal extends Error {
  /** Undefined when there was no answer. */
  readonly reason?: string;

  constructor(
    readonly status: number,
    answer: unknown,
    options?: ErrorOptions,
  ) {
    const body = typeof answer === 'string' ? parseJson(answer) : answer;
    const detail = isRecord(body) && typeof body['detail'] === 'string' ? body['detail'] : '';
    super(`An error occurred during the upload: ${status}: ${detail}`, options);
    if (status !== 0) this.reason = detail || `The server answered with error ${status}.`;
  }
}

export function sendFromBrowser(upload: OutgoingUpload): Promise<void> {
  const { method, url, body, headers = {}, withCredentials, onProgress, stallTimeoutMs } = upload;
  const request = new XMLHttpRequest();
  let timer: ReturnType<typeof setTimeout> | undefined;

  return new Promise<void>((resolve, reject) => {
    const expectProgress = () => {
      clearTimeout(timer);
      if (stallTimeoutMs === undefined) return;
      timer = setTimeout(() => {
        reject(new UploadTimeoutError(`Upload stalled: no progress for ${stallTimeoutMs}ms`));
        request.abort();
      }, stallTimeoutMs);
    };
    request.open(method, url);
    request.withCredentials = withCredentials;
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    request.upload.addEventListener('progress', ({ lengthComputable, loaded, total }) => {
      expectProgress();
      if (lengthComputable) onProgress(loaded / total);
    });
    request.addEventListener('load', () => {
      if (request.status >= 200 && request.status < 300) resolve();
      else reject(new UploadRefusal(request.status, request.responseText));
    });
    request.addEventListener('error', () => reject(new UploadRefusal(0, '')));
    request.send(body);
    expectProgress();
  }).finally(() => clearTimeout(timer));
}
