/*
 * Checks the converter, mostly through the routes of a running test backend, by comparing each
 * answer written as chr-pos-ref-alt, or its error, with what is expected. One backend without user
 * files serves several tests and is also the measure of what an asker without open files gets, so
 * no test may put files into it. Tests that need a reference or open files start a backend of
 * their own, write the file and open it before they ask. Two tests have a measure beyond written
 * cases: names from codingNameOf must lead back to their places, and indels must agree with
 * bcftools norm.
 */
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { convertNotations, convertOneNotation, liftOverTexts } from '#shared/api/genes';
import { reverseComplement } from '#shared/genetic-code';
import type { GenomeBuild } from '#shared/local-import';
import { startTestBackend, type TestBackend } from '../../backend.fixture.ts';
import { openImport } from '../../files/imports/open-import.fixture.ts';
import { judge, vcfText } from '../../files/vcf/judges.fixture.ts';
import { randomBases, seededRandom } from '../../files/vcf/random-vcf.fixture.ts';
import { fastaText, putUserFile } from '../browser-data/browser-data.fixture.ts';
import { BrowserData } from '../browser-data/browser-data.ts';
import { CLINVARS_BASES } from '../clinvar.ts';
import { genes } from '../genes.ts';
import { transcriptsOf } from '../transcripts.ts';
import { codingNameOf } from './coding-name.ts';
import { convertNotation } from './convert-notation.ts';
import { FOUND_IN_FILES } from './named-change.ts';

const bare = await startTestBackend();
after(() => bare.close());

/**
 * The fixed seed makes the same random cases come up in every run, so a failure can be repeated.
 * Both random tests draw from this one sequence, so a draw added to the first changes the cases of
 * the second.
 */
const random = seededRandom(15);
const below = (limit: number) => Math.floor(random() * limit);

/** For each text its variants, or its error. */
async function convert(backend: TestBackend, body: string[], genome?: GenomeBuild): Promise<string[]> {
  // An error wins over the variants, because a refused text also carries one variant that holds
  // nothing but the message. Several variants are joined by a space in the order of the answer, so
  // the expected texts also pin which one comes first.
  const results = await backend.call(convertNotations, { query: { genome }, body });
  return results.map(
    ({ error, variants = [] }) =>
      error ?? variants.map(({ chr, pos, ref, alt }) => [chr, pos, ref, alt].join('-')).join(' '),
  );
}

/**
 * Sends all the texts in one request and pairs answers with cases by index, so it also fails if
 * the route changes their order. A string has to be the whole answer; a pattern is for errors,
 * where only a part of the message matters.
 */
async function assertConverts(
  backend: TestBackend,
  cases: Record<string, string | RegExp>,
  genome?: GenomeBuild,
): Promise<void> {
  const answers = await convert(backend, Object.keys(cases), genome);
  Object.entries(cases).forEach(([text, expected], index) => {
    const answer = answers[index] ?? '';
    assert.ok(typeof expected === 'string' ? answer === expected : expected.test(answer), `${text} gave ${answer}`);
  });
}

// PAH lies on the minus strand, so its c.1222C>T is G to A on the chromosome. SPDI counts from 0:
// position 153803771 there is 153803772 here. A deletion written with an empty allele gets the
// base before it only if ClinVar lists it, since this backend has no sequence: 13-20189547-C-
// becomes 13-20189546-AC-A, while 1-100-C- stays as typed.
test('notations are converted in order', () =>
  assertConverts(bare, {
    'PAH c.1222C>T': '12-102840493-G-A',
    ' pah:C.1222c>t (p.Arg408Trp)': '12-102840493-G-A',
    'PAH, c. 1222 C > T(p.R408W)': '12-102840493-G-A',
    'HGNC:8582 c.1222C>T': '12-102840493-G-A',
    'NM_000277.3(PAH):c.1222C>T (p.Arg408Trp)': '12-102840493-G-A',
    'PAH c.1222C>T [p.Arg408Trp]': '12-102840493-G-A',
    'NM_000277.3:c.1222C>T; NP_000268.1:p.Arg408Trp': '12-102840493-G-A',
    'MECP2(NM_004992.4):c.473C>T': 'X-154031355-G-A',
    'MECP2 NM_004992.4:c.473C>T': 'X-154031355-G-A',
    'GBA c.1226A>G': '1-155235843-T-C',
    'p38 c.10A>G': /alias of several genes: /,
    'PTPN11 c.922A>G': '12-112477719-A-G',
    // Both were reviewed by experts, and the second is only likely pathogenic.
    RS28934578: '17-7675088-C-T 17-7675088-C-A',
    // This one is better reviewed.
    rs80338939: '13-20189546-AC-A 13-20189546-A-AC',
    'chr1:12345:A:G': '1-12345-A-G',
    'x 100 a > ta': 'X-100-A-TA',
    'MT-73-A/G': 'M-73-A-G',
    // Most of these bases are not known without the sequence.
    [`17-7675080-${'A'.repeat(30)}-A`]: /^The reference has [CGT] at 17:\d+ of hg38, not A\.$/,
    '1-100-C-': '1-100-C-',
    '1-100--C': '1-100--C',
    '13-20189547-C-': '13-20189546-AC-A',
    'NC_000017.11:g.7675088C>T': '17-7675088-C-T',
    'NC_000007.13:g.140453136A>T': '7-140753336-A-T',
    'chr7:g.100a>g': '7-100-A-G',
    'm.3243A>G': 'M-3243-A-G',
    'MT-TL1 m.3243A>G': 'M-3243-A-G',
    'chr1:12345A>G': '1-12345-A-G',
    'chr16:226,811 G>A': '16-226811-G-A',
    'chr16:g.226,811G\u2192A,': '16-226811-G-A',
    '16\u2013226811\u2013G\u2013A': '16-226811-G-A',
    'NC_000023.11 : 153803771 : G : A': 'X-153803772-G-A',
    'NC_000023.11:153803771:G:A': 'X-153803772-G-A',
    'NC_000013.11:20189546:CCCCCC:CCCCC': '13-20189546-AC-A',
  }));

// Plain coordinates name no build and are read on the one that is asked for. The version of an NC
// accession does name one, so NC_000017.11 is lifted from hg38, from 7675088 to 7578406. Gene
// names are counted in hg38 and then lifted as well.
test('asked for hg19, coordinates stay and all else is lifted', () =>
  assertConverts(
    bare,
    {
      'JAK2 c.1849G>T': '9-5073770-G-T',
      'PAH c.1222C>T': '12-103234271-G-A',
      rs80338939: '13-20763685-AC-A 13-20763685-A-AC',
      'Y-2655180-G-A': 'Y-2655180-G-A',
      'NC_000007.14:g.140753336A>T': '7-140453136-A-T',
      'm.3243A>G': 'MT-3243-A-G',
      'chrM-3243-A-G': 'M-3243-A-G',
      'NC_000017.11:g.7675088C>T': '17-7578406-C-T',
    },
    'hg19',
  ));

test('a text that is no variant is told from one that needs what is not installed', async () => {
  // The converter is called directly here because the route turns a refusal into a result, where
  // the status would be lost. That status is what tells the two groups apart: 404 for no variant,
  // 501 for one that needs more data.
  const context = {
    genome: 'hg38',
    browserData: new BrowserData(bare.settings),
    searchOpenFiles: async () => [],
  } as const;
  // Some of these look nearly right: 1:g.9_5del runs backwards, 1:g.5_9del4 states 4 bases for a
  // span of 5, 21-50000000-A-G lies behind the end of its chromosome, and 1:226,81 has a comma
  // that does not set off three digits.
  const noVariants = [
    '',
    'BRCA1',
    '1-100',
    '1-100-A',
    '1-100-A-A',
    '23-100-A-G',
    '1-0-A-G',
    '21-50000000-A-G',
    'g.100A>G',
    'NC_000017.9:g.5C>T',
    '1:g.5_9insA',
    '1:g.9_5del',
    '1:g.5_9del4',
    'NOGENE c.1A>G',
    'INS c.334A>G',
    'c.524G>A',
    'PAH c.1222C',
    'PAH TP53 c.524G>A',
    '1,226,811 G>A',
    '1:226,81 G>A',
  ];
  for (const text of noVariants) await assert.rejects(convertNotation(text, context), { status: 404 }, text);

  // Each message has to name what would help. The deletion in NM_000492.4 has a place but its
  // bases are not known without hg38.fa, while a protein change can only be found in an annotated
  // file.
  const needs = {
    'NM_1.1:c.1521_1523del': /^The transcript NM_1\.1 is not part of this installation\. .* annotated VCF/,
    'NM_000492.4:c.1521_1523del': /hg38\.fa/,
    'PAH p.Arg408Trp': /^A change of the protein/,
    'GJB2 V226A': /^A change of the protein/,
    rs1: /dbSNP is not part of/,
    'NC_000001.10:g.145415420G>A': /no known place in hg38/,
    'chrX:153803771:1:A': /hg38\.fa/,
  };
  for (const [text, message] of Object.entries(needs)) {
    await assert.rejects(convertNotation(text, context), { status: 501, message }, text);
  }

  // The same message has to stand in three places: as the error, in the only variant, and as the
  // note. The note is there because this refusal is a 501 and not a NoNotation.
  const error = `The transcript NM_1.1 is not part of this installation. ${FOUND_IN_FILES}`;
  assert.deepEqual(await bare.call(convertOneNotation, { query: { id: 'NM_1.1:c.1A>G', ignoreErrors: true } }), [
    { error, variants: [{ errorMsg: error }], note: error },
  ]);
});

// A note is due where something was assumed: which transcript a bare gene name counts along, that
// an rs number may have more alleles, or that a place was lifted. The last three texts assume
// nothing; BRCA1 is refused, and a text that is no notation has no note.
test('an answer says what it takes for granted', async () => {
  const body = ['p53 c.524G>A', 'rs334', 'NC_000007.13:g.140453136A>T', 'NM_000546.6:c.524G>A', '1-100-A-G', 'BRCA1'];
  const [byGene, byRsId, lifted, ...others] = (await bare.call(convertNotations, { body })).map(({ note }) => note);
  assert.match(byGene ?? '', /^Counted along NM_000546\.6, the MANE Select transcript of TP53\./);
  assert.match(byRsId ?? '', /^dbSNP is not part of/);
  assert.match(lifted ?? '', /^Lifted over/);
  assert.deepEqual(others, [undefined, undefined, undefined]);
});

// The first two places are those of known variants on hg19, the next two are the same variants on
// hg38. So without a genome the first two get a warning, and on hg19 the other two do. None is due
// for a mitochondrial place, for an accession that names its build, or for 17-7577121-C-T, which
// is not known on the other genome either.
test('coordinates of the other genome say whose variant they are there', async () => {
  const body = [
    '17-7577120-C-T',
    'chr13:20763685-AC-A',
    '17-7673802-C-T',
    '13-20189546-AC-A',
    'M-3243-A-G',
    'NC_000017.11:g.7577120C>T',
    '17-7577121-C-T',
  ];
  const notesOn = async (genome?: GenomeBuild) =>
    (await bare.call(convertNotations, { query: { genome }, body })).map(({ note }) => note);
  assert.deepEqual(await notesOn(), [
    'Read on hg38. On hg19 it is a known variant of TP53, 17-7673802-C-T on hg38.',
    'Read on hg38. On hg19 it is a known variant of GJB2, 13-20189546-AC-A on hg38.',
    ...body.slice(2).map(() => undefined),
  ]);
  // Only the four plain coordinates that have a counterpart are compared, as the accession is
  // lifted here and has a note of another kind.
  assert.deepEqual((await notesOn('hg19')).slice(0, 4), [
    undefined,
    undefined,
    'Read on hg19. On hg38 it is a known variant of TP53, 17-7577120-C-T on hg19.',
    'Read on hg19. On hg38 it is a known variant of GJB2, 13-20763685-AC-A on hg19.',
  ]);
});

// A round trip: codingNameOf names a substitution at a place, and the converter has to lead from
// that name back to the same place and alleles. An error that both directions share would not show
// here; the written cases above guard against that.
test('random places in and beside transcripts come back from their names', async () => {
  const all = await genes();
  const cases: Record<string, string> = {};
  // Counts distinct names and not rounds, because a place may be drawn twice or have no name.
  while (Object.keys(cases).length < 1000) {
    const gene = all[below(all.length)];
    const transcripts = gene ? await transcriptsOf(gene) : [];
    const transcript = transcripts[below(transcripts.length)];
    const exon = transcript?.exons[below(transcript.exons.length)];
    if (!transcript || !exon) continue;
    const { chr, name, start, end } = transcript;
    // One place is drawn from 100 bases before the transcript to 99 behind it. The other four lie
    // at the edges of an exon, where the numbering changes between exon and intron and a slip by
    // one would show.
    for (const pos of [start - 100 + below(end - start + 200), exon.start - 1, exon.start, exon.end, exon.end + 2]) {
      // The reference base has to be the real one where it is known, since the converter refuses a
      // name that states another. N marks a base that is not known, and codingNameOf gives no name
      // to it, hence the A.
      const ref = (await CLINVARS_BASES.bases({ chr, start: pos, end: pos })).replace('N', 'A');
      const alt = ref === 'C' ? 'T' : 'C';
      const change = codingNameOf(transcript, { chr, pos, ref, alt });
      if (change) cases[`${name}:${change}`] = `${chr}-${pos}-${ref}-${alt}`;
    }
  }
  await assertConverts(bare, cases);
});

test('indels in HGVS and SPDI become what bcftools norm makes of them, once the sequence is there', async () => {
  await using backend = await startTestBackend();
  // It begins with a repeat, and has one that is longer than a window of the left shift.
  const repeats = Array.from({ length: 300 }, () => randomBases(random, 1 + below(3)).repeat(1 + below(8)));
  // Positions 1 to 5 are A, 6 is C, and the TG repeat fills 7 to 406, with T at odd positions and
  // G at even ones. The cases at the end of this test count on this layout.
  const bases = `AAAAAC${'TG'.repeat(200)}${repeats.join('')}`;
  const cases = Array.from({ length: 800 }, (_, index) => {
    // The first 16 cases begin at position 2, within the leading run of A, where an indel can
    // shift as far as the first base. The others begin anywhere from 2 on, so there is a base
    // before each, and the last ten bases leave room for an end up to 3 further.
    const start = index < 16 ? 2 : 2 + below(bases.length - 10);
    const end = start + below(4);
    // Positions count from 1 and the string from 0: for start 10 and end 11 the base before is
    // bases[8], and the changed ones are bases[9] and bases[10].
    const [before, ref, more] = [bases[start - 2], bases.slice(start - 1, end), randomBases(random, 1 + below(3))];
    const range = `NC_000001.11:g.${start}${end > start ? `_${end}` : ''}`;
    // Eight ways to write a change, taken in turn, each with what then replaces the bases from
    // start to end. An HGVS insertion comes behind the end, hence ref + more. An SPDI insertion at
    // start - 1, counted from 0, comes before the start, hence more + ref.
    const [text = '', alt] =
      [
        [`${range}del`, ''],
        [`${range}dup`, ref + ref],
        [`${range}inv`, reverseComplement(ref)],
        [`${range}del${ref}ins${more}`, more],
        [`chr1:g.${end}_${end + 1}ins${more}`, ref + more],
        [`chr1:${start - 1}:${ref.length}:`, ''],
        [`NC_000001.11:${start - 1}:0:${more}`, more + ref],
        [`NC_000001.11:${start - 1}:${ref.length}:${more}`, more],
      ][index % 8] ?? [];
    // The VCF line carries the base before the change, so neither allele is empty even for a pure
    // deletion, and its ID holds the index. A case that changes nothing is dropped: the inversion
    // of AT is AT again, and a random replacement can equal what it replaces.
    return {
      text,
      changes: alt !== ref,
      line: `chr1 ${start - 1} ${index} ${before}${ref} ${before}${alt} . . .`,
      index,
    };
  }).filter(({ changes }) => changes);
  const texts = cases.map(({ text }) => text);
  for (const answer of await convert(backend, texts)) assert.match(answer, /^The reference sequence is not installed/);

  // The first 999 bases are in lower case, as in a soft-masked reference, and have to give the
  // same answers in upper case. The file arrives while the backend runs, after it has refused the
  // same texts, so the earlier refusal must not stick.
  const fasta = fastaText({ chr1: bases.slice(0, 999).toLowerCase() + bases.slice(999), chr2: 'N'.repeat(999) });
  putUserFile(backend.settings, 'hg38.fa', fasta);
  const [reference, vcf] = [join(backend.filesDir, 'reference.fa'), join(backend.filesDir, 'indels.vcf')];
  writeFileSync(reference, fasta);
  writeFileSync(
    vcf,
    vcfText(
      [],
      [],
      cases.map(({ line }) => line),
    ).replace('ID=1>', 'ID=chr1>'),
  );
  // Normalizing moves variants, so the rows are matched by the index in their ID and not by their
  // order.
  const judged = new Map(
    judge('bcftools', 'norm', '-f', reference, vcf)
      .map((line) => line.split('\t'))
      .map(([, pos, id, ref, alt]) => [Number(id), `1-${pos}-${ref}-${alt}`.toUpperCase()]),
  );
  assert.deepEqual(
    await convert(backend, texts),
    cases.map(({ index }) => judged.get(index)),
  );

  // SPDI 403:GT deletes 404 and 405, one unit of the repeat, so it shifts left to the C at 6, as
  // the deletion of 9 and 10 does. The row 1-8-GTG-G is the same change but written as VCF writes
  // it, and stays so in order to match a file that has it there.
  await assertConverts(backend, {
    'NC_000001.11:403:GT:': '1-6-CTG-C',
    'chr1:g.9_10del2': '1-6-CTG-C',
    '1-9-TG-': '1-6-CTG-C',
    // A file may have it so.
    '1-8-GTG-G': '1-8-GTG-G',
    '1-6-G-T': /has C at 1:6/,
    'chr1:g.6delG': /has C at 1:6/,
    'chr2:g.900del': /bases at 2:900 of hg38 are not known/,
    'chr1:g.9999999del': /outside chromosome 1/,
    'PAH c.1222C>T': '12-102840493-G-A',
  });
});

test('names are found in the open files of either build, while they are open, and by their owner alone', async () => {
  await using backend = await startTestBackend();
  const path = join(backend.filesDir, 'case.vcf');
  // The file does not say its genome, so its places are taken for hg38 and do not outrank ClinVar:
  // for rs28934578 its allele G comes last, after the two that are listed.
  const lines = [
    'chr7 117559590 rs7 ATCT A . . CSQ=-|CFTR|NM_000492.3:c.1521_1523del|p.Phe508del',
    'chr17 7675088 x;rs28934578 C G . . CSQ=G|TP53||',
    'chr17 7675088 rs28934578 C T . . CSQ=T|TP53||',
    'chrX 154031355 . G A . . CSQ=A|MECP2|NM_001110792.2:c.509C>T|,A|MECP2|NM_004992.4:c.473C>T|',
  ];
  writeFileSync(path, vcfText(['INFO CSQ . String Format: Allele|SYMBOL|HGVSc|HGVSp'], [], lines));
  const file = await openImport(backend, path);
  // A gene name matches only annotations of that gene, and NM_00049 must not match NM_000492 as a
  // mere beginning. MECP2 c.473C>T has two readings: the file counts along the isoform where it is
  // 154031355, while the gene's first transcript numbers that place 509. Being 36 further along on
  // the minus strand, its own 473 is 154031391.
  const names = {
    rs7: '7-117559590-ATCT-A',
    'NM_000492.3:c.1521_1523del': '7-117559590-ATCT-A',
    'NM_000492.3(CFTR):c.1521_1523del (p.Phe508del)': '7-117559590-ATCT-A',
    'cftr C.1521_1523DEL': '7-117559590-ATCT-A',
    'p.Phe508del': '7-117559590-ATCT-A',
    'TP53 c.1521_1523del': /has no c\.1521/,
    'NM_000492.4:c.1521_1523del': '7-117559590-ATCT-A',
    'NM_000492:c.1521_1523del': '7-117559590-ATCT-A',
    'NM_00049:c.1521_1523del': /not part of/,
    'NM_000492.3:c.1521_1524del': /hg38\.fa/,
    rs28934578: '17-7675088-C-T 17-7675088-C-A 17-7675088-C-G',
    // Reports count along the second isoform.
    'MECP2 c.473C>T': 'X-154031355-G-A X-154031391-G-A',
  };
  await assertConverts(backend, names);
  const onHg19 = { rs7: '7-117199644-ATCT-A', 'MECP2 c.473C>T': 'X-153296806-G-A X-153296842-G-A' };
  await assertConverts(backend, onHg19, 'hg19');

  const body = Object.keys(names);
  // The answers of a backend that never had the file. Whoever may not read it has to get exactly
  // these, notes and errors included, so that nothing tells them that the file is there.
  const withoutFiles = await bare.call(convertNotations, { body });
  const people = await backend.people();
  const anna = people.user('anna');
  people.connectDesktop(anna);
  for (const stranger of [people.nobody, anna, people.user('ben'), people.administrator()]) {
    assert.deepEqual(await stranger.call(convertNotations, { body }), withoutFiles);
  }
  // Once the file is closed, its owner too gets no more than the built-in data give.
  await backend.ask('DELETE', file.url);
  assert.deepEqual(await backend.call(convertNotations, { body }), withoutFiles);
});

test('a name is found in whichever way its annotator writes it', async () => {
  await using backend = await startTestBackend();
  const path = join(backend.filesDir, 'case.vcf');
  // The rows mix the habits of annotators: with and without a transcript before the change, bases
  // written out or left off, three-letter and one-letter residues, Ter and *, and %3D for the
  // equals sign. The row at 7687600 is annotated for two genes, but only WRAP53 has the protein
  // change.
  const lines = [
    'chr7 140753336 . A T . . CSQ=T|BRAF|ENST1.2:c.1799T>A|ENSP1.2:p.Val600Glu',
    'chr13 20189546 . AC A . . CSQ=-|GJB2|ENST2.2:c.35del|ENSP2.2:p.Gly12ValfsTer2',
    'chr13 20189546 . A AC . . CSQ=C|GJB2|c.35dupG|p.V13Cfs*35',
    'chr17 7674945 . G A . . CSQ=A|TP53|c.637C>T|p.Arg213*',
    'chr17 7687600 . G A . . CSQ=A|TP53||,A|WRAP53|c.17C>T|p.Ala6Val',
    'chr17 7675085 . C T . . CSQ=T|TP53||ENSP3.1:p.Thr176%3D',
    'chr7 117559590 . ATCT A . . CSQ=-|CFTR|c.1521_1523delCTT|p.F508del',
    'chr7 117559600 . ATCT AGG . . CSQ=GG|CFTR|c.1531_1533delinsGG|',
  ];
  writeFileSync(path, vcfText(['INFO CSQ . String Format: Allele|SYMBOL|HGVSc|HGVSp'], [], lines));
  await openImport(backend, path);
  // GJB2 c.35delT finds the row of c.35del by its spelling, but the row deletes C, which is G
  // along the gene and not T, so it is rejected and the built-in reading names the true base. CFTR
  // c.1531_1533del must not find c.1531_1533delinsGG, as the wildcard spellings put a base right
  // after del.
  await assertConverts(backend, {
    'BRAF V600E': '7-140753336-A-T',
    'BRAF p.V600E': '7-140753336-A-T',
    'braf v600e': '7-140753336-A-T',
    'BRAF p.(Val600Glu)': '7-140753336-A-T',
    'BRAF V600K': /^A change of the protein/,
    'GJB2 c.35delG': '13-20189546-AC-A',
    'ENST2.2:c.35delG': '13-20189546-AC-A',
    'GJB2 c.35delT': /^The reference has G at c\.35 /,
    'GJB2 p.G12Vfs*2': '13-20189546-AC-A',
    'GJB2 c.35dup': '13-20189546-A-AC',
    'GJB2 p.Val13CysfsTer35': '13-20189546-A-AC',
    'TP53 R213X': '17-7674945-G-A',
    'TP53 p.Arg213Ter': '17-7674945-G-A',
    'WRAP53 A6V': '17-7687600-G-A',
    'TP53 A6V': /^A change of the protein/,
    'TP53 p.T176=': '17-7675085-C-T',
    'CFTR c.1521_1523del': '7-117559590-ATCT-A',
    'CFTR p.Phe508del': '7-117559590-ATCT-A',
    'CFTR F508del': '7-117559590-ATCT-A',
    'GJB2 G12Vfs*2': '13-20189546-AC-A',
    'CFTR c.1531_1533del': /hg38\.fa/,
  });
});

test('what a file on a known genome has comes first, and a transcript counts in the version that is there', async () => {
  await using backend = await startTestBackend();
  // Naming GRCh38 in the header makes the genome known and not assumed, which lets a file's
  // variant come before those of ClinVar.
  const write = (name: string, lines: string[], declaration: string) => {
    const path = join(backend.filesDir, name);
    writeFileSync(path, vcfText([declaration], [], lines).replace('##contig=<ID=1>', '##reference=GRCh38.fa'));
    return openImport(backend, path);
  };
  const vep = [
    'chr17 7675088 rs28934578 C G . . CSQ=G|TP53|NM_000546.6|NM_000546.6:c.524G>C|NP_000537.3:p.Arg175Pro',
    'chrX 154031326 . G A . . CSQ=A|MECP2|NM_004992.4|NM_004992.4:c.502C>T|NP_004983.1:p.Arg168Ter',
    'chrX 154031327 . G A . . CSQ=A|MECP2|NM_004992.5|NM_004992.5:c.502C>T|',
    'chr12 102840490 . G A . . CSQ=A|PAH|NM_000277.1|NM_000277.1:c.1222C>T|',
  ];
  await write('vep.vcf', vep, 'INFO CSQ . String Format: Allele|SYMBOL|Feature|HGVSc|HGVSp');
  const snpeff = ['chr7 140753336 . A T . . ANN=T|BRAF|NM_004333.6|c.1799T>A|p.Val600Glu'];
  await write('snpeff.vcf', snpeff, 'INFO ANN . String Format: Allele|Gene_Name|Feature_ID|HGVS.c|HGVS.p');

  // A version that the file or the built-in data have is used alone and needs no note. Otherwise
  // every version at hand counts: NM_004992.3 is read along .4 and .5 of the file, and NM_000277.2
  // along .1 of the file and .3 of the built-in data. The note then names them. The rs number now
  // begins with the file's G, since its genome is stated.
  const cases: [text: string, variants: string, note?: RegExp][] = [
    ['rs28934578', '17-7675088-C-G 17-7675088-C-T 17-7675088-C-A'],
    ['MECP2 p.Arg168Ter', 'X-154031326-G-A'],
    ['NM_004992.4:c.502C>T', 'X-154031326-G-A'],
    [
      'NM_004992.3:c.502C>T',
      'X-154031326-G-A X-154031327-G-A',
      /^Counted along NM_004992\.4, NM_004992\.5, whose numbering/,
    ],
    ['NM_004992:c.502C>T', 'X-154031326-G-A X-154031327-G-A', /^Counted along/],
    // The built-in one has that very version.
    ['NM_000277.3:c.1222C>T', '12-102840493-G-A'],
    ['NM_000277.1:c.1222C>T', '12-102840490-G-A'],
    ['NM_000277.2:c.1222C>T', '12-102840490-G-A 12-102840493-G-A', /^Counted along NM_000277\.1, NM_000277\.3, whose/],
    ['NP_004983.2:p.Arg168Ter', 'X-154031326-G-A', /^Counted along NP_004983\.1,/],
    ['NM_004333.6:c.1799T>A', '7-140753336-A-T'],
    ['NM_004333.4:p.Val600Glu', '7-140753336-A-T', /^Counted along NM_004333\.6,/],
  ];
  await assertConverts(backend, Object.fromEntries(cases));
  // A lift has one source for each text, so it takes the first reading and its note has to name
  // the other.
  const lifted = { query: { from: 'hg38', dest: 'hg19' }, body: ['NM_004992.3:c.502C>T'] } as const;
  const { entries } = await backend.call(liftOverTexts, { ...lifted, body: [...lifted.body] });
  assert.partialDeepStrictEqual(entries, [{ type: 'VARIANT', source: { start: 154031326 } }]);
  assert.match(entries[0]?.note ?? '', /^It can also mean X-154031327-G-A\. Counted along/);
  const answers = await backend.call(convertNotations, { body: cases.map(([text]) => text) });
  // The rs number is left out, as its note is about dbSNP. Cases without a pattern must have no
  // note at all. The index is one behind because of the slice.
  cases.slice(1).forEach(([text, , note = /^$/], index) => assert.match(answers[index + 1]?.note ?? '', note, text));
});

test('an rs number is found in the ID column and in the annotation', async () => {
  await using backend = await startTestBackend();
  const path = join(backend.filesDir, 'case.vcf');
  // The second row has no ID, and its annotation holds two identifiers joined by an ampersand, of
  // which the rs number has to match by itself.
  const lines = ['chr1 1000100 rs777000001 A G . . .', 'chr1 1000200 . A G . . CSQ=G|rs777000002&COSV1'];
  writeFileSync(path, vcfText(['INFO CSQ . String Format: Allele|Existing_variation'], [], lines));
  await openImport(backend, path);
  await assertConverts(backend, { rs777000001: '1-1000100-A-G', rs777000002: '1-1000200-A-G' });
});

test('a name that only a file of the other build has comes from its lifted place, with a note', async () => {
  await using backend = await startTestBackend();
  const path = join(backend.filesDir, 'old.vcf');
  // The row is on hg19, as the header says below. Asked for hg38, the converter has to lift it
  // from 117199644 to 117559590 and say so.
  const lines = ['7 117199644 . ATCT A . . CSQ=-|CFTR|NM_000492.3:c.1521_1523del|'];
  const text = vcfText(['INFO CSQ . String Format: Allele|SYMBOL|HGVSc|HGVSp'], [], lines);
  writeFileSync(path, text.replace('##contig=<ID=1>', '##reference=GRCh37.fa'));
  await openImport(backend, path);

  const name = 'NM_000492.3:c.1521_1523del';
  const [converted] = await backend.call(convertNotations, { body: [name] });
  assert.partialDeepStrictEqual(converted?.variants, [{ chr: '7', pos: 117559590, ref: 'ATCT', alt: 'A' }]);
  assert.match(converted?.note ?? '', /^Lifted over/);
  // Asked from hg19, the file's own place is the source and needs no lift before the one to hg38.
  const { entries } = await backend.call(liftOverTexts, { query: { from: 'hg19', dest: 'hg38' }, body: [name] });
  assert.partialDeepStrictEqual(entries, [{ source: { start: 117199644 }, target: { start: 117559590 } }]);
});
