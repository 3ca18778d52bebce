import { inject, Injectable } from '@angular/core';
import type { AnswerOf, Endpoint } from '#shared/api/endpoint';
import { getNews } from '#shared/api/installation';
import { addressOf, type CallArguments } from '#shared/api/outgoing';
import type { RecentFileEntry } from '#shared/desktop-api';
import { path } from '../../frame/api/api-path';
import { DESKTOP_BRIDGE } from '../../frame/boot/runtime-tokens';
import { backendFetch } from '../../frame/runtime/backend-fetch';

/** The start page's lists. Without a host there is no backend to ask, and they are empty. */
@Injectable({ providedIn: 'root' })
export class DesktopHomeApi {
  private readonly bridge = inject(DESKTOP_BRIDGE);

  async getRecentFiles(): Promise<RecentFileEntry[]> {
    return (await this.send('GET', '/api/desktop/recent-files'))?.json() ?? [];
  }

  getNews() {
    return this.list(getNews);
  }

  async clearRecentFiles(): Promise<void> {
    await this.send('DELETE', '/api/desktop/recent-files');
  }

  async removeRecentFile(id: string): Promise<void> {
    await this.send('DELETE', path`/api/desktop/recent-files/${id}`);
  }

  private async list<E extends Endpoint>(endpoint: E, ...request: CallArguments<E>): Promise<AnswerOf<E> | []> {
    return (await this.send(endpoint.method, addressOf(endpoint, ...request)))?.json() ?? [];
  }

  private async send(method: string, resource: string): Promise<Response | null> {
    if (!this.bridge) return null;
    const answer = await backendFetch(this.bridge, resource, method);
    if (!answer.ok) throw new Error(`HTTP ${answer.status}: ${answer.statusText}`);
    return answer;
  }
}
