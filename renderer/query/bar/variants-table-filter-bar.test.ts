/*
 * Drives the mounted filter bar as a user would, by typing, keys and buttons, and compares what it
 * emits: submitted texts on one side, edited queries on the other. No server is there, so a test
 * first types, which sends the request, and then answers it by hand. That makes it possible to
 * press Enter before an answer or to answer late. Dialogs and the gene panel are replaced by a
 * result fixed in advance.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideToastr } from 'ngx-toastr';
import { describe, expect, it } from 'vitest';
import { allOf } from '#shared/query-model';
import { expectRequest, settle } from '../../frame/api/api.fixture';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { all, first, hitKey, press, textOf, type } from '../../screen.fixture';
import { buildTableColumn } from '../columns/table-column';
import { topMembers } from '../query-nodes';
import { emitted, fire, mount, pageText, valueOf, where } from '../query.fixture';
import { GENE_PANEL_PICKER } from './gene-panel-picker';
import type { ConversionResult } from '#shared/genome-records';
import { VariantsTableFilterBar } from './variants-table-filter-bar';

const VALUES = '/api-x/v1/sample/s/table/databases/records/distinct-values';
const CONVERT = '/api-public/v1/convert';
const sort = [{ name: 'pos' }];
/**
 * There is no column for rs numbers here; the tests that need one add it.
 */
const columnsAvailable = [
  buildTableColumn({ name: 'chrom', role: 'CHROMOSOME' }),
  buildTableColumn({ name: 'pos', role: 'POSITION', type: 'INTEGER' }),
  buildTableColumn({ name: 'gene', role: 'GENE_SYMBOL' }),
  buildTableColumn({ name: 'hgnc', role: 'GENE_HGNC_ID' }),
];

/**
 * The same result stands for whichever dialog a test opens. The returned arrays collect what the
 * bar emits from here on, so they can be compared after the last step.
 */
function setUp(inputs: Record<string, unknown> = {}, dialogResult?: unknown) {
  const { shown, update } = mount(
    VariantsTableFilterBar,
    { columnsAvailable, sampleId: 's', databaseId: 'd', ...inputs },
    [
      { provide: DialogService, useValue: { open: async () => dialogResult } },
      provideToastr(),
      { provide: GENE_PANEL_PICKER, useValue: async () => dialogResult },
    ],
  );
  return { shown, update, texts: emitted(shown.rawInputSubmitted), queries: emitted(shown.queryEdited) };
}

const keys = (...names: string[]) => names.forEach((name) => hitKey('[aria-label=Filter]', name));
/**
 * Reads the first element of each option, leaving out whatever is drawn beside it.
 */
const offered = () => textOf('[role=option] > :first-child');
/**
 * Equal counts keep frequency from deciding between the values.
 */
const answerValues = (...values: unknown[]) =>
  expectRequest('POST', VALUES).flush({ values: values.map((value) => ({ value, count: 1 })) });
/**
 * Further typing cancels a lookup, and a cancelled request cannot be flushed, so the one still
 * open is picked out of those sent.
 */
const answerConversion = (result: ConversionResult) =>
  TestBed.inject(HttpTestingController)
    .match(`${CONVERT}?genome=hg38&databaseId=d`)
    .find(({ cancelled }) => !cancelled)
    ?.flush([result]);

describe('typing', () => {
  // Enter without a highlight submits the text as typed, while Tab takes the first value. ArrowUp
  // starts from the end of the list. Three times ArrowDown in a list of two goes round to the
  // first again.
  it.each([
    [['Enter'], 'pos>1000'],
    [['Tab'], 'pos>10004533'],
    [['ArrowUp', 'Enter'], 'pos>10009'],
    [['ArrowDown', 'ArrowDown', 'ArrowDown', 'Enter'], 'pos>10004533'],
  ])('with a value begun, %j submits %s', (pressed, expected) => {
    const { texts } = setUp();
    type('Filter', 'pos>1000');
    // Of these four, null and 5 do not begin with the typed 1000 and are not offered.
    answerValues(10009, null, 5, 10004533);
    expect(offered()).toEqual(['10004533', '10009']);
    keys(...pressed);
    expect([texts, valueOf('Filter'), offered()]).toEqual([[expected], '', []]);
  });

  // The first text equals a value but for case and takes its spelling, though twelve longer names
  // come before it in the answer. The second is only the beginning of values and stays as typed.
  // The third comes back quoted; POS is also the name of a column.
  it.each([
    ['gene = pot1', 'gene=POT1'],
    ['gene = pot', 'gene = pot'],
    ['gene = Pos', "gene='POS'"],
  ])('takes the value that is "%s" apart from case', (text, expected) => {
    const { texts } = setUp();
    type('Filter', text);
    answerValues(...Array.from({ length: 12 }, (_, n) => `POT1-AS${n}`), 'POT1', 'POS');
    keys('Enter');
    expect(texts).toEqual([expected]);
  });

  it('offers the values that hold a typed word, from the columns of such words', () => {
    const { texts } = setUp({
      columnsAvailable: [
        buildTableColumn({ name: 'info_GENEA', label: 'GENEA', meaning: 'gene_symbol' }),
        buildTableColumn({
          name: 'sig',
          label: 'CLNSIG',
          meaning: 'clinvar_significance',
          role: 'CLINICAL_SIGNIFICANCE',
        }),
        buildTableColumn({ name: 'note' }),
      ],
    });
    type('Filter', 'patho');
    const held = new Map([
      ['info_GENEA', ['ALK', 'EML4']],
      ['sig', ['Benign', 'Likely_pathogenic', 'Pathogenic']],
    ]);
    // Answers whichever columns were asked for, with an empty list for those not in the map.
    for (const sent of TestBed.inject(HttpTestingController).match(({ url }) => url.endsWith(VALUES))) {
      const values = held.get(sent.request.params.get('column') ?? '') ?? [];
      sent.flush({ values: values.map((value) => ({ value, count: 1 })) });
    }
    // The value that begins with the word comes before the one that merely holds it, against the
    // order of the answer.
    expect(offered()).toEqual(['Pathogenic', 'Likely_pathogenic']);
    type('Filter', 'alk');
    // No second answer is given: the values fetched for the first word serve this one too.
    expect(offered()).toEqual(['ALK']);
    keys('Enter');
    expect(texts).toEqual(['info_GENEA=ALK']);
  });

  it('reads the sign that the list of operators offers', () => {
    const { texts } = setUp();
    // The quoted sign is a value and has to come through unchanged.
    type('Filter', "pos!=5 AND gene != '!='");
    keys('Enter');
    expect(texts).toEqual(["pos<>5 AND gene <> '!='"]);
  });

  it('takes the column that is the typed word, before any gene that begins like it', () => {
    const { texts } = setUp();
    type('Filter', 'POS');
    keys('Enter');
    // Nothing is submitted yet. The column's name goes into the field with a space after it, ready
    // for an operator.
    expect([texts, valueOf('Filter')]).toEqual([[], 'pos ']);
  });

  it.each(['gene =', 'gene ! x', 'gene <> HGNC'])('keeps "%s" in the field to be mended', (text) => {
    const { texts } = setUp();
    type('Filter', text);
    keys('Enter');
    // The text is submitted, so that the host can report the mistake, and it stays in the field as
    // well.
    expect([texts, valueOf('Filter')]).toEqual([[text], text]);
    expect(pageText().includes('Unfinished')).toBe(text === 'gene =');
    type('Filter', 'x');
    expect(pageText()).not.toContain('Unfinished');
  });

  it('asks for values once for each database, and again after a failure', () => {
    const { update } = setUp();
    type('Filter', 'gene=');
    // A failure is not kept as an answer, so the next typing asks again.
    expectRequest('POST', VALUES).flush({}, { status: 500, statusText: 'Failed' });
    expect(all('[role=listbox]')).toEqual([]);
    type('Filter', 'gene=B');
    type('Filter', 'gene=T');
    // One answer serves both texts before it and the bare "gene=" after it. A new databaseId makes
    // the kept values void.
    answerValues('BRCA1', 'TP53');
    expect(offered()).toEqual(['TP53']);
    type('Filter', 'gene=');
    expect(offered()).toEqual(['BRCA1', 'TP53']);
    update({ databaseId: 'region' });
    type('Filter', 'gene=');
    answerValues('TTN');
    expect(offered()).toEqual(['TTN']);
  });

  it('asks again on the next visit, when a preview may have become the whole file', () => {
    setUp();
    for (const values of [['chr1'], ['chr1', 'chr2']]) {
      type('Filter', 'chrom=');
      answerValues(...values);
      expect(offered()).toEqual(values);
      // Leaving the field drops the values; without this the second round would send no request to
      // answer.
      fire('Filter', 'blur');
    }
  });

  it("asks for positions in the file's own build", () => {
    setUp({ genomeBuild: 'hg19' });
    type('Filter', 'rs80357336');
    // Fails if the lookup goes out with another genome, since the address must match exactly.
    TestBed.inject(HttpTestingController).expectOne(`${CONVERT}?genome=hg19&databaseId=d`);
  });

  it('lets no late answer open the list, and no Escape reach the page', () => {
    setUp();
    type('Filter', 'NM_1:c.68A>G');
    type('Filter', 'gene=');
    // Typing on has cancelled the lookup of the first text, so its answer can no longer change the
    // list.
    expect(TestBed.inject(HttpTestingController).expectOne(`${CONVERT}?genome=hg38&databaseId=d`).cancelled).toBe(true);
    const heard: Event[] = [];
    // The listener on the document would hear an Escape that bubbled out of the field.
    document.addEventListener('keydown', (event) => heard.push(event), { once: true });
    keys('Escape');
    answerValues('BRCA1');
    expect([offered(), heard]).toEqual([[], []]);
  });

  it('says that a transcript is not installed, and takes its name for no mistake', () => {
    const { texts, queries } = setUp();
    const note = 'The transcript NM_1.1 is not installed.';
    type('Filter', 'NM_1.1:c.68A>G');
    keys('Enter');
    answerConversion({ error: note, note });
    // The note is shown and nothing is emitted: the text is a variant's name that could not be
    // placed, not a mistake in the filter.
    expect([textOf('[role=status]'), texts, queries]).toEqual([[note], [], []]);

    type('Filter', 'BRCA1 !');
    expect(pageText()).not.toContain(note);
    keys('Enter');
    // An error without a note means that the text names no variant, so it is submitted like other
    // unreadable text.
    answerConversion({ error: 'It is no variant.' });
    expect(texts).toEqual(['BRCA1 !']);
  });

  // In the first case the reading the server puts first becomes the conditions and the second one
  // goes into the note. In the other case no position is known, and the number itself is looked
  // for in the added column. The typed text precedes both notes, as neither quotes it.
  it.each([
    [
      'm.3243A>G',
      [
        { chr: 'M', pos: 5 },
        { chr: 'M', pos: 7, ref: 'A', alt: 'G' },
      ],
      'chrom=chrM AND pos=5',
      'm.3243A>G: It can also mean M-7-A-G. N.',
    ],
    ['rs12345', [], 'id=rs12345', 'rs12345: N.'],
  ])('tells with the conditions of %s how it was read', (text, variants, conditions, readNote) => {
    const { shown } = setUp({
      columnsAvailable: [...columnsAvailable, buildTableColumn({ name: 'id', role: 'DBSNP_ID' })],
    });
    const read = emitted(shown.variantRead);
    type('Filter', text);
    answerConversion({ variants, note: 'N.' });
    keys('Enter');
    expect(read).toEqual([{ readNote, conditions: topMembers(where(conditions)) }]);
  });

  it('tells with a typed position that an indel begins before it, also once the server knows no variant', () => {
    const read = emitted(setUp().shown.variantRead);
    type('Filter', 'chr7:117559592');
    // The server's error must not take away the position that was read from the text itself.
    answerConversion({ error: 'It is no variant.' });
    keys('Enter');
    expect(read).toMatchObject([{ readNote: expect.stringMatching(/^chr7:117559592: .* at an earlier position/) }]);
  });

  it.each(['m.3243A>G', 'M-3243-A-G', 'rs3243'])('waits for the position of %s when Enter comes before it', (text) => {
    const { texts, queries } = setUp({
      columnsAvailable: [...columnsAvailable, buildTableColumn({ name: 'id', role: 'DBSNP_ID' })],
    });
    type('Filter', text);
    keys('Enter');
    // The answer names 3242, not the typed 3243, which shows that the conditions come from the
    // server and not from an early guess.
    answerConversion({ variants: [{ chr: 'M', pos: 3242 }] });
    expect([texts, queries]).toMatchObject([[], [where('chrom=chrM AND pos=3242')]]);
  });

  it('offers first what the server thinks likeliest, and leaves the choice', () => {
    const { queries } = setUp();
    type('Filter', 'MECP2 c.473C>T');
    press('Apply');
    answerConversion({
      variants: [
        { chr: 'X', pos: 91 },
        { chr: 'X', pos: 55, inOpenFile: true },
      ],
    });
    // The order of the answer is kept, although the second position is marked as in the open file.
    // With two to choose from, Apply emits nothing.
    expect([offered(), queries]).toEqual([['chrX:91', 'chrX:55'], []]);
  });

  it('adds a converted notation beside an OR filter, keeping the sort', () => {
    const { queries } = setUp({ conditions: where('a=1 OR b=2'), orderByColumns: sort });
    type('Filter', 'NM_1:c.68A>G');
    // The empty second variant has no place to filter by and gives no option.
    expectRequest('POST', CONVERT).flush([{ variants: [{ chr: '17', pos: 5, ref: 'A', alt: 'G' }, {}] }]);
    expect(offered()).toEqual(['chr17:5:A>G']);
    first('[role=option]').dispatchEvent(new MouseEvent('mousedown'));
    // The OR filter becomes one member of the new AND. Put side by side without the group, the
    // conditions would mean something else.
    expect(queries).toEqual([{ ...where('(a=1 OR b=2) AND chrom=chr17 AND pos=5'), sort }]);
  });
});

describe('SQL mode', () => {
  it('follows the filter but not the paging, and applies its text when left', () => {
    const { shown, update } = setUp({ conditions: where('a=1 AND b=2') });
    const applied = emitted(shown.sqlApplied);
    // The button is found by the mode being left: "UI" opens the SQL text and "SQL" closes it.
    press('UI');
    expect(valueOf('SQL filter')).toBe('"a" = 1 AND "b" = 2');
    type('SQL filter', 'half typ');
    // Equal conditions in a new object, as paging may bring them, must not overwrite a text being
    // typed.
    update({ conditions: where('a=1 AND b=2') });
    expect(valueOf('SQL filter')).toBe('half typ');
    // A changed sort does replace the half-typed text, so leaving the mode applies the new filter
    // with its ORDER BY.
    update({ orderByColumns: sort });
    press('SQL');
    expect(applied).toEqual(['("a" = 1 AND "b" = 2) ORDER BY "pos" ASC']);
  });

  // A text that cannot be read keeps the mode open, for leaving it would lose what was typed.
  it.each(['a=1 AND', 'a != 1'])('is not left at the cost of "%s"', (text) => {
    setUp();
    press('UI');
    type('SQL filter', text);
    press('SQL');
    expect(valueOf('SQL filter')).toBe(text);
  });
});

describe('dialogs', () => {
  // A panel replaces nothing: its genes are added to x=1, by number, by name or by either. An
  // empty panel adds no condition and emits nothing. For the advanced edit, null clears both
  // filter and sort, while undefined means that the user gave up.
  it.each([
    [
      'Gene panel',
      { geneSymbols: ['A'], hgncIds: [1] },
      [{ ...where("x=1 AND (hgnc IN (1) OR gene IN ('A'))"), sort }],
    ],
    ['Gene panel', { geneSymbols: ['A'], hgncIds: [] }, [{ ...where("x=1 AND gene IN ('A')"), sort }]],
    [
      'Gene panel',
      { geneSymbols: ['A', 'B'], hgncIds: [1] },
      [{ ...where("x=1 AND (hgnc IN (1) OR gene IN ('A','B'))"), sort }],
    ],
    ['Gene panel', { geneSymbols: [], hgncIds: [] }, []],
    ['✎ Advanced edit', null, [{ ...allOf(), sort: [] }]],
    ['✎ Advanced edit', undefined, []],
  ])('%s closed with %j', async (button, result, expected) => {
    const { queries } = setUp({ conditions: where('x=1'), orderByColumns: sort }, result);
    press(button);
    // The result comes through a promise, so the query is emitted only after this wait.
    await settle();
    expect(queries).toEqual(expected);
  });
});

it('names the person whose calls a condition or a sort is about', () => {
  const [child, mother] = ['Child', 'Mum'].map((sample) =>
    buildTableColumn({ name: `GT_${sample}`, call: { sample }, template: 'GENOTYPE' }),
  );
  // The third member spans both people and has to name both, while the second is about nobody's
  // calls.
  const conditions = allOf([where("GT_Child='0/1'"), where('pos>1'), where("GT_Child='0/1' OR GT_Mum='0/0'")]);
  // The sort writes the column in lower case and still has to find GT_Mum.
  setUp({ columnsAvailable: [...columnsAvailable, child, mother], conditions, orderByColumns: [{ name: 'gt_mum' }] });
  expect(textOf('[data-pill]').map((pill) => /^[a-z, ]*/i.exec(pill)?.[0].trim())).toEqual([
    'Child',
    '',
    'Child, Mum',
    'sortMumgt',
  ]);
});

it('filters a list of genes by its items', async () => {
  const genes = buildTableColumn({ name: 'genes', role: 'GENE_SYMBOL', multiValued: true });
  const { queries } = setUp({ columnsAvailable: [genes] }, { geneSymbols: ['A'], hgncIds: [] });
  press('Gene panel');
  await settle();
  // A column with several values in a cell is asked whether it contains one of the names; IN would
  // compare the cell as a whole.
  expect(queries).toEqual([where("genes CONTAINS ANY ('A')")]);
});

it('finds a gene under its other names, and under a shared one on its own chromosome only', async () => {
  const columnsAvailable = [
    buildTableColumn({ name: 'chr', role: 'CHROMOSOME' }),
    buildTableColumn({ name: 'gene', role: 'GENE_SYMBOL' }),
  ];
  // The first name holds anywhere and joins the symbol in one list. The second is bound to a
  // chromosome and becomes a condition of its own, with the chromosome beside it.
  const otherNames = [
    { name: 'ALR', symbol: 'KMT2D' },
    { name: 'MLL2', symbol: 'KMT2D', onlyOn: 'X' },
  ];
  const { queries } = setUp({ columnsAvailable }, { geneSymbols: ['KMT2D'], hgncIds: [], otherNames });
  press('Gene panel');
  await settle();
  const either = where("gene IN ('KMT2D','ALR') OR (chr IN ('X') AND gene IN ('MLL2'))");
  // The single OR is wrapped as one member of the AND that the bar emits.
  expect(queries).toEqual([allOf([either])]);
});

it('says so when a table of HGNC numbers cannot be filtered by every gene of the panel', async () => {
  const numbers = buildTableColumn({ name: 'hgnc', role: 'GENE_HGNC_ID' });
  // Two genes but one number, and no column of names to fall back on: 2 - 1 = 1 gene is left out.
  // The filter is applied all the same, with a message.
  const { queries } = setUp({ columnsAvailable: [numbers] }, { geneSymbols: ['A', 'B'], hgncIds: [1] });
  press('Gene panel');
  await settle();
  expect(queries).toEqual([where('hgnc IN (1)')]);
  expect(textOf('.toast-message')).toEqual([expect.stringContaining("leaves out 1 of the panel's genes")]);
});

it('offers the first four presets that suit the table', () => {
  const tableType = { authority: 'a', contentType: 'vcf', semanticVersion: '1' };
  // The first type differs in its version and is passed over, while the preset without a type
  // suits. Five remain, p1 to p5, of which the menu shows four.
  const types = [{ ...tableType, semanticVersion: '2' }, tableType, undefined, tableType, tableType, tableType];
  const filterPresets = types.map((semanticDescriptor, n) => ({
    name: `p${n}`,
    fullName: `ana/p${n}`,
    semanticDescriptor,
  }));
  const picked = emitted(setUp({ filterPresets, currentSemanticDescriptor: tableType }).shown.filterSelected);
  press('Saved filters');
  expect(textOf('[role=group] [role=menuitem]')).toEqual(['p1', 'p2', 'p3', 'p4']);
  press('p2');
  // The preset itself comes back, though it has no id: it is found by its full name.
  expect(picked).toEqual([filterPresets[2]]);
});
