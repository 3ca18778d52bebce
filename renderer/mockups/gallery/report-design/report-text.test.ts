/*
 * Checks the grouping of the demonstration's variants and the exact text written from the groups.
 * The expected values repeat the demonstration's data, so a change there has to be made here too.
 */
import { expect, it } from 'vitest';
import { createMockWorkspace, type MockWorkspaceVariant, textModeContent, tierGroups } from './report-text';

/**
 * Writes a report from altered copies of the first demonstration variant, so that a case names
 * only the fields it is about.
 */
const report = (variants: readonly Partial<MockWorkspaceVariant>[]) => {
  const demo = createMockWorkspace();
  const [model] = demo.variants;
  if (!model) throw new Error('The demonstration has no variants.');
  return textModeContent(tierGroups({ ...demo, variants: variants.map((changes) => ({ ...model, ...changes })) }));
};

it('groups the demonstration by tier and orders each group by gene', () => {
  expect(tierGroups(createMockWorkspace()).map(({ tier, items }) => [tier, ...items.map(({ gene }) => gene)])).toEqual([
    ['1', 'BRAF', 'BRCA1', 'DNMT3A', 'TP53'],
    ['2', 'CDKN2A', 'NRAS'],
    ['3', 'ATM'],
    ['4', 'PTEN'],
  ]);
});

it('writes a tier of the report', () => {
  // The slice keeps tier 2 alone, which covers both forms: CDKN2A without protein change or
  // comment, NRAS with both.
  expect(textModeContent(tierGroups(createMockWorkspace()).slice(1, 2))).toBe(`\
--- TIER 2 - Variants of Potential Clinical Significance ---

CDKN2A
Pozycja chromosomowa: 9:21970800-N><DEL>
Zapis wariantu wg HGVS: NM_000077.4(CDKN2A): c.1_471del
Częstość w bazie gnomAD: 0
VAF: 90%

NRAS
Pozycja chromosomowa: 1:115256529-G>A
Zapis wariantu wg HGVS: NM_002524.4(NRAS): c.35G>A (p.Gly12Asp)
Częstość w bazie gnomAD: 0,00005
VAF: 12%
Komentarz: Sub-clonal population detected.

`);
});

// In floating point 0.285 * 100 is just below 28.5 and rounds down to 28, while 0.125 * 100 is
// exactly 12.5 and rounds up to 13.
it.each([
  [{ vaf: 0.285 }, 'VAF: 28%'],
  [{ vaf: 0.125 }, 'VAF: 13%'],
  [{ gnomadAf: 0.0000328 }, 'gnomAD: 0,0000328\n'],
  [{ comment: 'one\ntwo' }, 'Komentarz: one\ntwo\n\n'],
])('writes %o as "%s"', (changes, text) => {
  expect(report([changes])).toContain(text);
});

it('leaves out variants without a known tier', () => {
  expect(report([{ tier: '5' }, { tier: '' }])).toBe('Brak wariantów do raportowania.');
});
