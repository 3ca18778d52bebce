/*
 * Checks that `findAlignmentIndex` finds the index beside a BAM or CRAM and notices when it does
 * not belong to the file. The alignments are made with samtools, which has to be installed, and
 * the mismatches by copying the index of one file over that of another. An answer without
 * `missingReads` means that the index fits; `index` blames the index, and `cut` the alignment file
 * itself.
 */
import assert from 'node:assert/strict';
import { execFileSync } from 'node:child_process';
import { copyFileSync, mkdtempSync, readFileSync, renameSync, rmSync, truncateSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { randomBases, seededRandom } from '../files/vcf/random-vcf.fixture.ts';
import { findAlignmentIndex } from './alignment-index.ts';

const folder = mkdtempSync(join(tmpdir(), 'alignments-'));
after(() => rmSync(folder, { recursive: true }));

const random = seededRandom(7);
/**
 * A place is a chromosome and a position. `*\t0` stands for neither, and such a read gets the flag
 * 4, unmapped, and no alignment.
 */
const read = (place: string) =>
  `r\t${place === '*\t0' ? 4 : 0}\t${place}\t9\t${place === '*\t0' ? '*' : '100M'}\t*\t0\t0\t${randomBases(random, 100)}\t*\n`;
/**
 * Reads lie end to end and in order, as indexing needs them: the first starts at 1, the second at
 * 101, and the last of 3000 ends at 300,000, well within the 5,000,000 of the header.
 */
const readsOn = (chromosome: string, count: number) =>
  Array.from({ length: count }, (_, index) => read(`${chromosome}\t${100 * index + 1}`)).join('');
const unplaced = Array.from({ length: 900 }, () => read('*\t0')).join('');

/**
 * Runs the job right here instead of through the readers.
 */
const indexOf = (path: string, fileType: 'BAM' | 'CRAM' = 'BAM') =>
  findAlignmentIndex(path, fileType, (job, input) => job.run(input));

let count = 0;
/** Returns the path of a BAM with its index beside it. */
function bam(reads: string, indexing: '-b' | '-c' = '-b'): string {
  const path = join(folder, `${++count}.bam`);
  execFileSync('samtools', ['view', '-o', path], { input: `@SQ\tSN:1\tLN:5000000\n@SQ\tSN:2\tLN:5000000\n${reads}` });
  execFileSync('samtools', ['index', indexing, path]);
  return path;
}

/**
 * Two chromosomes, so that an index of the first alone is sound in itself and still misses half of
 * the reads.
 */
const whole = readsOn('1', 3000) + readsOn('2', 3000);

for (const indexing of ['-b', '-c'] as const) {
  const ending = indexing === '-b' ? '.bai' : '.csi';
  const indexFor = (reads: string) => bam(reads, indexing) + ending;

  test(`whether a BAM's ${ending} index leads to all of its reads`, async () => {
    const cases: [name: string, reads: string, index: string | undefined, missingReads?: 'index'][] = [
      ['its own', whole, undefined],
      ['with reads on no chromosome at the end', whole + unplaced, undefined],
      ['with such reads alone', unplaced, undefined],
      ['without any read', '', undefined],
      ['of fewer reads', whole, indexFor(readsOn('1', 3000)), 'index'],
      ['of more reads', readsOn('1', 3000), indexFor(whole), 'index'],
      ['of no reads', whole, indexFor(''), 'index'],
      ['of reads on no chromosome', whole, indexFor(unplaced), 'index'],
    ];
    for (const [name, reads, otherIndex, missingReads] of cases) {
      const path = bam(reads, indexing);
      // The foreign index takes the name of the right one, so only its content can give it away.
      if (otherIndex) copyFileSync(otherIndex, path + ending);
      // The key is added only when a value is expected, because a strict comparison tells a
      // missing key from an undefined one.
      assert.deepEqual(await indexOf(path), { path: path + ending, ...(missingReads && { missingReads }) }, name);
    }
  });
}

test('an index that ends its last read with the file, as an old samtools wrote it, belongs to it', async () => {
  // The number written is a virtual offset of BGZF: the upper 48 bits say where a block starts in
  // the file, the lower 16 where in the block. The length shifted by 16 thus means the very end of
  // the file. It goes to byte 28, over the end of the chunk.
  const path = bam(readsOn('1', 1));
  const index = readFileSync(`${path}.bai`);
  // Of the only bin's only chunk: the magic, four counts and a number stand before it, and its start.
  index.writeBigUInt64LE(BigInt(readFileSync(path).length) << 16n, 4 + 4 + 4 + 4 + 4 + 8);
  writeFileSync(`${path}.bai`, index);
  assert.deepEqual(await indexOf(path), { path: `${path}.bai` });
});

test("whether a CRAM's index leads to all of its reads", async () => {
  // Goes by way of a BAM of the same reads. `no_ref` spares the test a reference sequence.
  function cram(reads: string, version = '3.0'): string {
    const path = bam(reads).replace('.bam', '.cram');
    const options = ['--output-fmt-option', 'no_ref=1', '--output-fmt-option', `version=${version}`];
    // Several containers, of which an older index lacks the last.
    execFileSync('samtools', [
      'view',
      '-C',
      ...options,
      '--output-fmt-option',
      'seqs_per_slice=500',
      '-o',
      path,
      path.replace('.cram', '.bam'),
    ]);
    execFileSync('samtools', ['index', path]);
    return path;
  }
  for (const reads of [whole, whole + unplaced, '']) {
    for (const version of ['2.1', '3.0']) {
      const path = cram(reads, version);
      assert.deepEqual(await indexOf(path, 'CRAM'), { path: `${path}.crai` }, version);
    }
  }
  const path = cram(whole);
  for (const other of [readsOn('1', 3000), whole + unplaced, unplaced, '']) {
    copyFileSync(`${cram(other)}.crai`, `${path}.crai`);
    assert.deepEqual(await indexOf(path, 'CRAM'), { path: `${path}.crai`, missingReads: 'index' });
  }
  // The index is still that of the empty CRAM from the last round, so a cut file must be reported
  // before a wrong index.
  truncateSync(path, readFileSync(path).length - 40);
  assert.equal((await indexOf(path, 'CRAM'))?.missingReads, 'cut');
});

test('a BAM that is cut short says so, and of two indexes the one that belongs to it counts', async () => {
  const cut = bam(whole);
  // Its index was made before the cut and stays as it was.
  truncateSync(cut, readFileSync(cut).length - 28);
  assert.equal((await indexOf(cut))?.missingReads, 'cut');

  const path = bam(whole);
  // An index may be called `1.bam.bai` or `1.bai`. The right one moves to the second name, which
  // leaves the first free for a foreign one.
  const own = path.replace('.bam', '.bai');
  renameSync(`${path}.bai`, own);
  assert.deepEqual(await indexOf(path), { path: own });
  copyFileSync(`${bam('')}.bai`, `${path}.bai`);
  assert.deepEqual(await indexOf(path), { path: own });
  // A copy that failed may leave an empty one.
  writeFileSync(own, '');
  // With its own index empty, the foreign one is named, along with the fact that it does not fit.
  assert.deepEqual(await indexOf(path), { path: `${path}.bai`, missingReads: 'index' });
});
