/*
 * Calls the splice-site and VCF tools through their routes on one backend, which all the tests
 * share and which is closed after the last of them. Splice scores are compared with fixed figures
 * at two decimals. The VCF tests build small files with the vcf helper, send them through annotate
 * and look at the text that comes back, be it a file or a refusal. For the main case bcftools
 * reads the answer too, so the file is judged by a program other than the backend.
 */
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { annotateUploadedVcf, scoreSpliceSites } from '#shared/api/tools';
import { startTestBackend } from '../backend.fixture.ts';
import { judge } from '../files/vcf/judges.fixture.ts';
import { pathogenicVariants } from '../genes/clinvar.ts';

const backend = await startTestBackend();
after(() => backend.close());

/**
 * 14 bases and a donor site of 9 make 23, the shortest sequence that is scored.
 */
const filler = 'A'.repeat(14);

test('splice sites get the scores that MaxEntScan publishes for them', async () => {
  const rounded = (scores: number[]) => scores.map((score) => score.toFixed(2));
  for (const [site, score] of Object.entries({
    CAGGTAAGT: '10.86',
    GAGGTAAGT: '11.08',
    TAAATAAGT: '-0.12',
  })) {
    // 23 bases hold 23 - 9 + 1 = 15 donor windows and one acceptor window. The site is the last
    // donor window, hence index 14. Sending it in lower case also tests that case does not matter.
    const { scores5, scores3 } = await backend.call(scoreSpliceSites, { body: filler + site.toLowerCase() });
    assert.deepEqual([rounded(scores5)[14], scores5.length, scores3.length], [score, 15, 1], site);
  }
  for (const [site, score] of Object.entries({
    TTCCAAACGAACTTTTGTAGGGA: '2.89',
    TGTCTTTTTCTGTGTGGCAGTGG: '8.19',
    TTCTCTCTTCAGACTTATAGCAA: '-0.08',
  })) {
    // The space and the line break around the site must be trimmed, or the sequence would be
    // refused for its characters.
    assert.deepEqual(rounded((await backend.call(scoreSpliceSites, { body: ` ${site}\n` })).scores3), [score], site);
  }
});

test('what cannot be scored is refused in a sentence', async () => {
  const score = (body: string) => backend.call(scoreSpliceSites, { body });
  await assert.rejects(score('ACGT'), /at least 23 bases/);
  // Long enough at 23 bases, so the N is the one thing wrong with it.
  await assert.rejects(score(`${filler}CAGGNAAGT`), /nothing but A, C, G and T/);
});

const vcf = (...records: string[]) =>
  [
    '##fileformat=VCFv4.2',
    '##reference=GRCh38.fa',
    '##contig=<ID=chr1>',
    '#CHROM POS ID REF ALT QUAL FILTER INFO',
    ...records,
  ]
    .map((line) => line.replaceAll(' ', '\t'))
    .join('\n');

/**
 * Uses attempt and not call, so that the body of a refusal can be read as well as an annotated
 * file.
 */
async function annotate(text: string): Promise<string> {
  const response = await backend.attempt(annotateUploadedVcf, { body: { file: new Blob([text]) } });
  return response.text();
}

test('a VCF comes back with the ClinVar variants marked, readable by others and otherwise unchanged', async () => {
  // Takes the variants at 0, 997, 1994 and so on, at most 50, to spread the sample over the whole
  // list.
  const known = (await pathogenicVariants()).filter((_, index) => index % 997 === 0).slice(0, 50);
  const records = known.flatMap(({ chr, pos, ref, alt }, index) => {
    // Every second record has its reference in lower case and an INFO entry of its own, so both
    // kinds of INFO, filled and empty, are tested. The "é" takes two bytes in UTF-8 and shows
    // whether the bytes survive.
    const odd = index % 2 === 1;
    // The neighbour changes the same place into a sequence that nobody has, without a stop codon.
    return [
      `chr${chr} ${pos} é ${odd ? ref.toLowerCase() : ref} ${alt} . . ${odd ? 'DP=3' : '.'}`,
      `chr${chr} ${pos} neighbour ${ref} ${ref}ACGTTGCATTTGCGC . . .`,
    ];
  });
  // vcf already declares chr1. The closing bracket in the test keeps chr10 and its like from being
  // dropped with it.
  const contigs = [...new Set(known.map(({ chr }) => `##contig=<ID=chr${chr}>`))].filter(
    (line) => !line.includes('chr1>'),
  );
  const sent = vcf(...records).replace('#CHROM', `${contigs.join('\n')}\n#CHROM`);
  const answer = await annotate(sent);

  const path = join(backend.filesDir, 'answer.vcf');
  writeFileSync(path, answer);
  const judged = judge('bcftools', 'query', '-f', '%CHROM-%POS-%REF-%ALT %ID %CLINVAR_ID %ACMG_CRITERIA\n', path);
  // A neighbour that got any mark would stay in the list and fail the comparison. PVS1 is cut out
  // because it depends on the variant, while PP5 is expected for all of them.
  assert.deepEqual(
    judged.filter((line) => !line.endsWith('neighbour . .')).map((line) => line.replace(/PVS1\w*\|/, '')),
    known.map(
      ({ chr, pos, ref, alt, clinvarId }, index) =>
        `chr${chr}-${pos}-${index % 2 ? ref.toLowerCase() : ref}-${alt} é ${clinvarId} PP5`,
    ),
  );
  // Takes the added header lines and INFO entries out again: "DP=3;CLINVAR_ID=..." goes back to
  // "DP=3", and an entry without DP to ".". What remains must equal the file that was sent,
  // character for character.
  const withoutOurs = answer
    .replace(/^##INFO=<ID=(CLINVAR|ACMG)_.*\n/gm, '')
    .replace(/(DP=3;)?CLINVAR_ID=\S*/g, (_, own) => (own ? 'DP=3' : '.'));
  assert.equal(withoutOurs, sent);
  // A spreadsheet quotes the cells that have a comma or a quotation mark.
  assert.equal(await annotate(sent.replace(/^##contig.*$/gm, '"$&"').replaceAll('\té\t', '\t"é"\t')), answer);
});

test('a variant that destroys a gene is marked also where ClinVar has none, and a symbol is no such variant', async () => {
  const records = ['17 43124050 . TT T', '17 43124050 . T <DEL>', '17 43124050 . T *'].map(
    (record) => `${record} . . .`,
  );
  // The file does not end with a line break, so the last three lines are the three records.
  const infos = (await annotate(vcf(...records))).split('\n').slice(-3);
  // Column 7, counted from 0, is INFO. The two symbolic alleles must keep their ".".
  assert.deepEqual(
    infos.map((line) => line.split('\t')[7]),
    ['ACMG_CRITERIA=PVS1;ACMG_POINTS=8;ACMG_EVALUATED=1', '.', '.'],
  );
});

test('a VCF that cannot be annotated truly is refused, with its line', async () => {
  const cases: [string, RegExp][] = [
    ['no vcf', /#CHROM/],
    [vcf('chr1 5 . A C,G . . .'), /Line 5: .*several alleles/],
    [vcf('chr1 5 . A'), /Line 5: .*no record/],
    [vcf('NC_000017.10 5 . A C . . .'), /Line 5: .*NC_000017.10 is a sequence of another build/],
    [vcf(...Array(1001).fill('chr1 5 . A C . . .')), /Line 1005: at most 1,000 variants/],
    [vcf().replace('GRCh38', 'hg19'), /Line 2: only files on hg38 .*hg19/],
    [vcf().replace('ID=chr1', 'ID=chr1,length=249250621'), /Line 3: only files on hg38 .*hg19/],
    [await annotate(vcf()), /Line 4: .*already has the entry CLINVAR_ID/],
  ];
  // An annotated file in place of a refusal would fail too, as it is not JSON.
  for (const [text, message] of cases) assert.match(JSON.parse(await annotate(text)).message, message);
});
