/*
 * Opens the page at addresses with and without usable sequences and follows the scoring requests,
 * which come one after the other for each pair. The tests check that an address is analysed once,
 * that a newer one replaces it, and that failures and oversized input reach the error handler,
 * whose mock is shared by the tests.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router, withComponentInputBinding } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { expect, it, vi } from 'vitest';
import { provideTestApi, takeRequests } from '../frame/api/api.fixture';
import { all, answer, buttons, first, press, rendered, textOf } from '../screen.fixture';
import { PageMaxentscanComponent } from './page-maxentscan';

const RESOURCE = '/api-x/v1/maxentscan';
/**
 * 23 bases are the least the page accepts, and one repeated base shows which sequence a request or
 * a strip belongs to.
 */
const [A, C, G] = ['A', 'C', 'G'].map((base) => base.repeat(23));
/**
 * A sequence of 23 bases has 23 - 9 + 1 = 15 windows of nine bases and a single one of 23.
 */
const scores = { scores5: Array(15).fill(1), scores3: [2] };
const handleError = vi.fn();

async function open(address: string): Promise<RouterTestingHarness> {
  const routes = [{ path: 'tools/maxentscan', component: PageMaxentscanComponent }];
  TestBed.configureTestingModule({
    providers: [
      provideTestApi(),
      provideRouter(routes, withComponentInputBinding()),
      { provide: ErrorHandler, useValue: { handleError } },
    ],
  });
  return RouterTestingHarness.create(`/tools/maxentscan${address}`);
}

const strips = () => all('app-maxentscan-splice-strength-sequence').length;
const bases = () => new Set(textOf('app-maxentscan-splice-strength-sequence .border.size-7'));

it('compares the sequences of an address once, and again only for other ones', async () => {
  const harness = await open(`?wt=${A}&mut=${C}&from=mail`);
  expect(await answer('POST', RESOURCE, scores)).toBe(A);
  expect(await answer('POST', RESOURCE, scores)).toBe(C);
  // One strip is for donor sites and one for acceptor sites.
  expect([strips(), bases()]).toEqual([2, new Set(['A', 'C'])]);
  await rendered();
  // By now the page has written its own address, which must not lead to a second analysis.
  expect(takeRequests()).toEqual([]);

  // Typing is never undone by the address that the page writes.
  Object.assign(first('#mut'), { value: ` ${G?.toLowerCase()} ` }).dispatchEvent(new Event('input'));
  press('Visualize Impact');
  await rendered();
  // The old strips are gone as soon as the new analysis starts.
  expect(strips()).toBe(0);
  await answer('POST', RESOURCE, scores);
  // The request carries the trimmed text in capitals, while the address and the field keep it as
  // typed. The parameter `from` survives.
  expect(await answer('POST', RESOURCE, scores)).toBe(G);
  expect(TestBed.inject(Router).parseUrl(TestBed.inject(Router).url).queryParams).toEqual({
    wt: A,
    mut: ` ${G?.toLowerCase()} `,
    from: 'mail',
  });
  expect(first('#mut')).toHaveProperty('value', ` ${G?.toLowerCase()} `);

  await harness.navigateByUrl(`/tools/maxentscan?wt=${C}&mut=${C}`);
  await rendered();
  // Just the first sequence of the pair has been sent so far; cancelling it also keeps the second
  // from being sent.
  const [older] = takeRequests();
  await harness.navigateByUrl(`/tools/maxentscan?wt=${G}&mut=${G}`);
  await rendered();
  expect(older?.cancelled).toBe(true);
  await answer('POST', RESOURCE, scores);
  await answer('POST', RESOURCE, scores);
  expect(bases()).toEqual(new Set(['G']));
  // `ACGT` is too short to be analysed, but the strips of the last address still have to go.
  await harness.navigateByUrl(`/tools/maxentscan?wt=ACGT&mut=${G}`);
  expect(strips()).toBe(0);
});

it('fills in sequences that are too short, and runs nothing', async () => {
  await open(`?wt=${A}&mut=ACGT`);
  await rendered();
  expect([takeRequests(), buttons('Visualize Impact')[0]?.disabled]).toEqual([[], true]);
  expect(first('#mut')).toHaveProperty('value', 'ACGT');
});

it('hands on why a sequence could not be scored, and takes the next one', async () => {
  await open(`?wt=${A}&mut=${C}`);
  await answer('POST', RESOURCE, { message: 'Only bases, please.' }, 400);
  // The reason given by the service follows the sentence of the page.
  expect(handleError.mock.lastCall?.[0].message).toBe('The sequences were not compared. Only bases, please.');
  expect([strips(), buttons('Visualize Impact')[0]?.disabled]).toEqual([0, false]);
});

it('does not start an alignment that would not fit', async () => {
  await open('');
  for (const id of ['wt', 'mut']) {
    // Two texts of 5001 bases make 5002 × 5002 = 25,020,004 cells, which is over the limit.
    Object.assign(first(`#${id}`), { value: 'A'.repeat(5001) }).dispatchEvent(new Event('input'));
  }
  press('Visualize Impact');
  await rendered();
  expect(takeRequests()).toEqual([]);
  expect(handleError.mock.lastCall?.[0].message).toMatch(/too long/);
});
