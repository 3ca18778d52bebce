/*
 * Asks the routes for transcript structure, reference bases and protein features on a started
 * backend, and compares the answers with known transcripts or with bases made up on the spot.
 * Pieces of a transcript count from 0 with both ends included, while exons, cdsStartNt and ntPos
 * count from 1, so the checks shift by one between them. Order matters: an early test needs the
 * shared backend without hg38.fa, and a later one puts that file there.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import * as api from '#shared/api/genome';
import { reverseComplement, translate } from '#shared/genetic-code';
import { startTestBackend } from '../backend.fixture.ts';
import { randomBases, seededRandom } from '../files/vcf/random-vcf.fixture.ts';
import { fastaText, putUserFile } from '../genes/browser-data/browser-data.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());

const structureOf = (transcript: string, flags = {}) =>
  backend.call(api.getTranscriptStructure, { query: { transcript, ...flags } });

test('the labelled pieces tile a transcript on either strand, and exons count from its 5-prime end', async () => {
  for (const name of ['NM_000546.6', 'NM_000492.4', 'NM_004006.3', 'NM_001267550.2', 'YP_003024026.1']) {
    const { utr5, cdss, introns, utr3, exons, ...one } = await structureOf(name);
    const pieces = [utr5, cdss, introns, utr3].flat().toSorted((a, b) => a.ntStart - b.ntStart);
    // The -1 is an end just before the first base, so each piece must start one after the end
    // before it: the ends -1, 9 and 29 ask for the starts 0, 10 and 30. A gap or an overlap breaks
    // the equality.
    const ends = [-1, ...pieces.map(({ ntEnd }) => ntEnd)];
    assert.deepEqual(
      pieces.map(({ ntStart }) => ntStart),
      ends.slice(0, -1).map((end) => end + 1),
      name,
    );
    assert.equal(ends.at(-1), one.transcriptEnd - one.transcriptStart, name);
    assert.equal(one.cdsStartNt - 1, cdss[0]?.ntStart, name);
    for (const { id, ntStart } of cdss) {
      // The exon counts from 1 and the piece from 0, so only the exon's start is lowered: an exon
      // from 1 to 10 holds the offsets 0 to 9.
      const exon = exons.find((each) => `Exon ${each.id}` === id);
      assert.ok(exon && exon.ntStart - 1 <= ntStart && ntStart < exon.ntEnd, `${name} ${id}`);
    }
  }
  // Exon 2 is the first coding piece because Exon 1 lies wholly in the 5' UTR. No sequence is
  // asked for, so 393 is worked out from the coding length: 394 codons less the stop.
  const { strand, cdss, introns, aaLength } = await structureOf('NM_000546.6');
  assert.deepEqual([strand, cdss[0]?.id, introns[0]?.id, aaLength], [-1, 'Exon 2', 'Intron 1', 393]);
});

test('whoever gets another transcript than the named one is told so, or that it does not fit the genome', async () => {
  for (const [asked, name, note] of [
    ['NM_000546.6', 'NM_000546.6', undefined],
    ['TP53-207', 'NM_000546.6', 'TP53-207 is a former name. Shown is NM_000546.6, the first transcript of TP53.'],
    ['NM_000546.5', 'NM_000546.6', 'NM_000546.5 is not installed. Shown is NM_000546.6, whose numbering may differ.'],
    ['NM_020469.3', 'NM_020469.3', "From position 133,257,523 on, the genome's codons are not those of NM_020469.3."],
  ] as const) {
    const answer = await structureOf(asked);
    assert.deepEqual([answer.transcriptId, answer.note], [name, note]);
  }
});

test('a transcript without a protein has exons, and no coding part', async () => {
  const { utr5, cdss, utr3, aaLength } = await structureOf('NR_002819.4');
  assert.deepEqual([utr5.map(({ id }) => id), cdss, utr3, aaLength], [['Exon 1'], [], [], 0]);
});

test('what is missing is said in words', async () => {
  const cases = [
    [{ transcript: 'NM_000546.6', includeSequences: true }, 501, /Put the file hg38\.fa/],
    [{ transcript: 'NOSUCH-201' }, 404, /NOSUCH-201/],
    [{ transcript: 'NM_000546.6', genome: 'hg19' }, 501, /hg38/],
  ] as const;
  for (const [query, status, message] of cases) {
    const refusal = await backend.attempt(api.getTranscriptStructure, { query });
    assert.equal(refusal.status, status);
    assert.match(await refusal.text(), message);
  }
  // One base over the limit. The 400 also shows that the size is checked before the file is looked
  // for, as its absence would give 501.
  const bases = await backend.attempt(api.getReferenceSequence, { query: { chr: '17', start: 1, end: 5_000_001 } });
  assert.equal(bases.status, 400);
});

test('a window of the reference is cut at the ends of its chromosome, and says where it begins', async () => {
  // A backend of its own keeps this hg38.fa away from the tests that share the other one.
  await using other = await startTestBackend();
  putUserFile(other.settings, 'hg38.fa', fastaText({ chr1: 'acgtnACGTA' }));
  // After the asked chromosome, start and end come the expected bases and the first and last
  // position. The last row begins past the ten bases, so nothing comes back and its end, 40 + 0 -
  // 1, lies before its start.
  const cases = [
    ['1', 3, 5, 'GTN', '3', '5'],
    ['chr1', -20, 2, 'AC', '1', '2'],
    ['1', 9, 40, 'TA', '9', '10'],
    ['1', 40, 50, '', '40', '39'],
  ] as const;
  for (const [chr, start, end, bases, first, last] of cases) {
    const answer = await other.attempt(api.getReferenceSequence, { query: { chr, start, end } });
    const header = (name: string) => answer.headers.get(name);
    assert.deepEqual(
      [await answer.text(), header('X-Chr'), header('X-Start'), header('X-End'), header('Content-Length')],
      [bases, chr, first, last, `${bases.length}`],
    );
  }
});

test('the sequences read from the 5-prime end, with the variants known among them', async () => {
  // Long enough for HBA1, which lies on the plus strand, and for the short minus-strand genes before it.
  const chr16 = randomBases(seededRandom(5), 400_000);
  putUserFile(backend.settings, 'hg38.fa', fastaText({ chr16 }));
  for (const name of ['NM_000558.5', 'NM_016310.5']) {
    const one = await structureOf(name, { includeSequences: true, includeDnaSequence: true });
    // Genome positions count from 1 with both ends included, so for `slice` only the start is
    // lowered.
    const window = chr16.slice(one.transcriptStart - 1, one.transcriptEnd);
    assert.equal(one.transcriptSequence, one.strand === 1 ? window : reverseComplement(window));
    const coding = one.cdss.map(({ ntStart, ntEnd }) => one.transcriptSequence.slice(ntStart, ntEnd + 1)).join('');
    assert.equal(one.aminoAcidSequence, translate(coding, 'standard').replace(/\*$/, ''), name);
    assert.equal(one.aaLength, one.aminoAcidSequence.length);
    for (const { ntPos, description } of one.pathogenicity) {
      const pos = Number(description.split('-')[1]);
      assert.equal(ntPos - 1, one.strand === 1 ? pos - one.transcriptStart : one.transcriptEnd - pos);
    }
  }
  // The file now holds chr16 alone, so the chromosome of this transcript counts as having no
  // bases.
  const far = await backend.attempt(api.getTranscriptStructure, {
    query: { transcript: 'NM_000546.6', includeSequences: true },
  });
  assert.match(await far.text(), /does not reach over/);
});

test("protein features come for a gene's first transcript, and none for another", async () => {
  const [annotation] = (await backend.call(api.getUniprotAnnotations, { params: { transcript: 'NM_000546.6' } }))
    .annotations;
  assert.equal(annotation?.recommendedName, 'Protein features');
  assert.ok(annotation.features?.some(({ type, beginPosition }) => type === 'Domain' && beginPosition));
  const other = await backend.call(api.getUniprotAnnotations, { params: { transcript: 'NM_001126112.3' } });
  assert.deepEqual(other.annotations, []);
});
