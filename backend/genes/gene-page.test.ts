/*
 * Opens gene pages on one backend and holds them against the ClinVar rows of the same gene. The
 * helper `open` makes two requests in order, because the second needs the transcript that the
 * first returns. Summary counts are then compared with what the page's own filter leaves of those
 * rows, and the other facts with fixed values of the installed data.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { getGenePage, listClinvarByTranscript } from '#shared/api/genes';
import { EFFECT_KEYS, type VariantType } from '#shared/gene-page';
// oxlint-disable-next-line no-restricted-imports -- The counts are held against the filter that the page applies.
import { filterClinvarVariants } from '../../renderer/genes-and-lists/gene-clinvar/clinvar-variants.ts';
import { startTestBackend } from '../backend.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());

async function open(q: string) {
  const record = await backend.call(getGenePage, { query: { q } });
  // For a gene without transcripts, `genePage` puts the symbol in `maneSelectRefSeqId`, so MT-TL1
  // is asked for by its symbol. The route hands on only the transcript, so `genome` does not move
  // the places.
  const query = { transcript: record.gene.maneSelectRefSeqId ?? '', genome: 'hg19' };
  return { ...record, rows: await backend.call(listClinvarByTranscript, { query }) };
}

test('a gene page says what is known of the gene, and leaves out what is not installed', async () => {
  const { gene, transcripts, redirectUrl, rows } = await open('cx26');
  // The two large parts are taken out so that the rest can be compared whole: a fact that is added
  // or lost fails here. `ncbiId` is text because `genePage` converts the number that `findGene`
  // gives.
  const { clinvarGeneSummary, geneGnomadData: _, ...facts } = gene;
  assert.deepEqual(facts, {
    symbol: 'GJB2',
    otherSymbols: [],
    name: 'gap junction protein beta 2',
    chr: '13',
    start: 20187463,
    end: 20192938,
    hgncId: 4284,
    ensemblId: 'ENSG00000165474',
    ncbiId: '2706',
    uniprotId: 'P29033',
    maneSelectRefSeqId: 'NM_004004.6',
  });
  const mane = { numCodingExons: 1, maneSelect: true, manePlusClinical: false };
  assert.deepEqual(transcripts?.[0], { id: 'NM_004004.6', proteinId: 'NP_003995.2', ...mane });
  // `listed` repeats the RefSeq transcripts under their Ensembl ids at the end, with the same exon
  // count and MANE flags, so the first and the last entry share `mane`.
  assert.deepEqual(transcripts.at(-1), { id: 'ENST00000382848.5', proteinId: 'ENSP00000372299.4', ...mane });
  assert.equal(redirectUrl, undefined);
  assert.deepEqual(Object.keys(clinvarGeneSummary?.missense ?? {}), ['p', 'lp']);
  assert.match(clinvarGeneSummary?.scope ?? '', /Absence from this list says nothing.*in no count.*: \d+ of \d+/);

  // c.167delT, at its place in hg38 although hg19 was asked for.
  const { pos, annotation, clinicalSignificanceGuessed } = rows.find((row) => row.variationId === '17010') ?? {};
  assert.deepEqual([pos, annotation, clinicalSignificanceGuessed], [20189414, 'frameshift', 'P']);
  assert.ok(rows.every((row) => row.alleleFrequency === undefined));
});

test('a variant that the source gives no type is a frameshift only where the gene model tells it', async () => {
  // A deletion or insertion shifts the reading frame unless its length is a multiple of three: one
  // base does, three do not. Where undefined is expected, the row must stay without an annotation.
  for (const [symbol, id, expected] of [
    ['GJB2', '17004', 'frameshift'], // c.35delG
    ['USH2A', '48426', 'frameshift'], // an insertion
    ['MEFV', '97485', undefined], // three bases
    ['MSH2', '944311', undefined], // at an exon's edge
    ['RMRP', '465208', undefined], // codes for no protein
  ] as const) {
    const { rows } = await open(symbol);
    // Comparing the whole list also proves that the variant is there exactly once: a missing one
    // would give [], which is not [undefined].
    assert.deepEqual(
      rows.filter((row) => row.variationId === id).map((row) => row.annotation),
      [expected],
      symbol,
    );
  }
});

test('each count is the number of rows that its filter leaves, and no variant stands under two genes', async () => {
  // Kept across all the genes, so a variant is caught whether it returns under another gene or
  // twice under the same one.
  const seen = new Set<string | number>();
  // The first two overlap. MT-TL1 has no transcript.
  for (const symbol of ['MSH6', 'FBXO11', 'BRCA2', 'SACS', 'MT-TL1', 'MT-ATP6']) {
    const { gene, rows } = await open(symbol);
    // Without rows every count would be 0 on both sides, and the comparison below would prove
    // nothing.
    assert.ok(rows.length > 0, symbol);
    for (const type of Object.keys(EFFECT_KEYS) as VariantType[]) {
      // One significance code and one effect at a time, as each count in the summary stands for
      // one such pair.
      const shown = (code: string) =>
        filterClinvarVariants(rows, { significance: [code], effects: [EFFECT_KEYS[type]] });
      assert.deepEqual(gene.clinvarGeneSummary?.[type], { p: shown('p').length, lp: shown('lp').length });
    }
    for (const { variationId } of rows) {
      assert.ok(!seen.has(variationId), `${variationId} of ${symbol}`);
      seen.add(variationId);
    }
  }
});

test("a gene's constraint has no figure that gnomAD lacks", async () => {
  // A gene without constraint data gives an empty object, so it can be compared and destructured
  // like the others.
  const constraintOf = async (symbol: string) => (await open(symbol)).gene.geneGnomadData ?? {};
  assert.partialDeepStrictEqual(await constraintOf('SCN1A'), {
    pli: 1,
    oe_lof_upper: 0.071,
    obs_lof: 2,
    defined: 125738,
  });
  const { obs_lof, defined, no_lofs, p, classic_caf_afr } = await constraintOf('GJB2');
  // A missing figure must be undefined: a 0 would read as a measured value. `obs_lof` shows that
  // the gene does have a row.
  assert.deepEqual([obs_lof, defined, no_lofs, p, classic_caf_afr], [17, undefined, undefined, undefined, undefined]);
  assert.deepEqual(await constraintOf('MT-TL1'), {});
});

test("a gene has its own row of gnomAD's, which knows some genes by other names", async () => {
  for (const [symbol, transcript] of [
    // By an Ensembl id of a sequence beside the chromosome.
    ['HNF1B', 'ENST00000225893'],
    // By its former symbol, FAM58A.
    ['CCNQ', 'ENST00000406277'],
    // Each by the Ensembl id of the other.
    ['UGT1A1', 'ENST00000305208'],
    ['UGT1A8', 'ENST00000609767'],
    // One row has the symbol of the first and the id of the second. It counts along a transcript of the second.
    ['ADORA3', undefined],
    ['TMIGD3', 'ENST00000369716'],
  ] as const) {
    // The transcript tells which of gnomAD's rows was taken for the gene.
    assert.equal((await open(symbol)).gene.geneGnomadData?.transcript, transcript, symbol);
  }
});

test('what is not recognised is refused, not answered with nothing', async () => {
  for (const q of ['BRCA7', '']) assert.equal((await backend.attempt(getGenePage, { query: { q } })).status, 404);
  // An empty list would look like a known transcript without ClinVar variants, so an unknown one
  // has to fail.
  for (const transcript of ['NM_1.6', 'NOSUCH-299']) {
    assert.equal((await backend.attempt(listClinvarByTranscript, { query: { transcript } })).status, 404);
  }
});
