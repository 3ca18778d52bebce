/*
 * Asks a running test backend for variants, as a page or a user of the API would, and compares the
 * whole way from the text to the record. Most tests share one backend without a reference
 * sequence; those that need a sequence or other limits start their own. `open` writes a small
 * annotated VCF, imports it and removes it when its test ends, because an open file changes the
 * answers about its variants. The shared backend also keeps saved classifications, counts of API
 * use and user files, so some tests depend on what ran before them.
 */
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { getClassification } from '#shared/api/acmg';
import { annotateVariant, searchVariant, type AnnotatedVariant, type ParsedQuery } from '#shared/api/variants';
import { annotateUploadedVcf } from '#shared/api/tools';
import { findSamplesByVariant } from '#shared/api/carriers';
import type { VariantSearchResult } from '#shared/variant-record';
import { startTestBackend } from '../backend.fixture.ts';
import { basesAt, fastaText, putUserFile } from '../genes/browser-data/browser-data.fixture.ts';
import { openImport } from '../files/imports/open-import.fixture.ts';
import { writeRandomVcf } from '../files/vcf/random-vcf.fixture.ts';

const backend = await startTestBackend();
after(backend.close);

/**
 * The parameters are encoded here, so a query may hold spaces, ">" or "%" as a user would type
 * them.
 */
const address = (q: string, more = {}) => `/api-x/variant?${new URLSearchParams({ q, ...more })}`;
const recordOf = (q: string, more = {}) => backend.get<VariantSearchResult>(address(q, more));
/**
 * Turns the list of data sets into an object by id, so that a test can name just the states it
 * cares about.
 */
const statesOf = ({ dataSets = [] }: VariantSearchResult) =>
  Object.fromEntries(dataSets.map((set) => [set.id, set.state]));

/**
 * The entries in the tests are matched to these 17 names by position alone. In an entry the fifth
 * field is the transcript, the 14th the significance, the 15th SIFT and the last two the SpliceAI
 * scores, so a pipe too few shifts them.
 */
const CSQ =
  'Allele|Consequence|SYMBOL|Feature_type|Feature|EXON|HGVSc|HGVSp|Protein_position|Amino_acids|Existing_variation|MANE_SELECT|gnomAD_AF|CLIN_SIG|SIFT|SpliceAI_pred_DS_AG|SpliceAI_pred_DS_DL';
const ANN = 'Allele | Annotation | Gene_Name | Feature_Type | Feature_ID | Rank | HGVS.c | HGVS.p';

/**
 * Writes, imports and awaits a VCF with one sample. The build goes into the header as it is, so a
 * caller can append further header lines after a line break.
 */
async function open(name: string, build: string, lines: [place: string, info: string][]) {
  const header = [
    '##fileformat=VCFv4.2',
    `##reference=${build}`,
    `##INFO=<ID=CSQ,Number=.,Type=String,Description="Format: ${CSQ}">`,
    `##INFO=<ID=ANN,Number=.,Type=String,Description="Functional annotations: '${ANN}'">`,
    '##INFO=<ID=AF,Number=A,Type=Float,Description="Among the samples">',
    '##INFO=<ID=CADD,Number=A,Type=Float,Description="Phred">',
    '#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\tFORMAT\tAnnaK',
  ];
  // A place is "CHROM POS ID REF ALT" with blanks, which become tabs. The INFO text is left alone.
  const body = lines.map(([place, info]) => `${place.replaceAll(' ', '\t')}\t.\tPASS\t${info}\tGT\t0/1`);
  const path = join(backend.filesDir, name);
  writeFileSync(path, [...header, ...body, ''].join('\n'));
  const file = await openImport(backend, path);
  // The search reads what the import has stored, so a test must not ask before the import is done.
  await file.settled();
  // With `await using` the file is deleted at the end of the test even if an assertion fails.
  // Otherwise it would go on answering in later tests that ask for the same variant.
  return { ...file, [Symbol.asyncDispose]: () => backend.ask<void>('DELETE', file.url) };
}

test('a gene on Y that lies on X too keeps its number, by which lists and panels know it', async () => {
  // The number isn't in the built-in gene of Y, so it can only come from the lookup by symbol in
  // `withHgncId`.
  const { details } = await recordOf('Y-640871-G-A');
  assert.deepEqual([details?.effects?.[0]?.geneSymbol, details?.effects?.[0]?.hgncId], ['SHOX', 10853]);
});

test('a ClinVar variant has its entry, and its neighbour has none of it', async () => {
  // TP53 is on the minus strand, so C>T in the genome is G>A in the gene. The title lacks the
  // change in the protein, because this backend has no sequence to read the codon from.
  const known = await recordOf('chr17:7675088 C>T');
  assert.deepEqual(
    [known.title, known.canonicalChange, known.positionHg19?.pos, known.details?.standardAnnotations],
    ['TP53 c.524G>A', '17-7675088-C-T', 7578406, { rs_dbsnp: '28934578' }],
  );
  assert.deepEqual(
    known.details?.clinvarRaw?.grouped?.[0]?.submissions?.find(
      (one) => one.reportedPhenotypeInfo === 'MONDO:Li-Fraumeni syndrome',
    ),
    {
      clinicalSignificance: 'Pathogenic',
      reviewStatus: 'reviewed by expert panel',
      submitter: 'aggregate record',
      scv: 'VCV000012374',
      reportedPhenotypeInfo: 'MONDO:Li-Fraumeni syndrome',
    },
  );

  // One base further on in the gene, c.525 in the same codon 175. The criteria must be an empty
  // list and not those of the entry next door.
  const neighbour = await recordOf('17-7675087-G-A');
  assert.deepEqual([neighbour.details?.clinvar, neighbour.details?.classification?.classification], [undefined, []]);
  assert.partialDeepStrictEqual(statesOf(neighbour), {
    file: 'none',
    sequence: 'none',
    clinvar: 'part',
    frequencies: 'none',
    scores: 'none',
  });
});

test('an annotated file tells of its own allele only, to those who may read it, and nothing of the patient', async () => {
  // One row with two alleles, told apart by the first field. Asked is T, so the values of C (0.7,
  // 0.5 and stop_gained) must not show. The regulatory entry names no gene or transcript and gives
  // no effect.
  const entries = [
    'C|intron_variant|TP53|Transcript|ENST2.1||ENST2.1:c.9+40G>C|||||||||0.7|',
    'T|intron_variant|TP53|Transcript|ENST2.1||ENST2.1:c.9+40G>A|||||||||0.9|',
    'T|synonymous_variant&splice_region_variant|TP53|Transcript|ENST1.9|5/11|ENST1.9:c.525C>T|ENSP1.4:p.Arg175%3D|175/393|R|COSV1&rs77|NM_000546.6|0.002|benign|tolerated(0.4)|0.1|0.3',
    'T|regulatory_region_variant||RegulatoryFeature|ENSR1||||||||||||',
    'C|stop_gained|TP53|Transcript|ENST1.9|5/11|ENST1.9:c.525C>G|ENSP1.4:p.Arg175Ter|175|R/*|||0.5||||',
  ];
  // AF and CADD have one value for each allele in the order of ALT, so T gets the second: 0.75 and
  // 7.
  await using _ = await open('anna.vcf', 'GRCh38', [
    ['chr17 7675087 . G C,T', `AF=0.25,0.75;CADD=40,7;CSQ=${entries.join()}`],
  ]);

  const record = await recordOf('17-7675087-G-T');
  const { effects = [], standardAnnotations, clinvar } = record.details ?? {};
  // Those that the file doesn't name follow.
  assert.deepEqual(
    effects.slice(0, 4).map(({ transcript, maneSelect }) => [transcript, maneSelect]),
    [
      ['ENST1.9', 'NM_000546.6'],
      ['ENST2.1', undefined],
      ['NM_000546.6', 'NM_000546.6'],
      ['ENST00000269305.9', 'NM_000546.6'],
    ],
  );
  // Shows how the fields are read: "5/11" is split into rank and count, "%3D" becomes "=", the
  // identifiers before the colons go, and the single residue R stands for both sides. The HGNC
  // number isn't in the file and is found by the symbol.
  assert.deepEqual(effects[0], {
    transcript: 'ENST1.9',
    canonical: true,
    geneSymbol: 'TP53',
    hgncId: 11998,
    hgvsCoding: 'c.525C>T',
    hgvsProtein: 'p.Arg175=',
    effectTypes: ['synonymous_variant', 'splice_region_variant'],
    exonRank: 5,
    exonsInTranscript: 11,
    maneSelect: 'NM_000546.6',
    proteinId: 'ENSP1.4',
    aaRef: 'R',
    aaAlt: 'R',
    proteinStart: 175,
  });
  // Compared as a whole, so a score of the other allele or an extra population would fail.
  // "tolerated(0.4)" is parted into prediction and value.
  assert.deepEqual(record.model, {
    computationalScores: {
      cadd: { source: 'CADD', value: 7 },
      sift: { source: 'SIFT', value: 0.4, pred: 'tolerated' },
    },
    localPopulations: [{ sourceCode: 'csq_gnomAD_AF', name: 'gnomAD AF (CSQ)', af: 0.002, url: 'anna.vcf' }],
  });
  // The maximum is the larger of 0.1 and 0.3. The rs number is picked out of "COSV1&rs77" and
  // stands without its "rs".
  assert.deepEqual(standardAnnotations, {
    DS_AG_spliceai: 0.1,
    DS_DL_spliceai: 0.3,
    max_spliceai: 0.3,
    rs_dbsnp: '77',
  });
  // ClinVar's own data have no entry that says this; it is the file's "benign".
  assert.equal(clinvar?.clinicalSignificance, 'Benign');
  assert.partialDeepStrictEqual(statesOf(record), {
    file: 'full',
    frequencies: 'part',
    scores: 'part',
    conservation: 'none',
  });
  // The whole answer is searched as text, for the sample's name, its genotype and the allele's
  // share among the samples, wherever they might have slipped in.
  assert.doesNotMatch(JSON.stringify(record), /AnnaK|0\/1|0\.75/);

  // It has no built-in structure under the file's name.
  assert.equal(record.details?.drawableTranscript, 'NM_000546.6');

  // The version differs from the file's ENST2.1 and still finds it. The scores follow the chosen
  // transcript: 0.9 is on its entry, and SIFT only on that of ENST1.9.
  const { details, model } = await recordOf('17-7675087-G-T', { transcript: 'ENST2.7' });
  assert.deepEqual(
    [
      details?.classification?.transcriptDetails.hgvsCoding,
      details?.standardAnnotations?.max_spliceai,
      model?.computationalScores?.sift,
    ],
    ['c.9+40G>A', 0.9, undefined],
  );

  const people = await backend.people();
  // Those who may not read the file get the effect by the gene models, which NM_000546.6 leads,
  // and don't learn that a file has the variant.
  for (const stranger of [people.nobody, people.user('ben')]) {
    const theirs = await stranger.call(searchVariant, { query: { q: '17-7675087-G-T' } });
    assert.deepEqual([theirs.details?.effects?.[0]?.transcript, statesOf(theirs)['file']], ['NM_000546.6', 'none']);
  }
});

test('the newest annotated file answers, under any spelling of an indel, and ClinVar is not hidden by it', async () => {
  // Nine pipes after the transcript put the significance into the 14th field, CLIN_SIG.
  const entry = (transcript: string, significance = '') =>
    `CSQ=-|frameshift_variant|GJB2|Transcript|${transcript}|||||||||${significance}|||`;
  // The order of opening is what counts here: older, newer, plain. The files are opened one after
  // the other for that reason.
  await using _older = await open('older.vcf', 'GRCh38', [
    ['13 20189546 . AC A', entry('ENST1')],
    ['1 5000000 . CA C', entry('ENST3')],
  ]);
  // ACC>AC takes away one C, just as AC>A does at the same position.
  await using _newer = await open('newer.vcf', 'GRCh38', [
    ['13 20189546 . ACC AC', entry('ENST2', 'uncertain_significance')],
  ]);
  // Opened last, but without effects. `variantFacts` prefers a file that has some, so this rs
  // number must not push the annotated ones aside.
  await using _plain = await open('plain.vcf', 'GRCh38', [['13 20189546 rs5 AC A', '.']]);
  // ClinVar knows only the other one, and lends it its own spelling.
  assert.equal((await recordOf('1-5000001-A-')).details?.effects?.[0]?.transcript, 'ENST3');
  // A third spelling, without the base in front. It has to find the newer file's ACC>AC and
  // ClinVar's entry alike.
  const { details } = await recordOf('13-20189547-C-');
  assert.equal(details?.effects?.[0]?.transcript, 'ENST2');
  assert.equal(details.clinvar?.clinicalSignificance, 'Pathogenic');
  // The file's opinion is added as the last submission and names its source, while the verdict
  // above stays ClinVar's.
  assert.deepEqual(details.clinvarRaw?.grouped?.[0]?.submissions?.at(-1), {
    clinicalSignificance: 'Uncertain significance',
    submitter: 'as annotated in newer.vcf',
  });
});

test('an indel is found anywhere in its repeat, by the sequence; else its page names what it may be', async () => {
  // A backend of its own, because the sequence that is put in halfway would change the answers of
  // the other tests.
  await using own = await startTestBackend();
  const path = join(own.filesDir, 'aligned.vcf');
  const body = `#CHROM POS ID REF ALT QUAL FILTER INFO FORMAT Anna\nM 12417 rs5 CA C . . . GT 1`.replaceAll(' ', '\t');
  writeFileSync(path, `##fileformat=VCFv4.2\n##reference=GRCh38\n${body}\n`);
  await (await openImport(own, path)).settled();

  // Saved under a third spelling.
  const curated = { chr: 'M', pos: 12_422, ref: 'AA', alt: 'A', classificationResult: { verdict: 'Benign' } };
  await own.post('/api-x/my-acmg', curated);

  // Puts the same question to the search, the carriers, the single annotation and the annotated
  // VCF. It is called once without and once with the sequence, so nothing but the sequence can
  // explain the difference.
  async function answers() {
    const { details, userClassifications } = await own.call(searchVariant, {
      query: { q: 'M-12420-AA-A', genome: 'hg38' },
    });
    const variant = { chr: 'M', pos: 12_420, ref: 'AA', alt: 'A' };
    return {
      possible: details?.possibleClinvar?.variant,
      significance: details?.clinvar?.clinicalSignificance,
      criteria: details?.classification?.classification,
      saved: userClassifications?.length,
      carriers: (await own.call(findSamplesByVariant, { body: variant })).othHomHq?.size,
      annotated: (await own.call(annotateVariant, { query: variant })).clinvar_id,
      inVcf: /CLINVAR_\w+=[^;]*(;.*PP5)?/.exec(
        await (
          await own.attempt(annotateUploadedVcf, {
            body: { file: new Blob([`#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\nM\t12420\t.\tAA\tA\t.\t.\t.`]) },
          })
        ).text(),
      )?.[0],
    };
  }
  // Without the sequence nothing proves that the spellings mean one change. ClinVar's entry is
  // only named as possible and lends no criteria, and neither the saved classification nor the
  // carrier is found.
  assert.deepEqual(await answers(), {
    possible: 'M-12417-CA-C',
    significance: undefined,
    criteria: [],
    saved: undefined,
    carriers: 0,
    annotated: undefined,
    inVcf: 'CLINVAR_POSSIBLE=M-12417-CA-C',
  });
  // C is at 12,417, the eight A from 12,418 to 12,425 and G at 12,426. Taking away any one A
  // leaves the same bases, so the three spellings become one change.
  putUserFile(own.settings, 'hg38.fa', fastaText({ chrM: basesAt({ 12_417: 'CAAAAAAAAG' }) }));
  assert.deepEqual(await answers(), {
    possible: undefined,
    significance: 'Likely pathogenic',
    criteria: ['PP5'],
    saved: 1,
    carriers: 1,
    annotated: '693440',
    inVcf: 'CLINVAR_ID=693440;CLINVAR_SIG=Likely_pathogenic;ACMG_CRITERIA=PP5',
  });
  // The reference has a G there. A file on another genome must not get the verdict of the repeat before it.
  const elsewhere = await own.call(getClassification, { query: { chr: 'M', pos: 12_426, ref: 'AA', alt: 'A' } });
  // The alleles claim AA at 12,426, where the sequence has G, so the change must not be moved into
  // the run of A.
  assert.deepEqual(elsewhere.classification, []);
});

test('whether a gene is destroyed is judged on the chosen transcript, or else on the first', async () => {
  const criteriaOf = async (q: string, more = {}) => (await recordOf(q, more)).details?.classification?.classification;
  // The same deletion as below, by its place in hg19. With no transcript chosen it is judged on
  // the gene's first one.
  assert.deepEqual(await criteriaOf('17-41276044-ACT-A', { genome: 'hg19' }), ['PVS1', 'PP5']);
  // Its protein begins further on.
  assert.deepEqual(await criteriaOf('17-43124027-ACT-A', { transcript: 'NM_007297.4' }), ['PP5']);

  // By an older name of BRCA1.
  const ofFile = 'ANN=A|frameshift_variant|RNF53|transcript|ENST9.1|2/23|c.68_69del|';
  // The file names a transcript that isn't built in, and a gene by its former symbol. The gene
  // must be found all the same for PVS1 to be judged.
  await using _ = await open('brca1.vcf', 'GRCh38', [['17 43124027 . ACT A', ofFile]]);
  assert.deepEqual(await criteriaOf('17-43124027-ACT-A'), ['PVS1', 'PP5']);
  // The exons of this one are not known here, and no other may stand in for it.
  const { details } = await recordOf('17-43124027-ACT-A', { transcript: 'ENST9.1' });
  // Chosen by name, the unknown transcript is taken at its word: PVS1 is left out, and the summary
  // has to say so.
  assert.deepEqual(details?.classification?.classification, ['PP5']);
  assert.match(details?.classification?.summary ?? '', /^PVS1 is not judged on ENST9\.1:/);

  // Which one it was is told, and can be chosen, though the file lacks it.
  const judged = async (more = {}) => {
    const { details, userQueryWarning } = await recordOf('17-43124027-ACT-A', more);
    const { transcript } = details?.classification?.transcriptDetails ?? {};
    // Counts the file's transcript and the one that was judged in its place. Both must be on
    // offer, hence the 2 in each answer below.
    const offered = details?.effects?.filter((effect) => /^(ENST9|NM_007294)\./.test(effect.transcript ?? ''));
    return [transcript, details?.judgedTranscript, offered?.length, userQueryWarning];
  };
  // `judgedTranscript` is told only where it differs from the one that is shown. Once a transcript
  // is chosen, it is undefined.
  assert.deepEqual(await judged(), ['ENST9.1', 'NM_007294.4', 2, undefined]);
  assert.deepEqual(await judged({ transcript: 'ENST9.1' }), ['ENST9.1', undefined, 2, undefined]);
  assert.deepEqual(await judged({ transcript: 'NM_007297.4' }), ['NM_007297.4', undefined, 2, undefined]);
});

test("a page has the effect on the gene's other transcripts too, and MANE's mark where the file has none", async () => {
  // The entry stops before MANE_SELECT, so the mark can only come from the gene models, which
  // `joined` copies onto the file's effect.
  const entry = 'CSQ=T|3_prime_UTR_variant|OTOF|Transcript|NM_194248.3||NM_194248.3:c.*86_*87insA|';
  await using _ = await open('pick.vcf', 'GRCh38', [['chr2 26458150 . A AT', entry]]);
  const { effects = [] } = (await recordOf('2-26458150-A-AT')).details ?? {};
  const [own, ...others] = effects;
  assert.partialDeepStrictEqual(own, { transcript: 'NM_194248.3', effectTypes: ['3_prime_UTR_variant'] });
  assert.ok(own?.maneSelect);
  // The same insertion lies behind the end of the coding part in the file's transcript but shifts
  // the frame in this one, which a page with the file's effect alone would hide.
  const clinical = others.find(({ manePlusClinical }) => manePlusClinical);
  assert.deepEqual(clinical?.effectTypes, ['frameshift_variant']);
  // The gene models know the file's transcript too. It must not be listed twice.
  assert.ok(others.every(({ transcript }) => transcript !== own.transcript));
});

test('a file that only tells the residues has the name of the change in the protein', async () => {
  const path = join(backend.filesDir, 'bcsq.vcf');
  const format = 'Consequence|gene|transcript|biotype|strand|amino_acid_change|dna_change';
  // The field tells position and residue on both sides, 175R>175H, and no protein name. The
  // expected p.Arg175His has to be made from it.
  const entry = 'missense|TP53|ENST9|protein_coding|-|175R>175H|7675088C>T';
  const header = `##fileformat=VCFv4.2\n##reference=GRCh38\n##INFO=<ID=BCSQ,Number=.,Type=String,Description="Format: ${format}">`;
  const columns = '#CHROM POS ID REF ALT QUAL FILTER INFO';
  const lines = [columns, `17 7675088 . C T . . BCSQ=${entry}`].map((line) => line.replaceAll(' ', '\t'));
  // `open` writes other annotation fields, so this file is written by hand and is deleted at the
  // end of the test. Left open, it would be the newest to answer for this variant.
  writeFileSync(path, [header, ...lines, ''].join('\n'));
  const file = await openImport(backend, path);
  await file.settled();
  const { details } = await recordOf('17-7675088-C-T');
  assert.equal(details?.effects?.[0]?.hgvsProtein, 'p.Arg175His');
  await backend.ask('DELETE', file.url);
});

test('a change is only drawn in a transcript that it lies in', async () => {
  const ofFile = 'ANN=G|missense_variant|PCYT1A|transcript|ENST9.1|6/6|c.613G>C|';
  // ENST9.1 has no built-in structure, so the gene's first transcript is tried in its place.
  await using _ = await open('short.vcf', 'GRCh38', [['3 196214247 . C G', ofFile]]);
  const drawn = async (q: string) => (await recordOf(q)).details?.drawableTranscript;
  // PCYT1A's first transcript ends before it, and TERT's promoter lies in front.
  assert.deepEqual(
    [await drawn('3-196214247-C-G'), await drawn('5-1295113-G-A'), await drawn('17-7675088-C-T')],
    [undefined, undefined, 'NM_000546.6'],
  );
});

test('an hg19 variant is lifted over, and one without a place keeps what its file says', async () => {
  // The second variant has no place in hg38, which leaves the file as the one source of its
  // effect.
  await using _ = await open('old.vcf', 'GRCh37', [
    ['17 7578406 . C T', 'ANN=T|missense_variant|TP53|transcript|NM_000546.5|5/11|c.524G>A|p.Arg175His'],
    ['1 145415420 . G A', 'ANN=A|intron_variant|HJV|transcript|NM_1.1|2/3|c.5+9C>T|'],
  ]);
  const lifted = await recordOf('17-7578406-C-T', { genome: 'hg19' });
  assert.deepEqual(
    [lifted.position?.pos, lifted.details?.clinvarRaw?.variationId, lifted.lifted],
    [7675088, 12374, 'hg19'],
  );
  // The residue H is read from p.Arg175His, as this kind of annotation has no field of its own for
  // residues.
  assert.partialDeepStrictEqual(lifted.details?.effects, [{ transcript: 'NM_000546.5', exonRank: 5, aaAlt: 'H' }]);
  // Asked by its place in hg38, the variant is also looked up in files of hg19, so both ways give
  // the same effects.
  assert.deepEqual((await recordOf('17-7675088-C-T')).details?.effects, lifted.details?.effects);
  // No genome is given, so hg38 would be assumed, but version 10 of the sequence stands for hg19.
  assert.equal((await recordOf('NC_000017.10:g.7578406C>T')).lifted, lifted.lifted);
  // The number of hg19 read as one of hg38 is another place, and the file must not answer for it.
  assert.equal(statesOf(await recordOf('17-7578406-C-T'))['file'], 'none');

  const unplaced = await recordOf('1-145415420-G-A', { genome: 'hg19' });
  assert.deepEqual(
    [unplaced.position, unplaced.positionHg19?.pos, statesOf(unplaced)['clinvar']],
    [undefined, 145415420, 'none'],
  );
  // A single effect, since the gene models are only asked with a place in hg38. The "2/3" counts
  // introns here and must not pass for the rank of an exon.
  assert.deepEqual(
    unplaced.details?.effects?.map(({ geneSymbol, exonRank }) => [geneSymbol, exonRank]),
    [['HJV', undefined]],
  );
  assert.match(unplaced.userQueryWarning?.message ?? '', /no known place in hg38/);
});

test('the mitochondrion of an hg19 file is that of hg38, unless it can be the older one', async () => {
  const row = (gene: string): [string, string] => [
    'chrM 3243 . A G',
    `ANN=G|intron_variant|${gene}|transcript|NM_1.1|||`,
  ];
  // The length of the contig tells the two sequences apart: 16569 is the one that hg38 has too,
  // 16571 the older one of hg19. Both lines reach the header through the build.
  await using _common = await open('common.vcf', 'GRCh37\n##contig=<ID=chrM,length=16569>', [row('COMMON')]);
  await using _older = await open('older.vcf', 'hg19\n##contig=<ID=chrM,length=16571>', [row('OLDER')]);
  const told = async (q: string, genome: string) => {
    const { position, details } = await recordOf(q, { genome });
    return [position?.pos, details?.clinvarRaw?.variationId, details?.effects?.[0]?.geneSymbol];
  };
  // Five spellings that can only mean the common sequence, whichever build is asked. The last is
  // SPDI, which counts from 0, so 3242 there is 3243 in the others.
  for (const text of ['MT-3243-A-G', 'chrMT:3243 A>G', 'm.3243A>G', 'NC_012920.1:m.3243A>G', 'NC_012920.1:3242:A:G']) {
    assert.deepEqual(await told(text, 'hg19'), [3243, 9589, 'COMMON'], text);
    assert.deepEqual(await told(text, 'hg38'), [3243, 9589, 'COMMON'], text);
  }
  assert.deepEqual(await told('chrM-3243-A-G', 'hg38'), [3243, 9589, 'COMMON']);
  // In hg19 the name chrM may mean the older sequence. Its 3243 isn't taken for that of hg38, so
  // it has no position and no ClinVar entry, and the older file answers.
  assert.deepEqual(await told('chrM-3243-A-G', 'hg19'), [undefined, undefined, 'OLDER']);
});

test('the sequence names the residues, also of a codon that an intron parts, and checks a lifted base', async () => {
  await using own = await startTestBackend();
  const ask = (q: string, genome: string) => own.call(searchVariant, { query: { q, genome } });
  const genesOf = ({ dataSets }: VariantSearchResult) => dataSets?.find(({ id }) => id === 'genes')?.name;
  // The name comes from the gene models and a lifted place, and without a sequence the reference
  // base can't be compared. The data set has to admit that.
  assert.equal(
    genesOf(await ask('17-7578289-C-T', 'hg19')),
    'Ensembl 110 genes, NCBI RefSeq transcripts, REF unchecked',
  );

  // Codon 187 of TP53 is GGT on the minus strand: one base in exon 5, at 7,675,053, and two in exon 6.
  putUserFile(own.settings, 'hg38.fa', fastaText({ chr17: `${'N'.repeat(7_674_969)}AC${'T'.repeat(81)}C` }));
  // 7,578,289 in hg19 is 7,674,971 in hg38, the middle base of the codon. C>T turns GGT into GAT,
  // which is Asp.
  const checked = await ask('17-7578289-C-T', 'hg19');
  assert.deepEqual(
    [checked.title, genesOf(checked)],
    ['TP53 c.560G>A (p.Gly187Asp)', 'Ensembl 110 genes, NCBI RefSeq transcripts'],
  );
  // The first base, on the other side of the intron: GGT becomes CGT, which is Arg.
  assert.equal((await ask('17-7675053-C-G', 'hg38')).title, 'TP53 c.559G>C (p.Gly187Arg)');
  // The text claims T where the sequence has C, so the lifted place is given up.
  assert.equal((await ask('17-7578289-T-C', 'hg19')).position, undefined);

  // What the splice sites are scored in reads as the gene does.
  assert.deepEqual((await ask('17-7675000-T-G', 'hg38')).model?.maxEntScanVariantData, {
    contextRef: `${'A'.repeat(59)}GT`,
    contextAlt: `${'A'.repeat(30)}C${'A'.repeat(28)}GT`,
  });
  // Three reference bases make the context 63 long, beginning with the G of 7,675,053. The
  // deletion of two leaves 61.
  assert.deepEqual((await ask('17-7675021-TTT-T', 'hg38')).model?.maxEntScanVariantData, {
    contextRef: `G${'A'.repeat(62)}`,
    contextAlt: `G${'A'.repeat(60)}`,
  });
});

test('of a score for each transcript the worst leads', async () => {
  await using _ = await open('scores.vcf', 'GRCh38', [
    ['1 5000000 . C T', 'CSQ=T|missense_variant|AJAP1|Transcript|NM_1.1||||||||||0.4&.&0.01|0.1&0.9|'],
  ]);
  const { model, details } = await recordOf('1-5000000-C-T');
  assert.equal(model?.computationalScores?.sift?.value, '0.01;0.4');
  assert.equal(details?.standardAnnotations?.DS_AG_spliceai, '0.9;0.1');
});

test('the kind of text, its other readings and the tree are told, and the allele that a patient has leads', async () => {
  // The rs number stands for several alleles. This file has no annotation but has C>T in a sample,
  // which is what puts that allele first.
  await using _ = await open('patient.vcf', 'GRCh38', [['17 7675088 rs28934578 C T', '.']]);
  const { possibleMappings, canonicalChange, userQueryWarning } = await recordOf('rs28934578');
  assert.ok(possibleMappings?.variants && possibleMappings.variants.length > 1);
  assert.deepEqual([canonicalChange, possibleMappings.variants[0]], Array(2).fill('17-7675088-C-T'));
  assert.match(userQueryWarning?.message ?? '', /further alleles/);
  // SPDI counts from 0, so 7675087 is the same 7675088. The mode alone, without a named tree,
  // leads to the oncogenicity tree.
  const cancer = await recordOf('NC_000017.11:7675087:C:T', { mode: 'cancer' });
  assert.deepEqual(
    [cancer.userQueryType, cancer.details?.classification?.classificationTree],
    ['GENOME_SPDI', 'oncogenicity'],
  );
});

test('a saved classification stands in the record of its variant', async () => {
  const classificationResult = {
    verdict: 'Benign',
    summary: '',
    details: [],
    transcriptDetails: { geneName: '', inheritanceMode: '' },
  };
  const saved = {
    chr: '1',
    pos: 5000,
    ref: 'A',
    alt: 'G',
    variantId: '',
    sampleIds: [],
    phenotype: '',
    classificationResult,
  };
  const stored = await backend.post('/api-x/my-acmg', saved);
  // The record gives back just what the saving answered. The other allele at the same position,
  // asked next, must have none of it.
  assert.deepEqual((await recordOf('1-5000-A-G')).userClassifications, [stored]);
  assert.equal((await recordOf('1-5000-A-T')).userClassifications, undefined);
});

test('an address may name a transcript in any way, and is told when another one is shown', async () => {
  // In turn: no version and small letters, an exact name, another version, a former name, and a
  // transcript of another gene. The first two show what was asked for and need no note.
  for (const [transcript, shown, note] of [
    ['nm_001126112', 'NM_001126112.3', undefined],
    ['ENST00000269305.9', 'ENST00000269305.9', undefined],
    ['NM_000546.5', 'NM_000546.6', /NM_000546\.5 .* NM_000546\.6/],
    ['TP53-202', 'NM_000546.6', /former name.* NM_000546\.6/],
    ['NM_007294.4', 'NM_000546.6', /NM_007294\.4 .* NM_000546\.6/],
  ] as const) {
    const { details, userQueryWarning } = await recordOf('17-7675088-C-T', { transcript });
    assert.equal(details?.classification?.transcriptDetails.transcript, shown);
    // Where no note is due the pattern is /^$/, so an unexpected warning fails as well.
    assert.match(userQueryWarning?.message ?? '', note ?? /^$/, transcript);
  }
});

// A text that is no variant is a 404, data that isn't installed a 501, and an unknown genome or
// tree a 400. Each row becomes a test of its own.
for (const [q, more, status] of [
  ['', {}, 404],
  ['TP53', {}, 404],
  ['NM_1.6:c.524G>A', {}, 501],
  ['1-5-A-G', { genome: 'hs1' }, 501],
  ['1-5-A-G', { genome: 'mm10' }, 400],
  ['1-5-A-G', { classificationTree: 'mine' }, 400],
] as const) {
  test(`"${q}" with ${JSON.stringify(more)} is a ${status}`, async () => {
    assert.equal((await backend.send('GET', address(q, more))).status, status);
  });
}

test('the search leads to the page of whatever it recognises, and says why not', async () => {
  // Both files have no variants: they are there for their names. "Family" must find the first
  // whatever the case of its letters, and "PAH-102" looks like the name of a transcript but is
  // only that of a file.
  await using file = await open('family.vcf', 'GRCh38', []);
  await using likeTranscript = await open('PAH-102.vcf', 'GRCh38', []);
  // Pages of genes and positions are always in hg38 here, so 17:7578406 of hg19 leads to 7675088.
  // Variants and copy number changes keep their build in the address. For an error the last column
  // is the message.
  for (const [q, genome, type, outcome] of [
    [' chr7-69599651-A-G', 'hg19', 'GENOME_VARIANT', '/variant/hg19/chr7-69599651-A-G'],
    ['TP53 c.524G>A (p.Arg175His)', 'hg38', 'GENE_VARIANT', '/variant/hg38/TP53%20c.524G%3EA%20%28p.Arg175His%29'],
    ['mthfr', 'hg19', 'GENE', '/gene/hg38/MTHFR'],
    ['HGNC:1100', 'hg38', 'HGNC', '/gene/hg38/BRCA1'],
    ['BBS6', 'hg38', 'GENE', '/gene/hg38/BBS6'],
    ['TP53-202', 'hg38', 'TRANSCRIPT', '/gene/hg38/TP53'],
    ['chr7:1,000-2,000', 'hg38', 'POSITION', '/position/hg38/7-1000-2000'],
    ['7, 1000', 'hg38', 'POSITION', '/position/hg38/7-1000'],
    ['17:7578406', 'hg19', 'POSITION', '/position/hg38/17-7675088'],
    ['chr7:100-200 dup', 'hg19', 'CNV', '/cnv/hg19/DUP%207-100-200'],
    ['Family', 'hg38', 'SAMPLE', `/sample2/${file.samplePublicId}`],
    ['del 7-200-100', 'hg38', 'ERROR', 'The end lies before the start.'],
    ['NM_000546.6', 'hg38', 'TRANSCRIPT', '/gene/hg38/TP53'],
    ['np_000268', 'hg38', 'TRANSCRIPT', '/gene/hg38/PAH'],
    ['NM_1.1', 'hg38', 'ERROR', 'NM_1.1 is not part of this installation.'],
    ['PAH-102', 'hg38', 'SAMPLE', `/sample2/${likeTranscript.samplePublicId}`],
    ['7:1000-', 'hg38', 'UNKNOWN', 'Enter a variant, a gene, a region or the name of a sample.'],
    ['nothing', 'hg38', 'UNKNOWN', 'Enter a variant, a gene, a region or the name of a sample.'],
  ] as const) {
    const { parsedQueries } = await backend.get<{ parsedQueries: ParsedQuery[] }>(
      `/api-x/search?${new URLSearchParams({ q, genome })}`,
    );
    // Compares the whole list, so a second reading of the same text would fail too.
    assert.deepEqual(
      parsedQueries.map((one) => [one.type, one.url ?? one.errorMsg]),
      [[type, outcome]],
      q,
    );
  }
});

test('a batch answers every variant in its place, and counts as use of the API', async () => {
  // The good variant stands between two bad ones, so an answer that slips out of its place would
  // show.
  const asked = [
    { chr: 'chr99', pos: 1, ref: 'A', alt: 'G' },
    { chr: '17', pos: 7578406, ref: 'C', alt: 'T', genome: 'hg19' },
    { chr: '2', pos: 42300000, ref: 'N', alt: 'N]chr2:29223500]' },
  ];
  const { variants } = await backend.post<{ variants: AnnotatedVariant[] }>(
    '/api-public/v1/variants?omitAcmg=false',
    asked,
  );
  assert.match(variants[0]?.error ?? '', /not a variant/);
  assert.match(variants[2]?.error ?? '', /^Structural variants are not/);
  assert.partialDeepStrictEqual(variants[1], {
    pos: 7675088,
    gene: 'TP53',
    hgvsc: 'c.524G>A',
    clinvar_id: '12374',
    rs: 'rs28934578',
  });
  // One more than a hundred is refused as a whole, and isn't counted in the use below.
  assert.equal((await backend.send('POST', '/api-public/v1/variants', Array(101).fill(asked[1]))).status, 400);
  const query = { chr: '17', pos: 7578406, ref: 'C', alt: 'T', genome: 'hg19', allGenes: true } as const;
  // The single request must give the very same answer as the batch does for that variant.
  assert.deepEqual(await backend.call(annotateVariant, { query }), variants[1]);
  const { apiUse } = (await backend.people()).stores;
  // One request of each kind, and three variants, since those that failed count too. The numbers
  // hold only as long as no earlier test uses these routes on the shared backend.
  assert.partialDeepStrictEqual(apiUse.daysOf({}), [{ reqGetVarApi: 1, reqPostVarApi: 1, varPostVarApi: 3 }]);

  // Only the leading effect is given for each variant, and a variant that can't be read gets an
  // empty list in its place.
  assert.deepEqual(await backend.post('/api-public/v1/effect', asked), [
    { effects: [] },
    { effects: (await recordOf('17-7675088-C-T')).details?.effects?.slice(0, 1) },
    { effects: [] },
  ]);
});

test('the last link of the sitemap leads to its last variants', async () => {
  // Pages count from 0, so the last one is one less than their number. The page after it is empty
  // and not an error.
  const lastLink = (await backend.get<number>('/api-x/top-variants-pages')) - 1;
  const pageOf = (page: number) => backend.get<string[]>(`/api-x/top-variants?page=${page}&genome=hg38`);
  assert.deepEqual([(await pageOf(1)).length, await pageOf(lastLink + 1)], [100, []]);
  const [variant = ''] = await pageOf(lastLink);
  assert.equal((await recordOf(variant)).details?.clinvar?.reviewStatus, 'reviewed by expert panel');
});

test('a damaged conservation track costs the page only that value', async () => {
  // The file stays in the settings of the shared backend. A test on that backend that needs a
  // conservation value must not come after this one.
  putUserFile(backend.settings, 'hg38.phyloP100way.bw', 'no BigWig');
  const { dataSets } = await recordOf('17-7675088-C-T');
  assert.match(dataSets?.find(({ id }) => id === 'conservation')?.note ?? '', /cannot be used/);
});

test('a large file that is not loaded answers for the rows of its loaded regions', async () => {
  // With these bounds a file of 6000 records is already too large to be loaded whole.
  await using large = await startTestBackend({ tierBytes: { MEDIUM: 1, LARGE: Infinity, HUGE: Infinity } });
  const path = writeRandomVcf(join(large.filesDir, 'large.vcf.gz'), { records: 6000, vepEntryCount: 1 });
  const file = await openImport(large, path);
  await file.run('reindex');
  // Loads one region of X into a database of its own, apart from the file's general rows.
  const { databaseId } = await file.region({ chromosome: 'X', start: 31_119_222, end: 33_339_388 });
  // Symbolic alleles can't be asked for as a text, so a row with plain bases is taken.
  const row = (await file.rows(databaseId)).findLast(({ ref, alt }) => /^[ACGT]+$/.test([ref, alt].join('')));
  const q = ['chrom', 'pos', 'ref', 'alt'].map((key) => row?.[key]).join('-');
  // Makes sure that the general rows have nothing of X. The "full" below can then only come from
  // the loaded region.
  assert.ok((await file.rows()).every(({ chrom }) => chrom !== row?.['chrom']));
  assert.equal(statesOf(await large.call(searchVariant, { query: { q } }))['file'], 'full');
});
