import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { all, rendered, textOf } from '../../screen.fixture';
import { BigbedTrack } from './bigbed-track';
import { type BigBedRawFeature, BigwigService } from './bigwig-service';

@Component({
  imports: [BigbedTrack],
  template: `
    <svg>
      <g
        appBigbedTrack
        url="cnv.bb"
        [chr]="chr()"
        [regionStart]="start()"
        [regionEnd]="end()"
        [viewStart]="start()"
        [scaleX]="10"
        [drawingWidth]="1000"
        (rowCountChange)="rowCounts.push($event)"
      />
    </svg>
  `,
})
class Host {
  readonly chr = signal('1');
  readonly start = signal(100);
  readonly end = signal(200);
  readonly rowCounts: number[] = [];
}

async function show() {
  // Each call to the service lands here in order, with its window and the function that resolves
  // it.
  const reads: { window: string; answer: (features: BigBedRawFeature[]) => void }[] = [];
  const files: Partial<BigwigService> = {
    problemOf: () => undefined,
    getBigBedHeaderInfo: async () => ({ definedFieldCount: 4, extraFieldNames: [] }),
    getBigBedFeatures: (_, chr, start) => new Promise((answer) => reads.push({ window: `${chr}:${start}`, answer })),
  };
  TestBed.configureTestingModule({ providers: [{ provide: BigwigService, useValue: files }] });
  const host = TestBed.createComponent(Host).componentInstance;
  // Answers the read that was started last; one still waiting for its turn is not in the list yet.
  async function answerNewest(...features: BigBedRawFeature[]) {
    reads.at(-1)?.answer(features);
    await rendered();
  }
  await rendered();
  await answerNewest({ start: 109, end: 112 });
  return { host, reads, answerNewest };
}

const places = () => all('rect').map((rect) => `${rect.getAttribute('x')}+${rect.getAttribute('width')}`);

it('draws a feature over its bases, and nothing beyond the zoom limit', async () => {
  const { host } = await show();
  // (109 + 1 - 100) × 10 puts the left edge at 100, and 3 bases are 30 wide. The title counts from
  // 1, so 109 reads as 110.
  expect([places(), textOf('rect title')]).toEqual([['100+30'], ['110-112']]);

  // One base more than the default limit of 10,000,000.
  host.end.set(10_000_101);
  await rendered();
  expect([places(), host.rowCounts]).toEqual([[], [0, 1, 0]]);
  expect(textOf('text')).toContain('Zoom in to see BigBed track');
});

it('keeps its features during a pan, and reads only the newest of the windows that waited', async () => {
  const { host, reads, answerNewest } = await show();
  for (const start of [101, 102, 103]) {
    host.start.set(start);
    await rendered();
  }
  await answerNewest({ start: 150, end: 160 });
  // (109 + 1 - 103) × 10 = 70: the first feature has moved with the view. The answer just given
  // was for window 101, which had been left by then, so it is not shown.
  expect(places()).toEqual(['70+30']);
  // 101 was already running. 102 was outdated by the time its turn came, so it never reached the
  // service.
  expect(reads.map(({ window }) => window)).toEqual(['1:100', '1:101', '1:103']);
});

it('shows nothing of the old chromosome, not even a late answer', async () => {
  const { host, answerNewest } = await show();
  host.start.set(101);
  await rendered();
  host.chr.set('2');
  expect(places()).toEqual([]);
  // This still answers the read of chromosome 1, because that of chromosome 2 waits until it is
  // done.
  await answerNewest({ start: 109, end: 112 });
  expect(places()).toEqual([]);
  // Now the newest read is that of chromosome 2: (100 + 1 - 101) × 10 = 0, one base wide.
  await answerNewest({ start: 100, end: 101 });
  expect(places()).toEqual(['0+10']);
});
