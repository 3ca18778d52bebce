import assert from 'node:assert/strict';
import { test } from 'node:test';
import { validateUploadFileName } from './sample-files.ts';

test('genomic files are held to plainer names than others', () => {
  const verdicts: [RegExp, string[]][] = [
    [/^null$/, ['my_targets.bed', 'a.g.vcf.gz', 'my report (v2).pdf', 'my ref.fa', 'my.bed.txt ü']],
    [/^genomic files/, ['S 1.vcf.gz', 'é.BAM', 'r 1.fq.bgz', 'a b.bam.bai', 'a/b.bed']],
    [/^file name contains/, ['a/b.pdf', 'a\\b', '.', '..', '', '  ', 'a\u007f.pdf', 'a.bed\n']],
  ];
  for (const [verdict, names] of verdicts) {
    for (const name of names) assert.match(String(validateUploadFileName(name)), verdict, name);
  }
});
