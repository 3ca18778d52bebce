/*
 * Searches three samples by way of the API and compares names, order and count with what is
 * expected. All tests share one backend, filled before the first test is registered. None adds a
 * fourth sample, so the counts hold; the restart comes in the last one.
 */
import assert from 'node:assert/strict';
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { after, test } from 'node:test';
import type { QueryOf } from '#shared/api/outgoing';
import { getSampleDetails, listAnalyses } from '#shared/api/samples';
import { startTestBackend } from '../backend.fixture.ts';
import { openFile } from './open.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());

async function open(name: string) {
  const path = join(backend.filesDir, `${name}.bed`);
  await writeFile(path, 'chr1\t5\t10\n');
  return openFile(backend, path);
}

const NEWEST_FIRST = ['x[1]*', 'Müller mother', 'MÜLLER child'];
// One after the other, oldest first: at equal dates the higher number decides the order of the
// list.
for (const name of NEWEST_FIRST.toReversed()) await open(name);

const list = (query: QueryOf<typeof listAnalyses> = {}) => backend.call(listAnalyses, { query });

/**
 * Signs such as `*` and `[` must be found as themselves. "local-muller_m" fits only the mother,
 * since the public id drops the umlaut's dots and turns the space into "_". The assignment 0 is a
 * filter too and must not count as unset.
 */
const SEARCHES: [QueryOf<typeof listAnalyses>, string[]][] = [
  [{ q: ' ', sampleName: '', projectName: '', labelsExcluded: 'CITO' }, NEWEST_FIRST],
  [{ q: 'müller' }, ['Müller mother', 'MÜLLER child']],
  [{ q: 'Child  müller' }, ['MÜLLER child']],
  [{ q: 'child x[', qOperator: 'OR' }, ['x[1]*', 'MÜLLER child']],
  [{ q: 'child mother', qOperator: 'OR', path: 'MOTHER.BED' }, ['Müller mother']],
  [{ q: 'local-muller_m' }, ['Müller mother']],
  [{ sampleName: '*' }, ['x[1]*']],
  [{ labels: 'CITO' }, []],
  [{ assignment: 0 }, []],
  [{ organization: 7 }, []],
  [{ createdBefore: '2020-01-01T00:00:00Z' }, []],
  [{ createdAfter: '2020-01-01T00:00:00Z' }, NEWEST_FIRST],
];

for (const [query, names] of SEARCHES) {
  test(`the list for ${JSON.stringify(query)}`, async () => {
    const { analysis, size } = await list(query);
    assert.deepEqual([analysis.map(({ name }) => name), size], [names, names.length]);
  });
}

// Page 2 skips two of the three, which leaves the oldest, while `size` stays 3.
test('a later page counts all pages', async () => {
  assert.partialDeepStrictEqual(await list({ page: 2, pageSize: 2 }), {
    analysis: [{ name: 'MÜLLER child' }],
    size: 3,
    page: 2,
  });
});

test("somebody else's samples are neither listed nor found by number", async () => {
  const anna = (await backend.people()).user('anna');
  assert.deepEqual(await anna.call(listAnalyses), { analysis: [], size: 0, page: 1 });
  assert.equal((await anna.attempt(getSampleDetails, { query: { id: '1' } })).status, 404);
});

// The file is written anew at the same path, and neither that nor the restart may yield a second
// identity.
test('a sample keeps its number when it is opened again, and is found by it', async () => {
  const [before] = (await list({ q: 'mother' })).analysis;
  await backend.restart();
  await open('Müller mother');
  const { summary } = await backend.call(getSampleDetails, { query: { id: String(before?.id) } });
  assert.deepEqual([summary.id, summary.publicId], [before?.id, before?.publicId]);
});
