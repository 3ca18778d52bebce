/*
 * Pastes lines into the liftover page and checks what is sent, which places are linked and what is
 * said about those without a match. The helpers set up the page with a test API and fill in the
 * text; the later tests cover a replaced request, failures and the limit of lines.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { expect, it } from 'vitest';
import type { LiftoverEntry } from '#shared/genome-records';
import { provideTestApi, settle, takeRequests } from '../frame/api/api.fixture';
import { all, answeredRequest, buttons, first, press, rendered, textOf } from '../screen.fixture';
import { PageLiftoverComponent } from './page-liftover';

/**
 * Without an `end` the place is a single position.
 */
const at = (start: number, end = start) => ({ chr: '7', start, end });

function open(): void {
  TestBed.configureTestingModule({ providers: [provideTestApi(), provideRouter([])] });
  TestBed.createComponent(PageLiftoverComponent);
}

function paste(text: string): void {
  Object.assign(first('textarea'), { value: text }).dispatchEvent(new Event('input'));
  // Renders at once, so that the state of the button already fits the new text.
  TestBed.tick();
}

const links = () => all('td a').map((link) => link.getAttribute('href'));

it('sends the lines that are not blank, and links the places of hg38 alone', async () => {
  open();
  paste(' 7:1 \r\n\n7:1-2\n7-1-A-T\nY-1\nx');
  press('Submit');
  // `Y-1` has a source but no target, and `x` has neither, so the two lead to different messages.
  const entries: LiftoverEntry[] = [
    { query: '7:1', type: 'POINT', source: at(1), target: at(11) },
    { query: '7:1-2', type: 'INTERVAL', source: at(1, 2), target: at(11, 12) },
    { query: '7-1-A-T', type: 'VARIANT', source: at(1), target: at(11), ref: 'A', alt: 'T' },
    { query: 'Y-1', type: 'POINT', source: { chr: 'Y', start: 1, end: 1 } },
    { query: 'x', type: 'UNKNOWN' },
  ];
  const request = await answeredRequest('POST', '/api-x/liftover', { from: 'hg19', dest: 'hg38', entries });
  // Blanks and the carriage return around `7:1` are cut, and the empty line is gone.
  expect(request.body).toEqual(['7:1', '7:1-2', '7-1-A-T', 'Y-1', 'x']);
  expect([request.params.get('from'), request.params.get('dest')]).toEqual(['hg19', 'hg38']);
  // The sources are on hg19 and get no link, and two entries have no target, which leaves three
  // links.
  expect(links()).toEqual(['/position/hg38/7-11', '/position/hg38/7-11-12', '/variant/hg38/7-11-A-T']);
  // Each row has two of these cells, so six are skipped to reach the row of `Y-1`.
  expect(textOf('tbody td').slice(6)).toEqual([
    'Y-1',
    'no known place in hg38',
    ...Array(2).fill('QUERY NOT RECOGNIZED'),
  ]);

  // In this direction the sources are the places on hg38, so `Y-1` is linked although it has no
  // target.
  first('[value="hg38-hg19"]').click();
  press('Submit');
  await answeredRequest('POST', '/api-x/liftover', { from: 'hg38', dest: 'hg19', entries });
  expect(links()).toEqual([
    '/position/hg38/7-1',
    '/position/hg38/7-1-2',
    '/variant/hg38/7-1-A-T',
    '/position/hg38/Y-1',
  ]);
});

it('shows the answer to the newest list, whichever comes last', async () => {
  open();
  // The second list is submitted before the first has an answer.
  for (const text of ['7:1', '7:2']) {
    paste(text);
    press('Submit');
    await rendered();
  }
  const [older, newer] = takeRequests();
  expect(older?.cancelled).toBe(true);
  newer?.flush({ from: 'hg19', dest: 'hg38', entries: [{ query: '7:2', type: 'UNKNOWN' }] });
  await settle();
  expect(textOf('tbody th')).toEqual(['7:2']);
});

// Status 0 means that no response came, so there is no message of the service to show.
it.each([
  [500, { message: 'The disk is full.' }, 'Some error: 500: The disk is full.'],
  [0, null, 'Some error: 0: The service cannot be reached.'],
])('says why the request failed with %i, and keeps the text', async (status, body, text) => {
  open();
  paste('7:1');
  press('Submit');
  await answeredRequest('POST', '/api-x/liftover', body, status);
  expect([textOf('app-inline-error'), all('table')]).toEqual([[text], []]);
  expect(first('textarea')).toHaveProperty('value', '7:1');
});

it('takes a hundred lines and no more', () => {
  open();
  // The line break at the end makes a hundred-and-first line, which is over the limit even though
  // it is blank.
  for (const [text, disabled] of [
    ['', true],
    [Array(100).fill('7:1').join('\n'), false],
    [`${Array(100).fill('7:1').join('\n')}\n`, true],
  ] as const) {
    paste(text);
    expect(buttons('Submit')[0]?.disabled).toBe(disabled);
  }
});
