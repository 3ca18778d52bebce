// No package holds a chain file. But two genetic maps list the same markers with their positions in both builds.
import { execFileSync } from 'node:child_process';
import { hash } from 'node:crypto';
import { globSync } from 'node:fs';
import { join } from 'node:path';
import type { Row } from './output.ts';
import { readPackedLines, type Package } from './packages.ts';

interface Marker {
  position: number;
  distance: number;
}

interface Pair {
  chr: string;
  hg19: number;
  /** What is added to get the position in hg38. */
  shift: number;
}

const HELD_OUT_PAIRS = 1000;
const FEWEST_PAIRS = 5;
const WIDEST_GAP = 50_000;
// A short run lies in rebuilt sequence, with a small insertion or deletion every few thousand bases. Two of those can
// cancel out between two markers, and what lies between them would be placed a base off.
const SHORT_RUN = 30_000;
const WIDEST_GAP_IN_SHORT_RUN = 2000;

/** The blocks (chromosome, start and end in hg19, shift), and pairs that had no part in them, to test them with. */
export function liftOverRows(maps: Package): { blocks: Row[]; heldOut: Row[] } {
  const cwd = maps.path('usr/share/doc/shapeit4/examples/maps');
  for (const build of ['b37', 'b38']) execFileSync('tar', ['xzf', `genetic_maps.${build}.tar.gz`], { cwd });
  const files = globSync('chr*.b37.gmap.gz', { cwd })
    .sort()
    .map((name) => {
      const chr = /^chr(\d+|X)/.exec(name)?.[1] ?? '';
      return pairMarkers(chr, readMap(join(cwd, name)), readMap(join(cwd, name.replace('b37', 'b38'))));
    });

  const heldOut = draw(files.flat(), HELD_OUT_PAIRS);
  return {
    blocks: files.flatMap((pairs) => blocksOf(pairs.filter((pair) => !heldOut.has(pair)))),
    heldOut: [...heldOut].map(({ chr, hg19, shift }) => [chr, hg19, hg19 + shift]),
  };
}

function readMap(path: string): Marker[] {
  return readPackedLines(path)
    .slice(1)
    .map((line) => line.split('\t'))
    .map(([position, , distance]) => ({ position: Number(position), distance: Number(distance) }))
    .sort((a, b) => a.position - b.position);
}

function pairMarkers(chr: string, hg19: Marker[], hg38: Marker[]): Pair[] {
  const byDistance = (markers: Marker[]) => Map.groupBy(markers, ({ distance }) => distance);
  const [in19, in38] = [byDistance(hg19), byDistance(hg38)];
  const certain = hg19.map(({ position, distance }) => {
    const [twin, ...others] = in38.get(distance) ?? [];
    return twin && others.length === 0 && in19.get(distance)?.length === 1 ? twin.position - position : undefined;
  });

  const [before, after] = [carriedOn(certain), carriedOn(certain.toReversed()).reverse()];
  const distanceAt = new Map(hg38.map(({ position, distance }) => [position, distance]));
  return hg19.flatMap(({ position, distance }, index) => {
    const shift = [before[index], after[index]].find(
      (tried) => tried !== undefined && distanceAt.get(position + tried) === distance,
    );
    return shift === undefined ? [] : { chr, hg19: position, shift };
  });
}

/** Fills each gap with the last value before it. */
function carriedOn(shifts: (number | undefined)[]): (number | undefined)[] {
  let last: number | undefined;
  return shifts.map((shift) => (last = shift ?? last));
}

/** The same ones at every run. */
function draw(pairs: Pair[], count: number): Set<Pair> {
  const drawn = new Set<Pair>();
  for (let round = 0; drawn.size < count; round++) {
    const pair = pairs[hash('sha256', String(round), 'buffer').readUInt32BE() % pairs.length];
    if (pair) drawn.add(pair);
  }
  return drawn;
}

interface Run extends Pair {
  end: number;
  pairs: Pair[];
}

function blocksOf(pairs: Pair[]): Row[] {
  return runsOf(pairs, WIDEST_GAP)
    .filter((run) => run.pairs.length >= FEWEST_PAIRS)
    .flatMap((run) => (run.end - run.hg19 < SHORT_RUN ? runsOf(run.pairs, WIDEST_GAP_IN_SHORT_RUN) : run))
    .filter((run) => run.pairs.length > 1)
    .map(({ chr, hg19, end, shift }) => [chr, hg19, end, shift]);
}

function runsOf(pairs: Pair[], widestGap: number): Run[] {
  const runs: Run[] = [];
  for (const pair of pairs) {
    const run = runs.at(-1);
    if (run?.shift === pair.shift && pair.hg19 - run.end <= widestGap) {
      run.end = pair.hg19;
      run.pairs.push(pair);
    } else runs.push({ ...pair, end: pair.hg19, pairs: [pair] });
  }
  return runs;
}
