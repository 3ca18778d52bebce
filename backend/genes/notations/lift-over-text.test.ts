/*
 * Sends pasted lines to a running backend and compares the places that come back in the two genome
 * builds. The first and last tests go through `lift`, which shortens each answer to one string
 * such as "POINT 7-140453136 7-140753336", so that a whole list is compared at once. The test of
 * the notes calls the endpoint itself, since `lift` drops them. Answers are matched to questions
 * by position, so their order counts throughout.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { liftOverTexts } from '#shared/api/genes';
import type { GenomicRange } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import { startTestBackend } from '../../backend.fixture.ts';
import { readTable } from '../reference-data.ts';

/**
 * The tests share this backend, and the top-level await holds them back until it has started.
 */
const backend = await startTestBackend();
after(() => backend.close());

/**
 * A place of one base loses its end, so an interval from 5 to 5 reads like the point 5.
 */
const placeText = ({ chr, start, end }: GenomicRange) => [chr, start, ...(end === start ? [] : [end])].join('-');

/** "TYPE source target", and the alleles of a variant. */
async function lift(body: string[], from: GenomeBuild, dest: GenomeBuild): Promise<string[]> {
  const { entries } = await backend.call(liftOverTexts, { query: { from, dest }, body });
  // Lines that cannot be read must come back too, in their place, or later answers would be
  // matched to the wrong question.
  assert.deepEqual(
    entries.map(({ query }) => query),
    body,
  );
  return entries.map(({ type, source, target, ref, alt }) =>
    [type, source ? placeText(source) : '?', target ? placeText(target) : '?', ref, alt].filter(Boolean).join(' '),
  );
}

test('a pasted line is read in any notation, and its place in the other build is there or absent', async () => {
  // NC_000007.14 brings its own build, so 140753336 counts in hg38 although hg19 is asked, and the
  // hg19 place still comes first. NC_000007.13:140453135:A:T counts from zero, which gives
  // 140453136.
  const cases = {
    'chr7:140453136': 'POINT 7-140453136 7-140753336',
    '7 140,453,136': 'POINT 7-140453136 7-140753336',
    'NC_000007.14:140753336': 'POINT 7-140453136 7-140753336',
    'chr7:117,199,644..140,453,136': 'INTERVAL 7-117199644-140453136 7-117559590-140753336',
    'chr7 117199644\t140453136': 'INTERVAL 7-117199644-140453136 7-117559590-140753336',
    'chr7-140453136-A-T': 'VARIANT 7-140453136 7-140753336 A T',
    'chr7:140453136 A>T': 'VARIANT 7-140453136 7-140753336 A T',
    'NC_000007.13:140453135:A:T': 'VARIANT 7-140453136 7-140753336 A T',
    'NC_000007.14:g.140753336A>T': 'VARIANT 7-140453136 7-140753336 A T',
    'PAH c.1222C>T': 'VARIANT 12-103234271 12-102840493 G A',
    // Two alleles: the place alone is certain.
    rs28934578: 'POINT 17-7578406 17-7675088',
    'Y-2655180': 'POINT Y-2655180 Y-2787139',
    '1-145415420': 'POINT 1-145415420 ?',
    'chr1:g.5A>G': 'VARIANT 1-5 ? A G',
    'chr7:140,453,136 A>T': 'VARIANT 7-140453136 7-140753336 A T',
    '7\u00a0140453136\u00a0A\u2192T;': 'VARIANT 7-140453136 7-140753336 A T',
    'chr7\u2013140453136\u2013A\u2013T': 'VARIANT 7-140453136 7-140753336 A T',
    'chr7:117199644\u2212140,453,136,': 'INTERVAL 7-117199644-140453136 7-117559590-140753336',
    'chrM\t100\t200': 'INTERVAL M-100-200 ?',
    chr7_117199644_140453136: 'INTERVAL 7-117199644-140453136 7-117559590-140753336',
    'chr7:117,199,644_140,453,136': 'INTERVAL 7-117199644-140453136 7-117559590-140753336',
    // 200 bases are deleted: it is no interval from 100 to 200.
    'NC_000007.13:100:200:': 'UNKNOWN ? ?',
    // Each of these may be another number than it seems.
    '17,578,406': 'UNKNOWN ? ?',
    '17.578': 'UNKNOWN ? ?',
    "chr1:226'811": 'UNKNOWN ? ?',
    '17,578,406-17,578,410': 'UNKNOWN ? ?',
    'chr1:226\u202f811': 'UNKNOWN ? ?',
    'chr7:140,453,': 'UNKNOWN ? ?',
    'chr7:140453136-117199644': 'UNKNOWN ? ?',
    '7:140.453': 'UNKNOWN ? ?',
    '7:999999999': 'UNKNOWN ? ?',
    'chr23:100': 'UNKNOWN ? ?',
    'NM_000492.4:c.983T>A': 'VARIANT 7-117180267 7-117540213 T A',
    'NM_1.1:c.983T>A': 'UNKNOWN ? ?',
    BRCA1: 'UNKNOWN ? ?',
  };
  assert.deepEqual(await lift(Object.keys(cases), 'hg19', 'hg38'), Object.values(cases));
  // The plain position now counts in hg38, while the PAH name leads to the same two places as
  // before, only swapped.
  assert.deepEqual(await lift(['7:140753336', 'PAH c.1222C>T'], 'hg38', 'hg19'), [
    'POINT 7-140753336 7-140453136',
    'VARIANT 12-102840493 12-103234271 G A',
  ]);
  // The message is matched because a failed assertion within `lift` would reject as well.
  await assert.rejects(lift(['1:5'], 'hg38', 'hg38'), /two different genome builds/);
});

test('an answer says what it takes for granted, and a missing one why', async () => {
  const cases = {
    'PAH c.1222C>T': /^Counted along/,
    '1-145415420': /no answer .* turned/,
    '1-145415420-G-A': /no answer .* turned/,
    'NM_1.1:c.983T>A': /NM_1\.1 is not part of/,
    '17,578,406': /not certain/,
    '7:140453136': /^none$/,
    nonsense: /^none$/,
  };
  const { entries } = await backend.call(liftOverTexts, {
    query: { from: 'hg19', dest: 'hg38' },
    body: Object.keys(cases),
  });
  // "none" stands for an absent note, which `^none$` demands.
  Object.values(cases).forEach((expected, index) => assert.match(entries[index]?.note ?? 'none', expected));
});

test('known markers get their true place in either direction, whatever they are pasted as', async () => {
  const markers = (await readTable('lift-over/held-out-markers', (fields) => fields.map(String))).all();
  for (const [from, dest] of [
    ['hg19', 'hg38'],
    ['hg38', 'hg19'],
  ] as const) {
    const rows = markers.slice(0, 300).map(([chr = '', hg19 = '', hg38 = '']) => ({ chr, hg19, hg38 }));
    // The row's index picks the notation in turn: a point, a variant, then an interval with equal
    // ends.
    const asked = rows.map((row, index) => {
      const [chr, at] = [row.chr, row[from]];
      return [`chr${chr}:${at}`, `${chr}-${at}-A-C`, `chr${chr} ${at} ${at}`][index % 3] ?? '';
    });
    const answers = await lift(asked, from, dest);
    // The target is the third word, whether or not alleles follow. A "?" is no wrong place, so it
    // passes here.
    const wrong = rows.filter((row, index) => {
      const target = answers[index]?.split(' ')[2];
      return target !== '?' && target !== `${row.chr}-${row[dest]}`;
    });
    assert.deepEqual(wrong, []);
    // Without this minimum, a backend that answers "?" to everything would pass the check above.
    assert.ok(answers.filter((answer) => !answer.includes('?')).length > 290);
  }
});
