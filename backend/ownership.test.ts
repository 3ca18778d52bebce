// Asks every route for everybody's records, as everybody else. A route is walked as soon as the service lists it:
// a new kind of record only needs a line where the records are made.
import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { after, test } from 'node:test';
import { logout } from '#shared/api/account';
import { saveClassification } from '#shared/api/acmg';
import { addGenesListEntry, createGenesList } from '#shared/api/genes-lists';
import { uploadManagedFile } from '#shared/api/managed-files';
import type { BodyOf } from '#shared/api/outgoing';
import { createPenetranceEvidence } from '#shared/api/penetrance';
import { saveFilterPreset, saveViewPreset } from '#shared/api/presets';
import { executeSampleCommand } from '#shared/api/sample-commands';
import { addVariantsListEntry, createVariantsList } from '#shared/api/variants-lists';
import { markVisit } from '#shared/api/visits';
import { createWorkspace } from '#shared/api/workspaces';
import { DESKTOP_TOKEN_HEADER } from '#shared/backend-access';
import type { Person } from './account/people.fixture.ts';
import { startTestBackend, TEST_TOKEN } from './backend.fixture.ts';
import { DATABASE_FILE } from './database/database.ts';
import { LOCAL_OWNER_ID } from './database/owners.ts';
import type { Right } from './http/caller.ts';
import { exampleRequests } from './http/example-request.fixture.ts';
import { quickRequest } from './http/quick-request.fixture.ts';
import { DOCX_MEDIA_TYPE } from './managed-files/managed-files.ts';
import { docxTemplate } from './reports/docx-template.fixture.ts';
import { openFile } from './samples/open.fixture.ts';
import { storeSample } from './samples/stored-sample.fixture.ts';

/** Each record of an owner holds their `secret`, and no id does. */
interface Owner {
  /**
   * An account's id or, for the lab, the organisation's. `rowsOf` looks for it in all the owner
   * columns.
   */
  id: number;
  secret: string;
  ids: (string | number)[];
  /** For the fields that go by these names. Any other id is tried with each of `ids`. */
  named: Record<string, string | number>;
  /** The record of their private database of the hub. */
  hubRecord: string;
}

/**
 * All tests share this backend and its records, so what one walk changes is changed for the next.
 */
const backend = await startTestBackend();
const people = await backend.people();
after(() => backend.close());

// Whoever tries the id of an owner must not hit a list of their own with it.
people.stores.database.run`INSERT INTO sqlite_sequence VALUES ('lists', 1000)`;

/**
 * Makes one record of each kind through the routes themselves, each with the secret in a field
 * that reading gives back. `maker` needs only `call`, so the desktop backend serves as well as a
 * person.
 */
async function ownerOf(id: number, namespace: string, maker: Pick<Person, 'call'>, organizationId?: number) {
  const secret = `private-to-${id}`;
  const preset = { namespace, name: 'rare' };
  await maker.call(saveFilterPreset, { body: { ...preset, description: secret } });
  await maker.call(saveViewPreset, { body: { ...preset, columns: [{ name: secret, visible: true }] } });
  // Visits, classifications and penetrance evidence are made for persons only. They are left out
  // for an organisation.
  if (!organizationId) await maker.call(markVisit, { body: { gene: secret } });
  const classificationResult = { verdict: 'Benign', summary: secret } as const;
  const classified = organizationId
    ? []
    : [await maker.call(saveClassification, { body: { chr: '1', pos: 1, ref: 'A', alt: 'C', classificationResult } })];
  // The secret is in the document and in its name. Only the name can be read in an answer, since
  // the document is packed.
  const file = await maker.call(uploadManagedFile, {
    query: { organizationId },
    body: { file: new File([docxTemplate([secret])], `${secret}.docx`), fileType: 'DOCX_TEMPLATE' },
  });
  const gene = { hgncId: 4284 };
  const body = { incompletePenetrance: true, comment: secret };
  const evidence = organizationId ? undefined : await maker.call(createPenetranceEvidence, { params: gene, body });
  const listDetails = { name: 'rare', version: '1.0.0', comment: secret, ownerOrganizationId: organizationId };
  const genesList = await maker.call(createGenesList, { body: listDetails });
  const entry = await maker.call(addGenesListEntry, { params: { id: genesList.id }, body: { symbol: secret } });
  const variantsList = await maker.call(createVariantsList, { body: listDetails });
  const variantEntry = await maker.call(addVariantsListEntry, {
    params: { id: variantsList.id },
    body: { cpraHg38: { chr: '1', pos: 1, ref: 'A', alt: 'C' }, comment: secret },
  });
  // The hub's record is a plain file and is written straight to its folder, here
  // hub/<namespace>/rare/1.0.0.
  const hubFolder = join(backend.settings.dataDir, 'hub', namespace, 'rare', listDetails.version);
  const hubRecord = join(hubFolder, 'database.json');
  await mkdir(hubFolder, { recursive: true });
  await writeFile(hubRecord, JSON.stringify({ title: secret }));

  // Stand for records this owner may not have, so that routes with such fields still get an
  // example. The local user and Anna get real values for some of them further down.
  const unused = {
    workspaceId: 'none',
    databaseId: 'none',
    sampleId: 'none',
    variantId: 'none',
    fileId: 'none',
    rowId: 0,
  };
  // `id` serves as both account and organisation, so each owner is asked for in either role.
  const named = {
    ...preset,
    ...unused,
    owner: namespace,
    githubUrl: 'https://elsewhere.example',
    ...gene,
    experimentType: 'WGS',
    evidenceId: evidence?.id ?? 'none',
    version: listDetails.version,
    identifier: genesList.id,
    entryId: entry.id,
    variantEntryId: variantEntry.id,
    accountId: id,
    organizationId: id,
  };
  const hubIds = [`${namespace}/rare`, `${namespace}/rare:${listDetails.version}`];
  const owner: Owner = { id, secret, ids: [id, ...hubIds, file.id, genesList.id, variantsList.id], named, hubRecord };
  // A classification can be asked for by its id or by its variant: 1-1-A-C is the chr, pos, ref
  // and alt saved above.
  owner.ids.push(...classified.flatMap((saved) => [saved.id, '1-1-A-C']));
  return owner;
}

/**
 * The secret is in a header line and in the ID column, so a route that shows either the header or
 * the rows gives it away.
 */
async function patientFileOf({ id, secret }: Owner): Promise<string> {
  const path = join(backend.filesDir, `patient-${id}.vcf`);
  await writeFile(
    path,
    `##fileformat=VCFv4.2\n##source=${secret}\n#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\n1\t1\t${secret}\tA\tC\t.\t.\t.\n`,
  );
  return path;
}

const local = await ownerOf(LOCAL_OWNER_ID, 'local', backend);
const path = await patientFileOf(local);
const { importId, sourceId, samplePublicId, workspaceId, fileLocation } = await openFile(backend, path);
// The notebook gets the secret as its name, as nothing else in it would show whose it is.
await backend.ask('PUT', `/api-x/v1/workspace/${workspaceId}/name`, { name: local.secret });
local.ids.push(importId, sourceId, samplePublicId);
// Replaces the placeholders of `ownerOf` with the records that opening the file has made.
Object.assign(local.named, { workspaceId, databaseId: fileLocation, sampleId: samplePublicId });

const annasAccount = people.user('anna');
const anna = await ownerOf(annasAccount.id, 'anna', annasAccount);
// Written through the store, so that the profile has something private to show.
people.stores.accounts.update(anna.id, {
  bio: anna.secret,
  affiliations: [{ name: anna.secret, main: true, confirmed: false }],
});
anna.ids.push(annasAccount.publicId, people.keyOf(annasAccount, anna.secret).keyId);

const [head, staff, unconfirmed] = [people.user('head'), people.user('staff'), people.unconfirmed('unconfirmed')];
const labId = people.organization('lab', head, staff, unconfirmed);
/**
 * The head makes these records on behalf of the lab, which therefore owns them.
 */
const lab = await ownerOf(labId, '@lab', head, labId);
// An address with the secret in it makes the list of the lab's staff recognisable in an answer.
people.stores.database.run`INSERT INTO organization_staff VALUES (${labId}, ${`${lab.secret}@clinic.example`})`;

// Anna's sample was shared with the lab and is no more. The ward still has it, but Bert has left the ward.
const [bert, nurse] = [people.user('bert'), people.user('nurse')];
people.organization('ward', annasAccount, bert, nurse);
// Anna is on the lab's staff only while she shares with it. The DELETE below names no
// organisation, so it takes her and Bert off every staff list.
people.stores.database.run`INSERT INTO organization_staff VALUES (${labId}, ${annasAccount.email})`;
const shared = storeSample(people, anna.id, 'shared', { path: await patientFileOf(anna) });
const notebook = await annasAccount.call(createWorkspace, {
  body: { samplePublicId: shared.publicId, name: anna.secret },
});
// The order matters: the lab can only be removed after it was added, and this leaves a former
// share to be tested beside the ward's current one.
for (const body of [
  { name: 'SAMPLE_ADD_LABELS', labels: [anna.secret] },
  { name: 'ORGANIZATION_ADD', organization: 'ward' },
  { name: 'ORGANIZATION_ADD', organization: 'lab' },
  { name: 'ORGANIZATION_REMOVE', organization: 'lab' },
] satisfies Partial<BodyOf<typeof executeSampleCommand>>[]) {
  await annasAccount.call(executeSampleCommand, { body: { ...body, sampleId: shared.id } });
}
people.stores.database.run`
  DELETE FROM organization_staff WHERE email IN (${bert.email}, ${annasAccount.email})`;
// The sample goes by two ids and its files have their own, and a route may take any of them.
anna.ids.push(shared.id, shared.publicId, ...shared.files.map(({ id }) => id));
Object.assign(anna.named, { workspaceId: notebook.id, databaseId: shared.files[0]?.location, sampleId: shared.id });

/**
 * A request that is ready to send. The body is encoded once, so each asker can send the same bytes
 * again.
 */
interface Probe {
  method: string;
  path: string;
  right: Right;
  headers: Record<string, string>;
  body: Buffer;
}

/** By a key that is equal for equal requests: most routes take no id, and are asked once for all owners. */
async function probesFor({ ids, named }: Owner): Promise<Map<string, Probe>> {
  const probes = new Map<string, Probe>();
  // Logging out in the middle of a walk would leave the remaining requests without a session, and
  // they would prove nothing.
  for (const { endpoint, right } of backend.routes().filter((route) => route.endpoint !== logout)) {
    // Each id is offered as it is and as text, for fields of either type. The last round, with an
    // empty list, makes the requests that need no such id. A name in `named` goes first:
    // `workspaceId` gets its one value, while a `keyId` gets every id in turn.
    const examples = [...ids.map((id) => [id, String(id)]), []].flatMap((id) =>
      exampleRequests(endpoint, (name) =>
        name in named ? [named[name], String(named[name])] : /^(id|sample)$|Id$/.test(name) ? id : [],
      ),
    );
    // A route without an example would go untested unnoticed, so it fails the run instead.
    assert.ok(examples.length > 0, `No example fits ${endpoint.method} ${endpoint.path}: add a value that does.`);
    for (const example of examples) {
      const key = JSON.stringify(example);
      if (probes.has(key)) continue;
      // `Response` encodes any kind of body and names the matching content type, including the
      // boundary of a form.
      const encoded = new Response(example.body);
      const body = Buffer.from(await encoded.arrayBuffer());
      probes.set(key, { ...example, right, headers: Object.fromEntries(encoded.headers), body });
    }
  }
  return probes;
}

/**
 * Built only when the ids of all owners are complete. An id added after this point would never be
 * asked for.
 */
const PROBES = new Map<Owner, Map<string, Probe>>();
for (const owner of [local, anna, lab]) PROBES.set(owner, await probesFor(owner));

/** Every row that is the owner's, in whichever table. */
function rowsOf({ id, hubRecord }: Owner): string {
  // A connection of its own to the database file, so the comparison does not rely on the routes
  // under test.
  using records = new DatabaseSync(join(backend.settings.dataDir, DATABASE_FILE), { readOnly: true });
  // Finds the tables by their column names, so a new table with such a column is covered by
  // itself. Where only `samplePublicId` leads to the owner, a subquery on the sample takes the
  // place of the column. A table with two such columns is read once for each, which does no harm
  // to a comparison.
  const places = records.prepare(`
    SELECT tables.name AS place, iif(columns.name = 'samplePublicId',
      '(SELECT ownerId FROM samples WHERE publicId = samplePublicId)', columns.name) AS owner
    FROM sqlite_schema AS tables, pragma_table_info(tables.name) AS columns
    WHERE tables.type = 'table' AND (columns.name IN ('ownerId', 'accountId', 'organizationId', 'samplePublicId')
      OR (columns.name = 'id' AND tables.name IN ('accounts', 'organizations')))`);
  const rows = places
    .all()
    .map(({ place, owner }) => records.prepare(`SELECT * FROM ${String(place)} WHERE ${String(owner)} = ?`).all(id));
  // The record of the hub is not in the database, so its text is added to what is compared.
  return JSON.stringify(rows) + readFileSync(hubRecord, 'utf8');
}

/**
 * Without `url` the requests go to the web door, and without `rights` to the routes of
 * `USERS_RIGHTS`.
 */
interface Asker {
  headers: Record<string, string>;
  url?: (path: string) => string;
  rights?: Right[];
}

const USERS_RIGHTS: Right[] = ['anyone', 'signature', 'signed-in', 'account', 'confirmed'];

/** The requests that showed something of the owners'. Who gets past a route's right at all is tested with the rights. */
async function walk({ headers, url = people.url, rights = USERS_RIGHTS }: Asker, owners: Owner[]): Promise<string[]> {
  const shown: string[] = [];
  async function ask({ method, path, body, ...probe }: Probe): Promise<void> {
    // The probe's headers come last, so the content type always fits the body. The asker's say who
    // is asking.
    const response = await quickRequest(url(path), { method, headers: { ...headers, ...probe.headers }, body });
    // The headers are searched too, as the name of a download stands there and may hold the
    // secret.
    const answer = JSON.stringify(response.headers) + response.text;
    // A crash is not a refusal: it would hide whether the route had checked the owner.
    assert.notEqual(response.status, 500, `${method} ${path}: ${answer}`);
    // A document is packed, so its secret cannot be read off it.
    const isDocument = (id: string | number) =>
      answer.includes(DOCX_MEDIA_TYPE) && path.split('/').includes(String(id));
    if (owners.some(({ secret, ids }) => answer.includes(secret) || ids.some(isDocument))) {
      shown.push(`${method} ${path}`);
    }
  }

  // Requests that are equal for several owners share a key, so they are sent once.
  const probes = [...new Map(owners.flatMap((owner) => [...(PROBES.get(owner) ?? [])])).values()];
  // Reading first, while there is still something to read.
  for (const method of ['GET', 'POST', 'PUT', 'PATCH', 'DELETE']) {
    // The requests of one method run side by side, and the next method waits for them all. So
    // DELETE cannot take a record away before the others have asked for it.
    await Promise.all(probes.filter((probe) => probe.method === method && rights.includes(probe.right)).map(ask));
  }
  return shown;
}

const impersonator = people.administrator('impersonator');
// From here on the administrator acts as Bert and may reach no more than Bert himself does.
people.impersonate(impersonator, bert);
/**
 * The local user comes in by the backend's own address, with the desktop token in place of a
 * session.
 */
const desktop = { url: backend.url, headers: { [DESKTOP_TOKEN_HEADER]: TEST_TOKEN } };

/**
 * Each entry lists only owners the asker has no claim on: the lab is left out for its head and
 * staff, the local user for the desktop. Anna is left out for the administrator, who may see her
 * visits and has a test for that below.
 */
const STRANGERS: [string, Asker, Owner[]][] = [
  ['nobody', { ...people.nobody, rights: ['anyone'] }, [local, anna, lab]],
  ['the local user', desktop, [anna, lab]],
  ['an unconfirmed address on the staff', unconfirmed, [local, anna, lab]],
  ['another user', bert, [local, anna, lab]],
  ["another user's key", people.keyOf(bert), [local, anna, lab]],
  ['an administrator who impersonates that user', impersonator, [local, anna, lab]],
  ['the head of an organisation', head, [local, anna]],
  ['a member of its staff', staff, [local, anna]],
  ['an administrator', { ...people.administrator(), rights: ['signed-in'] }, [local, lab]],
];

for (const [who, asker, owners] of STRANGERS) {
  test(`${who} reads and changes nothing of the others`, async (t) => {
    t.mock.method(console, 'log', () => {});
    // Taken before the walk, because a request can answer with a refusal or with nothing and still
    // have written something.
    const before = owners.map(rowsOf);
    assert.deepEqual(await walk(asker, owners), []);
    assert.deepEqual(owners.map(rowsOf), before);
  });
}

test("of another person's records, an administrator gets only the visits", async () => {
  const before = rowsOf(anna);
  const shown = await walk({ ...people.administrator('helpdesk'), rights: ['signed-in'] }, [anna]);
  // Compared as the whole list, so any further route that shows Anna's records to an administrator
  // fails here.
  assert.deepEqual(shown, [`GET /api-x/visits?accountId=${anna.id}`]);
  assert.equal(rowsOf(anna), before);
});

test('the account that a desktop is connected to gets nothing of that desktop at the web door', async () => {
  // Connecting the desktop to Bert's account must not open the local records to him at the web
  // door.
  people.connectDesktop(bert);
  const before = rowsOf(local);
  assert.deepEqual(await walk(bert, [local]), []);
  assert.equal(rowsOf(local), before);
});

test('a member of an organisation reaches a sample that is shared with it, and nothing else of its owner', async () => {
  // The nurse is still in the ward, which is what gives her the shared sample.
  const shown = (await walk(nurse, [anna])).join('\n');
  for (const pattern of [/analyses\?id=/, /\/content/, /databaseId=/, /\/header/, /\/history/])
    assert.match(shown, pattern);
  // Names the kinds of records that sharing a sample must not open. The last pattern matches both
  // "genes-list" and "variants-lists".
  assert.doesNotMatch(shown, /visits|profile|api-keys|penetrance|sql-queries|managed-files|acmg|-lists?\b/);
});

// The counterpart of the tests above: an empty result there means something only if the same
// requests do find the records for their owner. It has to come last, as these walks really change
// and delete what the others ask for.
test('the same walk does reach the records for those whose they are', async () => {
  const rightful: [Asker, Owner, RegExp[]][] = [
    [desktop, local, [/databaseId=/, /\/header/, /\/history/, /by-sample/]],
    [annasAccount, anna, [/visits/, /profile/, /api-keys/, /penetrance/]],
    [staff, lab, [/managed-files\?organizationId=/]],
  ];
  // One owner after another, each with the expected routes of their own besides those that all
  // three must reach.
  for (const [asker, owner, expected] of rightful) {
    const before = rowsOf(owner);
    const shown = (await walk(asker, [owner])).join('\n');
    for (const pattern of [
      /sql-queries/,
      /selected-columns/,
      /download/,
      /render/,
      /with-entries/,
      /with-details/,
      /hub\/find/,
      ...expected,
    ])
      assert.match(shown, pattern);
    // The writing requests must take effect as well, or unchanged rows in the other tests would
    // prove nothing.
    assert.notEqual(rowsOf(owner), before);
  }
});
