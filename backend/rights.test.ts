/*
 * Checks who may call which route, by asking one running backend as different callers and
 * comparing the status of the answers. Most tests walk through `backend.routes()` and read the
 * right of each route there, so a new route is covered without a change here, unless it is open to
 * anyone. `people.url` leads to the web door and `backend.url` to the desktop's, where the same
 * route can refuse with another status. The last test opens a real file and asks for it as a
 * second person.
 */
import assert from 'node:assert/strict';
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { getAnnotationLayers } from '#shared/api/annotations';
import { deleteImport, getImportStatus, getVcfHeader, loadRegion } from '#shared/api/imports';
import { searchRecords } from '#shared/api/tables';
import { DESKTOP_TOKEN_HEADER } from '#shared/backend-access';
import { startTestBackend, TEST_TOKEN } from './backend.fixture.ts';
import type { Right } from './http/caller.ts';
import { askAs, person } from './http/door.fixture.ts';
import { quickRequest } from './http/quick-request.fixture.ts';
import type { Route } from './http/route.ts';
import { openFile } from './samples/open.fixture.ts';

/**
 * The tests share this one backend and its people. It has to run before the tests are declared,
 * because the table of callers below is built from its accounts while the module loads.
 */
const backend = await startTestBackend();
const people = await backend.people();
after(() => backend.close());

const TOKEN = { [DESKTOP_TOKEN_HEADER]: TEST_TOKEN };
const nameOf = ({ endpoint }: Route) => `${endpoint.method} ${endpoint.path}`;

/** With a body that is no JSON: a route that read it before it looked at the caller would answer 400. */
function knock(url: (path: string) => string, { endpoint: { method, path } }: Route, headers = {}) {
  return quickRequest(url(path.replace(/[:*]\w+/g, '1')), {
    method,
    headers,
    body: method === 'GET' ? undefined : '{',
  });
}

/**
 * The status expected for each right that a caller lacks. A right left out is one the caller has.
 */
type Refusals = Partial<Record<Right, number>>;

async function assertRefusals(url: (path: string) => string, headers: object, refusals: Refusals): Promise<void> {
  // Routes whose right is not among the refusals are skipped, not expected to succeed: with their
  // made-up parameters and broken body they could answer almost anything.
  for (const route of backend.routes().filter(({ right }) => right in refusals)) {
    // The name of the route is the message, as a bare pair of numbers would not tell which one let
    // the caller in.
    assert.equal((await knock(url, route, headers)).status, refusals[route.right], nameOf(route));
  }
}

/**
 * Anna is both an ordinary caller and the one being impersonated. The impersonation begins before
 * any test runs, so the impersonator's headers stand for Anna throughout.
 */
const anna = people.user('anna');
const impersonator = people.administrator('impersonator');
people.impersonate(impersonator, anna);

/**
 * Without a sign-in the answer is 401, since signing in might help. Routes of the desktop answer
 * 404 at the web door to whoever asks, even to an administrator.
 */
const SIGNED_OUT = { 'signed-in': 401, account: 401, confirmed: 401, administrator: 401, desktop: 404 };
/**
 * A confirmed account is known but not entitled, hence 403. The rights `signed-in`, `account` and
 * `confirmed` are missing because it has them; the unconfirmed account below gets `confirmed: 403`
 * added.
 */
const ORDINARY = { administrator: 403, desktop: 404 };

/**
 * Two rows guard against a shortcut: the desktop's token counts for nothing at this door, and a
 * disabled account is treated as signed out although it has the role of an administrator. The
 * impersonator is refused what the plain administrator in the last row may do.
 */
const AT_THE_WEB_DOOR: [string, { headers: object }, Refusals][] = [
  ['nobody', people.nobody, SIGNED_OUT],
  ["the desktop's token", { headers: TOKEN }, SIGNED_OUT],
  ['a disabled account', people.user('disabled', { enabled: false, roles: ['ROLE_ADMIN'] }), SIGNED_OUT],
  ['an unconfirmed account', people.unconfirmed('unconfirmed'), { ...ORDINARY, confirmed: 403 }],
  ['a confirmed account', anna, ORDINARY],
  ['its key', people.keyOf(anna), ORDINARY],
  ['an administrator who impersonates it', impersonator, ORDINARY],
  ['an administrator', people.administrator(), { desktop: 404 }],
];

for (const [who, { headers }, refusals] of AT_THE_WEB_DOOR) {
  test(`every route is refused to ${who} without its right`, () => assertRefusals(people.url, headers, refusals));
}

// The token makes the caller signed in, so what is refused here is 403 and never 401. The rights
// `signed-in` and `desktop` are left out because the local user has both.
test('every route is refused to the local user without its right', () =>
  assertRefusals(backend.url, TOKEN, { account: 403, confirmed: 403, administrator: 403 }));

test("the administration's routes are the administrators' alone, wherever they lie", () => {
  // The way out of an impersonation is excepted: an impersonator is refused the administrators'
  // routes, as the table above expects, and could not get back if this were one of them. The
  // second half is not tied to the start of the path, so it also finds such routes under other
  // prefixes. `log$` matches a path that ends in `/log`, but not `/api-x/login`.
  const theirs = /^\/api-admin\/(?!impersonate\/exit)|\/(audit-events\/|log$|emails\/)/;
  const open = backend
    .routes()
    .filter(({ endpoint, right }) => theirs.test(endpoint.path) && right !== 'administrator');
  // Comparing names with an empty list makes a failure print the routes that are open, where a
  // count would not.
  assert.deepEqual(open.map(nameOf), []);
});

test("the desktop's door lets no request through without the token, but for a signed address", async () => {
  const passing: string[] = [];
  // Routes with the right `anyone` are knocked at too, and must answer 401 here like the rest. Any
  // other status counts as passing, even an error, since it shows that the request got beyond the
  // door.
  for (const route of backend.routes())
    if ((await knock(backend.url, route)).status !== 401) passing.push(nameOf(route));
  assert.deepEqual(passing, ['GET /api-x/v2/files/signed/:id/:name']);
});

test('only what holds nothing of a person is open to anyone', () => {
  const open = backend.routes().filter(({ right }) => right === 'anyone');
  // Spelled out so that opening a route to anyone fails here until its name is added on purpose.
  // The default sort goes by character code, and a new name has to stand in that order: GET comes
  // before POST, `genes/:hgncId` before `genes/autocomplete`, and `variants-lists-by…` before
  // `variants-lists/:id`.
  assert.deepEqual(open.map(nameOf).sort(), [
    'GET /actuator/health',
    'GET /api-public/v1/acmg/classifications',
    'GET /api-public/v1/acmg/classifications/decision-path',
    'GET /api-public/v1/acmg/classifications/decision-path/text',
    'GET /api-public/v1/acmg/decision-tree',
    'GET /api-public/v1/genes/:hgncId',
    'GET /api-public/v1/genes/autocomplete',
    'GET /api-public/v1/genes/by-symbol/:symbol',
    'GET /api-public/v1/user/:publicId',
    'GET /api-public/v1/variant',
    'GET /api-x/cbioportal/position-summary',
    'GET /api-x/clinvar/position-summary',
    'GET /api-x/cnv/annotate',
    'GET /api-x/cnv/find',
    'GET /api-x/cnv/overlapping',
    'GET /api-x/cnv/region-data',
    'GET /api-x/gene',
    'GET /api-x/gene-panel-builder/autosuggest',
    'GET /api-x/gene-panel-builder/gene/:number/genes',
    'GET /api-x/gene-panel-builder/hpo/:termId/genes',
    'GET /api-x/gene-panel-builder/mondo/:termId/genes',
    'GET /api-x/gene-panel-builder/panelapp/:number/genes',
    'GET /api-x/gene-panel-builder/sources',
    'GET /api-x/genesByPrefix',
    'GET /api-x/hpo',
    'GET /api-x/hpo2',
    'GET /api-x/hpo2/:number',
    'GET /api-x/hpo2/:number/ancestors',
    'GET /api-x/hpo2/:number/children',
    'GET /api-x/impersonation-status',
    'GET /api-x/me',
    'GET /api-x/pubmed',
    'GET /api-x/pubmed2',
    'GET /api-x/search',
    'GET /api-x/top-variants',
    'GET /api-x/top-variants-pages',
    'GET /api-x/v1/convert',
    'GET /api-x/v1/genes-lists/:id',
    'GET /api-x/v1/genes-lists/:id/with-entries',
    'GET /api-x/v1/genes-lists/hgnc-ids',
    'GET /api-x/v1/genes-lists/search',
    'GET /api-x/v1/genes-lists/symbols',
    'GET /api-x/v1/genes/:key',
    'GET /api-x/v1/genes/autocomplete',
    'GET /api-x/v1/hub/find',
    'GET /api-x/v1/hub/owner/:owner',
    'GET /api-x/v1/hub/versions',
    'GET /api-x/v1/organization/summary',
    'GET /api-x/v1/reference-sequence',
    'GET /api-x/v1/transcripts/details',
    'GET /api-x/v1/transcripts/viewer-details',
    'GET /api-x/v1/uniprot/:transcript',
    'GET /api-x/v1/variants-lists-by-namespace-name-version',
    'GET /api-x/v1/variants-lists-by-namespace-name-with-details',
    'GET /api-x/v1/variants-lists-with-details/:id',
    'GET /api-x/v1/variants-lists/:id/export',
    'GET /api-x/variant',
    'GET /api-x/variants-in-samples',
    'GET /api2/region-seen2',
    'GET /api2/samples-position-summary',
    'GET /genome/af-position-summary',
    'GET /genome/overlapping-clinvar-sv',
    'GET /genome/overlapping-transcripts',
    'GET /genome/region-known2',
    'GET /genome/region-pathogenicity2',
    'GET /genome/sequence',
    'GET /mz-api-doc/swagger-ui/index.html',
    'GET /public-browser-data/*name',
    'GET /resources/md/about/:file',
    'POST /api-public/v1/convert',
    'POST /api-public/v1/effect',
    'POST /api-public/v1/variants',
    'POST /api-x/admin-reset-password',
    'POST /api-x/clinvar/by-transcript',
    'POST /api-x/confirm-email',
    'POST /api-x/forgot-password',
    'POST /api-x/gene-panel-builder/other-names',
    'POST /api-x/liftover',
    'POST /api-x/login',
    'POST /api-x/logout',
    'POST /api-x/pubmed/by-id',
    'POST /api-x/pubmed2',
    'POST /api-x/set-new-password',
    'POST /api-x/signup',
    'POST /api-x/v1/clinvar-submission/germline',
    'POST /api-x/v1/hub/browse',
    'POST /api-x/v1/hub/view',
    'POST /api-x/v1/maxentscan',
    'POST /api-x/visits',
    'POST /api2/samplesByDoubleVars2',
    'POST /api2/samplesByVariant2',
    'POST /upload-vcf',
  ]);
});

test("what takes a path of this computer or acts on the installation is the desktop's alone", () => {
  // The `$` belongs to the last alternative only: `/desktop/local-files/import` and
  // `/desktop/local-files/import-folder` must end there, while the cache, environment and account
  // paths may go on.
  const local = /^\/api\/desktop\/|\/desktop\/(cache|environment|account\/|local-files\/import(-folder)?$)/;
  const routes = backend.routes().filter(({ endpoint }) => local.test(endpoint.path));
  // Comparing sets also fails if the pattern finds no route at all, because an empty set differs
  // from one with `desktop`.
  assert.deepEqual(new Set(routes.map(({ right }) => right)), new Set(['desktop']));
});

test('an opened file is not there for somebody else, by its handle or by its id', async () => {
  const path = join(backend.filesDir, 'patient.vcf');
  await writeFile(
    path,
    '##fileformat=VCFv4.2\n#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\n1\t5\t.\tA\tC\t.\t.\t.\n',
  );
  const { importId, sourceId, fileLocation } = await openFile(backend, path);
  // The stranger asks the same routes and has the rights of a confirmed account, so a refusal
  // below comes from whose file it is, not from a missing right.
  await using stranger = await askAs(person(2, 'account', 'confirmed'), backend.routes());

  // Both ids are tried in the place of the id, as either could be looked up by another way. The
  // table search takes the location of the file instead, which must not open it either.
  for (const id of [importId, sourceId]) {
    const params = { id };
    const answers = await Promise.all([
      stranger.attempt(getImportStatus('vcf'), { params }),
      stranger.attempt(getVcfHeader, { params }),
      stranger.attempt(getAnnotationLayers, { params }),
      stranger.attempt(loadRegion('vcf'), { params, body: { chromosome: '1', start: 1, end: 9 } }),
      stranger.attempt(searchRecords, { params: { sampleId: 'any' }, query: { databaseId: fileLocation } }),
    ]);
    // One set for all five answers: a single 403 or 200 among them would show. A 404 does not give
    // away that the file exists.
    assert.deepEqual(new Set(answers.map(({ status }) => status)), new Set([404]));
    await stranger.call(deleteImport('vcf'), { params });
  }
  // The stranger has by now asked twice for the deletion. The owner must still find the import,
  // with the one record that was written above.
  const status = await backend.call(getImportStatus('vcf'), { params: { id: importId } });
  assert.equal(status.rowsMaterialized, 1);
});
