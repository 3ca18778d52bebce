/*
 * Checks the served documents against a running test backend: each listed one is fetched, and its
 * bash examples are split into words and sent as real requests. The account, its key and a saved
 * classification are made before the tests, because the examples sign in with that key and must
 * not get empty answers. Names outside the list must give 404, and the page on data sources must
 * credit the built-in data sets.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { saveClassification } from '#shared/api/acmg';
import { getDocument } from '#shared/api/documents';
import { startTestBackend } from '../backend.fixture.ts';
import { BUILT_IN } from '../genes/data-sets.ts';
import { DOCUMENTS } from './document-routes.ts';

const backend = await startTestBackend();
const people = await backend.people();
after(() => backend.close());

const anna = people.user('anna');
// So that no list in an example is empty.
await anna.call(saveClassification, {
  body: { chr: '17', pos: 7675088, ref: 'C', alt: 'T', classificationResult: { verdict: 'Pathogenic' } },
});
const VARIABLES: Record<string, string> = { $MIREVO_KEY: `${anna.email}:${people.keyOf(anna).key}` };
const read = (slug: string) => people.nobody.call(getDocument, { params: { file: `${slug}.md` } });

/** The words of a command as a shell would see them. */
function shellWords(command: string): string[] {
  // Lines that end in a backslash are joined first. Quoted parts are tried before bare ones, so
  // `-d '{"a": 1}'` stays two words although the body contains a space.
  const words = command.replaceAll('\\\n', ' ').match(/'[^']*'|"[^"]*"|[^\s'"]+/g) ?? [];
  return words.map((word) => {
    const bare = word.replace(/^(['"])(.*)\1$/s, '$2');
    // As in a shell, single quotes expand nothing. In double quotes a variable is replaced only if
    // it is the whole word: "$MIREVO_KEY" becomes the login and key, but "x$MIREVO_KEY" stays as
    // it is.
    return word.startsWith('"') ? (VARIABLES[bare] ?? bare) : bare;
  });
}

function runCurl(command: string): Promise<Response> {
  const [program, ...words] = shellWords(command);
  const valueOf = (option: string) => (words.includes(option) ? words[words.indexOf(option) + 1] : undefined);
  const [body, login] = [valueOf('-d'), valueOf('-u')];
  const address = words.find((word) => word.startsWith('http'));
  // Only `-d` and `-u` are understood. With both, 1 + 2 * 2 = 5 words must follow `curl`: the
  // address and two pairs. A further option changes the count and fails here, instead of being
  // ignored by the request below.
  assert.deepEqual([program, words.length], ['curl', 1 + 2 * [body, login].filter(Boolean).length], command);
  return fetch(address ?? '', {
    method: body === undefined ? 'GET' : 'POST',
    headers: login ? { Authorization: `Basic ${btoa(login)}` } : {},
    body,
  });
}

for (const slug of DOCUMENTS) {
  test(`"${slug}" is served, and its printed requests succeed as they stand`, async () => {
    const text = await read(slug);
    assert.match(text, /^---\ntitle: \S.*\ndescription: \S.*\n---\n\n# \S/);
    // A mark that was not filled in would still show its double braces.
    assert.doesNotMatch(text, /\{\{/);
    for (const [, command = ''] of text.matchAll(/```bash\n(.*?)\n```/gs)) {
      const answer = await runCurl(command);
      const content = await answer.text();
      assert.ok(answer.ok, `${command}\n${answer.status}: ${content}`);
      // A successful status is not enough: an empty list, null, an empty body, or an answer that
      // mentions an error or UNKNOWN would make a useless example.
      assert.doesNotMatch(content, /^(\[\]|null|)$|"error"|UNKNOWN/, `${command}\n${content}`);
    }
  });
}

test('no other file can be read', async () => {
  // `constructor.md` would slip through a lookup by key in a plain object, which inherits that
  // name.
  for (const file of ['other.md', 'api', '../documents/api.md', '..%2fapi.md', 'constructor.md']) {
    assert.equal((await people.nobody.attempt(getDocument, { params: { file } })).status, 404, file);
  }
});

test('every built-in data set is credited', async () => {
  const text = await read('datasources');
  for (const { name, version, licence, credit } of Object.values(BUILT_IN)) {
    for (const part of [name, version, licence, credit]) assert.ok(text.includes(part), part);
  }
});
