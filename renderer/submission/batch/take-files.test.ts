/*
 * Checks the rows and the note that `takeFiles` returns for the files it treats apart: indexes
 * beside VCF files, equal names within one choice, and a file that takes an earlier one's place.
 */
import { expect, it } from 'vitest';
import { withFiles } from '../../samples/upload/file-rows';
import { takeFiles } from './take-files';

it('makes no patients of the indexes that lie beside VCF files', () => {
  const files = ['A.vcf.gz.tbi', 'A.vcf.gz', 'B.vcf', 'B.vcf.idx'].map((name) => new File([], name));
  const { rows, note } = takeFiles([], files, 'vcf');
  expect(rows.map(({ sampleId }) => sampleId)).toEqual(['Sample_A', 'Sample_B']);
  expect(note).toMatch(/^Left out.*: A\.vcf\.gz\.tbi, B\.vcf\.idx\.$/);
  // Given to a single sample, the same files leave just the first VCF file.
  expect(withFiles([], files, 'vcf').map(({ name }) => name)).toEqual(['A.vcf.gz']);
});

it('takes no files together that only their folders told apart, and says what it replaced', () => {
  const [first, second, other] = ['calls.vcf', 'calls.vcf', 'A.vcf'].map((name) => new File([], name));
  if (!first || !second || !other) throw new Error('No files.');
  const together = takeFiles([], [first, second, other], 'vcf');
  expect(together.rows.map(({ sampleId }) => sampleId)).toEqual(['Sample_A']);
  expect(together.note).toMatch(/^Not added.*calls\.vcf \(2\)/);

  const one = takeFiles(together.rows, [first], 'vcf');
  expect(one.note).toBe('');
  const replaced = takeFiles(one.rows, [second], 'vcf');
  // The rows are sorted, so `Sample_calls` comes second, after `Sample_A`. `toBe` compares
  // identity, as the two files are alike in name and size.
  expect(replaced.rows[1]?.files[0]?.file).toBe(second);
  expect(replaced.note).toMatch(/^Replaced.*calls\.vcf of Sample_calls/);
});
