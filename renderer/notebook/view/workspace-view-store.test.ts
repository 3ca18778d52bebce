/*
 * Feeds import statuses and details requests to a real store and reads back its signals. Most
 * statuses go through one helper, and the log and the console are flattened to "level message"
 * strings for comparison. The order of the reports matters, because what is logged depends on the
 * step from the status before. Each test gets a new store.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it } from 'vitest';
import type { LocalImportStatus } from '#shared/local-import';
import { AppConsole } from '../../frame/session/app-console';
import { WorkspaceViewStore } from './workspace-view-store';

describe('WorkspaceViewStore', () => {
  let store: WorkspaceViewStore;
  beforeEach(() => {
    store = TestBed.configureTestingModule({ providers: [WorkspaceViewStore] }).inject(WorkspaceViewStore);
  });
  // Sends a full status, not a change to the last one: a field left out falls back to these
  // defaults. That is why the warnings are passed again with each later report.
  const report = (status: Partial<LocalImportStatus>) =>
    store.upsertLocalImportStatus({
      importId: 'i',
      displayName: 'a.vcf',
      state: 'CACHING',
      rowsMaterialized: 0,
      ...status,
    });
  const log = () => store.localImportLogEntries().map(({ level, message }) => `${level} ${message}`);
  const consoleLines = () =>
    TestBed.inject(AppConsole)
      .entries()
      .map(({ level, message }) => `${level} ${message}`);

  it('logs each tenth of an import, each warning and its end, once', () => {
    const warnings = ['No contigs'];
    report({ progressPercent: 0 });
    report({ progressPercent: 9.9, rowsMaterialized: 99 });
    report({ progressPercent: 10, rowsMaterialized: 100, warnings });
    report({ progressPercent: 19.9, rowsMaterialized: 199, warnings });
    // Still in the second tenth, yet logged because the import became READY; 19.9 is rounded to
    // 20%. The console gets no progress lines.
    report({ state: 'READY', progressPercent: 19.9, rowsMaterialized: 200, warnings });

    expect(log()).toEqual([
      'info Import registered: CACHING',
      'info Materialized 100 rows (10%).',
      'warning No contigs',
      'info DuckDB cache ready.',
      'info Materialized 200 rows (20%).',
    ]);
    expect(consoleLines()).toEqual([
      'info "a.vcf": Import started',
      'warn "a.vcf": No contigs',
      'success "a.vcf": Ready — 200 variants',
    ]);
  });

  it('logs a failure as an error', () => {
    // The import must be known first: the console tells a first status as a start, even a failed
    // one.
    report({});
    report({ state: 'FAILED' });
    expect(log().at(-1)).toBe('error Cache materialization failed.');
    expect(consoleLines().at(-1)).toBe('error "a.vcf": Failed — unknown error');
  });

  it('keeps the newest 500 log entries', () => {
    // Each step changes the message and so adds one entry. Of the 600, the last 500 begin with
    // step 101.
    for (let step = 1; step <= 600; step++) report({ message: `step ${step}` });
    expect([log().length, log()[0]]).toEqual([500, 'info step 101']);
  });

  it('always has a known import selected', () => {
    for (const importId of ['a', 'b', 'c']) report({ importId });
    store.selectLocalImport('c');
    store.selectLocalImport('unknown');
    expect(store.selectedLocalImportId()).toBe('c');
    // The selection falls to the first import left, in the order in which they were reported.
    store.removeLocalImportStatus('c');
    expect(store.selectedLocalImportId()).toBe('a');
  });

  // Only the first id has a prefix that makes the details wait for a genome. The others start on
  // the default hg38. The genome once learnt outlives the removal of the import.
  it.each([
    ['local-vcf:i', undefined, 'hg19'],
    ['local-parquet:i', 'hg38', 'hg38'],
    ['S/table', 'hg38', 'hg38'],
  ])('calls the details of a row of "%s" at first on %s', (databaseId, before, after) => {
    store.openDetails('17-7577120-C-T', [], undefined, undefined, undefined, databaseId);
    expect(store.selectedDetailsGenome()).toBe(before);
    report({ databaseId, genomeBuild: databaseId === 'local-vcf:i' ? 'hg19' : undefined });
    store.removeLocalImportStatus('i');
    expect(store.selectedDetailsGenome()).toBe(after);
  });

  it('waits for no genome of a file whose tab has closed', () => {
    store.openDetails('17-7577120-C-T', [], undefined, undefined, undefined, 'local-vcf:i');
    store.stopAwaiting('local-vcf:i');
    expect(store.selectedDetailsVariantId()).toBeUndefined();
  });

  it('shows every value of a record but its row number', () => {
    // A null inside a list is written as "null", while a null value by itself becomes an empty
    // text.
    store.openDetailsWithRecord('v', { _row_number: 3, ad: [1, null, 'x'], af: 0, gene: null, extra: { a: 1 } });
    expect(store.selectedDetailsProperties().map(({ key, value }) => `${key}=${value}`)).toEqual([
      'ad=1, null, x',
      'af=0',
      'gene=',
      'extra={"a":1}',
    ]);
  });
});
