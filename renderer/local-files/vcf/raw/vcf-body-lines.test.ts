/*
 * Parses one long line and checks its runs: their looks, their tooltips and the numbering of
 * search matches, which must agree with countMatches.
 */
import { describe, expect, it } from 'vitest';
import { buildFormatRegistry, countMatches, parseBodyLine, PLAIN_LAYOUT } from './vcf-body-lines';

/**
 * With the nine fixed columns this makes 39 fields, more than one stretch holds, so match numbers
 * must carry on from one stretch to the next.
 */
const SAMPLES = 30;
const LINE = `1\t5\t.\tAAAAA\tA\t9\tPASS\tX=a.a;Y=c:1\tGT:DP${'\t0/1:33:more'.repeat(SAMPLES)}`;
/**
 * GT is declared in the header and DP is met only in the line, so only GT has a description.
 */
const layout = { formatIndex: 8, registry: buildFormatRegistry(['##FORMAT=<ID=GT,Description="Genotype">'], [LINE]) };

function runOf(text: string, lineLayout = layout) {
  const runs = parseBodyLine(LINE, lineLayout).flatMap((stretch) => stretch.runs());
  return runs.findLast((run) => run.text === text);
}

describe('a raw body line', () => {
  it("gives each part of a sample the colour and the meaning of the line's FORMAT key", () => {
    expect(runOf('0/1')).toMatchObject({ look: runOf('GT')?.look, tooltip: 'GT — Genotype' });
    expect(runOf('33')).toMatchObject({ look: runOf('DP')?.look, tooltip: 'DP' });
    expect(runOf('GT')?.look).not.toBe(runOf('DP')?.look);
    // A third part has no key in "GT:DP", so it is grey and has no tooltip.
    expect(runOf('more')).toEqual({ text: 'more', look: 'text-muted' });
  });

  it('keeps every field whole when no FORMAT column is known', () => {
    expect(runOf('0/1:33:more', PLAIN_LAYOUT)).toBeDefined();
  });

  // "aa" fits twice into "AAAAA", and ":" is found in INFO but not between a sample's parts.
  it.each([
    ['aa', ['AA', 'AA']],
    ['a.a', ['a.a']],
    ['33', Array<string>(SAMPLES).fill('33')],
    [':', [':']],
    ['|', []],
    ['5\t.', []],
  ])('finds %j as text, without overlaps and within one part of a field', (query, found) => {
    const runs = parseBodyLine(LINE, layout, query, 100).flatMap((stretch) => stretch.runs());
    const matches = runs.filter((run) => run.match !== undefined);
    expect(matches.map((run) => [run.match, run.text])).toEqual(found.map((text, at) => [100 + at, text]));
    expect(countMatches(LINE, query, layout)).toBe(found.length);
    expect(runs.map((run) => run.text).join('')).toBe(LINE.replaceAll('\t', ' | '));
  });
});
