/*
 * Tests the bottom panel in two ways: the rules that word and measure an import are called
 * directly, while the import and console tabs are rendered and read from the screen. The last case
 * covers the tracks that the panel hands to the genome browser, without rendering a viewer.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import type { LocalImportStatus } from '#shared/local-import';
import { AppConsole } from '../../frame/session/app-console';
import { screenOf } from '../../notebook/notebook.fixture';
import { rendered } from '../../screen.fixture';
import { BottomPanelComponent } from './bottom-panel';
import { badgeClass, progressWidth, statusLabel } from './import-progress';
import { toSeedTracks } from '../../notebook/tracks/seed-tracks';

/**
 * The given fields come last and so override the defaults of a running import.
 */
const status = (fields: Partial<LocalImportStatus>) => ({
  importId: 'a',
  state: 'RUNNING',
  rowsMaterialized: 0,
  ...fields,
});

async function open(inputs: Record<string, unknown>) {
  const fixture = TestBed.createComponent(BottomPanelComponent);
  // Inputs are set by name before the first render, so the panel never shows its defaults.
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  await rendered();
  return screenOf(fixture);
}

describe('the bottom panel', () => {
  // The width stays within bounds: 150 is cut to 100, 2 is raised to 4, and no percentage gives 8.
  // READY is full whatever its percentage. A failed import keeps the label of its phase where it
  // has one.
  it.each<[Partial<LocalImportStatus>, string, string, number]>([
    [{ state: 'INDEXING_FAILED', cacheReady: true }, 'Indexing failed - preview only', 'text-error', 100],
    [{ state: 'FAILED', phase: 'index-building' }, 'Building genomic index', 'text-error', 8],
    [{ state: 'FAILED', progressPercent: 150 }, 'Cache materialization failed', 'text-error', 100],
    [{ state: 'READY', progressPercent: 3 }, 'DuckDB cache ready', 'text-success', 100],
    [{ phase: 'cache-materializing', progressPercent: 2 }, 'Materializing DuckDB cache', 'text-info', 4],
    [{ phase: '' }, 'RUNNING', 'text-info', 8],
  ])('describes the import %o', (fields, ...shown) => {
    expect([statusLabel, badgeClass, progressWidth].map((rule) => rule(status(fields)))).toEqual(shown);
  });

  it('shows the first import with its own log when none is chosen', async () => {
    const line = (importId: string) => ({
      id: importId,
      importId,
      timestamp: 0,
      level: 'info',
      message: `of ${importId}`,
    });
    const screen = await open({
      activeTab: 'IMPORT',
      localImportStatuses: [
        status({ rowsMaterialized: 12345, progressPercent: 42.6, warnings: ['Odd header'] }),
        status({ importId: 'b' }),
      ],
      localImportLogEntries: [line('a'), line('b')],
    });
    // No import is selected by the inputs, so the first is marked, with 42.6 rounded to 43%.
    expect(screen.texts('[aria-pressed=true]')).toEqual([expect.stringContaining('43%')]);
    // The line of the second import must stay out.
    expect(screen.texts('[role=log] .wrap-anywhere')).toEqual(['of a']);
    expect(screen.texts('strong ~ span')).toEqual(['local variant file', '12,345 rows materialized', '1 warning']);
  });

  it('clears every source of the console and stays on the chosen one', async () => {
    const log = TestBed.inject(AppConsole);
    log.info('backend', 'Backend', 'started');
    log.error('import', 'Import', 'failed');
    const screen = await open({ activeTab: 'CONSOLE' });
    await screen.enter('select', 'import');
    expect(screen.texts('[role=log] .wrap-anywhere')).toEqual(['failed']);

    // Clears the backend's line too, although the filter hides it at that moment.
    await screen.press('Clear console');
    expect(log.entries()).toEqual([]);
    // Logged after clearing to show that the filter still holds: this line stays hidden and the
    // next one appears.
    log.info('backend', 'Backend', 'hidden');
    log.info('import', 'Import', 'again');
    await rendered();
    expect(screen.texts('[role=log] .wrap-anywhere')).toEqual(['again']);
    expect(screen.value('select')).toBe('import');
  });

  it("seeds the genome browser with the sample's alignment", () => {
    // The type comes from the file's ending and the name from the last part of the path.
    expect(toSeedTracks('S1', 'runs/r1/S1.CRAM')).toMatchObject([
      { id: 'S1:runs/r1/S1.CRAM', fileType: 'CRAM', displayName: 'S1.CRAM', fileCategory: 'result' },
    ]);
    // A path that ends in a slash has no file name, so the type falls back to BAM and the whole
    // path serves as the name.
    expect(toSeedTracks('S1', 'runs/')).toMatchObject([{ fileType: 'BAM', displayName: 'runs/' }]);
    // Without a sample there is nothing to tie a track to.
    expect(toSeedTracks('', 'a.bam')).toEqual([]);
  });
});
