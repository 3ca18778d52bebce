// Two people save over each other, on every request that takes what its sender has seen. It is found in the service's
// list of routes: a new one only needs a line where the records are made, if it is about a new kind of record.
import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { after, test } from 'node:test';
import * as v from 'valibot';
import { saveClassification } from '#shared/api/acmg';
import type { Endpoint } from '#shared/api/endpoint';
import { addGenesListEntry, createGenesList } from '#shared/api/genes-lists';
import { createPenetranceEvidence } from '#shared/api/penetrance';
import { addVariantsListEntry, createVariantsList } from '#shared/api/variants-lists';
import { addVariant, addVariantToReport, createWorkspace } from '#shared/api/workspaces';
import * as enumerations from '#shared/enumerations';
import { isRecord, parseJson } from '#shared/json';
import { isSame } from '#shared/merged';
import type { Person } from './account/people.fixture.ts';
import { startTestBackend } from './backend.fixture.ts';
import { DATABASE_FILE } from './database/database.ts';
import { exampleRequests } from './http/example-request.fixture.ts';
import { storeSample } from './samples/stored-sample.fixture.ts';

const backend = await startTestBackend();
const people = await backend.people();
after(() => backend.close());

// An organisation's record is edited by its head and by administrators.
const [ada, ben, cleo] = [people.administrator('ada'), people.administrator('ben'), people.user('cleo')];
const lab = people.organization('lab', cleo, ada, ben, cleo);
const sample = storeSample(people, lab, 'shared');
const list = { name: 'rare', version: '1.0.0', ownerOrganizationId: lab };
const genesList = await ada.call(createGenesList, { body: list });
const gene = await ada.call(addGenesListEntry, { params: { id: genesList.id }, body: { symbol: 'TP53' } });
const variantsList = await ada.call(createVariantsList, { body: list });
const listed = await ada.call(addVariantsListEntry, {
  params: { id: variantsList.id },
  body: { cpraHg38: { chr: '1', pos: 1, ref: 'A', alt: 'C' } },
});
const notebook = await ada.call(createWorkspace, { body: { samplePublicId: sample.publicId } });
const variantRef = { type: 'NUCLEAR_SNV', sourceId: 'file', variantId: '1-1-A-C' } as const;
const params = { workspaceId: notebook.id };
await ada.call(addVariant, { params, body: { variant: { id: 'first', variantRef } } });
await ada.call(addVariantToReport, { params, body: { variantId: 'first' } });

const evidence = await ada.call(createPenetranceEvidence, { params: { hgncId: 4284 }, body: {} });
const judged = { chr: '1', pos: 1, ref: 'A', alt: 'C', classificationResult: { verdict: 'Benign' } } as const;
const classification = await ada.call(saveClassification, { body: judged });
const hubFolder = join(backend.settings.dataDir, 'hub', '@lab', 'rare', '1.0.0');
await mkdir(hubFolder, { recursive: true });
await writeFile(join(hubFolder, 'database.json'), JSON.stringify({ title: 'Rare' }));

/** Whom administrators edit: another record than those that act here. */
const dora = people.user('dora');

/**
 * Nothing says which of these a route wants. Each is tried as `:id` in the path together with each
 * as `id` in the body: 9 by 9, so 81 pairs at most.
 */
const IDS = [
  dora.id,
  sample.publicId,
  lab,
  genesList.id,
  gene.id,
  variantsList.id,
  listed.id,
  classification.id,
  '@lab/rare:1.0.0',
];
/**
 * These say which record is meant, so they are the same in every turn. If they differed, the saves
 * would be about different records and could not clash.
 */
const NAMED: Record<string, string | number> = {
  workspaceId: notebook.id,
  variantId: 'first',
  publicId: sample.publicId,
  hgncId: 4284,
  evidenceId: evidence.id,
  ownerOrganizationId: lab,
};
/** Values that no made-up text fits, or that are not the record's own. */
const LEFT_OUT = ['seen', 'targetManagedFileId', 'ownerUserId', 'shortName', 'staff', 'actor', 'columns'];

type Values = Record<string, unknown>;

/** What the person of this turn sends. Every value differs from the others' where its declaration allows. */
function requestOf(endpoint: Endpoint, turn: number, pathId: string | number, bodyId: string | number) {
  // Turn 0 makes the state that both editors have seen, turn 1 is the first save over it, and turn
  // 2 is the save that comes too late.
  const person = [cleo, ada, ben][turn] ?? cleo;
  const people: Record<string, string | number> = {
    assignment: person.id,
    reviewAssignment: person.id,
    userPublicId: person.publicId,
  };
  // The turn picks one value from each enumeration, such as the second one in turn 1. An
  // enumeration with too few values adds nothing.
  const options = Object.values(enumerations).flatMap((one) => Object.values(one)[turn] ?? []);
  const suggest = (name: string) => {
    // Offered as it is and as text, because a body may declare its `id` either way.
    if (name === 'id') return [bodyId, String(bodyId)];
    const known = NAMED[name] ?? people[name];
    if (known !== undefined) return [known];
    if (LEFT_OUT.includes(name)) return [];
    const text = `${person.login}-${name}`.toLowerCase();
    const others = [`${text}@clinic.example`, `2.0.${turn}`, `200${turn}-01-01`, 700_000 + turn, turn / 10];
    return [text, `https://${text}.example`, ...others, ...options];
  };
  // `:id` is filled in beforehand, because `suggest` knows that name only as the body's `id`, and
  // the two may belong to different records.
  const [, example] = exampleRequests({ ...endpoint, path: endpoint.path.replace(':id', String(pathId)) }, suggest);
  const body = parseJson(typeof example?.body === 'string' ? example.body : '');
  // `Object` turns a missing body into an empty one. The names are filtered once more here, so
  // that none of them is sent even if the example has a value for it.
  const sent = Object.entries(Object(body)).filter(([name]) => !LEFT_OUT.includes(name));
  return { path: example?.path ?? '', body: Object.fromEntries(sent) };
}

async function send(who: Person, { method }: Endpoint, { path, body }: ReturnType<typeof requestOf>, seen?: Values) {
  const headers = { ...who.headers, 'Content-Type': 'application/json' };
  // Without `seen` the key disappears from the JSON, so the request says nothing of what its
  // sender knew.
  const answer = await fetch(people.url(path), { method, headers, body: JSON.stringify({ ...body, seen }) });
  return { status: answer.status, text: await answer.text() };
}

function stored(): string {
  // Every row of every table as one text, so that a value can be searched for without knowing
  // where its route keeps it. The hub's file is added because it lies outside the database.
  // `using` closes the connection on return.
  using records = new DatabaseSync(join(backend.settings.dataDir, DATABASE_FILE), { readOnly: true });
  const tables = records.prepare(`SELECT name FROM sqlite_schema WHERE type = 'table'`).all();
  const rows = tables.map(({ name }) => records.prepare(`SELECT * FROM ${String(name)}`).all());
  return JSON.stringify(rows) + readFileSync(join(hubFolder, 'database.json'), 'utf8');
}

for (const { endpoint } of backend.routes()) {
  const { body: declared } = endpoint;
  // Only an object schema has `entries`. For a route without a body, or whose body has no `seen`,
  // this is undefined and no test is made.
  const seenSchema = declared && 'entries' in declared ? Object(declared.entries).seen : undefined;
  // A deletion puts nothing in the place of what it removes, and a preset is replaced as a whole.
  if (!seenSchema || endpoint.method === 'DELETE' || v.is(seenSchema, null)) continue;

  test(`${endpoint.method} ${endpoint.path} undoes nothing that its sender has not seen`, async () => {
    // The part of a body that `seen` can speak of: a field counts if the schema accepts an object
    // with that name alone. Fields inside `summary` are lifted to the top level first, next to the
    // body's own.
    const valuesOf = ({ body }: { body: Values }): Values =>
      Object.fromEntries(
        Object.entries({ ...body, ...Object(body['summary']) }).filter(([name]) => v.is(seenSchema, { [name]: 1 })),
      );

    // Whose records these are shows who gets an answer.
    const tries = IDS.flatMap((pathId) => IDS.map((bodyId) => [pathId, bodyId] as const));
    // Declared outside the loop because its last value is the result: the pair that was accepted,
    // or undefined once all of them were refused.
    let ids = tries[0];
    const refusals = new Set<string>();
    for (ids of tries) {
      // Ada sends the values of turn 0 here, whoever they are made from. The accepted request is
      // also the one that puts the common starting state in place.
      const { status, text } = await send(ada, endpoint, requestOf(endpoint, 0, ...ids));
      if (status < 300) break;
      refusals.add(text);
      ids = undefined;
    }
    assert.ok(ids, `It finds no record. Make one above. ${[...refusals].join(' ')}`);

    const [adas, bens] = [requestOf(endpoint, 1, ...ids), requestOf(endpoint, 2, ...ids)];
    const [seen, hers, his] = [valuesOf(requestOf(endpoint, 0, ...ids)), valuesOf(adas), valuesOf(bens)];
    // Only fields that the first save really changes can be undone by the second. One whose
    // declaration allows a single value is the same in each turn and drops out.
    const names = Object.keys(hers).filter((name) => !isSame(hers[name], seen[name]));
    assert.ok(names.length > 0, 'Its values are the same for everybody.');
    assert.equal((await send(ada, endpoint, adas, seen)).status < 300, true);

    const isList = (name: string) => Array.isArray(hers[name]);
    // A clash is a field that both changed, to different values. Lists are left out: additions
    // from both sides are expected to be merged, which the end of the test checks.
    const clashes = names.filter((name) => !isList(name) && !isSame(his[name], hers[name]));
    // Nobody else reaches a record of one's own: that is open in two windows.
    const isNamed = /:/.test(endpoint.path) || 'id' in bens.body || 'summary' in bens.body;
    // Ben repeats the first save and names its values as seen, which changes nothing but shows
    // whether he reaches the record. After a 404 Ada takes the second turn as well.
    const other = isNamed && (await send(ben, endpoint, adas, hers)).status !== 404 ? ben : ada;
    const answer = await send(other, endpoint, bens, seen);
    // This holds in both directions: a clash must be refused with 409, and without one the late
    // save must not be.
    assert.equal(answer.status === 409, clashes.length > 0, answer.text);

    // The sender now knows the other's values in the fields that clashed, so replacing them is a
    // decision, and the same body has to be accepted.
    const told = Object.fromEntries(clashes.map((name) => [name, hers[name]]));
    const again = await send(other, endpoint, bens, { ...seen, ...told });
    assert.equal(again.status < 300, true, again.text);
    const kept = stored();
    // The scalar fields were replaced knowingly, so only the first save's list items must still be
    // stored. An item that is a record is looked up value by value.
    const items = names.filter(isList).flatMap((name) => hers[name]);
    const texts = items.flatMap((item) => (isRecord(item) ? Object.values(item) : item)).map(String);
    assert.deepEqual(
      texts.filter((text) => !kept.includes(text)),
      [],
    );
  });
}
