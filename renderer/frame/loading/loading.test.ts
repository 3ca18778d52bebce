/*
 * Tries the loading helpers together on one small screen: a list read through `keepingLast`, with
 * `LoadState` in its place while there is no value, and a button whose `action` reports to
 * `InlineError`. Requests stay open until a test answers them, so it can look at the screen in
 * between. The texts on the page are compared, as a user would read them.
 */
import { HttpClient } from '@angular/common/http';
import { Component, ErrorHandler, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { describe, expect, it, vi } from 'vitest';
import { press, textOf } from '../../screen.fixture';
import { expectRequest, provideTestApi, settle, takeRequests } from '../api/api.fixture';
import { action } from './action';
import { InlineError } from './inline-error';
import { keepingLast } from './keeping-last';
import { LoadState } from './load-state';

@Component({
  imports: [InlineError, LoadState],
  template: `
    <main>
      @if (keys.hasValue()) {
        {{ keys.value().join() || 'No keys' }}
      } @else {
        <app-load-state failed="Not loaded." [of]="keys" />
      }
    </main>
    <button (click)="add.run()">Add</button>
    <app-inline-error [text]="add.failure()" />
  `,
})
class Keys {
  private readonly http = inject(HttpClient);
  readonly search = signal('');
  /**
   * The search text is the resource's parameter, so setting `search` starts a new request.
   */
  readonly keys = keepingLast(
    rxResource({ params: this.search, stream: ({ params: q }) => this.http.get<string[]>('/keys', { params: { q } }) }),
  );
  readonly add = action(() => firstValueFrom(this.http.post('/add', {})), 'Not added.');
}

function open() {
  const handleError = vi.fn();
  TestBed.configureTestingModule({
    providers: [provideTestApi(), { provide: ErrorHandler, useValue: { handleError } }],
  });
  const fixture = TestBed.createComponent(Keys);
  return { fixture, page: fixture.componentInstance, handleError };
}

/**
 * The tick makes a resource send its request, which must be open before it can be answered.
 * Settling then brings the answer onto the page.
 */
async function reply(method: string, path: string, body: object | null, status = 200) {
  TestBed.tick();
  expectRequest(method, path).flush(body, { status, statusText: `${status}` });
  await settle();
}

describe('a read', () => {
  // A 500 shows the server's detail under the heading. The 502 has no body, so only the heading
  // and the button remain. A 501 means not installed: neither heading nor button, as trying again
  // would not help.
  it.each([
    [500, { detail: 'The disk is full.' }, ['Not loaded.', 'The disk is full.', 'Try again']],
    [502, null, ['Not loaded.', 'Try again']],
    [501, { detail: 'ClinVar is not installed.' }, ['ClinVar is not installed.']],
  ])('words a %i for the user', async (status, body, texts) => {
    open();
    await reply('GET', '/keys', body, status);
    expect(textOf('main :is(p, button)')).toEqual(texts);
  });

  it('keeps its rows during the next search, but not over a failure', async () => {
    const { page } = open();
    await reply('GET', '/keys', ['a']);
    expect(textOf('main')).toEqual(['a']);
    page.search.set('b');
    // The request for `b` is still open, and `keepingLast` goes on giving the rows of the search
    // before.
    expect(textOf('main')).toEqual(['a']);
    await reply('GET', '/keys', null, 500);
    press('Try again');
    // The failure has cleared the kept value, so the retry shows the loading state and not the old
    // `a`.
    expect(textOf('main')).toEqual(['Loading...']);
    // An empty list is a real answer: `hasValue()` is true and the screen's own text for no keys
    // appears.
    await reply('GET', '/keys', []);
    expect(textOf('main')).toEqual(['No keys']);
  });

  it('drops an answer that is older than a change', async () => {
    const { page } = open();
    TestBed.tick();
    // Takes the first request without answering it, so that the reload meets one still under way.
    const [older] = takeRequests();
    page.keys.reload();
    await reply('GET', '/keys', ['new']);
    expect([older?.cancelled, textOf('main')]).toEqual([true, ['new']]);
  });
});

describe('an action', () => {
  it('runs once for two presses, and shows its failure in one place until the next run', async () => {
    const { handleError } = open();
    press('Add');
    // `isRunning` is set before the work starts, so this second press returns at once and sends
    // nothing.
    press('Add');
    await reply('POST', '/add', { detail: 'Ten is the limit.' }, 409);
    expect(textOf('app-inline-error')).toEqual(['Not added. Ten is the limit.']);
    // The screen is still there to show the failure, so reporting it to the handler as well would
    // tell it twice.
    expect(handleError).not.toHaveBeenCalled();
    press('Add');
    // The old failure goes when the new run starts, not when its answer comes.
    expect(textOf('app-inline-error')).toEqual(['']);
  });

  it('reports a failure that comes after its screen has gone', async () => {
    const { fixture, handleError } = open();
    press('Add');
    // Destroying the screen does not stop the work. Its failure finds the owner destroyed and goes
    // to the `ErrorHandler`, with the same text that the screen would have shown.
    fixture.destroy();
    await reply('POST', '/add', null, 500);
    expect(handleError.mock.lastCall?.[0].message).toBe('Not added. Please try again.');
  });
});
