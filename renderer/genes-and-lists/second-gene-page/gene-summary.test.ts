/*
 * Pins the ranking rules behind the gene page's transcript order, top phenotype and inheritance.
 * Each case hands a pure function just the fields that it reads, so no Angular set-up is needed.
 */
import { expect, it } from 'vitest';
import { clinvarTopPhenotype, inheritanceModes, sortTranscripts } from './gene-summary';

it('transcripts stand by MANE, then NM_, then name', () => {
  const ids = ['NM_2', 'ENST2', 'XM_1', 'NM_1', 'ENST9', 'NM_9'];
  // Ids ending in 9 carry the MANE mark, which gives rank 0 to NM_9, 1 to ENST9, 2 to NM_1 and
  // NM_2, and 3 to ENST2 and XM_1.
  const sorted = sortTranscripts(ids.map((id) => ({ id, maneSelect: id.endsWith('9') })));
  expect(sorted.map(({ id }) => id)).toEqual(['NM_9', 'ENST9', 'NM_1', 'NM_2', 'ENST2', 'XM_1']);
});

it("the top phenotype is CGD's, then GenCC's best established, then ClinVar's commonest real one", () => {
  for (const [condition, classes, names, expected] of [
    ['Deafness', ['DEFINITIVE'], ['a'], 'Deafness'],
    ['', ['SUPPORTIVE', 'STRONG'], ['a'], 'of STRONG'],
    ['', ['MODERATE', 'LIMITED'], ['rarer', 'Hearing_loss', 'Not provided'], 'Hearing loss'],
    ['', [], ['not_specified', 'not_provided'], undefined],
  ] as const) {
    // The index serves as the count, so the last name is the commonest: in the third case "Not
    // provided" leads with 2 and is passed over for "Hearing_loss" with 1.
    const phenotypes = names.map((phenotype, count) => ({ phenotype, count }));
    const gene = { symbol: 'GJB2', geneCgdData: { condition }, clinvarGeneSummary: { phenotypes } };
    const entries = classes.map((code) => ({ classificationTitle: code, diseaseTitle: `of ${code}` }));
    expect(clinvarTopPhenotype({ gene, genCcData: { entries } })).toBe(expected);
  }
});

it('each known mode of inheritance is named once', () => {
  const entries = ['AR', 'Unknown', undefined, 'AR'].map((inheritanceMode) => ({ inheritanceMode }));
  const gene = { symbol: 'GJB2', geneCgdData: { inheritance: 'AD/AR; Digenic,' } };
  expect(inheritanceModes({ gene, genCcData: { entries } })).toEqual(['AR', 'AD', 'Digenic']);
});
