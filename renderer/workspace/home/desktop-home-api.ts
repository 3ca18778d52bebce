import { inject, Injectable } from '@angular/core';
import type { RecentFileEntry } from '#shared/desktop-api';
import { path } from '../../frame/api/api-path';
import { DESKTOP_BRIDGE } from '../../frame/boot/runtime-tokens';
import { backendFetch } from '../../frame/runtime/backend-fetch';

export interface DesktopNewsItem {
  id: string;
  type: 'feature' | 'update' | 'release' | 'announcement' | (string & {});
  title: string;
  date: string;
  description: string;
  link?: string;
}

/** The start page's lists. Without a host there is no backend to ask, and they are empty. */
@Injectable({ providedIn: 'root' })
export class DesktopHomeApi {
  private readonly bridge = inject(DESKTOP_BRIDGE);

  async getRecentFiles(): Promise<RecentFileEntry[]> {
    return (await this.send('GET', '/api/desktop/recent-files'))?.json() ?? [];
  }

  async getNews(): Promise<DesktopNewsItem[]> {
    return (await this.send('GET', '/api/desktop/news'))?.json() ?? [];
  }

  async clearRecentFiles(): Promise<void> {
    await this.send('DELETE', '/api/desktop/recent-files');
  }

  async removeRecentFile(id: string): Promise<void> {
    await this.send('DELETE', path`/api/desktop/recent-files/${id}`);
  }

  private async send(method: string, resource: string): Promise<Response | null> {
    if (!this.bridge) return null;
    const answer = await backendFetch(this.bridge, resource, method);
    if (!answer.ok) throw new Error(`HTTP ${answer.status}: ${answer.statusText}`);
    return answer;
  }
}
