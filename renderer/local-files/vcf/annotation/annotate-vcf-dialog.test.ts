/*
 * Opens the real dialog through DialogService, acts on its DOM as a user would and compares what
 * it closes with. Every case goes through chosenAfter, which opens the dialog, runs the given act,
 * presses Annotate and flattens the result to strings.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import type { AnnotationCatalogEntry } from '#shared/annotation';
import { DialogService } from '../../../frame/dialogs/dialog-service';
import { press } from '../../../screen.fixture';
import { AnnotateVcfDialog } from './annotate-vcf-dialog';

/**
 * The columns are out of order on purpose: sorting and grouping must show. Two names have a
 * built-in category, the struct brings its own, and zeta falls to "Other".
 */
const SOURCE: AnnotationCatalogEntry = {
  sourceId: 'base',
  label: 'Base',
  description: '',
  available: true,
  columns: [
    { name: 'zeta', nested: false, children: [] },
    { name: 'struct', nested: true, category: 'Custom', children: [{ name: 'b' }, { name: 'a' }] },
    { name: 'pos_base', nested: false },
    { name: 'chr_base', nested: false },
  ],
};
/**
 * Stands first in the catalog, so the dialog has to pass over it to show an available source.
 */
const OFFLINE = { ...SOURCE, sourceId: 'offline', available: false };

const rows = () => [...document.querySelectorAll('[role=checkbox]')];
const nameOf = (element: Element) => (element.querySelector('span') ?? element).textContent.trim();

function click(name: string, shiftKey = false): void {
  const target = [...rows(), ...document.querySelectorAll('button')].find((element) => nameOf(element) === name);
  if (!target) throw new Error(`Nothing is called ${name}.`);
  target.dispatchEvent(new MouseEvent('click', { shiftKey, bubbles: true }));
  // Renders the change, so that the next click finds the rows as they now are.
  TestBed.tick();
}

async function chosenAfter(act: () => void) {
  const data = { catalog: [OFFLINE, SOURCE], appliedSourceIds: [] };
  const result = TestBed.inject(DialogService).open(AnnotateVcfDialog, data);
  TestBed.tick();
  act();
  press('Annotate');
  return (await result)?.map(({ sourceId, columns }) => `${sourceId}: ${columns.toSorted().join(' ')}`);
}

describe('AnnotateVcfDialog', () => {
  it('lists the columns by category and starts with all of every available source', async () => {
    const chosen = await chosenAfter(() =>
      expect(rows().map(nameOf).join()).toBe('Identity (2),chr_base,pos_base,Custom (1),struct,b,a,Other (1),zeta'),
    );
    expect(chosen).toEqual(['base: chr_base pos_base struct.a struct.b zeta']);
  });

  // Clearing zeta makes it the anchor. The range back to pos_base then covers only those two, as
  // the collapsed struct's own row is not a single column.
  it('clears a Shift-click range but for the children that a collapsed struct hides', async () => {
    const chosen = await chosenAfter(() => {
      click('zeta');
      click('▾');
      click('pos_base', true);
    });
    expect(chosen).toEqual(['base: chr_base struct.a struct.b']);
  });

  // With no anchor yet, the Shift-click on a acts as a plain one and leaves Custom partly chosen.
  it('fills a partly chosen group and empties a full one', async () => {
    const chosen = await chosenAfter(() => {
      click('a', true);
      click('Custom (1)');
      click('Identity (2)');
    });
    expect(chosen).toEqual(['base: struct.a struct.b zeta']);
  });
});
