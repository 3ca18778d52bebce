/*
 * Tests the CNV page and its overlap panel through what they render, with requests answered by
 * hand. The page tests depend on the order in which requests go out: on hg38 the calls are fetched
 * first and the annotations after them, on hg19 the other way round, so each answer must be given
 * in that order. The panel tests pass their data straight in and send no request. Much of what
 * they check is wording: a lack of data must not read like a finding.
 */
import { provideRouter } from '@angular/router';
import { describe, expect, it, vi } from 'vitest';
import type { CnvAnnotation, CnvOverlapData, GeneSummary, OverlappedGene } from '#shared/cnv-record';
import { takeRequests } from '../../frame/api/api.fixture';
import { DESKTOP_BRIDGE } from '../../frame/boot/runtime-tokens';
import { ToastService } from '../../frame/dialogs/toast-service';
import { mount } from '../../query/query.fixture';
import { all, answer, answeredRequest, first, press, rendered, textOf } from '../../screen.fixture';
import { CnvGeneOverlapDetails } from './cnv-gene-overlap-details';
import { PageCnvComponent } from './page-cnv';

const [FIND, ANNOTATE] = ['/api-x/cnv/find', '/api-x/cnv/annotate'];
const PLACE = { chr: '7', start: 1000, end: 2000 };
/**
 * The second call has no sample, so the page has to explain the gap where it would link to one.
 */
const CALLS = [{ id: 'g1', cnvs: [{ type: 'DEL', sample: { id: 4, name: 'Anna' } }, { type: 'DEL' }] }];

const gene = (summary: GeneSummary, more: Partial<OverlappedGene> = {}) => ({
  ...PLACE,
  geneSummaryLongCarrier: summary,
  ...more,
});
/**
 * `cnvChange` is the place on hg38 that the page goes on with, whatever range was typed.
 */
const annotation = (more: CnvAnnotation = {}) => ({ userQuery: 'The CNV', cnvChange: PLACE, ...more });

/**
 * A `bridge` other than null makes the page believe that it runs on the desktop.
 */
function showPage(range: string, genome = 'hg38', bridge: unknown = null) {
  const toast = vi.fn();
  const providers = [
    provideRouter([]),
    { provide: DESKTOP_BRIDGE, useValue: bridge },
    { provide: ToastService, useValue: { open: toast } },
  ];
  // This observer never calls back, so nothing checked here may depend on an element coming into
  // view.
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      observe = vi.fn();
      unobserve = vi.fn();
      disconnect = vi.fn();
    },
  );
  return { ...mount(PageCnvComponent, { range, genome }, providers), toast };
}

describe('the CNV page', () => {
  it('shows the verdict, the criteria, the genes by urgency and the calls', async () => {
    showPage('dup 7:1000-2000');
    // The annotations are not requested until this is answered.
    await answer('GET', FIND, CALLS);
    const criteriaData = [
      { criterium: '_GAIN_3B', met: true, points: 0.45, report: 'See PMID:12' },
      { criterium: 'GAIN_2H', met: false },
    ];
    // Out of order on purpose. For a duplication `b` has evidence of the wrong kind and gets
    // urgency 0, `C` has sufficient gain evidence and gets 2, and `A` gets 1 for its two diseases.
    const overlappedGenes = [
      gene({ symbol: 'b', clingenHi: 'SUFFICIENT_EVIDENCE' }),
      gene({ symbol: 'C', clingenTs: 'SUFFICIENT_EVIDENCE' }, { overlapType: 'NONE' }),
      gene({ symbol: 'A', diseaseAssociations: [{}, {}] }),
    ];
    const acmg = { pathogenicityLevel: 'Likely_pathogenic', score: 0.9, criteriaData } as const;
    // Only "Gain" fits a duplication. `C` above has sufficient evidence too, but its `overlapType`
    // of 'NONE' keeps it off the ClinGen list.
    const clingenRegionCurations = [
      { ...PLACE, name: 'Loss', haploinsufficiencyScore: 'SUFFICIENT_EVIDENCE', triplosensitivityScore: null },
      { ...PLACE, name: 'Gain', haploinsufficiencyScore: null, triplosensitivityScore: 'SUFFICIENT_EVIDENCE' },
    ] as const;
    const annotations = { ...PLACE, svType: 'DUP', overlappedGenes, clingenRegionCurations };
    await answer('GET', ANNOTATE, { ...annotation({ acmg }), annotations });

    expect(textOf('article').join()).toContain('Our verdict is Likely pathogenic. Variant got ACMG score 0.9.');
    expect(textOf('app-cnv-acmg-results li p')).toEqual([
      '_GAIN_3B : 0.45 points',
      expect.stringMatching(/^Rule : .*35 to 49/),
      'Details: See PMID:12',
      'GAIN_2H Beware, not met',
      'Rule (not met) :',
      'Details:',
    ]);
    expect(all('[aria-label=Genes] span').map((one) => [one.textContent, /text-\S+/.exec(one.className)?.[0]])).toEqual(
      [
        ['A', 'text-likely-pathogenic'],
        ['C', 'text-pathogenic'],
        ['b', undefined],
      ],
    );
    expect(textOf('[aria-label=ClinGen] li')).toEqual(['Gain']);
    expect(first('a[href="/sample/4/details"]').textContent).toBe('Anna');
    expect(textOf('td')).toContain("You probably don't have permissions to this sample.");
  });

  it('looks for the calls of an hg19 range at its place in hg38', async () => {
    showPage('del 7:10-20', 'hg19');
    // Annotated first and with the typed numbers, because the place on hg38 is known only from
    // this answer.
    const annotated = await answeredRequest('GET', ANNOTATE, annotation({ liftedFrom: 'hg19' }));
    expect(annotated.params.toString()).toBe('chr=7&start=10&end=20&genome=hg19&svtype=DEL');
    // The search takes the place from `cnvChange`, 1000-2000, and the type from the typed range.
    expect((await answeredRequest('GET', FIND, [])).params.toString()).toBe('chr=7&start=1000&end=2000&svtype=DEL');
    expect(textOf('article').join()).toContain('No verdict.');
  });

  it('never shows the calls or the answer of another range', async () => {
    const { update, toast } = showPage('del 7:1-2');
    await answer('GET', FIND, CALLS);
    // Taken but left unanswered, so that it is still under way when the range changes.
    const [late] = takeRequests(ANNOTATE);
    update({ range: 'del 7:3-4' });
    // The calls of the second range fail, so those of the first, if they were kept, would show up
    // as table cells.
    await answer('GET', FIND, {}, 500);
    await answer('GET', ANNOTATE, annotation());
    // Arrives after the page has its newer answer and must change nothing.
    late?.flush(annotation({ userQuery: 'Late' }));
    await rendered();
    expect(textOf('h1, td, app-notice')).toEqual(['The CNV', expect.stringMatching(/^Error: An error occurred/)]);
    // The one toast belongs to the failed search; the outdated load adds none.
    expect(toast).toHaveBeenCalledOnce();
  });

  it('says why a range was refused', async () => {
    showPage('del Y:1-2', 'hg19');
    await answer('GET', ANNOTATE, { message: 'It has no place.' }, 400);
    expect(textOf('article').join()).toMatch(/It has no place.*Type CNV type and range/);
    // Without a place on hg38 the calls are not searched, so no request is left.
    expect(takeRequests()).toEqual([]);
  });

  it('sends nobody on the desktop to the search area of the portal', async () => {
    // An empty object is enough for a bridge, as the page only asks whether there is one.
    showPage('nonsense', 'hg38', {});
    await rendered();
    expect(textOf('article')).toEqual([
      expect.stringMatching(/^A CNV is written as its type and range\. For example: del/),
    ]);
  });

  it('offers the part that can be lifted over, in the build of the query', async () => {
    const { toast } = showPage('del 22:1-90', 'hg19');
    await answer('GET', ANNOTATE, { message: 'It has no place.', placedPart: 'DEL chr22:5-90' }, 400);
    // The link keeps hg19, since the part is given in the numbers of the query. Read as hg38 it
    // would be another place.
    expect(first('app-notice a').getAttribute('href')).toBe('/cnv/hg19/DEL%20chr22:5-90');
    // The page itself offers the way on, so this refusal raises no toast.
    expect(toast).not.toHaveBeenCalled();
  });
});

describe('the overlap panel', () => {
  async function showPanel(data: Partial<CnvOverlapData>): Promise<void> {
    mount(CnvGeneOverlapDetails, { cnvData: { ...PLACE, ...data } }, [provideRouter([])]);
    await rendered();
  }

  // Runs once without genes and once with one. Of each row the outer array is the argument list
  // and the inner one the genes.
  it.each([[[]], [[gene({ symbol: 'TTN' })]]])('does not write missing data as a finding', async (overlappedGenes) => {
    await showPanel({ overlappedGenes, dataSets: [{ id: 'genes', name: '', state: 'part', note: 'Some genes.' }] });
    // Opens the gene's details, if there is a gene, so that their wording is checked as well.
    all('tbody tr')[0]?.click();
    expect(textOf('body').join()).not.toMatch(/not overlap|No known|Found|MANE/);
    const width = String(all('th').length);
    // The opened cell has to span as many columns as there are headings; without genes no such
    // cell is expected.
    expect(all('td[colspan]').map((cell) => cell.getAttribute('colspan'))).toEqual(overlappedGenes.map(() => width));
    expect(textOf('app-not-installed').length).toBeGreaterThanOrEqual(4);
  });

  it('says of each source whether it was searched', async () => {
    // The other two sources are not listed at all, which has to read the same as the state 'none'.
    // A source that is there in part counts as searched.
    const dataSets = [
      { id: 'gnomad-cnvs', name: '', state: 'none', note: '' },
      { id: 'clingen-regions', name: 'ClinGen, 2024', state: 'part', note: '' },
    ] as const;
    await showPanel({ dataSets: [...dataSets] });
    const isAbsent = textOf('section').map((text) => text.endsWith('Not part of this installation'));
    expect(isAbsent).toEqual([true, true, true, false]);
    expect(textOf('section p').slice(-2)).toEqual([
      'ClinGen, 2024',
      'This CNV does not overlap any clingen dosage regions.',
    ]);
  });

  it('opens one gene at a time, also without an HGNC number', async () => {
    const diseaseAssociations = ['OMIM:1', 'MONDO:2', 'ORPHA:3'].map((diseaseId) => ({
      diseaseId,
      diseaseName: 'Ill',
    }));
    // 0.003 would round to 0%, so the panel has to write "<1%".
    const part = { overlapType: 'FIVE_UTR_ONLY', overlappedGenePart: { cdsFractionLost: 0.003 } } as const;
    await showPanel({
      overlappedGenes: [gene({ symbol: 'ONE', phaplo: 0.9, diseaseAssociations }, part), gene({ symbol: 'TWO' })],
    });
    expect(textOf('tbody tr')[0]).toMatch(/Five_Utr_Only ?<1% CDS covered.*Haplo: 0.90.*Ill \(\+2\)/);
    // Opening the second gene and then the first leaves the first alone open.
    press('TWO');
    press('ONE');
    expect(textOf('app-cnv-gene-details dd a')).toEqual(['ONE']);
    // Three diseases but two links: the one with the ORPHA prefix gets none.
    expect(all('app-cnv-gene-details td a').map((link) => link.getAttribute('href'))).toEqual([
      'https://www.omim.org/entry/1',
      'https://monarchinitiative.org/disease/MONDO:2',
    ]);
  });

  it('says when it shows only the first genes', async () => {
    // One gene more than the panel draws at first.
    await showPanel({
      overlappedGenes: Array.from({ length: 301 }, (_, index) => gene({ symbol: `G${index}` })),
      dataSets: [],
    });
    expect(textOf('p')).toContain('Showing 300 of 301 genes. Show all');
    press('Show all');
    expect(all('tbody tr')).toHaveLength(301);
  });

  it('offers the regions that its filters hide at first', async () => {
    // The region is 1,000 long and the CNV 19,999, a ratio of about 0.05. The default size filter
    // stops at 0.1.
    await showPanel({ start: 1, end: 20_000, clingenRecurrentCurations: [{ ...PLACE, name: 'Small' }] });
    expect(textOf('[role=status]')).toEqual(['Showing 0 of 1']);
    press('Show all');
    expect(textOf('[role=status]')).toEqual(['Showing 1 of 1']);
    // The region has no id, so its name labels the button. The button for showing all is gone once
    // nothing is hidden.
    expect(textOf('button')).toEqual(['Small']);
  });

  it("filters a source's records and opens their details", async () => {
    const entry = (id: string, af: number) => ({ ...PLACE, id, af, ac: 1200, an: 120_000, svType: 'DEL' });
    // 0.01 is exactly 1% and counts as common. Both regions are as long as the CNV, so the size
    // filter lets them through.
    await showPanel({ gnomadSvEntries: [entry('common', 0.01), entry('rare', 0.000123)] });
    // Setting `value` from code fires no event, so the change is dispatched by hand.
    Object.assign(first('select:has([value=RARE])'), { value: 'RARE' }).dispatchEvent(new Event('change'));
    expect(textOf('[role=status]')).toEqual(['Showing 1 of 2']);
    expect(textOf('[data-label=Frequency] p')).toEqual(['AF: 0.0123%', 'AC: 1,200 / AN: 120,000']);
    press('rare');
    expect(textOf('td h4')).toEqual(['gnomAD SV Details']);
    // When the data says nothing about its data sets, an empty source reads as searched and not as
    // absent.
    expect(textOf('p')).toContain('This CNV does not overlap any clinvar svs.');
  });
});
