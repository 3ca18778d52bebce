/*
 * Checks the right panel against a real notebook setup: where its fullscreen button leads, what it
 * shows for variants without a page, and that it renders with no workspace around it. The variant
 * is chosen through WorkspaceViewStore, and the results are read from the rendered screen.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import { takeRequests } from '../../frame/api/api.fixture';
import { LayoutStore } from '../../notebook/layout/layout-store';
import { provideNotebook, screenOf } from '../../notebook/notebook.fixture';
import { WorkspaceViewStore } from '../../notebook/view/workspace-view-store';
import { rendered } from '../../screen.fixture';
import { RightPanelComponent } from './right-panel';

// Each test awaits a render before it looks at the screen, since the content depends on signals
// and on deferred or requested parts.
describe('the right panel', () => {
  // Both rows use the same id, so only the variant type can decide between the two openers. The
  // const assertion keeps the opener names literal, as spyOn needs a known method name.
  it.each([
    ['NUCLEAR_SV', 'openCnvTab'],
    ['MT_SV', 'openVariantTab'],
  ] as const)('sends a %s to %s in the build of its file', async (type, opener) => {
    provideNotebook();
    const opened = vi.spyOn(TestBed.inject(LayoutStore), opener);
    TestBed.inject(WorkspaceViewStore).openDetailsWithRecord('1:5-9', { gene: 'NF1' }, type, 'hg19');
    const screen = screenOf(TestBed.createComponent(RightPanelComponent));
    await rendered();
    await screen.press('Open fullscreen');
    // The last argument is undefined and not false, because the panel passes the assumed flag on
    // only when it is set.
    expect(opened).toHaveBeenCalledWith('1:5-9', 'hg19', undefined);
    await screen.press('Properties');
    expect(screen.texts('td')).toEqual(['gene', 'NF1']);
  });

  // The expected cells alternate between a place and its gene. The first id names two places, so
  // it leads to two requests.
  it.each([
    ['2-42295516-N-N]2:29223528]', /joins two places/, ['2:42295516', 'EML4', '2:29223528', 'ALK']],
    ['12:112036753-G><STR22>', /does not write out the bases of <STR22>/, ['12:112036753', 'ATXN2']],
    ['17-29422327-N-<DEL>', /does not say where <DEL> ends/, ['17:29422327', 'NF1']],
  ])('says of %s why it has no page, and in which genes it lies', async (id, reason, cells) => {
    provideNotebook();
    TestBed.inject(WorkspaceViewStore).openDetailsWithRecord(id, { score: 0.688 }, 'NUCLEAR_SV', 'hg19');
    const screen = screenOf(TestBed.createComponent(RightPanelComponent));
    await rendered();
    // The answer is looked up by the requested place and not by the order of the requests:
    // 2:29223528 is found at index 2 of the cells, so its gene is index 3, ALK.
    for (const open of takeRequests('/cnv/annotate')) {
      const place = `${open.request.params.get('chr')}:${open.request.params.get('start')}`;
      const symbol = cells[cells.indexOf(place) + 1];
      expect(open.request.params.get('genome')).toBe('hg19');
      open.flush({ annotations: { overlappedGenes: [{ geneSummaryLongCarrier: { symbol } }] } });
    }
    // The answers need a second render before the gene links replace the spinners.
    await rendered();
    expect(screen.text()).toMatch(reason);
    expect(screen.texts('td')).toEqual([...cells, 'score', '0.688']);
  });

  // Nothing of the notebook is provided here, which covers the optional injections of the panel.
  it('works outside a workspace', async () => {
    const screen = screenOf(TestBed.createComponent(RightPanelComponent));
    await rendered();
    expect(screen.text()).toContain('Select a variant to see details');
  });
});
