import { describe, expect, it } from 'vitest';
import { buildFormatRegistry, highlightBody, parseBodyLine, type Run } from './vcf-body-lines';

const LINE = '1\t5\t.\tAAAAA\tA\t9\tPASS\tX=a.a\tGT:DP\t0/1:33:extra';
const registry = buildFormatRegistry(['##FORMAT=<ID=GT,Description="Genotype">'], [LINE]);
const runs = parseBodyLine(LINE, 8, registry);
const runOf = (text: string, line: Run[] = runs) => line.find((run) => run.text === text);

describe('a raw body line', () => {
  it("gives each part of a sample the colour and the meaning of the line's FORMAT key", () => {
    expect(runOf('0/1')).toMatchObject({ look: runOf('GT')?.look, tooltip: 'GT — Genotype' });
    expect(runOf('33')).toMatchObject({ look: runOf('DP')?.look, tooltip: 'DP' });
    expect(runOf('GT')?.look).not.toBe(runOf('DP')?.look);
    expect(runOf('extra')).toEqual({ text: 'extra', look: 'text-muted' });
  });

  it('keeps every field whole when no FORMAT column is known', () => {
    expect(runOf('0/1:33:extra', parseBodyLine(LINE, -1, registry))).toBeDefined();
  });

  it.each([
    ['aa', ['AA', 'AA', 'AA', 'AA']],
    ['a.a', ['a.a', 'a.a']],
    ['1:33', []],
    ['|', []],
  ])('finds %s as text, without overlaps and within one field', (query, found) => {
    const { lines, matchCount } = highlightBody([runs, runs], query);
    const matches = lines.flat().filter((run) => run.match !== undefined);
    expect(matches.map((run) => [run.match, run.text])).toEqual([...found.entries()]);
    expect(matchCount).toBe(found.length);
    expect(lines[1]?.map((run) => run.text).join('')).toBe(LINE.replaceAll('\t', ' | '));
  });
});
