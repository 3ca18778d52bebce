/*
 * Checks which copy texts and outside links come from a row's facts. Each case turns facts into
 * columns and a row with the fixture, then compares the results of the two functions as plain
 * texts and paths.
 */
import { describe, expect, it } from 'vitest';
import { type Facts, rowWithRoles } from '../columns/columns.fixture';
import { identityChips, linkGroups } from './row-facts';

/**
 * Two alternate alleles, of which the expected texts hold just the first.
 */
const snv: Facts = { CHROMOSOME: 'chr7', POSITION: 5, REFERENCE_ALLELE: 'A', ALTERNATE_ALLELE: ['T', 'G'] };

/**
 * Maps each label to path and query. The origin is cut off, so the expectations do not depend on
 * the configured hosts.
 */
function links(facts: Facts, genomeBuild = 'hg38'): Record<string, string> {
  const all = linkGroups(...rowWithRoles(facts), genomeBuild).flatMap((group) => group.links);
  return Object.fromEntries(all.map(({ label, href }) => [label, href.slice(new URL(href).origin.length)]));
}

describe('the facts of the row actions bar', () => {
  it('puts the transcript before a bare notation only', () => {
    const facts = { ...snv, TRANSCRIPT_ID: 'NM_1.6', HGVS_C: 'c.1799T>A', HGVS_P: 'NP_1.2:p.Val600Glu' };
    expect(identityChips(...rowWithRoles(facts)).map(({ text }) => text)).toEqual([
      'chr7:5-A>T',
      'NM_1.6:c.1799T>A',
      'NP_1.2:p.Val600Glu',
    ]);
  });

  it('links to every resource, with values that cannot leave their place in the address', () => {
    expect(links({ ...snv, DBSNP_ID: 12345, GENE_SYMBOL: 'A/B&c', HGVS_P: 'p.(Val600Glu)' })).toEqual({
      'GnomAD variant': '/variant/chr7-5-A-T?dataset=gnomad_r4',
      dbSNP: '/snp/rs12345',
      OncoKB: '/gene/A%2FB%26c/V600E',
      OMIM: '/search?index=entry&sort=score+desc%2C+prefix_sort+desc&limit=10&search=A%2FB%26c',
      'NCBI Gene': '/gene/?term=A%2FB%26c',
    });
  });

  it('does not send a position of another build to gnomAD', () => {
    expect(links({ ...snv, DBSNP_ID: 'rs1' }, 'hg19')).toEqual({ dbSNP: '/snp/rs1' });
    expect(links({ DBSNP_ID: 'COSV12;RS3;rs4' })).toEqual({ dbSNP: '/snp/rs3' });
    expect(links({ DBSNP_ID: 'COSV12' })).toEqual({});
  });

  // The first three fit the pattern but hold a name without a letter; the last does not start at
  // "p.". Without a substitution just the OncoKB link goes.
  it.each(['p.Ter600Glu', 'p.val600Glu', 'p.Val600del', 'NP_1:p.Val600Glu'])(
    'takes %s for no substitution',
    (HGVS_P) => {
      expect(Object.keys(links({ GENE_SYMBOL: 'BRAF', HGVS_P }))).toEqual(['OMIM', 'NCBI Gene']);
    },
  );
});
