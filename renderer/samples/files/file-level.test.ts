/*
 * Checks how files are laid out by folder, sorted and filtered, on small lists that hold the edge
 * cases.
 */
import { expect, it } from 'vitest';
import { toSampleFileEntry } from '../sample-file-entry';
import { eagerLevel, type FileSort, filterLevel, lazyLevel, sortLevel } from './file-level';

const at = (location: string, category: 'input' | 'result' = 'result') =>
  toSampleFileEntry({ name: 'own name', fileRef: { location } }, category, 0);
/**
 * Empty parts of a location must not become folders: other//d.txt/ is d.txt within other.
 */
const FILES = ['results/a.vcf', 'results/x/b.bam', 'results/x/y/c.txt', 'other//d.txt/', 'e.pdf'].map((one) => at(one));

// A folder counts its files at any depth, so results has 3. Folder names match by case: Results
// finds nothing.
it.each([
  [[], ['results (3)', 'other (1)', 'e.pdf', 'own name']],
  [['results'], ['x (2)', 'a.vcf']],
  [['other'], ['d.txt']],
  [['Results'], []],
])('lays out the level %j', (path, expected) => {
  const level = eagerLevel([...FILES, at('/api-x/files/7/content', 'input')], path);
  expect(level.map((row) => (row.kind === 'folder' ? `${row.name} (${row.itemCount})` : row.name))).toEqual(expected);
});

const LEVEL = lazyLevel(
  {
    folders: ['z', 'm'],
    files: [
      { name: 'B', extension: 'vcf', length: 9 },
      { name: 'a', extension: 'bam', length: 10 },
    ],
  },
  [],
);

// Sizes 9 and 10 tell numbers from text, which would put 10 before 9. By name and by size the
// folders lead; by type they stand between bam and vcf.
it.each<[FileSort['column'], FileSort['direction'], string]>([
  ['name', 'asc', 'mzaB'],
  ['name', 'desc', 'zmBa'],
  ['size', 'desc', 'zmaB'],
  ['type', 'asc', 'azmB'],
])('sorts by %s, %s', (column, direction, expected) => {
  expect(sortLevel(LEVEL, { column, direction }).map(({ name }) => name)).toEqual(expected.split(''));
});

it('filters by type too', () => {
  expect(filterLevel(LEVEL, ' Vcf ').map(({ name }) => name)).toEqual(['B']);
});
