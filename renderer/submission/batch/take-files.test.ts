import { expect, it } from 'vitest';
import { takeFiles } from './take-files';

it('takes no files together that only their folders told apart, and says what it replaced', () => {
  const [first, second, other] = ['calls.vcf', 'calls.vcf', 'A.vcf'].map((name) => new File([], name));
  if (!first || !second || !other) throw new Error('No files.');
  const together = takeFiles([], [first, second, other], 'vcf');
  expect(together.rows.map(({ sampleId }) => sampleId)).toEqual(['Sample_A']);
  expect(together.note).toMatch(/^Not added.*calls\.vcf \(2\)/);

  const one = takeFiles(together.rows, [first], 'vcf');
  expect(one.note).toBe('');
  const replaced = takeFiles(one.rows, [second], 'vcf');
  expect(replaced.rows[1]?.files[0]?.file).toBe(second);
  expect(replaced.note).toMatch(/^Replaced.*calls\.vcf of Sample_calls/);
});
