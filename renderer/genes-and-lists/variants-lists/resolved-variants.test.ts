/*
 * Checks how a converter's answer becomes rows, and how annotations are laid over those rows. The
 * answers are literals, so no request is involved.
 */
import { expect, test } from 'vitest';
import { rowsOfIdentifier, withEffects } from './resolved-variants';

const VARIANT = { chr: '1', pos: 10, ref: 'A', alt: 'C' };

// No answer, an answer without variants, an error for the whole identifier and an error for a
// single variant each give one failed row that keeps the typed text.
test.each([
  [undefined, 'No variant was found.'],
  [{ variants: [] }, 'No variant was found.'],
  [{ error: 'Unknown gene.' }, 'Unknown gene.'],
  [{ variants: [{ errorMsg: 'Not a variant.' }] }, 'Not a variant.'],
])('the answer %j gives a failed row', (result, reason) => {
  expect(rowsOfIdentifier('x', result)).toEqual([{ error: `Failed to parse variant:${reason}`, inputText: 'x' }]);
});

test('effects pass over failed rows, and the canonical one names a variant', () => {
  const rows = [
    ...rowsOfIdentifier('x'),
    ...rowsOfIdentifier('rs1', { variants: [VARIANT, { ...VARIANT, alt: 'G' }] }),
  ];
  const effects = [{ geneSymbol: 'A' }, { geneSymbol: 'B', canonical: true, hgvs_coding: 'c.1A>G' }];
  // There are two answers for three rows. The failed first row takes none, so the empty answer
  // belongs to `rows[1]`, which stays as it was, and the other one to `rows[2]`.
  expect(withEffects(rows, [{ effects: [] }, { effects }])).toEqual([
    rows[0],
    rows[1],
    { ...rows[2], geneSymbol: 'B', hgvsc: 'c.1A>G', hgvsp: '', transcript: '' },
  ]);
});

test('a name that only one variant is meant by gives one row, which tells of the other', () => {
  const result = { variants: [VARIANT, { ...VARIANT, alt: 'G' }], meansOne: true, note: 'Counted.' };
  expect(rowsOfIdentifier('MUTYH c.536A>G', result)).toMatchObject([
    { hg38: VARIANT, note: 'It can also mean 1-10-A-G. Counted.' },
  ]);
});

// The first three cases keep the typed name although the only effect lies along another
// transcript. In the fourth both names agree. The fifth has a note and the last no transcript, so
// these take the canonical name.
test.each([
  ['NM_005572.4(LMNA):c.1711C>T (p.Arg571Cys)', undefined, 'NM_005572.4', 'c.1711C>T'],
  ['NM_005572.4: c.1711 C>T; p.Arg571Cys', undefined, 'NM_005572.4', 'c.1711C>T'],
  ['NM_005572.4:c.1711dup p.(Arg571fs)', undefined, 'NM_005572.4', 'c.1711dup'],
  ['NM_170707.4:c.1698+13C>T', undefined, 'NM_170707.4', 'c.1698+13C>T'],
  ['NM_005572.3:c.1711C>T', 'Counted along NM_005572.4.', 'NM_170707.4', 'c.1698+13C>T'],
  ['LMNA c.1698+13C>T', undefined, 'NM_170707.4', 'c.1698+13C>T'],
])('%s keeps the transcript along which it was typed', (text, note, transcript, hgvsc) => {
  const canonical = { geneSymbol: 'LMNA', transcript: 'NM_170707.4', hgvsCoding: 'c.1698+13C>T', canonical: true };
  const rows = rowsOfIdentifier(text, { variants: [VARIANT], note });
  expect(withEffects(rows, [{ effects: [canonical] }])).toMatchObject([{ geneSymbol: 'LMNA', transcript, hgvsc }]);
});
