/*
 * Supplies sample import statuses and a test bed for the stores behind an import tab. The fake
 * table records each load in one shared array, so a test can check both what was loaded and in
 * which order.
 */
import { type Provider, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { onTestFinished, vi } from 'vitest';
import type { LocalImportStatus } from '#shared/local-import';
import { provideTestApi } from '../../frame/api/api.fixture';
import { DataStore } from '../../notebook/tables/data-store';
import { WorkspaceViewStore } from '../../notebook/view/workspace-view-store';

export function importStatus(fields: Partial<LocalImportStatus> = {}): LocalImportStatus {
  return { importId: 'open-1', state: 'CACHING', rowsMaterialized: 0, ...fields };
}

/**
 * Keeps the default CACHING state; previewReady makes it poll every 5000 ms instead of 1000.
 */
export const PREVIEW = importStatus({ phase: 'cache-materializing', capabilities: { previewReady: true } });
export const INDEXED = importStatus({ state: 'INDEXED_READY', accessMode: 'INDEXED_REGION' });
export const CACHED = importStatus({ state: 'READY', cacheReady: true });

/** The surroundings of a tab's import store: a clock and a backend worked by hand, and a table that notes what it is told. */
export function setUpImportTab(sourceDatabaseId: string, providers: Provider[]) {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // Registered with the running test, so real timers and the console return even when it fails.
  onTestFinished(() => void vi.useRealTimers().restoreAllMocks());

  const loads: string[] = [];
  const table = {
    fileLocation: signal(sourceDatabaseId),
    activeDatabaseId: signal(sourceDatabaseId),
    fetchRecords: async () => void loads.push('same page'),
    // Goes through switchDatabase, so a return to the source is logged under its database id.
    restoreSourceDatabase: () => table.switchDatabase(sourceDatabaseId),
    async switchDatabase(databaseId: string, reloadColumns = false) {
      table.activeDatabaseId.set(databaseId);
      loads.push(reloadColumns ? `${databaseId} with columns` : databaseId);
    },
  };
  // The caller's providers come last and therefore win over the defaults.
  TestBed.configureTestingModule({
    providers: [provideTestApi(), WorkspaceViewStore, { provide: DataStore, useValue: table }, providers],
  });
  return { loads };
}
