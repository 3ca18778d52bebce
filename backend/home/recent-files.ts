import { randomUUID } from 'node:crypto';
import type { RecentFileEntry } from '#shared/desktop-api';
import { route, type Route } from '../http/route.ts';
import type { Collection, Records } from '../records/records.ts';

const MAX_ENTRIES = 20;

export class RecentFiles {
  private readonly entries: Collection<RecentFileEntry>;

  constructor(records: Records) {
    this.entries = records.collection('recent-file');
  }

  newestFirst(): RecentFileEntry[] {
    return this.entries.list().toReversed();
  }

  add(opened: Omit<RecentFileEntry, 'id' | 'lastOpened'>): void {
    const earlier = this.newestFirst();
    const kept = earlier.filter(({ path }) => path !== opened.path).slice(0, MAX_ENTRIES - 1);
    for (const entry of earlier) if (!kept.includes(entry)) this.entries.delete(entry.id);
    const id = randomUUID();
    this.entries.put(id, { id, ...opened, lastOpened: new Date().toISOString() });
  }

  routes(): Route[] {
    return [
      route('GET', '/api/desktop/recent-files', () => this.newestFirst()),
      route('DELETE', '/api/desktop/recent-files', () => this.entries.clear()),
      route('DELETE', '/api/desktop/recent-files/:id', ({ params }) => this.entries.delete(params.id)),
    ];
  }
}
