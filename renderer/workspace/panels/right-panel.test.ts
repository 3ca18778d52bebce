import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import { LayoutStore } from '../../notebook/layout/layout-store';
import { provideNotebook, screenOf } from '../../notebook/notebook.fixture';
import { WorkspaceViewStore } from '../../notebook/view/workspace-view-store';
import { rendered } from '../../screen.fixture';
import { RightPanelComponent } from './right-panel';

describe('the right panel', () => {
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
    expect(opened).toHaveBeenCalledWith('1:5-9', 'hg19');
    await screen.press('Properties');
    expect(screen.texts('td')).toEqual(['gene', 'NF1']);
  });

  it('works outside a workspace', async () => {
    const screen = screenOf(TestBed.createComponent(RightPanelComponent));
    await rendered();
    expect(screen.text()).toContain('Select a variant to see details');
  });
});
