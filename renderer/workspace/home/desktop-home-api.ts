/*
 * Sends the start page's requests to the local backend. The public methods name an endpoint and go
 * through send, the reading ones by way of list, so the handling of a missing host and of refusals
 * sits in one place.
 */
import { inject, Injectable } from '@angular/core';
import type { AnswerOf, Endpoint } from '#shared/api/endpoint';
import { getNews } from '#shared/api/installation';
import { clearRecentFiles, listRecentFiles, removeRecentFile } from '#shared/api/local-files';
import { addressOf, type CallArguments } from '#shared/api/outgoing';
import { parseJson } from '#shared/json';
import { failureText } from '../../frame/api/failure-text';
import { DESKTOP_BRIDGE } from '../../frame/boot/runtime-tokens';
import { backendFetch } from '../../frame/runtime/backend-fetch';

/** The start page's lists. Without a host there is no backend to ask, and they are empty. */
@Injectable({ providedIn: 'root' })
export class DesktopHomeApi {
  private readonly bridge = inject(DESKTOP_BRIDGE);

  getRecentFiles() {
    return this.list(listRecentFiles);
  }

  getNews() {
    return this.list(getNews);
  }

  /**
   * Resolves without doing anything when there is no host; a refusal by the backend rejects.
   */
  async clearRecentFiles(): Promise<void> {
    await this.send(clearRecentFiles);
  }

  async removeRecentFile(id: string): Promise<void> {
    await this.send(removeRecentFile, { params: { id } });
  }

  private async list<E extends Endpoint>(endpoint: E, ...request: CallArguments<E>): Promise<AnswerOf<E> | []> {
    // The empty list stands in for the null of a missing host; a body that was received is handed
    // on as parsed.
    return (await this.send(endpoint, ...request))?.json() ?? [];
  }

  private async send<E extends Endpoint>(endpoint: E, ...request: CallArguments<E>): Promise<Response | null> {
    if (!this.bridge) return null;
    const answer = await backendFetch(this.bridge, addressOf(endpoint, ...request), endpoint.method);
    // A fetch does not reject on an error status, so the status is checked here and thrown as an
    // Error. Callers can then treat refusals and lost connections in one catch.
    if (!answer.ok) throw new Error(failureText({ error: parseJson(await answer.text()) }, 'Please try again.'));
    return answer;
  }
}
