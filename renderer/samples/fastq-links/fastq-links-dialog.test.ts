/*
 * Drives the mounted dialog with faked answers through refused passwords, two failures and at last
 * a link, then checks the byte filter of the password generator by itself.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { DIALOG_REF } from '../../frame/dialogs/dialog-ref';
import { mount } from '../../query/query.fixture';
import { answer, buttons, press, rendered, textOf, type } from '../../screen.fixture';
import { FastqLinksDialogComponent } from './fastq-links-dialog';
import { randomPassword } from './random-password';

const ACTION = '/api-x/v1/sample-action/S/actions/GENERATE_FASTQ_LINK';

afterEach(() => vi.restoreAllMocks());

it('says why there is no link, and at last shows it with the password that was sent', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const data = { samplePublicId: 'S', sampleName: 'Anna' };
  mount(FastqLinksDialogComponent, {}, [{ provide: DIALOG_REF, useValue: { data } }]);
  await rendered();
  // The button is checked before the typing, so each round judges the password of the round
  // before, and the first one the empty box. 5 characters, a blank and 33 characters are all
  // refused; secret1 is then sent.
  for (const password of ['short', 'with blank', 'x'.repeat(33), 'secret1']) {
    expect(buttons('Submit')[0]?.disabled).toBe(true);
    type('Password', password);
    await rendered();
  }

  press('Submit');
  const sent = await answer('POST', ACTION, { detail: 'No server.' }, 501);
  expect(sent).toEqual({ samplePublicId: 'S', filename: 'Anna.7z', password: 'secret1' });
  expect(textOf('app-inline-error')).toEqual(['Failed to generate link: No server.']);
  press('Submit');
  await answer('POST', ACTION, {});
  expect(textOf('app-inline-error')).toEqual(['Failed to generate link: The answer holds no link.']);

  press('Submit');
  // Typed while the request is out: the result must still show secret1.
  type('Password', 'changed');
  await answer('POST', ACTION, { downloadUrl: 'https://files.example/a' });
  expect(document.body.textContent).toMatch(/Link Generated Successfully.*Password: secret1/s);
});

it('draws a password without the bytes that would favour some letters', () => {
  // `pop` takes from the end: 255 and 248 are thrown away, then 247 % 62 = 61 gives the last
  // character, 9.
  const bytes = [247, 248, 255];
  vi.spyOn(crypto, 'getRandomValues').mockImplementation((array) =>
    array instanceof Uint8Array ? array.fill(bytes.pop() ?? 0) : array,
  );
  expect(randomPassword()).toBe('9'.repeat(24));
});
