/*
 * Checks what the status bar shows and offers for different import statuses, and the labels and
 * durations it is built from. The component tests render the bar with a status made by the fixture
 * and read the resulting page elements. The label tests call the functions directly with fixed
 * times, so they do not depend on the clock.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import type { LocalImportStatus, RegionScope } from '#shared/local-import';
import { formatDuration } from '../../../frame/format/format-duration';
import { CACHED, importStatus, INDEXED } from '../../imports/import.fixture';
import { LocalVcfStatusBar } from './local-vcf-status-bar';
import { etaLabel } from './vcf-status-labels';

const SCOPE = { databaseId: 'r', chromosome: '17', start: 1, end: 2, label: 'BRCA1', rowsLoaded: 3 };

describe('the VCF status bar', () => {
  // Each row gives the status fields that differ from the fixture's, the loaded region, the tone
  // and the button texts. The first text belongs to the status button, which also carries the
  // tone. The rows cover combinations that change the buttons: an index being built hides the
  // retry, a running cache hides the full load, and a loaded region changes neither.
  it.each<[Partial<LocalImportStatus>, RegionScope | null, string, string[]]>([
    [{ ...CACHED, rowsMaterialized: 12 }, null, 'loaded', ['Loaded 12/12']],
    [{ state: 'FAILED', rowsMaterialized: 12 }, null, 'failed', ['Cache failed', 'Load full file']],
    [{ state: 'PREVIEW_ONLY' }, null, 'partial', ['Preview only', 'Retry indexing', 'Load full file']],
    [{ state: 'PREVIEW_ONLY', phase: 'index-building' }, null, 'partial', ['Building index…', 'Load full file']],
    [{ ...INDEXED, state: 'PREVIEW_ONLY', phase: 'cache-materializing' }, null, 'partial', ['Building cache']],
    [INDEXED, null, 'partial', ['Indexed', 'Load region', 'Load full file']],
    [INDEXED, SCOPE, 'partial', ['Indexed', 'Load region', 'Load full file']],
    [
      { ...INDEXED, capabilities: { cacheMaterializationAvailable: false } },
      null,
      'partial',
      ['Indexed', 'Load region'],
    ],
    [{ indexStatus: { state: 'failed' } }, null, 'working', ['Opening…', 'Retry indexing', 'Load full file']],
  ])('shows %j truthfully', async (fields, scope, tone, buttons) => {
    const bar = TestBed.createComponent(LocalVcfStatusBar);
    bar.componentRef.setInput('status', importStatus(fields));
    bar.componentRef.setInput('scope', scope);
    await bar.whenStable();
    const element: HTMLElement = bar.nativeElement;
    // Compares the whole list in order, so an additional button fails the test as surely as a
    // missing one.
    expect([...element.querySelectorAll('button')].map((button) => button.textContent.trim())).toEqual(buttons);
    expect(element.querySelector('button')?.dataset['tone']).toBe(tone);
  });

  // The second value is the text of the selected option; undefined means that there must be no
  // list at all. That holds for a build read from the alleles or without a stated source, and for
  // a file on another genome.
  it.each<[Partial<LocalImportStatus>, string | undefined]>([
    [{ genomeBuildAssumed: true }, 'hg38 (assumed)'],
    [{ genomeBuildAssumed: false, genomeBuildSource: 'USER' }, 'hg38'],
    [{ genomeBuildAssumed: false, genomeBuildSource: 'ALLELES' }, undefined],
    [{ genomeBuildAssumed: false }, undefined],
    [{ genomeBuild: undefined, otherGenome: 'the reference is mm10' }, undefined],
  ])('offers a choice of genome where only the user can tell it: %j', async (fields, shown) => {
    const bar = TestBed.createComponent(LocalVcfStatusBar);
    bar.componentRef.setInput('status', importStatus({ ...CACHED, genomeBuild: 'hg38', ...fields }));
    const chosen: string[] = [];
    bar.componentInstance.genomeBuildChanged.subscribe((build) => chosen.push(build));
    await bar.whenStable();
    const list = bar.nativeElement.querySelector('select');
    expect(list?.selectedOptions[0]?.textContent).toBe(shown);
    // The rows without a list end here, with nothing left to choose.
    if (!list) return;
    list.value = 'hg19';
    // Setting the value from code fires no event, so the user's change has to be sent by hand.
    list.dispatchEvent(new Event('change'));
    expect(chosen).toEqual(['hg19']);
    // The status input has not changed, so the list must be back on its old entry although the
    // choice was announced.
    expect(list.selectedOptions[0]?.textContent, 'until it is stored').toBe(shown);
  });

  // 1500 rows in 30 seconds are 50 a second, so the other 8500 need 170 seconds, or 2m 50s. The
  // remaining rows must give an empty text: too short a measurement, no rows yet, and nothing left
  // to do.
  it.each([
    [1500, '00:30', '2m 50s'],
    [1500, '00:02', ''],
    [0, '00:30', ''],
    [10_000, '00:30', ''],
  ])('tells the time left after %i of 10,000 rows at %s', (rowsMaterialized, time, left) => {
    const times = { startedAt: '2026-01-01T10:00:00Z', updatedAt: `2026-01-01T10:${time}Z` };
    expect(etaLabel(importStatus({ rowsMaterialized, estimatedVariantCount: 10_000, ...times }))).toBe(left);
  });

  it('carries rounded seconds into minutes and hours', () => {
    // Rounding has to happen before the split into units: 119.6 seconds, split first, would come
    // out as 1m 60s. NaN, from a time that cannot be worked out, gives an empty text.
    expect([44.2, 119.6, 3599.7, 7500, NaN].map(formatDuration)).toEqual(['45s', '2m', '1h', '2h 5m', '']);
  });
});
