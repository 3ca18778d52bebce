/*
 * Checks which command-line arguments become open targets and in what order they are opened. The
 * first test works on real files and directories, since existence and kind are read from the disk;
 * the second needs none, because readsLast sorts by name alone.
 */
import assert from 'node:assert/strict';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { temporaryHome } from '../temporary-home.fixture.ts';
import { localOpenPathArgumentsFromArgv, localOpenTargetFromPath, readsLast } from './open-targets.ts';

test('a command line opens the existing folders and genomic files, seen from where it was typed', (t) => {
  const folder = temporaryHome(t);
  const files = ['A.VCF.GZ', 'b.bcf', 'c.narrowPeak', 'notes.gz', 'd.vcf.txt', '-e.vcf', '.vcf'];
  for (const name of files) writeFileSync(join(folder, name), '');
  // A directory with a file's ending must still be taken as a folder.
  for (const name of ['sample.vcf', 'application']) mkdirSync(join(folder, name));

  // Four arguments fall away here: the program's name, the application's own folder, the empty one
  // and "-e.vcf".
  const argv = ['mirevo', './application/', '', ...files, 'missing.vcf', 'sample.vcf'];
  const paths = localOpenPathArgumentsFromArgv(argv, folder, join(folder, 'application'));

  assert.deepEqual(
    paths.flatMap((path) => localOpenTargetFromPath(path) ?? []),
    [
      ...['A.VCF.GZ', 'b.bcf', 'c.narrowPeak'].map((name) => ({ kind: 'file', path: join(folder, name) })),
      { kind: 'missing', path: join(folder, 'missing.vcf') },
      { kind: 'folder', path: join(folder, 'sample.vcf') },
    ],
  );
});

test('reads that are named with variants are opened after them, and the rest as it was named', () => {
  const paths = ['/1/anna.bam', '/1/anna.vcf.gz', '/1/anna.BW', '/2/ben', '/1/anna.bed'];
  const opened = readsLast(paths.map((path) => ({ kind: 'file', path })));
  // The sort is stable: the two tracks move to the end and keep their order, as do the other
  // three.
  assert.deepEqual(
    opened.map(({ path }) => path),
    ['/1/anna.vcf.gz', '/2/ben', '/1/anna.bed', '/1/anna.bam', '/1/anna.BW'],
  );
});
