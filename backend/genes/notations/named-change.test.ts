/*
 * Checks the way from names that count along a transcript to their changes in hg38, and the way
 * back from a place to its name. The first way goes through the API of a test backend, which
 * answers a batch of names in their order; the way back calls codingNameOf directly. One backend
 * without hg38.fa is shared, so its answers rest on installed data alone. The last test starts a
 * backend of its own, gives it made-up chromosomes and compares hundreds of random changes.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { convertNotations } from '#shared/api/genes';
import { reverseComplement } from '#shared/genetic-code';
import { variantText } from '#shared/variant-text';
import { startTestBackend, type TestBackend } from '../../backend.fixture.ts';
import { randomBases, seededRandom } from '../../files/vcf/random-vcf.fixture.ts';
import { basesAt, fastaText, putUserFile } from '../browser-data/browser-data.fixture.ts';
import { BrowserData } from '../browser-data/browser-data.ts';
import { pathogenicVariants } from '../clinvar.ts';
import { mainGene } from '../genes.ts';
import { findTranscript, firstTranscriptOf } from '../transcripts.ts';
import { codingNameOf } from './coding-name.ts';
import { acrossRepeat, leftAligned } from './left-align.ts';

/**
 * Must stay without hg38.fa: answers below depend on what can be told without it, so a test that
 * needs the file starts its own backend.
 */
const bare = await startTestBackend();
after(() => bare.close());

/**
 * Gives one text for each name, in the same order. An error takes the place of the variants, so a
 * failed comparison shows the message itself.
 */
async function convert(backend: TestBackend, names: string[]): Promise<string[]> {
  const results = await backend.call(convertNotations, { body: names });
  return results.map(({ error, variants = [] }) => error ?? variants.map(variantText).join(' '));
}

/**
 * Takes "11-5227003-CAG-C" apart into chromosome 11, position 5227003, ref CAG and alt C.
 */
function variantOf(text: string) {
  const [chr = '', pos, ref = '', alt = ''] = text.split('-');
  return { chr, pos: Number(pos), ref, alt };
}

test('names lead to their places, and places to their names', async () => {
  const places = {
    'NM_000277.3:c.1222C>T': '12-102840493-G-A',
    'NM_000277.3:c.1066-11G>A': '12-102843790-C-T',
    'NM_000492.4:c.489+1G>T': '7-117531115-G-T',
    'NM_000152.5:c.-32-13T>G': '17-80104542-T-G',
    'NM_000517.6:c.*94A>G': '16-173694-A-G',
    // Both lie in front of the first exon.
    'NM_000518.5:c.-78A>G': '11-5227099-T-C',
    'NM_198253.3:c.-124C>T': '5-1295113-G-A',
    'NR_003051.4:n.72A>G': '9-35657948-T-C',
    // MANE Select and MANE Plus Clinical.
    'NM_001110792.2:c.509C>T': 'X-154031355-G-A',
    'NM_004992.4:c.473C>T': 'X-154031355-G-A',
    // The reference lacks bases of these, or has more. Of ALMS1 it lacks a codon that MANE's transcript has not either.
    'NM_001164277.2:c.83G>A': '11-119029287-C-T',
    'NM_001164277.2:c.1015G>T': '11-119025299-C-A',
    'NM_020469.3:c.796C>A': '9-133255935-G-T',
    'NM_015120.4:c.11449C>T': '2-73573323-C-T',
    'NM_001378454.1:c.11446C>T': '2-73573323-C-T',
    'YP_003024035.1:c.1019G>A': 'M-11778-G-A',
    'YP_003024037.1:c.190A>G': 'M-14484-T-C',
  };
  // Keys and values of one object come in the same order, so each place is compared with the
  // answer to its own name.
  assert.deepEqual(await convert(bare, Object.keys(places)), Object.values(places));
  for (const [name, place] of Object.entries(places)) {
    const [id = '', change] = name.split(':');
    assert.equal(codingNameOf(await findTranscript(id), variantOf(place)), change, name);
  }
});

test('what ClinVar calls nonsense is named at a base that makes a stop codon', async () => {
  // By the base's place in its codon: TAA, TAG and TGA have T first, then A or G twice. So c.4 has
  // index (4 - 1) % 3 = 0 and must become T, while c.5 has index 1 and must become A or G.
  const stops = ['T', 'AG', 'AG'];
  let named = 0;
  for (const variant of await pathogenicVariants()) {
    // One base for one other, with no second consequence beside nonsense.
    const isPlain = variant.ref.length + variant.alt.length === 2 && variant.consequences.join() === 'nonsense';
    const gene = isPlain && variant.geneSymbol && (await mainGene(variant.geneSymbol));
    const transcript = gene && (await firstTranscriptOf(gene));
    if (!transcript) continue;
    const name = codingNameOf(transcript, variant) ?? '';
    // Only a plain number within the coding bases passes. Names such as "c.1066-11G>A" or
    // "c.*94A>G" have no place in a codon and are left out, as is a variant without a name.
    const [, position, base = ''] = /^c\.(\d+)[ACGT]>([ACGT])$/.exec(name) ?? [];
    if (!position) continue;
    named++;
    assert.ok(stops[(Number(position) - 1) % 3]?.includes(base), `${transcript.name}:${name}`);
  }
  // Without this the test would also pass if no variant got a name, since the loop skips those
  // silently.
  assert.ok(named > 10_000, `${named} are named`);
});

test('a transcript that is counted along in place of another is named, or none is', async () => {
  const [place, other] = ['12-102843790-C-T', /^Counted along NM_000277\.3, whose numbering may differ\.$/];
  const answers: [name: string, answer: string | RegExp, note?: RegExp][] = [
    ['PAH c.1066-11G>A', place, /^Counted along NM_000277\.3, the MANE Select transcript of PAH\. A report/],
    ['NM_000277.1:c.1066-11G>A', place, other],
    ['NM_000277:c.1066\u201311G>A', place, other],
    ['ENST00000553106.5:c.1066-11G>A', place, other],
    ['NM_000506.5:c.\u221797G>A', '11-46739505-G-A'],
    ['ENST00000553106.6:c.1066-11G>A', place],
    ['NP_000268.1:c.1066-11G>A', place],
    ['NM_1.1:c.1066-11G>A', /^The transcript NM_1\.1 is not part/],
    ['TP53-201:c.524G>A', /^TP53-201 is a former name/],
    // One version of it begins a base earlier than the next.
    ['NR_003051.3:n.71A>G', /^NR_003051\.3 is not part .* NR_003051\.4 can begin at another base/],
    ['ENST00000363046.2:n.72A>G', '9-35657948-T-C'],
    // What MANE pairs these with is the next version of the built-in one.
    ['ENST00000356175.8:c.1466A>G', '17-31214524-A-G', /^Counted along NM_000267\.3, whose numbering may differ/],
    ['ENST00000362477.2:n.5A>G', /NR_002754\.2 can begin at another base/],
    ['RMRP n.71A>G', /^Name the transcript with its version/],
    ['RMRP c.71A>G', /^NR_003051\.4 has no coding bases/],
    ['NM_000277.3:c.1067-11G>A', /^NM_000277\.3 has no c\.1067-11: its introns lie elsewhere/],
    ['NM_000277.3:c.1065+600G>A', /its introns lie elsewhere/],
    ['NM_000277.3:c.1360G>A', /^NM_000277\.3 has no c\.1360: it has 1359 coding bases/],
    // A number of older papers, which is not that of today's transcript.
    ['LCT c.-13910C>T', /^c\.-13910 lies too far beside NM_002299\.4/],
    ['PAH c.5_3del', /^Check the positions of c\.5_3del/],
    ['PAH c.35=', /nothing is changed/],
    ['PAH c.(1_2)_(5_6)del', /does not say exactly what is changed/],
    // ClinVar tells the base without hg38.fa.
    ['NM_000546.6:c.524C>A', /^The reference has G at c\.524 of NM_000546\.6, not C/],
    // They have other bases than the reference, and nothing tells exactly where.
    ['NM_001372044.2:c.1300A>G', /^The genome has more or fewer bases than NM_001372044\.2/],
    ['NM_002111.8:c.9000A>G', /^The genome has more or fewer bases than NM_002111\.8/],
    ['RYBP c.300A>G', /^The genome has more or fewer bases than NM_012234\.7/],
  ];
  const results = await bare.call(convertNotations, { body: answers.map(([name]) => name) });
  // An entry without a third element must come with no note at all, which is what the default
  // pattern demands.
  answers.forEach(([name, answer, expectedNote = /^$/], index) => {
    const { error, variants = [], note = '' } = results[index] ?? {};
    // A place is matched from end to end, so a second variant behind it would fail; a pattern for
    // an error only has to be found in the message.
    assert.match(
      error ?? variants.map(variantText).join(' '),
      typeof answer === 'string' ? RegExp(`^${answer}$`) : answer,
    );
    if (!error) assert.match(note, expectedNote, name);
  });
});

test('a change of several bases has its name at the 3\u2032 end of a repeat, and its place in a VCF at the left one', async () => {
  await using backend = await startTestBackend();
  // The first 54 coding bases. HBB is reverse, so their reverse complement is put at 5226968
  // below, and the A of ATG comes to lie at 5226968 + 53 = 5227021.
  const startOfHbb = 'ATGGTGCATCTGACTCCTGAGGAGAAGTCTGCCGTTACTGCCCTGTGGGGCAAG';
  // The fixed seed makes the same bases and changes in each run, so a failure can be repeated.
  const random = seededRandom(53);
  const below = (limit: number) => Math.floor(random() * limit);
  // Units of one to three bases, each written one to four times in a row, so that many changes
  // fall into a repeat and can be written at several places.
  const repeats = () =>
    Array.from({ length: 400 }, () => randomBases(random, 1 + below(3)).repeat(1 + below(4)))
      .join('')
      .slice(0, 1000);
  // Both hold exons and introns: of HBB, which is reverse, and of HBA1.
  const madeUp = { chr11: { start: 5_225_700, bases: repeats() }, chr16: { start: 176_700, bases: repeats() } };
  const chromosomes = {
    chr11: basesAt({ [madeUp.chr11.start]: madeUp.chr11.bases, 5_226_968: reverseComplement(startOfHbb) }),
    chr16: basesAt({ 172_998: 'CCCTGGAGAGGTGAGGCTCCC', [madeUp.chr16.start]: madeUp.chr16.bases }),
  };
  // Has to be asked before the file is put there: the answer must then say that hg38.fa is needed.
  assert.match((await convert(backend, ['HBB c.33dup']))[0] ?? '', /hg38\.fa/);
  putUserFile(backend.settings, 'hg38.fa', fastaText(chromosomes));
  const sequence = await new BrowserData(backend.settings).sequence();

  // In the last of these the two ends differ: the VCF deletes 173005 to 173009, while the name
  // means 173009 to 173013, four bases further on. Both leave the same sequence. On the reverse
  // HBB, the 3′ end of a repeat is its left one in the genome.
  const places: Record<string, string> = {
    'NM_000518.5:c.17_18del': '11-5227003-CAG-C',
    'NM_000518.5:c.25_26del': '11-5226995-CTT-C',
    'NM_000518.5:c.27dup': '11-5226994-A-AC',
    'NM_000518.5:c.20_21insTT': '11-5227001-C-CAA',
    'NM_000518.5:c.20delinsTT': '11-5227002-T-AA',
    'NM_000518.5:c.20_22inv': '11-5227000-CCT-AGG',
    'NM_000517.6:c.95+2_95+6del': '16-173004-AGAGGT-A',
  };
  for (let index = 0; index < 400; index++) {
    const [chr, id] = index % 2 ? (['chr11', 'NM_000518.5'] as const) : (['chr16', 'NM_000558.5'] as const);
    const { start, bases } = madeUp[chr];
    // Starts at least 20 bases from either end and spans at most 4, so the three bases taken on
    // each side further down stay within the made-up stretch. A length of 0 makes an insertion.
    const [from, length] = [20 + below(bases.length - 40), below(5)];
    // For every third index nothing is put in, which makes a plain deletion.
    const [ref, alt] = [bases.slice(from, from + length), index % 3 ? randomBases(random, below(4)) : ''];
    // Nothing would be changed, as when both are empty.
    if (ref === alt) continue;
    const variant = await leftAligned({ chr: chr.slice(3), pos: start + from, ref, alt }, sequence);
    const name = codingNameOf(await findTranscript(id), await acrossRepeat(variant, sequence));
    const [before, after] = [bases.slice(from - 3, from), bases.slice(from + length, from + length + 3)];
    // The same change written with three unchanged bases on each side. Its name must not depend on
    // how much of the surroundings a VCF includes.
    const wider = { ...variant, pos: start + from - 3, ref: before + ref + after, alt: before + alt + after };
    assert.equal(codingNameOf(await findTranscript(id), await acrossRepeat(wider, sequence)), name);
    // Adds to the fixed names above, so that both directions are checked for all of them together.
    // A name that comes up again keeps one entry.
    places[`${id}:${name}`] = variantText(variant);
  }
  assert.deepEqual(await convert(backend, Object.keys(places)), Object.values(places));
  for (const [name, place] of Object.entries(places)) {
    const [id = '', change] = name.split(':');
    assert.equal(codingNameOf(await findTranscript(id), await acrossRepeat(variantOf(place), sequence)), change, name);
  }
});
