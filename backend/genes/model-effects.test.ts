/*
 * Pins down which transcripts a variant is reported on, and with which effect terms, exon rank and
 * names. What `modelEffects` and `effectsOnAll` are given differs from test to test: ClinVar's
 * record of the variant, nothing but the variant, or a genome sequence. The first tests use
 * variants at real places; the later ones take real transcripts but let `withCodons` make up the
 * few bases around a codon, so that the expected protein change can be read off the row.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { reverseComplement } from '#shared/genetic-code';
import type { GenomicVariant } from '#shared/genome-records';
import type { ReferenceSequence } from './browser-data/reference-sequence.ts';
import { findInClinvar, pathogenicVariants } from './clinvar.ts';
import { effectsOnAll, modelEffects } from './model-effects.ts';
import { genomicPosition } from './transcript-model.ts';
import { findTranscript } from './transcripts.ts';

/**
 * Takes chromosome, position, reference and alternative allele, as in "17-7675088-C-T". The
 * alleles are those of the genome's plus strand, which is why this one is c.524G>A in TP53, on the
 * minus strand.
 */
function variantOf(text: string): GenomicVariant {
  const [chr = '', pos, ref = '', alt = ''] = text.split('-');
  return { chr, pos: Number(pos), ref, alt };
}

// TP53 lies on the minus strand, its exon 5 at 7,675,053 to 7,675,236. CFTR lies on the plus strand.
for (const [text, gene, terms, exon, name] of [
  ['17-7675088-C-T', 'TP53', 'missense_variant', 5, 'c.524G>A'],
  ['17-7674945-G-A', 'TP53', 'stop_gained', 6, 'c.586C>T'],
  ['7-117587778-G-T', 'CFTR', 'stop_gained', 12, 'c.1624G>T'],
  ['7-117559590-ATCT-A', 'CFTR', 'inframe_deletion', 11],
  ['13-20189546-AC-A', 'GJB2', 'frameshift_variant', 2, 'c.35del'],
  ['7-117531115-G-T', 'CFTR', 'splice_donor_variant', undefined, 'c.489+1G>T'],
  ['7-117587738-G-A', 'CFTR', 'splice_acceptor_variant', undefined, 'c.1585-1G>A'],
  ['17-7675052-C-T', 'TP53', 'splice_donor_variant', undefined, 'c.559+1G>A'],
  ['17-7675238-T-C', 'TP53', 'splice_acceptor_variant', undefined, 'c.376-2A>G'],
  ['17-7675239-G-C', 'TP53', 'intron_variant', undefined, 'c.376-3C>G'],
  ['17-7668434-T-G', 'TP53', '3_prime_UTR_variant', 11, 'c.*1175A>C'],
  // Neither ClinVar nor the sequence tells what these do to the protein.
  ['17-7675089-G-N', 'TP53', 'coding_sequence_variant', 5],
  ['17-7675087-G-A', 'TP53', 'coding_sequence_variant', 5, 'c.525C>T'],
  // Three bases, but one of them is the donor's: no frame can be told.
  ['17-7675051-ACCA-A', 'TP53', 'splice_donor_variant coding_sequence_variant', 5],
  ['17-7675052-C-CAA', 'TP53', 'frameshift_variant', 5],
  ['17-7675051-A-AGG', 'TP53', 'splice_donor_variant'],
  ['17-7675050-C-CGG', 'TP53', 'intron_variant'],
  ['19-55154146-G-A', 'TNNI3', 'missense_variant', 7, 'c.433C>T'],
  // Not in ClinVar's list: the model alone tells that an ATG is gone.
  ['13-32316461-A-G', 'BRCA2', 'start_lost', 2, 'c.1A>G'],
  ['13-32316464-C-G', 'BRCA2', 'coding_sequence_variant', 2, 'c.4C>G'],
  // Nor is this one, but its codon is known from the alleles of others.
  ['13-32319109-G-T', 'BRCA2', 'stop_gained', 3, 'c.100G>T'],
  // Only others of its transcripts reach as far.
  ['4-24472000-A-N', 'PPARGC1A', 'upstream_gene_variant'],
  ['Y-640871-G-A', 'SHOX', 'coding_sequence_variant', 3, 'c.537G>A'],
  ['5-1295113-G-A', 'TERT', 'upstream_gene_variant', undefined, 'c.-124C>T'],
  // It lies in the antisense gene, whose changes do no harm.
  ['12-120978486-A-C', 'HNF1A', 'upstream_gene_variant', undefined, 'c.-283A>C'],
  // Of ERBB2 only other transcripts reach as far.
  ['17-39730347-G-A', 'MIEN1', 'intron_variant', undefined, 'c.90-56C>T'],
  ['11-62841806-C-T', 'RNU2-2P', undefined],
  // CCDC107 codes for a protein and lies near, too.
  ['9-35658025-T-TCAGCTTCACAGAGTCCC', 'RMRP', 'upstream_gene_variant'],
  ['11-5227018-CCAT-C', 'HBB', 'start_lost', 1, 'c.1_3del'],
  ['11-5225597-CTTA-C', 'HBB', 'stop_lost', 3, 'c.442_444del'],
  ['11-5227017-ACCAT-A', 'HBB', 'frameshift_variant start_lost', 1, 'c.1_4del'],
  ['11-5227015-GCAC-G', 'HBB', 'inframe_deletion', 1, 'c.4_6del'],
  // After a G, as if ATG were gone and not GAT.
  ['7-117480093-NGAT-N', 'CFTR', 'start_lost 5_prime_UTR_variant', 1],
  ['7-117480093-NCAT-N', 'CFTR', 'coding_sequence_variant 5_prime_UTR_variant', 1],
] as const) {
  test(`${text} is ${terms ?? 'only named'} in ${gene}`, async () => {
    const variant = variantOf(text);
    // No sequence is passed, so a term that depends on the codon has to come from ClinVar's record
    // or from the model. Only the first effect is looked at, which also tests that the expected
    // gene leads.
    const [effect] = await modelEffects(variant, { clinvar: (await findInClinvar(variant, undefined)).known });
    // The comparison is strict: a row that leaves out the exon or the name claims that the effect
    // has none.
    assert.deepEqual(
      [effect?.geneSymbol, effect?.effectTypes?.join(' '), effect?.exonRank, effect?.hgvsCoding],
      [gene, terms, exon, name],
    );
  });
}

test('each transcript has its effect: those that stand for a gene lead, then comes MANE under both names', async () => {
  for (const [text, count, leading] of [
    [
      '3-38600000-A-G',
      11,
      [
        'NM_000335.5 intron_variant',
        'ENST00000423572.7 intron_variant',
        'NM_001099404.2 intron_variant',
        'ENST00000413689.6 intron_variant',
        'NM_198056.3 intron_variant',
      ],
    ],
    // In an intron of CLASP1 lies the gene of a small RNA that causes disease.
    [
      '2-121530900-A-G',
      12,
      [
        'NR_023343.1 non_coding_transcript_exon_variant',
        'ENST00000580972 non_coding_transcript_exon_variant',
        'NM_001395891.1 intron_variant',
      ],
    ],
    ['M-11778-G-A', 1, ['YP_003024035.1 coding_sequence_variant']],
    // Beside a gap in the alignment, which looks like an intron.
    ['9-133257522-A-G', 2, ['NM_020469.3 coding_sequence_variant']],
    // ORAI1 codes for a protein, though not in the reference.
    ['12-121627000-A-G', 1, ['NR_186857.1 ']],
  ] as const) {
    const effects = await effectsOnAll(variantOf(text));
    // A transcript without effect types gives its name and a trailing space, which is what the row
    // for ORAI1 expects.
    const named = effects.map(({ transcript, effectTypes = [] }) => `${transcript} ${effectTypes.join()}`);
    // The count covers all effects, but only the leading ones are compared by name, so the order
    // of the rest is left open.
    assert.deepEqual([named.length, named.slice(0, leading.length)], [count, leading], text);
  }
});

test("ClinVar's consequence holds for the transcripts that read the same codon, and for no other frame", async () => {
  // CDKN2A's two proteins are read in different frames.
  for (const [text, expected] of [
    ['17-7674945-G-A', { 'NM_000546.6': 'stop_gained', 'NM_001126118.2': 'stop_gained' }],
    ['9-21971097-C-A', { 'NM_000077.5': 'stop_gained', 'NM_058195.4': 'coding_sequence_variant' }],
  ] as const) {
    const variant = variantOf(text);
    const { known } = await findInClinvar(variant, undefined);
    // The consequence is overwritten with "nonsense" for both variants, whatever ClinVar's record
    // says. What differs between the transcripts then comes from their reading frames: the second
    // protein of CDKN2A must not take over the stop.
    const effects = await effectsOnAll(variant, { clinvar: known && { ...known, consequences: ['nonsense'] } });
    const told = Object.fromEntries(
      effects.map(({ transcript = '', effectTypes = [] }) => [transcript, effectTypes.join()]),
    );
    // Other transcripts may be among the effects; just the ones named in the row are compared.
    assert.partialDeepStrictEqual(told, expected);
  }
});

test('a transcript is asked for by any of its names, and counts for its own gene only', async () => {
  const variant = variantOf('17-7675088-C-T');
  for (const [transcript, counted] of [
    ['nm_001126118', 'NM_001126118.2'],
    ['ENST00000269305.1', 'NM_000546.6'],
    ['TP53-202', 'NM_000546.6'],
    ['NM_007294.4', 'NM_000546.6'],
  ] as const) {
    // The whole list is compared, so there must be exactly one effect. A name may lack its
    // version, be in small letters or carry another version. The last one belongs to another gene,
    // so TP53 falls back to the transcript it has without a request.
    assert.deepEqual(
      (await modelEffects(variant, { transcript })).map((effect) => effect.transcript),
      [counted],
    );
  }
});

/**
 * Patterns to look for in ClinVar's consequences, by the term of the model. Without a sequence the
 * model often knows no more than that a base is coding, so `coding_sequence_variant` accepts
 * several words; "sense" matches both missense and nonsense. A term that is not listed here has to
 * occur as it stands.
 */
const CLINVARS_WORDS: Partial<Record<string, string>> = {
  coding_sequence_variant: 'sense|synonymous|initiator|stop_lost',
  start_lost: 'initiator',
  stop_gained: 'nonsense',
};

test('the region of a substitution is one that ClinVar gives it, in nearly all of a sample', async () => {
  // The index counts in the unfiltered list, so the sample is what remains of each fortieth
  // variant once only changes of one base with a known consequence are kept.
  const sample = (await pathogenicVariants()).filter(
    ({ ref, alt, consequences }, index) => index % 40 === 0 && (ref + alt).length === 2 && consequences.length > 0,
  );
  let [judged, others] = [0, 0];
  for (const variant of sample) {
    // Looks for ClinVar's own gene and not for the first effect, since another gene at the same
    // place may lead. Of several terms the first one is judged.
    const [term] =
      (await modelEffects(variant)).find((one) => one.geneSymbol === variant.geneSymbol)?.effectTypes ?? [];
    if (!term) continue;
    const meant = new RegExp(CLINVARS_WORDS[term] ?? term);
    judged++;
    // One matching consequence is enough, as ClinVar can list several for different transcripts.
    if (!meant.test(variant.consequences.join())) others++;
  }
  // Fewer than one in 200 may differ: of 2,000 judged, at most 9. The lower bound on `judged`
  // keeps the test from passing on a sample that is nearly empty.
  assert.ok(judged > 1000 && others < judged / 200, `${others} of ${judged} differ`);
});

/** A genome in which the transcript has these bases, which may begin before the codon and end behind the last one. */
async function withCodons(name: string, codon: number, codons: string, basesBefore = 0) {
  const model = await findTranscript(name);
  const onStrand = (bases: string) => (model.strand === '+' ? bases : reverseComplement(bases));
  // The codon's first coding position: codon 175 begins at 523.
  const first = genomicPosition(model, 3 * codon - 2) ?? NaN;
  // Goes by coding positions, so that a codon parted by an intron gets its three true places.
  // Where the model gives no position, as may happen before the start codon or behind the stop
  // codon, it counts on in the genome, downwards on the minus strand.
  const placeOf = (offset: number) =>
    genomicPosition(model, 3 * codon - 2 + offset) ?? first + (model.strand === '+' ? offset : -offset);
  // Kept by genomic position and as bases of the plus strand, as a reference sequence would give
  // them. With two bases before the codon, the first one gets offset -2.
  const known = new Map(Array.from(codons, (base, index) => [placeOf(index - basesBefore), onStrand(base)] as const));
  const sequence: ReferenceSequence = {
    path: '',
    indexPath: '',
    // Must not be undefined: `lostCodons` ignores a sequence that has no length for the
    // chromosome.
    lengthOf: () => Infinity,
    // Places outside the given bases read as "N", so a result can't rest on a base that the row
    // doesn't show.
    bases: async ({ start, end }) =>
      Array.from({ length: end - start + 1 }, (_, index) => known.get(start + index) ?? 'N').join(''),
  };
  // `pos` has to be the lowest genomic place of what is lost. On the minus strand that is the last
  // lost base in the transcript's order. An insertion loses nothing and stands before `pos`: on
  // the minus strand, to come before the transcript's base at p it must lie between p and p + 1,
  // hence the 1 that is added.
  const changed = (offset: number, lost: string, gained: string) => ({
    chr: model.chr,
    pos:
      model.strand === '+' || !lost
        ? placeOf(offset) + (model.strand === '+' ? 0 : 1)
        : placeOf(offset + lost.length - 1),
    ref: onStrand(lost),
    alt: onStrand(gained),
  });
  return { sequence, changed };
}

// Codon, offset and new bases are in the transcript's direction, and the offset counts from 0.
// "CT" at offset 2 of GGAGAA gives GGC TAA: codon 542 still means glycine, and 543 becomes a stop.
// In the mitochondrial transcript ATA means methionine as ATG does, so the start is kept there.
for (const [name, codon, codons, offset, bases, term, protein] of [
  ['NM_000546.6', 175, 'CGC', 1, 'A', 'missense_variant', 'p.Arg175His'],
  ['NM_000546.6', 175, 'CGC', 2, 'T', 'synonymous_variant', 'p.Arg175='],
  ['NM_000546.6', 175, 'CGC', 0, 'TA', 'missense_variant', 'p.Arg175Tyr'],
  // An intron parts this codon.
  ['NM_000546.6', 187, 'GGT', 1, 'A', 'missense_variant', 'p.Gly187Asp'],
  ['NM_000546.6', 1, 'ATG', 0, 'G', 'start_lost', 'p.Met1?'],
  ['YP_003024028.1', 1, 'ATG', 2, 'A', 'synonymous_variant', 'p.Met1='],
  ['YP_003024028.1', 1, 'ATG', 2, 'C', 'start_lost', 'p.Met1?'],
  ['NM_000546.6', 394, 'TGA', 2, 'C', 'stop_lost', 'p.Ter394Cysext*?'],
  ['NM_000546.6', 394, 'TGA', 1, 'A', 'stop_retained_variant', 'p.Ter394='],
  ['NM_000492.4', 542, 'GGA', 0, 'T', 'stop_gained', 'p.Gly542Ter'],
  // The reference has a base too many in front of it.
  ['NM_001164277.2', 339, 'GGC', 0, 'T', 'missense_variant', 'p.Gly339Cys'],
  ['NM_000492.4', 542, 'GGAGAA', 2, 'CT', 'stop_gained', 'p.Glu543Ter'],
  ['NM_000492.4', 542, 'GNA', 0, 'T', 'coding_sequence_variant'],
] as const) {
  test(`with the sequence, ${bases} in ${codons} at codon ${codon} of ${name} is ${protein ?? term}`, async () => {
    const { sequence, changed } = await withCodons(name, codon, codons);
    // As many bases are lost as gained, so these rows are substitutions without a shift of the
    // frame.
    const lost = codons.slice(offset, offset + bases.length);
    const [effect] = await modelEffects(changed(offset, lost, bases), { sequence });
    assert.deepEqual([effect?.effectTypes, effect?.hgvsProtein], [[term], protein]);
  });
}

// "|" stands before the codon. TP53 lies on the minus strand, CFTR on the plus strand.
for (const [name, codon, written, terms] of [
  ['NM_000546.6', 1, 'CC|[ATG>]GAGGAG', 'start_lost'],
  ['NM_000546.6', 1, 'CC|[ATG>]ATGGAG', 'inframe_deletion'],
  ['NM_000492.4', 1, 'CC|[ATG>]ATGCAG', 'inframe_deletion'],
  ['NM_000546.6', 1, 'CC|A[T>]GGAG', 'frameshift_variant start_lost'],
  // The A before it takes its place.
  ['NM_000546.6', 1, 'CA|[A>]TGGAG', '5_prime_UTR_variant'],
  ['NM_000492.4', 1, 'CA|[A>]TGCAG', '5_prime_UTR_variant'],
  ['NM_000492.4', 1, 'CC|AT[>CAT]GCAG', '5_prime_UTR_variant'],
  ['NM_000546.6', 100, '|CAG[>TAG]TCC', 'stop_gained inframe_insertion'],
  ['NM_000546.6', 100, '|CA[>TAG]GTCC', 'inframe_insertion'],
  ['NM_000492.4', 100, '|CT[CGG>]GATCC', 'inframe_deletion'],
  ['NM_000492.4', 100, '|CT[CGG>]AATCC', 'inframe_deletion'],
  ['NM_000492.4', 100, '|T[CGG>]AATCC', 'stop_gained inframe_deletion'],
  ['NM_000492.4', 100, '|T[C>]AATCC', 'stop_gained frameshift_variant'],
  ['NM_000546.6', 394, '|[TGA>]CATTCT', 'stop_lost'],
  ['NM_000546.6', 394, '|[TGA>]TAATCT', 'stop_retained_variant 3_prime_UTR_variant'],
  ['NM_000492.4', 1481, '|T[>CAC]AGAGA', 'stop_lost'],
  ['NM_000492.4', 1481, '|TA[G>]GAGA', '3_prime_UTR_variant'],
  ['NM_000492.4', 1481, '|[>TAA]TAGAGA', 'stop_retained_variant'],
] as const) {
  test(`with the sequence, ${written} at codon ${codon} of ${name} is ${terms}`, async () => {
    // A row reads as before|same[lost>gained]after. In "|T[CGG>]AATCC" the T stays and CGG goes,
    // which leaves TAA, a stop codon in frame; with "CT" in front and "GATCC" behind, CTG follows
    // and no stop arises.
    const [, before = '', same = '', lost = '', gained = '', after = ''] =
      /^(\w*)\|(\w*)\[(\w*)>(\w*)\](\w*)$/.exec(written) ?? [];
    // The sequence is the reference before the change, so it holds the lost bases and not the
    // gained ones. The change begins behind the bases that stay the same, whose number is its
    // offset in the codon.
    const { sequence, changed } = await withCodons(name, codon, before + same + lost + after, before.length);
    const [effect] = await modelEffects(changed(same.length, lost, gained), { sequence });
    assert.equal(effect?.effectTypes?.join(' '), terms);
  });
}
