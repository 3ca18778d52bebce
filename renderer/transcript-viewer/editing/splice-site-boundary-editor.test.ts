/*
 * Drives the boundary table through a small host that carries out its requests on a real engine.
 * Each request changes the engine and then refreshes the rows, which is the loop that the table
 * expects of its host.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { all, first, press, rendered, textOf } from '../../screen.fixture';
import { gene, SMALL_GENE } from '../gene.fixture';
import { MutationEffectEngine } from '../mutation-effect-engine';
import { type BoundaryChange, SpliceSiteBoundaryEditor } from './splice-site-boundary-editor';

@Component({
  imports: [SpliceSiteBoundaryEditor],
  template: `
    <app-splice-site-boundary-editor
      [wildRows]="engine.getStructureSegments('wild')"
      [mutatedRows]="rows()"
      (toggleType)="engine.setStructureTypeByIndex($event.arrayIndex, $event.newType); refresh()"
      (split)="engine.splitRegionAtIndex($event.arrayIndex); refresh()"
      (boundaryChange)="move($event)"
      (rowFocused)="focused.set($event)"
    />
  `,
})
class Host {
  readonly engine = new MutationEffectEngine(gene(SMALL_GENE, false));
  /**
   * A snapshot, since the engine is no signal: without a refresh after each change the table would
   * go on showing the old rows.
   */
  readonly rows = signal(this.engine.getStructureSegments('mutated'));
  readonly focused = signal(0);

  refresh(): void {
    this.rows.set(this.engine.getStructureSegments('mutated'));
  }

  /**
   * Transcript and genomic borders go to different methods of the engine, and the genomic names
   * are turned into the "start" and "end" that it takes.
   */
  move({ arrayIndex, field, value }: BoundaryChange): void {
    if (field === 'relStart' || field === 'relEnd') {
      this.engine.moveRegionBoundaryByTranscriptPos(arrayIndex, field, value);
    } else {
      this.engine.moveRegionBoundary(arrayIndex, field === 'genStart' ? 'start' : 'end', value);
    }
    this.refresh();
  }
}

function enter(field: string, text: string): string {
  const input = all(`[aria-label="${field}"]`)[0];
  if (!(input instanceof HTMLInputElement)) throw new Error(`There is no field "${field}".`);
  input.value = text;
  // Setting the value from code fires no event, so the change is sent by hand. The tick then
  // renders, and the value returned is what the table left in the field.
  input.dispatchEvent(new Event('change'));
  TestBed.tick();
  return input.value;
}

it('moves a border to where it can be, and puts back what was refused', async () => {
  const { componentInstance: host } = TestBed.createComponent(Host);
  expect(textOf('tbody tr').slice(0, 3)).toEqual(['Upstream Upstream', "5' UTR UTR5", 'Exon 1 Exon [edit]']);
  // The engine refuses 900, and an empty text isn't even sent on. Either way the field has to show
  // 12 again, though the row itself didn't change.
  expect(enter('End of Exon 1', '900')).toBe('12');
  expect(enter('End of Exon 1', '')).toBe('12');
  expect(enter('End of Exon 1', '15')).toBe('15');
  expect(textOf('tbody tr')[2]).toBe('Exon 1 Exon [edit] Orig: 12');
  // The end of the exon is also the start of the region behind it, so one move modifies two rows.
  expect(all('[title=Modified]')).toHaveLength(2);
  press('Genomic');
  expect(enter('Start of Exon 1', '1026')).toBe('1026');
  // Editing a border has not focused a row; the host still holds its first value.
  expect(host.focused()).toBe(0);

  press('Edit Exon 1');
  // The menu has to be rendered before one of its items can be pressed.
  await rendered();
  press('Make Intron');
  expect(textOf('tbody tr')[2]).toBe('Exon 1 Orig: ExonIntron [edit]');
  press('Edit Exon 1');
  await rendered();
  press('Split');
  expect(textOf('tbody tr').filter((row) => row.startsWith('Split: Exon 2'))).toHaveLength(1);
  first('tbody tr').click();
  expect(host.focused()).toBe(1036);
});
