/*
 * Pins down how a row is named, keyed and typed: the text shown for it, the stored key that marks
 * it as held, the variant type it is treated as and the id of its range. Most cases go from facts
 * through the fixture to columns and a row. The key tests pass plain rows and an identity instead,
 * because keys read cells by column id and not by role.
 */
import { describe, expect, it, vi } from 'vitest';
import type { WorkspaceVariantType } from '#shared/enumerations';
import { buildVariantDisplay, getValueByRole } from '../../query/columns/row-roles';
import { buildTableColumns } from '../../query/columns/table-column';
import { type Facts, rowWithRoles } from '../columns/columns.fixture';
import { heldKeyOf, markingKeysOf, variantKeyOf } from './variant-key';
import { buildRangeId, effectiveVariantType, toWorkspaceVariantType } from './variant-type';

const range: Facts = { CHROMOSOME: 'chr1', START: 100, END: 900 };

const bases = (REFERENCE_ALLELE: string, ALTERNATE_ALLELE: string): Facts => ({
  POSITION: 9,
  REFERENCE_ALLELE,
  ALTERNATE_ALLELE,
});

describe('the identity of a row', () => {
  it("reads the child's genotype also when the mother's column was moved to the front", () => {
    // Both columns have the same role, and the child's is first as built. Reversing them
    // afterwards stands for a user who moved a column.
    const columns = buildTableColumns(
      ['child', 'mother'].map((name) => ({ name, role: 'GENOTYPE' })),
      [],
    );
    expect(getValueByRole(columns.toReversed(), { child: '1/1', mother: '0/1' }, 'GENOTYPE')).toBe('1/1');
  });

  // Position with both alleles wins over the range. Without a position START and END serve, but
  // only together; a missing alternate leaves the bare position, and a missing chromosome leaves
  // nothing. Zero and empty alleles count as present.
  it.each<[Facts, string]>([
    [{ ...range, POSITION: 925, REFERENCE_ALLELE: 'C', ALTERNATE_ALLELE: 'T' }, 'chr1:925-C>T'],
    [{ CHROMOSOME: 'chr1', POSITION: 0, REFERENCE_ALLELE: '', ALTERNATE_ALLELE: '' }, 'chr1:0->'],
    [{ ...range, POSITION: null }, 'chr1:100-900'],
    [{ CHROMOSOME: 'chr1', START: 1 }, 'chr1'],
    [{ CHROMOSOME: 'chr1', POSITION: 9, REFERENCE_ALLELE: 'C', ALTERNATE_ALLELE: null }, 'chr1:9'],
    [{ POSITION: 925, REFERENCE_ALLELE: 'C', ALTERNATE_ALLELE: 'T' }, ''],
  ])('shows %j as "%s"', (facts, display) => {
    expect(buildVariantDisplay(...rowWithRoles(facts))).toBe(display);
  });

  it('has one stored key, whatever the order of the columns and the kind of the values', () => {
    // Whole-number names come first, by size. "a b" stands before "a" because "name,value" is
    // compared, and a space sorts before the comma.
    const key = '{"2":"","10":"","Z":"é\\"","a b":"","a":"17"}';
    // The repeated "a" collapses into one member, and null and absent cells both become empty
    // text.
    expect(
      variantKeyOf({ a: 17, Z: 'é"', 'a b': null }, { identifierColumnIds: ['a', 'Z', '10', 'a b', '2', 'a'] }),
    ).toBe(key);
    expect(variantKeyOf({ a: '17', Z: 'é"' }, { identifierColumnIds: ['2', 'a b', 'a', '10', 'Z'] })).toBe(key);
  });

  it('tells symbolic alleles with one start apart, also those that were stored without their extent', () => {
    const identity = {
      identifierColumnIds: ['chrom', 'pos', 'ref', 'alt'],
      extentColumnIds: { end: 'E', length: 'L' },
    };
    // E is the end and L the signed length, as named in the identity above.
    const row = (alt: string, E: number | null, L: number | null = null) => ({
      chrom: '1',
      pos: 5,
      ref: 'A',
      alt,
      E,
      L,
    });
    const rows = [row('<DEL>', 90, -85), row('<DEL>', 70), row('<DEL>', null, -10), row('T', 90)];
    // Gives the indexes of the rows that a stored variant marks: those that have its held key
    // among their own keys.
    const marked = (variantId: string, variantSnapshot = {}) => {
      const key = heldKeyOf(
        { variantRef: { type: 'NUCLEAR_CNV', sourceId: 's', variantId }, variantSnapshot },
        identity,
      );
      return rows.flatMap((one, index) => (markingKeysOf(one, identity).includes(key) ? index : []));
    };
    const stored = (alt: string, ref = 'A') => `{"alt":"${alt}","chrom":"1","pos":"5","ref":"${ref}"}`;

    // A full key finds its own row alone. It already holds an extent or an allele in plain bases,
    // so the snapshot's end of 90 changes nothing.
    expect(rows.map((one) => marked(variantKeyOf(one, identity), { end: 90 }))).toEqual([[0], [1], [2], [3]]);
    expect(variantKeyOf(row('T', 90), identity)).toBe(stored('T'));
    // Small letters and quotes around the allele still lead to the row of "T".
    expect([stored('t', 'a'), stored('\\"T\\"')].map((key) => marked(key))).toEqual([[3], [3]]);
    // For a key without extent the snapshot decides: end 70 fits row 1, size -10 fits row 2. With
    // neither, the short key marks all three deletions.
    expect([{ end: 70 }, { size: -10 }, {}].map((facts) => marked(stored('<DEL>'), facts))).toEqual([
      [1],
      [2],
      [0, 1, 2],
    ]);
  });

  // An empty SV_TYPE stops the search for a type, while null lets CNV_TYPE speak. The two long
  // reference alleles test the limit: 49 lost bases stay a small variant, 50 become a CNV. "N" to
  // "N" loses nothing, but its END of 5000 lies far beyond the one written base.
  it.each<[Facts, WorkspaceVariantType, WorkspaceVariantType]>([
    [{ ALTERNATE_ALLELE: '<DUP:TANDEM>' }, 'NUCLEAR_SNV', 'NUCLEAR_CNV'],
    [{ ALTERNATE_ALLELE: '<CN0>' }, 'MT_SNV', 'MT_SNV'],
    [{ ALTERNATE_ALLELE: ['A', '<DEL>'] }, 'NUCLEAR_SNV', 'NUCLEAR_SNV'],
    [{ SV_TYPE: '', CNV_TYPE: 'DEL' }, 'NUCLEAR_SNV', 'NUCLEAR_SNV'],
    [{ SV_TYPE: null, CNV_TYPE: 'DEL' }, 'NUCLEAR_SNV', 'NUCLEAR_CNV'],
    [{ SV_TYPE: 'DEL' }, 'NUCLEAR_SV', 'NUCLEAR_SV'],
    // An internal tandem duplication, which a caller may give the END of what it doubles.
    [{ ...bases('T', `T${'ACG'.repeat(30)}`), SV_TYPE: 'DUP', END: 99 }, 'NUCLEAR_SNV', 'NUCLEAR_SNV'],
    [{ ...bases(`T${'A'.repeat(49)}`, 'T'), SV_TYPE: 'DEL', END: 58 }, 'NUCLEAR_SNV', 'NUCLEAR_SNV'],
    [{ ...bases(`T${'A'.repeat(50)}`, 'T'), SV_TYPE: 'DEL', END: 59 }, 'NUCLEAR_SNV', 'NUCLEAR_CNV'],
    [{ ...bases('N', 'N'), SV_TYPE: 'DEL', END: 5000 }, 'NUCLEAR_SNV', 'NUCLEAR_CNV'],
    [{ ...bases('N', 'N]2:29['), SV_TYPE: 'BND' }, 'NUCLEAR_SNV', 'NUCLEAR_SV'],
    [{ ...bases('G', '<STR22>'), END: 90 }, 'NUCLEAR_SNV', 'NUCLEAR_SV'],
    [{ ...bases('G', '<INS>') }, 'NUCLEAR_SNV', 'NUCLEAR_SV'],
  ])('treats %j in a table of %s as %s', (facts, tableType, type) => {
    expect(effectiveVariantType(...rowWithRoles(facts), tableType)).toBe(type);
  });

  // START is taken as it stands, while POSITION 99 with an allele names the base before the
  // change, hence 100. In the third case the end comes from the alleles: 9 plus 60 deleted bases
  // is 69.
  it.each<[Facts, string]>([
    [{ ...range, CNV_TYPE: 'Deletion', SV_TYPE: 'DUP' }, 'del:chr1:100-900'],
    [{ ...range, START: null, POSITION: 99, ALTERNATE_ALLELE: '<DUP:TANDEM>' }, 'dup:chr1:100-900'],
    [{ CHROMOSOME: 'chr1', ...bases(`T${'A'.repeat(60)}`, 'T'), SV_TYPE: 'DEL' }, 'del:chr1:10-69'],
    [{ ...range, SV_TYPE: 'CNV', ALTERNATE_ALLELE: '<DEL>' }, 'del:chr1:100-900'],
    [{ ...range, SV_TYPE: 'INV' }, 'chr1:100-900'],
  ])('names the range of %j "%s"', (facts, id) => {
    // The inversion has no prefix and makes rangeId warn.
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    expect(buildRangeId(...rowWithRoles(facts))).toBe(id);
  });

  it('refuses to guess the kind of an unknown table type', () => {
    // A missing type falls back to SNV_KWT; "SNV" is not a known name and must throw.
    expect(toWorkspaceVariantType(null)).toBe('NUCLEAR_SNV');
    expect(() => toWorkspaceVariantType('SNV')).toThrow('not yet mapped to WorkspaceVariantType: SNV');
  });
});
