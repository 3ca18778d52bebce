/*
 * Matches the validator's answer for sample names against a pattern, with `String` turning the
 * null of an accepted name into "null".
 */
import { expect, it } from 'vitest';
import { validateUploadFileName } from './upload-file-name';

it('genomic files are held to plainer names than others', () => {
  // `my.bed.txt ü` is accepted because a genomic extension counts only at the end.
  const verdicts: [RegExp, string[]][] = [
    [/^null$/, ['my_targets.bed', 'a.g.vcf.gz', 'my report (v2).pdf', 'my ref.fa', 'my.bed.txt ü']],
    [/^genomic files/, ['S 1.vcf.gz', 'é.BAM', 'r 1.fq.bgz', 'a b.bam.bai', 'a/b.bed']],
    [/^file name contains/, ['a/b.pdf', 'a\\b', '.', '..', '', '  ', 'a\u007f.pdf', 'a.bed\n']],
  ];
  for (const [verdict, names] of verdicts) {
    for (const name of names) expect(String(validateUploadFileName(name)), name).toMatch(verdict);
  }
});
