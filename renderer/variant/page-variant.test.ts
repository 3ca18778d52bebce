/*
 * Drives the whole variant page against a fake API and reads what ends up on the screen. The usual
 * path is openPage, which sets the inputs, then found, which answers the pending search with a
 * record and returns the parameters it was asked with, and then a look at the page. The groups
 * cover the search and its errors, the choice of transcript, the wording for absent data, and the
 * summary. Global stubs and the changed environment flag are undone after each test.
 */
import { type Provider, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Title } from '@angular/platform-browser';
import { provideRouter, Router } from '@angular/router';
import { afterEach, describe, expect, it, vi } from 'vitest';
import type { VariantClassification } from '#shared/acmg';
import type { RecordDataSet, VariantDetails, VariantSearchResult } from '#shared/variant-record';
import { expectRequest, provideTestApi, takeRequests } from '../frame/api/api.fixture';
import { RESPONSE } from '../frame/api/ip-service';
import { environment } from '../frame/boot/environment';
import { provideTooltips } from '../frame/boot/tooltips';
import { AppSignalStateService } from '../frame/session/app-signal-state-service';
import { LayoutStore } from '../notebook/layout/layout-store';
import { all, answeredRequest, first, rendered, textOf } from '../screen.fixture';
import { PageVariantComponent } from './page-variant';

const SEARCH = '/api-x/variant';
/**
 * An empty object will do: with a LayoutStore provided, the tests expect the page to search in
 * place and leave the address alone.
 */
const IN_WORKSPACE = { provide: LayoutStore, useValue: {} };
const POSITION = { chr: '7', pos: 100, ref: 'A', alt: 'G', genome: 'hg38' } as const;
/**
 * The analysis names NM_1.5 while the effects below hold NM_1.6, so tests that combine them also
 * cover a differing version.
 */
const CLASSIFICATION: VariantClassification = {
  verdict: 'Uncertain_significance',
  points: 1,
  score: 0.19,
  summary: '',
  details: [{ rule: 'PP5', level: 'SUPPORTING', type: 'PASS' }],
  classification: ['PP5'],
  classificationLabel: 'ACMG, 1 of 28',
  classificationTree: 'germline',
  classificationVersion: '2019',
  transcriptDetails: { geneName: 'CFTR', transcript: 'NM_1.5', hgvsCoding: 'c.1A>G' },
};
/**
 * Transcripts with several kinds of accession, because the table and the chooser treat them
 * differently.
 */
const EFFECTS = ['NM_1.6', 'NM_2.1', 'ENST3.1', 'XM_4.1', 'YP_5.1'].map((transcript) => ({
  transcript,
  geneSymbol: 'CFTR',
}));
/**
 * The listed sets are partly installed. Any set not listed, such as publications, is treated by
 * missingData as not installed at all.
 */
const NOTHING_IN_FULL = (['file', 'genes', 'clinvar', 'classification'] as const).map((id): RecordDataSet => ({
  id,
  name: id,
  state: 'part',
  note: `Little of ${id}.`,
}));

/**
 * The details given are laid over the default classification, while rest replaces whole fields.
 * Passing position as undefined therefore removes the place.
 */
function record(details: VariantDetails = {}, rest: VariantSearchResult = {}): VariantSearchResult {
  return {
    userQuery: 'typed',
    position: POSITION,
    canonicalChange: '7-100-A-G',
    details: { classification: CLASSIFICATION, ...details },
    ...rest,
  };
}

/**
 * Returns the component's handle so that a test can change an input later, as a new address would.
 */
function openPage(inputs: Record<string, string> = {}, ...providers: Provider[]) {
  // This observer accepts elements but does not report any, so nothing that waits for an element
  // to come into view is set off.
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      observe() {}
      unobserve() {}
      disconnect() {}
    },
  );
  // The catch-all route accepts any address without rendering anything. The user is signed out,
  // and the test's own providers come last so that they win over the defaults.
  TestBed.configureTestingModule({
    providers: [
      provideTestApi(),
      provideTooltips(),
      provideRouter([{ path: '**', children: [] }]),
      { provide: AppSignalStateService, useValue: { user: signal(undefined) } },
      providers,
    ],
  });
  const { componentRef } = TestBed.createComponent(PageVariantComponent);
  // The query is "typed" unless a test names its own, and even an empty string replaces it.
  for (const [name, value] of Object.entries({ query: 'typed', ...inputs })) componentRef.setInput(name, value);
  return componentRef;
}

/**
 * Answers the waiting search. Because it needs such a request to exist, it also proves that the
 * page has asked.
 */
const found = async (answer: VariantSearchResult) => (await answeredRequest('GET', SEARCH, answer)).params.toString();
const pageText = () => textOf('body').join();
/**
 * The last child of the labelled element, which leaves out the heading.
 */
const box = (name: string) => textOf(`[aria-label="${name}"] > :last-child`).join();

afterEach(() => {
  vi.unstubAllGlobals();
  // The environment is one object shared by all tests here, so a flag left on would change the
  // ones that follow.
  environment.kwt = false;
});

describe('the search', () => {
  it('never shows the last variant, or a late answer, under a new query', async () => {
    const page = openPage({ mode: 'CANCER' });
    // The mode arrives in capitals and is sent in lower case.
    expect(await found(record())).toBe('q=typed&genome=hg38&mode=cancer');

    page.setInput('query', 'second');
    await rendered();
    // The whole body is compared, so nothing of the first variant may remain beside the loading
    // line.
    expect(pageText()).toBe('Loading...');
    // Left unanswered on purpose, so that it is still under way when the third query comes.
    const overtaken = expectRequest('GET', SEARCH);
    page.setInput('query', 'third');
    await found(record({}, { userQuery: 'third' }));
    expect(overtaken.cancelled).toBe(true);
    expect([textOf('h1'), TestBed.inject(Title).getTitle()]).toEqual([['third'], 'third']);
  });

  it('asks nothing for an empty query', async () => {
    openPage({ query: '' });
    await rendered();
    expect([takeRequests(), pageText()]).toEqual([[], '']);
  });

  // Columns: the status of the API's answer, the status the rendered page should carry, and a text
  // the reader should see. A 501 leaves the page's own status at 200.
  it.each([
    [404, 404, 'Variant not foundYour query "typed" is not recognized.'],
    [404, 404, 'supported format.dbSNP is not installed.'],
    [429, 429, 'Too many requests'],
    [501, 200, 'Some error: 501dbSNP is not installed.'],
  ])('explains a %i until the next answer', async (status, renderStatus, text) => {
    // Stands in for the server's response object. It starts at 200, so any other value was set by
    // the page.
    const response = { statusCode: 200 };
    const page = openPage({}, { provide: RESPONSE, useValue: response });
    await answeredRequest('GET', SEARCH, { message: 'dbSNP is not installed.' }, status);
    expect(textOf('app-error-page > :is(h1, p)').join('')).toContain(text);
    expect(response.statusCode).toBe(renderStatus);

    page.setInput('query', 'next');
    await found(record());
    expect(all('app-error-page')).toEqual([]);
  });

  it('marks the visit, also of a variant that could not be annotated, but not of one without a place', async () => {
    const page = openPage();
    await found(record({}, { error: true }));
    expect(pageText()).toContain('Encountered an issue while retrieving data for typed.');
    expect(all('section')).toEqual([]);
    // The visit is sent some time after the answer has been handled, so the test keeps looking
    // until the request appears.
    const visit = await vi.waitFor(() => expectRequest('POST', '/api-x/visits'));
    // The gene and the HGVS name come from the classification's transcript details, not from the
    // query.
    expect(visit.request.body).toEqual({ variant: POSITION, gene: 'CFTR', hgvs: 'NM_1.5:c.1A>G' });

    page.setInput('query', 'unplaced');
    // The variant has a place in hg19 only. The empty dataSets makes ClinVar count as not
    // installed, hence "Not looked up".
    await found(
      record({}, { dataSets: [], position: undefined, positionHg19: { chr: 'Y', pos: 5, ref: 'C', alt: 'T' } }),
    );
    // Gives the page time to send a visit, without which the empty list below would prove nothing.
    await rendered();
    expect(takeRequests('/visits')).toEqual([]);
    expect(box('Clinical Significance')).toBe('Not looked up in ClinVar');
    expect(textOf('article > div > app-link-list a, app-genome-window, app-other-links a')).toEqual([
      'GnomAd 2 (hg19)',
    ]);
  });
});

describe('another transcript or variant', () => {
  const chooseInList = () => first('[id="radio-NM_2.1"]').click();
  // Setting a select's value from a script raises no event, so the change has to be dispatched by
  // hand.
  const chooseInChooser = () =>
    Object.assign(first('label > select'), { value: 'NM_2.1' }).dispatchEvent(new Event('change'));

  // The list keeps the typed query and the mode but drops the gene. The chooser goes to the
  // canonical change and carries the transcript alone.
  it.each([
    [chooseInList, '/variant/hg38/typed?mode=cancer&transcript=NM_2.1'],
    [chooseInChooser, '/variant/hg38/7-100-A-G?transcript=NM_2.1'],
  ])('is another address outside a workspace (%#)', async (choose, address) => {
    openPage();
    // The address needs parameters before the choice, or the test could not tell which of them are
    // kept.
    await TestBed.inject(Router).navigateByUrl('/variant/hg38/typed?gene=CFTR&mode=cancer');
    await found(record({ effects: EFFECTS }));
    choose();
    await rendered();
    expect(TestBed.inject(Router).url).toBe(address);
  });

  it.each([chooseInList, chooseInChooser])(
    'is searched in place in a workspace, for this variant only (%#)',
    async (choose) => {
      const page = openPage({}, IN_WORKSPACE);
      await found(record({ effects: EFFECTS }));
      choose();
      expect(await found(record())).toContain('transcript=NM_2.1');
      // A new query has to forget the transcript chosen for the previous variant.
      page.setInput('query', 'next');
      expect(await found(record({}, { redirectUrl: '/variant/hg19/1-5-A-T' }))).not.toContain('transcript');
      // The redirect led to a second search, for the variant and genome in its address. This
      // answer names the same redirect again, and the next line checks that no third search
      // follows, so the page does not go round in circles.
      expect(await found(record({}, { redirectUrl: '/variant/hg19/1-5-A-T' }))).toContain('q=1-5-A-T&genome=hg19');
      expect([takeRequests(SEARCH), TestBed.inject(Router).url]).toEqual([[], '/']);
    },
  );

  it('shows the transcript of the analysis, also where the variant is named on another, and far down the list', async () => {
    openPage();
    // Eight effects, with the judged transcript at the very end. NM_8.1 stays out of the shown
    // rows while NM_9.1 is brought in.
    const effects = [...EFFECTS, { transcript: 'NM_7.1' }, { transcript: 'NM_8.1' }, { transcript: 'NM_9.1' }];
    // The classification still names NM_1.5, so judgedTranscript has to take precedence over it.
    await found(record({ effects, judgedTranscript: 'NM_9.1' }));
    expect(textOf('#section-consequences b')).toEqual(['NM_9.1']);
    expect(all('[type=radio]:checked').map(({ id }) => id)).toEqual(['radio-NM_9.1']);
    expect(all('[id="radio-NM_8.1"]')).toEqual([]);
    expect(textOf('label > select > option:checked')).toEqual(['NM_9.1']);
  });

  // Columns: the analysed transcript, the names set in bold, the chooser's selection, and the
  // number of radio buttons on. NM_1.5 is matched to NM_1.6 and YP_5.2 to YP_5.1, so the version
  // does not have to agree.
  it.each([
    ['NM_1.5', ['NM_1.6'], 'CFTR - NM_1.6', 1],
    ['YP_5.2', ['YP_5.1'], 'CFTR - YP_5.1', 1],
    ['XM_4.1', [], 'CFTR - XM_4.1', 1],
    [undefined, [], 'none', 0],
  ])('an analysis of %s is said to be of %j', async (transcript, named, chosen, radiosOn) => {
    openPage();
    await found(record({ effects: EFFECTS, classification: { ...CLASSIFICATION, transcriptDetails: { transcript } } }));
    expect(textOf('#section-consequences b')).toEqual(named);
    // The table has its own order, with YP_5.1 ahead of ENST3.1, and does not list XM_4.1. The
    // chooser can still have that one selected.
    expect(textOf('#section-consequences td:nth-child(3)')).toEqual(['NM_1.6', 'NM_2.1', 'YP_5.1', 'ENST3.1']);
    expect(textOf('label > select > option:checked')).toEqual([chosen]);
    expect(all('[type=radio]:checked')).toHaveLength(radiosOn);
  });
});

describe('what is absent', () => {
  // Sentences that state a finding. Each may appear only where the data behind it was really
  // asked.
  const ANYWHERE = [
    'Our verdict',
    'Not reported in',
    'No conservation score assigned',
    'No publications found',
    'There are no transcript annotations',
    'No HGMD data.',
  ];

  describe.each([
    ['7', [...ANYWHERE, 'Genomes: not found (cov: )']],
    ['M', [...ANYWHERE, 'Absent', 'No linked disesase in Mitomap', 'No disease associated.']],
  ])('on chromosome %s', (chr, findings) => {
    // Returns those of the expected sentences that are on the page, in their given order, so the
    // result can be compared with the full list or with an empty one.
    async function findingsShown(dataSets?: RecordDataSet[]) {
      environment.kwt = true;
      openPage();
      await found(record({}, { position: { ...POSITION, chr }, dataSets }));
      expect(pageText()).not.toMatch(/GENE1|BRCA1/);
      return findings.filter((finding) => pageText().includes(finding));
    }

    // Without dataSets the record counts as coming from a service that has everything, so each
    // absence may be stated.
    it('is a finding where everything was asked', async () => expect(await findingsShown()).toEqual(findings));

    it('is none where the data is missing', async () => {
      expect(await findingsShown(NOTHING_IN_FULL)).toEqual([]);
      expect(pageText()).toContain('No automated verdict (ACMG, 1 of 28).PP5');
      expect(pageText()).toContain('Not in the installed part of ClinVar. Search ClinVarLittle of clinvar.');
      // The reader is signed out, yet the links are there: with the publications not installed,
      // signing in is not asked for.
      expect(textOf('app-variant-literature-links a')).toEqual(['Google Scholar', 'PubMed']);
    });
  });
});

describe('the summary', () => {
  it("shows the file's highest frequencies, 0 included", async () => {
    openPage();
    // The names carry the index. Set 1 has no frequency and is left out, while the 0 of Set 0 is a
    // value and stands after the higher 0.200.
    const localPopulations = [0, undefined, 0.2].map((af, index) => ({
      sourceCode: `${index}`,
      name: `Set ${index}:`,
      af,
    }));
    await found(record({}, { model: { localPopulations }, dataSets: NOTHING_IN_FULL }));
    expect(box('Frequency')).toBe('Set 2:0.200Set 0:0.00');
  });

  // Only chromosome X adds the hemizygous count, although both records hold AC_XY.
  it.each([
    ['7', 'Genomes: 𝑓 N/A ( 2 hom., cov: 31) Failed GnomAD Quality Control'],
    ['X', 'Genomes: 𝑓 N/A ( 2 hom., 5 hem., cov: 31) Failed GnomAD Quality Control'],
  ])("reads gnomAD's keys on chromosome %s, also one without a value", async (chr, text) => {
    openPage();
    const standardAnnotations = {
      AF_gnomad_genomes4: null,
      nhomalt_gnomad_genomes4: 2,
      AC_XY_gnomad_genomes4: 5,
      gnomad_median_depth: 31,
      FILTER_gnomad_genomes4: 'AC0',
      FILTER_gnomad_exomes4: 'PASS',
    };
    await found(record({ standardAnnotations }, { position: { ...POSITION, chr } }));
    expect(textOf('app-frequency-summary p').join(' ')).toBe(text);
    // The missing frequency must not be coloured as a very low one would be.
    expect(first('app-frequency-summary app-numeric-value').classList).not.toContain('text-pathogenic');
  });

  it('names each gene once, also those without a number', async () => {
    openPage();
    // A comes twice, once with its HGNC number and once without, and must keep the number. The
    // description of C comes from the record's genes, matched by symbol.
    const effects = [{ geneSymbol: 'A', hgncId: 1 }, { geneSymbol: 'B' }, { geneSymbol: 'A' }, { geneSymbol: 'C' }];
    await found(record({ effects }, { genes: [{ symbol: 'C', description: 'third' }] }));
    expect(textOf('app-genes-affected li > p')).toEqual(['A (HGNC:1)', 'B', 'C (third)']);
  });

  it('turns references into links, and lets no script through', async () => {
    openPage();
    // "CLN: 4" with a space stays plain text, while "PMID: 123" becomes a link. The PMID inside
    // the https address belongs to that address and gets no link of its own.
    const summary = 'PMID: 123, CLN: 4, CLN:5 LINK:https://a.example/PMID:6 LINK:javascript:go() LINK:x"onclick="go()';
    await found(record({ classification: { ...CLASSIFICATION, summary } }));
    // Angular puts "unsafe:" before a javascript address, and the encoded quotes cannot end the
    // href and begin another attribute.
    expect(all('app-verdict-summary a').map((link) => link.getAttribute('href'))).toEqual([
      'https://pubmed.ncbi.nlm.nih.gov/123',
      'https://www.ncbi.nlm.nih.gov/clinvar/?term=5%5BAlleleID%5D',
      'https://a.example/PMID:6',
      'unsafe:javascript:go()',
      'x%22onclick=%22go()',
    ]);
  });
});
