/*
 * Renders the sidebar explorer with four files and reads its headings and file names in one pass,
 * so grouping, order and labels are checked together.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import type { WorkspaceVariantType } from '#shared/enumerations';
import { SidebarExplorer } from './sidebar-explorer';

/**
 * Both names are empty, so the shown name has to come from the source id: "id/a" gives "a".
 */
const file = (name: string, tool: string, variantType?: WorkspaceVariantType) => ({
  sourceId: `id/${name}`,
  displayName: '',
  fileLocation: '',
  tool,
  variantType,
});

it('groups files in the order of their first appearance, and names tools and what they lack only where there are several', () => {
  const explorer = TestBed.createComponent(SidebarExplorer);
  explorer.componentRef.setInput('files', [
    file('a', 'gatk', 'NUCLEAR_SNV'),
    file('b', 'qc'),
    file('c', 'freebayes', 'NUCLEAR_SNV'),
    file('d', 'cnvkit', 'NUCLEAR_CNV'),
  ]);
  explorer.componentRef.setInput('lackingFolders', { freebayes: 'removed', cnvkit: 'removed' });
  explorer.detectChanges();

  const element: HTMLElement = explorer.nativeElement;
  const lines = [...element.querySelectorAll('h3, h4, [aria-current] :last-child')].map((line) =>
    line.textContent?.trim().replace(/\s+/g, ' '),
  );
  // Being the only tool of its class, cnvkit gets no heading, and so its "removed" is not shown
  // either.
  expect(lines).toEqual(['SNV / InDel', 'gatk', 'a', 'freebayes removed', 'c', 'Other Files', 'b', 'CNV', 'd']);
});
