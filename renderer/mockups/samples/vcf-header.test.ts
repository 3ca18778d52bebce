/*
 * Checks the search of a header in both its forms, lines and grouped definitions, and the
 * splitting of lines into coloured tokens.
 */
import { describe, expect, it } from 'vitest';
import { VCF_HEADER } from './vcf-demo-file';
import { definitionGroups, linesWith, lineTokens } from './vcf-header';

const EVERY_GROUP = 'INFO 7, FORMAT 5, FILTER 2, CONTIG 3, FILEDATE 1, FILEFORMAT 1, REFERENCE 1, SOURCE 1';
/**
 * Recognises a marked token by its amber background, which no other look has.
 */
const markedIn = (line: string, term: string) =>
  lineTokens(line, term).flatMap(({ text, look }) => (look.includes('bg-amber') ? text : []));

describe('searching the header', () => {
  it.each([
    ['', 22, '', EVERY_GROUP],
    ['dp', 2, 'DP DP', 'INFO 1, FORMAT 1'],
    ['length', 3, 'length length length', ''],
    ['INFO', 8, 'INFO INFO INFO INFO INFO INFO INFO INFO', 'INFO 7'],
    ['Sample', 1, 'Sample Sample Sample', ''],
    ['chr', 4, 'chr chr chr CHR', 'CONTIG 3'],
    ['ID=DP', 2, '', ''],
    ['(', 1, '(', 'FORMAT 1'],
    [' ', 13, '', 'INFO 7, FORMAT 4, FILTER 2'],
    ['depth ', 1, 'depth', 'FORMAT 1'],
  ])('finds "%s" in %i lines', (term, lineCount, marked, groups) => {
    // The two searches may differ: 'ID=DP' is found in two lines, but marked nowhere, because the
    // equals sign is a token of its own, and in no definition, because their fields are searched
    // one by one.
    const lines = linesWith(VCF_HEADER, term);
    expect(lines).toHaveLength(lineCount);
    expect(lines.flatMap((line) => markedIn(line, term)).join(' ')).toBe(marked);
    const found = definitionGroups(VCF_HEADER, term);
    expect(found.map(({ category, items }) => `${category} ${items.length}`).join(', ')).toBe(groups);
  });

  it('colours words by where they end, and loses no character', () => {
    const tokens = lineTokens('##contig=<ID=chr1,length=9,ID', '');
    const looks = new Map(tokens.map(({ text, look }) => [text, look]));
    expect(tokens.map(({ text }) => text)).toEqual([
      '##contig',
      '=',
      '<',
      'ID',
      '=',
      'chr1',
      ',',
      'length',
      '=',
      '9',
      ',',
      'ID',
    ]);
    // The closing ID has no punctuation after it and so stays plain, unlike the first one.
    expect(tokens.at(-1)?.look).toBe('');
    expect(looks.get('chr1')).toContain('font-semibold');
    // Joining the texts must give back the line even where marks for 'a' cut tokens apart.
    for (const line of VCF_HEADER) {
      expect(
        lineTokens(line, 'a')
          .map(({ text }) => text)
          .join(''),
      ).toBe(line);
    }
  });
});
