/*
 * Writes a small VCF with lowercase, quoted and symbolic alleles, imports it through a test
 * backend, and checks that `plainKey` turns each held key into the one built from the matching
 * row.
 */
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { plainKey } from '#shared/plain-key';
import { startTestBackend } from '../../backend.fixture.ts';
import { openImport } from '../imports/open-import.fixture.ts';

test('what notebooks of earlier versions hold is found in the rows of the same lines', async () => {
  // Each property is the first five columns of a line, and its list has one key per alternate
  // allele. The split at the comma ignores quotes, so `"C,G"` gives `"C` and `G"`.
  const held = {
    'chr1 100 . a t': ['{"alt":"t","chrom":"chr1","pos":"100","ref":"a"}'],
    'chr1 101 . g gTTC': ['{"alt":"gTTC","chrom":"chr1","pos":"101","ref":"g"}'],
    'chr1 103 . A "C,G"': [
      '{"alt":"\\"C","chrom":"chr1","pos":"103","ref":"A"}',
      '{"alt":"G\\"","chrom":"chr1","pos":"103","ref":"A"}',
    ],
    'chr1 104 . "A" "T"': ['{"alt":"\\"T\\"","chrom":"chr1","pos":"104","ref":"\\"A\\""}'],
    'chr1 105 . n <del>': ['{"alt":"<del>","chrom":"chr1","pos":"105","ref":"n"}'],
    'chr1 106 . a a[chr2:5[': ['{"alt":"a[chr2:5[","chrom":"chr1","pos":"106","ref":"a"}'],
  };
  await using backend = await startTestBackend();
  const path = join(backend.filesDir, 'masked.vcf');
  const lines = ['##fileformat=VCFv4.2', '#CHROM POS ID REF ALT QUAL FILTER INFO'];
  for (const line of Object.keys(held)) lines.push(`${line} . . .`);
  writeFileSync(path, lines.map((line) => `${line.replaceAll(' ', '\t')}\n`).join(''));

  const opened = await openImport(backend, path);
  await opened.settled();
  const rows = await opened.rows();
  // Compared in order, so the rows must come back as the lines and their alleles were written.
  assert.deepEqual(
    Object.values(held).flat().map(plainKey),
    rows.map(({ alt, chrom, pos, ref }) => JSON.stringify({ alt, chrom, pos: String(pos), ref })),
  );
});
