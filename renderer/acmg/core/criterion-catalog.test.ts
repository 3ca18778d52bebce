/*
 * Compares the criterion catalog with a compact table written out by hand, and checks how codes
 * with and without a strength are taken apart. A change to a rule, its order, direction or
 * strengths has to be made in the table too.
 */
import { expect, it } from 'vitest';
import { getCriteria, getCriterion, parseCriterium } from './criterion-catalog';

/**
 * One letter for each strength, so "PVS1+v:pmsv" reads as a pathogenic rule, very strong by
 * default, that offers supporting up to very strong.
 */
const LETTERS = { SUPPORTING: 'p', MODERATE: 'm', STRONG: 's', VERY_STRONG: 'v', STAND_ALONE: 'a' };

/** Each rule with its direction, its default strength and, after the colon, those that it offers. */
const CATALOG = {
  'germline 2019': `PVS1+v:pmsv PS1+s:pmsv PS2+s:pms PS3+s:pms PS4+s:pms PM1+m:pm PM2+m:pm PM3+m:pm PM4+m:pm PM5+m:pm
    PM6+m:pm PP1+p:p PP2+p:p PP3+p:pms PP4+p:p PP5+p:pmsv BP1-p:p BP2-p:p BP3-p:p BP4-p:pms BP5-p:p BP6-p:pmsv BP7-p:p
    BS1-s:pms BS2-s:pms BS3-s:pms BS4-s:pms BA1-a:pmsa`,
  'oncogenicity 2022': `OVS1+v:pmsv OS1+s:pms OS2+s:pms OS3+s:pms OS4+s:pmsv OM1+m:pm OM2+m:pm OM3+m:pm OM4+m:pm OP1+p:p
    OP2+p:p OP3+p:p OP4+p:p SBVS1-v:pmsv SBS1-s:pms SBS2-s:pms SBP1-p:p SBP2-p:p CIVIC_NOTES+p:p`,
  'acgs-uk-onco 2025': `O1+a:pmsa O2+v:pmsv O2_RNA+v:pmsv O3+m:pm O4+s:pms O5+m:pm O6+p:p O7+s:pms O8+p:p O9+m:pm
    O10+v:pmsv O11+m:pm B1-a:pms B2-s:pms B3-p:p B4-s:pms B4_RNA-s:pms B5-p:p B6-s:pms B7-m:pm`,
  'germline 2022': '',
  'Germline 2019': '',
};

it('the catalog has every criterion of its trees, in order and with its strengths', () => {
  for (const [name, expected] of Object.entries(CATALOG)) {
    // The name holds tree and version. The last two entries expect nothing, because an unknown
    // version and a different case match no criterion.
    const [tree = '', version = ''] = name.split(' ');
    const rows = getCriteria(tree, version).map(({ rule, significance, level, possibleLevels }) => {
      const offered = possibleLevels.map((one) => LETTERS[one]).join('');
      return `${rule}${significance === 'Benign' ? '-' : '+'}${LETTERS[level]}:${offered}`;
    });
    // The table breaks its long rows over several lines, so each run of white space is reduced to
    // one space.
    expect(rows.join(' ')).toBe(expected.replace(/\s+/g, ' '));
  }
  // The rule exists, but in another tree.
  expect(getCriterion('oncogenicity', '2022', 'PVS1')).toBe(undefined);
});

// An unknown strength leaves the level undefined, as in "O2_rna", where O2 fits and "RNA" is no
// strength. An unknown rule still lets its strength be read, as in "PM9_VERY_STRONG".
it('a code is split after its longest rule', () => {
  for (const [code, rule, level] of [
    ['PM2', 'PM2', 'MODERATE'],
    ['PM2_supporting', 'PM2', 'SUPPORTING'],
    ['PVS1_VERY_STRONG', 'PVS1', 'VERY_STRONG'],
    ['O2_RNA', 'O2_RNA', 'VERY_STRONG'],
    ['O2_RNA_STRONG', 'O2_RNA', 'STRONG'],
    ['O2_rna', 'O2', undefined],
    ['O10', 'O10', 'VERY_STRONG'],
    ['PM9_VERY_STRONG', undefined, 'VERY_STRONG'],
    ['PM22', undefined, undefined],
  ] as const) {
    const parsed = parseCriterium(code);
    expect([parsed.text, parsed.criterium?.rule, parsed.level]).toEqual([code, rule, level]);
  }
  for (const code of ['', '_']) expect(() => parseCriterium(code)).toThrow(`Invalid ACMG criteria format for ${code}`);
});
