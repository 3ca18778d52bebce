/*
 * Drives the whole transcript viewer through its panel, with a test API whose requests stay open
 * until a test answers them. A test types variants, gets their pending requests back from `add`,
 * and flushes answers in an order of its choosing, so it can tell the order of typing from the
 * order of arrival. What counts is read from the rendered page: the listed variants, the error
 * alerts and the summary. A render has to be awaited after each flush or new input before the page
 * is read.
 */
import { TestBed } from '@angular/core/testing';
import { provideToastr } from 'ngx-toastr';
import { expect, it } from 'vitest';
import { provideTestApi, takeRequests } from '../../frame/api/api.fixture';
import { press, rendered, textOf, type } from '../../screen.fixture';
import { gene, type Piece, SMALL_GENE } from '../gene.fixture';
import { TranscriptMutationEffectViewer } from '../viewer/transcript-mutation-effect-viewer';

const LISTED = '[title="Center view on this variant"]';
/**
 * Keeps only alerts that begin with "Error:", so another alert on the page can't upset the exact
 * comparisons.
 */
const errors = () => textOf('[role=alert]').filter((text) => text.startsWith('Error:'));

async function showPanel() {
  TestBed.configureTestingModule({ providers: [provideTestApi(), provideToastr()] });
  const { componentRef } = TestBed.createComponent(TranscriptMutationEffectViewer);
  componentRef.setInput('inputData', gene(SMALL_GENE));
  await rendered();
  press('Variants / Splicing');
  return componentRef;
}

/**
 * Submits every text before any is answered, and hands back the open requests for the caller to
 * settle.
 */
async function add(...texts: string[]) {
  for (const text of texts) {
    type('Add Variant', text);
    press('Add');
  }
  await rendered();
  return takeRequests('/api-x/v1/convert');
}

it('applies typed variants in their order, whichever is read first', async () => {
  await showPanel();
  const [first, second] = await add('ABC:c.1A>G', ' 7-1007-A-T ');
  second?.flush([{ variants: [{ chr: '7', pos: 1007, ref: 'A', alt: 'T' }] }]);
  await rendered();
  // The second variant has been read by now, but it waits for the first.
  expect(textOf(LISTED)).toEqual([]);
  first?.flush([{ variants: [{ chr: '7', pos: 1004, ref: 'A', alt: 'G' }], note: 'Counted along ABC-201.' }]);
  await rendered();
  // The note follows the bracket without a space because it is a block of its own inside the
  // button. The second text, once trimmed, equals its reading and so gets no bracket.
  expect(textOf(LISTED)).toEqual(['ABC:c.1A>G (7-1004-A-G)Counted along ABC-201.', '7-1007-A-T']);
  expect(textOf('app-sequence-summary [role=status]')).toEqual(['Premature Stop Codon at AA 2.']);
});

it('applies a variant only to the transcript that it was typed for', async () => {
  const viewer = await showPanel();
  const [request] = await add('7-1007-A-T');
  // Position 1007 holds T in this reversed gene. Applied here, the late answer would raise a
  // mismatch, so the errors must stay empty as well as the list.
  viewer.setInput('inputData', gene(SMALL_GENE, false));
  await rendered();
  request?.flush([{ variants: [{ chr: '7', pos: 1007, ref: 'A', alt: 'T' }] }]);
  await rendered();
  expect([...textOf(LISTED), ...errors()]).toEqual([]);
});

it('takes a text as it is when the service can’t read it, and says why neither could', async () => {
  await showPanel();
  const [down, unknown] = await add('chr7-1007-A-C', 'XYZ:c.5del');
  // A failed request leaves no fault to add, and the engine can read this text by itself. The
  // other text fails in both places, so its message joins the engine's reason and the service's.
  down?.flush(null, { status: 500, statusText: '500' });
  unknown?.flush([{ error: 'There is no gene XYZ.' }]);
  await rendered();
  expect(textOf(LISTED)).toEqual(['chr7-1007-A-C']);
  expect(errors()).toEqual(['Error: Invalid format. Use chr-pos-ref-alt. There is no gene XYZ.×']);
});

it('refuses an allele that is no bases, and names the other readings of a name', async () => {
  const viewer = await showPanel();
  const strange = ['7-1007-A-T.', '7-1007-A-*', '7-1007-A-T (het)', '7-1007-A-<DEL>'];
  for (const text of strange) {
    const [request] = await add(text);
    // An empty answer holds no reading, so the typed text itself reaches the allele check.
    request?.flush([]);
    await rendered();
    expect(errors()).toEqual([expect.stringContaining(`"${text.slice('7-1007-A-'.length)}" is no allele.`)]);
  }
  const [rs] = await add('rs1');
  const variants = ['T', 'G'].map((alt) => ({ chr: '7', pos: 1007, ref: 'A', alt }));
  rs?.flush([{ variants, note: 'It may have further alleles.' }]);
  await rendered();
  // The first reading, T, is applied, and G is only named in the note, ahead of the service's own
  // words.
  expect(textOf(LISTED)).toEqual(['rs1 (7-1007-A-T)It can also mean 7-1007-A-G. It may have further alleles.']);

  // The same check has to meet a change that comes with the input, where the message starts with
  // the text from `writtenAs`.
  const ofAddress = { pos: 1007, type: 'sub', ref: 'A', alt: 'T.', writtenAs: '7-1007-A-T.' } as const;
  viewer.setInput('inputData', { ...gene(SMALL_GENE), mutations: [ofAddress] });
  await rendered();
  expect(textOf(LISTED)).toEqual([]);
  expect(errors()).toEqual([expect.stringContaining('7-1007-A-T.: "T." is no allele.')]);
});

it('keeps an earlier change of the base that a typed insertion hangs on', async () => {
  await showPanel();
  for (const request of await add('7-1009-A-C', '7-1009-A-AGGG', '7-1009-T-TGGG')) request.flush([]);
  await rendered();
  // The insertion loses its leading A and moves from 1009 to 1010. Written with that A, it would
  // turn AAC back into AAA, and the second residue would read K.
  expect(textOf(LISTED)).toEqual(['7-1009-A-C', '7-1009-A-AGGG (7-1010--GGG)']);
  expect(errors()).toEqual(['Error: Reference mismatch at 1009. Expected T×']);
  // AAA, with C for its last base, reads N.
  expect(textOf('#mut-aa [data-item] text').slice(0, 3)).toEqual(['M', 'N', 'G']);
});

it('reads the loss of an exon’s first base in the exon, from an address as when typed', async () => {
  const viewer = await showPanel();
  // The intron ends with the same base.
  const pieces = SMALL_GENE.map((piece, index): Piece => (index === 4 ? ['exon', 'GGGGTTCTAA'] : piece));
  // The G at 1017 ends the intron and the one at 1018 now starts the exon, so losing either gives
  // the same sequence. Counted in the intron, the loss would break the splice site; counted in the
  // exon, it shifts the reading frame.
  const ofAddress = { pos: 1017, type: 'del', ref: 'G', alt: '', writtenAs: '7-1016-AG-A' } as const;
  viewer.setInput('inputData', { ...gene(pieces), mutations: [ofAddress] });
  await rendered();
  const shown = () => textOf('app-sequence-summary').join(' ');
  const fromAddress = shown();
  expect(fromAddress).not.toMatch(/No change|Splice site/);
  // A fresh input without mutations, so that the typed deletion isn't added to the one from the
  // address.
  viewer.setInput('inputData', gene(pieces));
  await rendered();
  for (const request of await add('7-1016-AG-A')) request.flush([]);
  await rendered();
  expect(shown()).toBe(fromAddress);
});
