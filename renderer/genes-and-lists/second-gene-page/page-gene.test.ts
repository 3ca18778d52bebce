/*
 * Drives the whole gene page through a test API and reads the result from the DOM. A test opens
 * the page once, then shows one gene after another by setting the query and answering the request
 * that follows. That makes it possible to check both what a single record displays and what the
 * page keeps or resets when the gene changes.
 */
import { DeferBlockBehavior, TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { expect, test } from 'vitest';
import type { GeneRecord, GeneSearchResult } from '#shared/gene-page';
import { provideTestApi } from '../../frame/api/api.fixture';
import { all, answer, press, textOf } from '../../screen.fixture';
import { PageGeneComponent } from './page-gene';

/** Each call goes on to another gene. */
function openPage() {
  TestBed.configureTestingModule({
    providers: [provideTestApi(), provideRouter([])],
    deferBlockBehavior: DeferBlockBehavior.Manual,
  });
  // One component serves all calls of the returned function, so state held in its fields carries
  // over from gene to gene.
  const { componentRef } = TestBed.createComponent(PageGeneComponent);
  let searches = 0;
  return async (gene: Partial<GeneRecord>, rest: Partial<GeneSearchResult> = {}) => {
    const symbol = `GENE${++searches}`;
    componentRef.setInput('query', symbol);
    await answer('GET', '/api-x/gene', { gene: { symbol, ...gene }, ...rest });
  };
}

/**
 * Joins the texts of an element's direct children, so "P:5|B:1" stands for two separate spans.
 */
const partsOf = (selector: string) =>
  all(selector).map((one) => [...one.children].map((part) => part.textContent.trim()).join('|'));
const numbered = (count: number) => Array.from({ length: count }, (_, index) => `entry ${index}`);

test("the tiles hold the gene's own figures, and say what is not installed", async () => {
  const show = openPage();
  await show(
    {
      chr: '2',
      start: 5,
      end: 9,
      maneSelectRefSeqId: 'NM_1',
      geneGnomadData: { pli: 0.99987, oe_lof_upper: 0.071 },
      geneCgdData: { condition: 'Dravet syndrome', inheritance: 'AD/AR' },
      clinvarGeneSummary: { missense: { p: 2, lb: 1 }, splice: { lp: 3, u: 0 } },
    },
    { transcripts: ['ENST1', 'NM_1'].map((id) => ({ id, maneSelect: true })) },
  );
  // The figure in the Max Path. AF tile comes from this second request, not from the gene's
  // record.
  await answer('POST', '/api-x/clinvar/by-transcript', [
    { clinicalSignificanceGuessed: 'P', alleleFrequency: 0.000012 },
  ]);
  const tiles = () => partsOf('app-summary-tiles dd');
  const missing = () => textOf('app-summary-tiles p');
  // P adds 2 and 3 from two variant types, B is 1, and U is left out because its sum is 0. The
  // transcript is NM_1 although ENST1 comes first and is marked too, since the tile passes over
  // Ensembl ids.
  expect(tiles()).toEqual([
    'chr2:5-9|hg38',
    'NM_1',
    'P:5|B:1',
    'Dravet syndrome',
    '1.00',
    '0.07',
    '0.000012',
    'AD, AR',
  ]);
  expect(missing()).toEqual([]);

  await show({ clinvarGeneSummary: { scope: 'Only harmful ones.' } });
  // The location is skipped. Five tiles follow it instead of seven, because the two without data
  // move to the line below the grid.
  expect(tiles().slice(1)).toEqual(['N/A', '—|of six types, in the installed part', '—', '—', '—']);
  expect(missing()[0]).toMatch(/: Max Path. AF, Inheritance$/);
});

test('GenCC tells none from not installed, and shows every submission on one disease', async () => {
  const show = openPage();
  // No genCcData at all means not installed, while an empty list of entries means that GenCC has
  // nothing on this gene.
  await show({});
  expect(textOf('app-disease-evidence')).toEqual([
    expect.stringContaining('GenCC data is not part of this installation.'),
  ]);
  await show({}, { genCcData: { entries: [] } });
  expect(textOf('app-disease-evidence li')).toEqual(['No GenCC data available for this gene.']);
  const entries = ['SUPPORTIVE', 'REFUTED'].map((code) => ({ diseaseTitle: 'Deafness', classificationTitle: code }));
  await show({}, { genCcData: { entries } });
  expect(partsOf('app-disease-evidence li')).toEqual(['Deafness|SUPPORTIVE', 'Deafness|REFUTED']);
});

test('a frequency or p-value that is not known does not read as 0', async () => {
  // These values sit on the borders: 0 is a real measurement, 0.0005 lies below the notable limit,
  // 0.001 lies exactly on it, and East Asian has no value at all.
  const geneGnomadData = { classic_caf_afr: 0, p_afr: 0, classic_caf_amr: 0.0005, classic_caf_asj: 0.001, p_asj: 0.5 };
  await openPage()({ geneGnomadData });
  expect(partsOf('app-population-lof tbody tr').slice(0, 4)).toEqual([
    'African|0|0.0|absent',
    'Latino/Admixed American|0.00050|—|rare',
    'Ashkenazi Jewish|0.0010|0.50|notable',
    'East Asian|—|—|',
  ]);
});

test('the next gene folds the transcripts again, and leaves phenotypes and ontology open', async () => {
  const show = openPage();
  const gene = {
    clinvarGeneSummary: { phenotypes: numbered(9).map((phenotype, count) => ({ phenotype, count })) },
    geneDbnsfpData: { go_cellular_component: numbered(6).join(';') },
  };
  // One more than the RefSeq ids alone, and out of order by name, so that both the filter and the
  // sorting show.
  const transcripts = ['NM_5', 'NM_4', 'ENST1', 'NM_3', 'NM_2', 'NM_1'].map((id) => ({ id }));
  const lists = ['app-transcripts-panel tbody tr', 'app-clinvar-phenotypes li', 'app-gene-ontology li'];
  const lengths = () => lists.map((selector) => all(selector).length);
  await show(gene, { transcripts });
  // Folded, the lists show 4 of 6 transcripts, 8 of 9 phenotypes and 5 of 6 ontology entries.
  expect(lengths()).toEqual([4, 8, 5]);

  for (const button of ['Show all (6)', 'Some entries hidden for brevity. Show all (9)', 'Show all entries'])
    press(button);
  // Without MANE's mark the gene's first one leads, as everywhere.
  expect(textOf('app-transcripts-panel a')).toEqual(['NM_5', 'NM_1', 'NM_2', 'NM_3', 'NM_4', 'ENST1']);
  press('RefSeq');
  // The filter takes ENST1 away, and the list stays unfolded at the 5 that remain.
  expect(lengths()).toEqual([5, 9, 6]);
  // The data is the same under a new symbol, so a changed length can come only from state that was
  // reset.
  await show(gene, { transcripts });
  expect(lengths()).toEqual([4, 9, 6]);
});
