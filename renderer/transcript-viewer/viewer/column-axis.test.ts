/*
 * Presses the viewer's exon and zoom buttons and reads the outcome from the info bar. Three exons
 * of 60 bases and two introns of 400 make 980 columns, numbered 1000 to 1979, with an exon
 * starting every 460.
 */
import { TestBed } from '@angular/core/testing';
import { provideToastr } from 'ngx-toastr';
import { expect, test } from 'vitest';
import { provideTestApi } from '../../frame/api/api.fixture';
import { buttons, press, rendered, textOf } from '../../screen.fixture';
import { gene, type Piece } from '../gene.fixture';
import { TranscriptMutationEffectViewer } from './transcript-mutation-effect-viewer';

const exon: Piece = ['exon', 'GCA'.repeat(20)];
const intron: Piece = ['intron', 'GT'.repeat(200)];

/** The middle of what the viewer says that it shows. */
function middle(): number {
  const [, from = '', to = ''] = /:(\d+)-(\d+)/.exec(textOf('app-info-bar span')[0] ?? '') ?? [];
  return (Number(from) + Number(to)) / 2;
}

test('the exon jumps follow the direction of the view, and zooming out ends at the whole region', async () => {
  TestBed.configureTestingModule({ providers: [provideTestApi(), provideToastr()] });
  const { componentRef } = TestBed.createComponent(TranscriptMutationEffectViewer);
  componentRef.setInput('inputData', gene([exon, intron, exon, intron, exon]));
  await rendered();
  for (const forward of [true, false]) {
    componentRef.setInput('viewStrandInput', forward);
    await rendered();
    const visited = ['previous', 'previous', 'next', 'next', 'next', 'previous'].map((direction) => {
      press(`Jump to ${direction} exon`);
      // The next `middle()` reads rendered text, so the jump has to reach the page first.
      TestBed.tick();
      // Turns the position into an exon's index: the last exon, 1920 to 1979, has its middle near
      // 1950, and 950 / 460 rounds down to 2.
      return Math.floor((middle() - 1000) / 460);
    });
    // The first jump depends on where the view stood before, so it is left out. A repeated index
    // is a jump with no exon left in that direction.
    expect(visited.slice(1)).toEqual(forward ? [0, 1, 2, 2, 1] : [2, 1, 0, 0, 1]);
  }
  for (let step = 0; step < 10; step++) press('Zoom out');
  await rendered();
  expect(textOf('app-info-bar span')[0]).toBe('chr7:1979-1000');
  expect(buttons('Jump to next exon')[0]?.disabled).toBe(false);
});
