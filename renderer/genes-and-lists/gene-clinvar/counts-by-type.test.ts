/*
 * Checks the ClinVar search path for a gene, type and class, and the shading of a count's cell.
 */
import { expect, it } from 'vitest';
import { bg, clinvar_link } from './counts-by-type';

it("a count links to ClinVar's search for its type and class, where there is one", () => {
  // The long list of review statuses is cut down to its last entry before the comparison.
  expect(clinvar_link('GJB2', 'splice_variant', 'LB')?.replace(/"criteria.*"reviewed/, '…')).toBe(
    '/clinvar/?term=GJB2%5BGene+Name%5D+AND+' +
      '("splice acceptor variant"[molecular+consequence]+OR+"splice donor variant"[molecular+consequence])+AND+' +
      '((%22clinsig+likely+benign%22%5BProperties%5D)+AND+((… by expert panel"[Review status])))',
  );
  expect(
    clinvar_link('GJB2', 'other', 'P') ?? clinvar_link('', 'missense', 'P') ?? clinvar_link('GJB2', 'missense', 'U'),
  ).toBe(undefined);
});

it('a cell is shaded by its share of the largest count', () => {
  // 500 of 1000 gives 127.5, rounded to 128 or hex 80. A count of 1 rounds to 0 and is padded to
  // "00", while a count of 0 gets no colour.
  expect([1000, 500, 1, 0].map((count) => bg(count, 1000, '#ef4444'))).toEqual([
    '#ef4444ff',
    '#ef444480',
    '#ef444400',
    'inherit',
  ]);
  expect(bg(1, 4, 'var(--red)')).toBe('color-mix(in srgb, var(--red) 25%, transparent)');
});
