/*
 * Mounts the log page against faked HTTP answers, then compares the state text and the table cells
 * with what each answer should give.
 */
import { expect, it } from 'vitest';
import { answer, textOf } from '../../../screen.fixture';
import { open } from '../administration.fixture';
import { PageLogComponent } from './page-log';

// A null body with status 200 is not an empty log: the page goes on saying "Loading...".
it.each([
  [[], 200, 'No log entries available.'],
  [null, 200, 'Loading...'],
  [{ detail: 'Only an administrator may do this.' }, 403, /^The log could not be loaded.*Only an administrator/s],
])('calls the log empty only when it is: %j with %i', async (body, status, text) => {
  open(PageLogComponent);
  await answer('GET', '/api-x/log', body, status);
  expect(textOf('app-screen-state')).toEqual([expect.stringMatching(text)]);
});

// The first entry has a publicId and a sampleId, so both cells link; the second lacks both and
// stays plain text.
it('links only to a profile and a sample that open', async () => {
  open(PageLogComponent);
  await answer('GET', '/api-x/log', [
    { user: { id: 2, publicId: 'p2', name: 'Anna' }, sampleId: '7', sample: { name: 'Trio 7' } },
    { user: { id: 1, name: 'Local' }, sample: { name: '#8' } },
    {},
  ]);
  expect(textOf('td:nth-child(2)')).toEqual(['Anna (2)', 'Local (1)', '']);
  expect(textOf('td:nth-child(3)')).toEqual(['Trio 7', '#8', '']);
  expect(textOf('td a')).toEqual(['Anna (2)', 'Trio 7']);
});
