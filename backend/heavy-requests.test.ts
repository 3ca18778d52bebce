// One thread answers everybody, so no request may keep the others waiting, however much its sender puts into it.
import assert from 'node:assert/strict';
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { convertNotations } from '#shared/api/genes';
import { suggestPlaces } from '#shared/api/places';
import { saveFilterPreset } from '#shared/api/presets';
import { renderSampleReport } from '#shared/api/reports';
import { login } from '#shared/api/sign-in';
import { createAnalysis } from '#shared/api/submission';
import { searchRecords } from '#shared/api/tables';
import { findOtherGeneNames, suggestTerms } from '#shared/api/terms';
import { annotateUploadedVcf } from '#shared/api/tools';
import { addVariantComment, addVariants, archive, copyWorkspace, createWorkspace } from '#shared/api/workspaces';
import type { QueryNode } from '#shared/query-model';
import { TEST_PASSWORD } from './account/people.fixture.ts';
import { startTestBackend } from './backend.fixture.ts';
import { whileOthersAsk } from './http/others-ask.fixture.ts';
import { docxTemplate } from './reports/docx-template.fixture.ts';
import { openFile } from './samples/open.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());
const people = await backend.people();

const COLUMNS = '#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\n';
const path = join(backend.filesDir, 'patient.vcf');
// One record keeps the page that the others ask for cheap, so that a delay comes from the heavy
// request beside it.
await writeFile(path, `##fileformat=VCFv4.2\n${COLUMNS}1\t5\t.\tA\tC\t.\t.\t.\n`);
const { fileLocation } = await openFile(backend, path);
const search = (conditions?: QueryNode) =>
  backend.attempt(searchRecords, {
    params: { sampleId: 'any' },
    query: { databaseId: fileLocation },
    body: { conditions },
  });

const askForPage = async () => assert.equal((await search()).status, 200);

/**
 * Each level joins 90 conditions by OR and holds the next level beside them, so a depth of 95
 * makes 96 levels and 8,640 conditions.
 */
function nestedFilter(depth: number): QueryNode {
  const alternatives = Array.from({ length: 90 }, (_, index) => ({
    column: 'ref',
    operator: 'NOT_IN' as const,
    value: [`A${index}`, 'G'],
  }));
  return { op: 'AND', en: [{ op: 'OR', en: alternatives }, ...(depth > 0 ? [nestedFilter(depth - 1)] : [])] };
}

/** Says in its directory that its first part unpacks to 100 MB. */
function packedTemplate(): Uint8Array<ArrayBuffer> {
  const bytes = docxTemplate(['{sampleName}']);
  // The whole underlying buffer is searched, so the offset fits the DataView on that same buffer.
  // In an entry of a ZIP directory the unpacked size stands 24 bytes in, as 32 bits with the low
  // byte first. Only this claim changes; the content stays small.
  const entry = Buffer.from(bytes.buffer).indexOf('PK\x01\x02');
  new DataView(bytes.buffer).setUint32(entry + 24, 100_000_000, true);
  return bytes;
}

const tryTemplate = (bytes: Uint8Array<ArrayBuffer>) =>
  backend.attempt(renderSampleReport, { body: { template: new File([bytes], 'report.docx') } });

/**
 * Each title has a function that sends the request, and the words that its refusal must hold.
 * Functions are needed so that a request starts within its own test and not while this table is
 * built.
 */
const HEAVY: Record<string, [send: () => Promise<Response>, refusal: RegExp]> = {
  'texts to convert': [
    () => people.nobody.attempt(convertNotations, { body: Array(82_500).fill('TTN:p.R1H') }),
    /at most 10,000 texts/,
  ],
  'genes of a panel': [
    () => people.nobody.attempt(findOtherGeneNames, { body: Array(200_000).fill({ symbol: 'P53' }) }),
    /at most 50,000/,
  ],
  'a header': [
    () => {
      // A line of 36 characters, 200,000 times, makes 7.2 million characters, closed by the column
      // line as in an ordinary VCF.
      const header = `##fileformat=VCFv4.2\n${'##contig=<ID=chr1,length=248956422>\n'.repeat(200_000)}${COLUMNS}`;
      return people.nobody.attempt(annotateUploadedVcf, { body: { file: new File([header], 'a.vcf') } });
    },
    /header is too long/,
  ],
  'a filter': [() => search(nestedFilter(95)), /at most 200 conditions/],
  'parts of texts in a filter': [
    () => search({ column: 'ref', operator: 'LIKE_ANY', value: Array.from({ length: 20_000 }, (_, i) => `%${i}%`) }),
    /at most 1,000/,
  ],
  'a template with a list within itself': [
    () => tryTemplate(docxTemplate(['{#variants}'.repeat(60) + '{/variants}'.repeat(60)])),
    /stands within itself/,
  ],
  'a template that unpacks to far more': [() => tryTemplate(packedTemplate()), /unpacks to more than/],
};

for (const [title, [send, refusal]] of Object.entries(HEAVY)) {
  test(`nobody waits for ${title}, and the sender is told`, async () => {
    const answer = await whileOthersAsk(askForPage, send());
    assert.match(await answer.text(), refusal);
    assert.ok(answer.status === 400 || answer.status === 422, String(answer.status));
  });
}

test('nobody waits for a search for one word that stands there thousands of times', async () => {
  // These 14,000 characters hold one word 7,000 times. Unlike the requests above, this one is not
  // refused, so it must also find something.
  const found = people.nobody.call(suggestTerms, { query: { q: 'a '.repeat(7000) } });
  assert.ok((await whileOthersAsk(askForPage, found)).length > 0);
});

test('nobody waits for a search for a place in hundreds of areas', async () => {
  // Two hundred one-letter parts between commas. Only the waiting of the others is checked, not
  // what is found.
  const found = people.user('traveller').call(suggestPlaces, { query: { q: 'a,'.repeat(200), limit: 5 } });
  await whileOthersAsk(askForPage, found);
});

test('what one answer holds together has a greatest size, and what is full still takes notes', async () => {
  const anna = people.user('collector');
  const { publicId } = await anna.call(createAnalysis, { body: { analysisName: 'Anna', experimentType: 'VCF' } });
  const { id: workspaceId } = await anna.call(createWorkspace, { body: { samplePublicId: publicId } });
  const add = (id: string, hgvsP: string) => {
    const variantRef = { type: 'NUCLEAR_SNV', sourceId: 'file', variantId: id } as const;
    const variant = { id, variantRef, variantSnapshot: { hgvsP } };
    return anna.attempt(addVariants, { params: { workspaceId }, body: { additions: [{ variant }] } });
  };
  // Of two texts of 17 million characters the first fits, and the second, which would make 34
  // million together, does not. A copy of the workspace would double the first text and is refused
  // likewise.
  assert.equal((await add('a', 'A'.repeat(17e6))).status, 200);
  assert.match(await (await add('b', 'A'.repeat(17e6))).text(), /notebooks of this sample are full/);
  assert.match(await (await anna.attempt(copyWorkspace, { params: { workspaceId } })).text(), /are full/);
  const body = { commentText: 'Confirmed' };
  await anna.call(addVariantComment, { params: { workspaceId, variantId: 'a' }, body });
  await anna.call(archive, { params: { workspaceId }, body: {} });

  const save = (name: string) =>
    anna.attempt(saveFilterPreset, { body: { namespace: 'collector', name, description: 'A'.repeat(4_000_000) } });
  const saved = [];
  // Saved one after the other, so that it is certain which one fails: eight texts of 4 million
  // characters make 32 million and fit, the ninth would make 36 million and gets 422.
  for (const name of 'abcdefghi') saved.push((await save(name)).status);
  assert.deepEqual(saved, [...Array(8).fill(200), 422]);
});

test('a record that is nested so deeply that it could never be signed is refused', async () => {
  // 900 objects, each within the one before. As JSON this is valid, so only the depth speaks
  // against it.
  const nested = JSON.parse(`${'{"a":'.repeat(900)}1${'}'.repeat(900)}`);
  const answer = await backend.attempt(saveFilterPreset, {
    body: { namespace: 'local', name: 'deep', conditions: nested },
  });
  assert.equal(answer.status, 400);
});

test('a right password is answered while many wrong ones still wait', async () => {
  people.user('anna');
  const signIn = (username: string, password: string) => people.nobody.call(login, { body: { username, password } });
  let wrong = 0;
  // All 24 wrong sign-ins start at once, before the right one is sent, and `wrong` counts those
  // answered so far.
  const flood = Array.from({ length: 24 }, async () => {
    if (!(await signIn('nobody', 'x'))) wrong++;
  });
  assert.equal(await whileOthersAsk(askForPage, signIn('anna', TEST_PASSWORD)), true);
  // Taken strictly in turn, all 24 would come first. Fewer than 12 means that the right one
  // overtook more than half of them.
  assert.ok(wrong < 12, `${wrong} were checked before it`);
  // The rest must be answered before the backend is closed.
  await Promise.all(flood);
});

/**
 * What the walk below reads of a validation schema. All of it is optional, since a schema of one
 * kind lacks the parts of another.
 */
interface Schema {
  type?: string;
  pipe?: Schema[];
  item?: Schema;
  wrapped?: Schema;
  entries?: Record<string, Schema>;
  options?: Schema[];
}

test('every list that a request takes has a greatest length', () => {
  // A pipe may hold a schema with a pipe of its own, so the limit is looked for at every depth.
  const isBounded = ({ type, pipe = [] }: Schema): boolean => type === 'max_length' || pipe.some(isBounded);
  // Names each list without a limit by the keys that lead to it, such as `POST /things ids`.
  // Whatever has an `item` counts as a list. Items, wrapped schemas, options and entries are
  // walked as well, so a list within a list is found even if the outer one is bounded.
  function endless(schema: Schema | undefined, name: string): string[] {
    if (!schema) return [];
    const { item, wrapped, entries = {}, options = [] } = schema;
    return [
      ...(item && !isBounded(schema) ? [name] : []),
      ...[item, wrapped, ...options].flatMap((part) => endless(part, name)),
      ...Object.entries(entries).flatMap(([key, entry]) => endless(entry, `${name} ${key}`)),
    ];
  }
  // An upload has its schemas under `fields`, a body of kind "schema" is walked itself, and any
  // other body is passed over.
  const lists = backend.routes().flatMap(({ endpoint: { method, path, query, body } }) => {
    const content = body?.kind === 'upload' ? body.fields : body?.kind === 'schema' ? body : undefined;
    return [query, content].flatMap((schema) => endless(schema, `${method} ${path}`));
  });
  assert.deepEqual(lists, []);
});
