/*
 * Checks how typed text is read as a position, range, variant, identifier or gene, and which
 * filter each reading gives for the columns at hand. A row maps the expected labels to filter
 * texts, and an empty object means that nothing is suggested. Both sides become lists of pairs, so
 * the order of the suggestions counts too.
 */
import { expect, it } from 'vitest';
import type { BackendColumnType, ColumnSemantic } from '#shared/enumerations';
import { buildTableColumn } from '../columns/table-column';
import { where } from '../query.fixture';
import { isOnOtherMitochondrion, smartEntries } from './smart-entries';

const column = (name: string, role: ColumnSemantic, type?: BackendColumnType) => buildTableColumn({ name, role, type });
/**
 * Has no allele columns, so "mt 73 A>G" keeps the alleles in its label but filters by chromosome
 * and position alone.
 */
const located = [column('c', 'CHROMOSOME'), column('p', 'POSITION')];
/**
 * With a START column beside POSITION, the filters use `s` and not `p`.
 */
const full = [
  ...located,
  column('s', 'START'),
  column('r', 'REFERENCE_ALLELE'),
  column('a', 'ALTERNATE_ALLELE'),
  column('id', 'DBSNP_ID'),
  column('CSQ/Feature', 'TRANSCRIPT_ID'),
  column('g', 'GENE_SYMBOL'),
];
const structural = [...located, column('e', 'END'), column('t', 'SV_TYPE')];
/**
 * A range has to overlap the interval, not contain it: for 100-200, an interval from 50 to 150
 * matches, since 150>=100 and 50<=200.
 */
const intervals = [column('c', 'CHROMOSOME'), column('s', 'START'), column('e', 'END')];
/**
 * The comparison is case-sensitive, so "hl" finds HLA-A only because the prefix arrives in
 * capitals.
 */
const genes = (prefix: string) => ['HLA-A', 'RS1'].filter((symbol) => symbol.startsWith(prefix));

// Three numbers are a range only where they can be one: 7-100-200 is, while 5-1-24 reads like a
// date and gives nothing. The accession's version matters as well, as .11 is taken and .10 is not.
// A single letter such as H is too short for a gene, though HLA-A would match it.
it.each([
  ['1-12345-a-g', full, { 'chr1:12345:A>G': 'c=chr1 AND s=12345 AND r=A AND a=G' }],
  [' mt 73 A>G ', located, { 'chrMT:73:A>G': 'c=chrMT AND p=73' }],
  ['X:100:A:', full, { 'chrX:100:A': 'c=chrX AND s=100 AND r=A' }],
  ['CHR1:0100-0200', located, { 'chr1:100-200': 'c=chr1 AND p>=100 AND p<=200' }],
  ['1:100-200', structural, { 'chr1:100-200': "place='chr1:100-200'" }],
  ['2:29223528', structural, { 'chr2:29223528': "place='chr2:29223528'" }],
  ['1:100-200', intervals, { 'chr1:100-200': 'c=chr1 AND e>=100 AND s<=200' }],
  ['7-100-200', located, { 'chr7:100-200': 'c=chr7 AND p>=100 AND p<=200' }],
  ['7-1-5000000', located, { 'chr7:1-5000000': 'c=chr7 AND p>=1 AND p<=5000000' }],
  ['2024-01-05', located, {}],
  ['5-1-24', located, {}],
  ['5:1:24', located, {}],
  ['chr2:166,000,000 C>T', full, { 'chr2:166000000:C>T': 'c=chr2 AND s=166000000 AND r=C AND a=T' }],
  ['7-1234567', located, { 'chr7:1234567': 'c=chr7 AND p=1234567' }],
  ['7:5', full.slice(1), {}],
  ['NC_000017.11:7675088', located, { 'chr17:7675088': 'c=chr17 AND p=7675088' }],
  ['NC_000017.10:7578406', located, {}],
  ['NC_000017.11:7675087:C:T', located, {}],
  ['rs1', full, { rs1: 'id=rs1', RS1: 'g=RS1' }],
  ['rs12', [column('id', 'DBSNP_ID', 'INTEGER')], { rs12: 'id=12' }],
  ['NM_000059.4', full, { 'NM_000059.4': `"CSQ/Feature"='NM_000059.4'` }],
  ['NM_000059.4:c.68A>G', full, {}],
  ['NM_000059.4:p.Asp23Gly', full, {}],
  ['hl', full, { 'HLA-A': "g='HLA-A'" }],
  ['hl', [{ ...column('g', 'GENE_SYMBOL'), multiValued: true }], { 'HLA-A': "g='HLA-A'" }],
  ['H', full, {}],
])('reads "%s"', (text, columns, expected) => {
  const entries = smartEntries(text, columns, genes);
  // An entry carries either a ready tree or text to insert; the text is parsed here so that both
  // compare as trees.
  expect(entries.map(({ label, queryPayload, insertText }) => [label, queryPayload ?? where(insertText)])).toEqual(
    Object.entries(expected).map(([label, filter]) => [label, where(filter)]),
  );
});

it.each([
  ['rs12', 'RECORD_ID', 'known_variants'],
  ['NM_59', 'TRANSCRIPT_ID', 'mane_transcript'],
] as const)('looks for %s in every column that can hold it', (text, role, meaning) => {
  const [entry] = smartEntries(text, [column('id', role), buildTableColumn({ name: 'other', meaning })], genes);
  // The role marks one column and the meaning the other, and both end up in a single OR group
  // inside the payload.
  expect(entry?.queryPayload?.en).toEqual([where(`id=${text} OR other=${text}`)]);
});

// A missing map of names and an empty one differ: only the empty one leaves open which chrM the
// table uses.
it.each([
  ['hg38', undefined, false],
  ['hg19, by its length', { chrM: 'MT' }, false],
  ['hg19, perhaps the older one', {}, true],
])('on a chrM of %s', (_, mitochondrionNames, isElsewhere) => {
  const columns = [buildTableColumn({ name: 'c', role: 'CHROMOSOME', mitochondrionNames })];
  expect(isOnOtherMitochondrion({ chr: 'MT' }, columns)).toBe(isElsewhere);
  // The same columns give no warning for chromosome 7, as the question concerns MT alone.
  expect(isOnOtherMitochondrion({ chr: '7' }, columns)).toBe(false);
});
