/*
 * Sends submissions through a test backend to a local server that plays ClinVar, and checks both
 * what arrives there and what the caller is told. The server hands each request to the listener
 * that the variable "clinvar" holds at that moment. The first test relies on the listener that
 * checks and records, and the later ones put their own in its place, so the order of the tests
 * matters. The last one starts a backend of its own without the address of that server.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { createServer, type RequestListener } from 'node:http';
import { text } from 'node:stream/consumers';
import { after, mock, test } from 'node:test';
import * as v from 'valibot';
import { submitGermline, type ClinvarQuickSubmissionRequest } from '#shared/api/tools';
import { startTestBackend } from '../backend.fixture.ts';
import { CLINVAR_DEFAULTS } from './clinvar-submissions.ts';

/**
 * The word "secret" in it is what the logs are searched for later on.
 */
const KEY = 'secret-key-of-the-laboratory';

// ClinVar's schema as we know it, not a copy of the published one. Members beyond it are refused.
const allele = v.pipe(v.string(), v.regex(/^[ACGTN]{1,50}$/));
/**
 * Positions count from 1, so 0 is refused.
 */
const place = v.pipe(v.number(), v.integer(), v.minValue(1));
/**
 * The mitochondrial chromosome must arrive as "MT", although a request may say "M".
 */
const chromosomeCoordinates = v.strictObject({
  assembly: v.picklist(['GRCh38', 'GRCh37']),
  chromosome: v.picklist([...Array.from({ length: 22 }, (_, index) => String(index + 1)), 'X', 'Y', 'MT']),
  start: place,
  stop: place,
  referenceAllele: allele,
  alternateAllele: allele,
});
const gene = v.optional(v.array(v.strictObject({ symbol: v.string() })));
/**
 * Each database has its own form of ID: six bare digits for OMIM, and "ORPHA" before the digits
 * for Orphanet. A condition without an ID goes by its name.
 */
const condition = v.union([
  v.strictObject({ db: v.literal('OMIM'), id: v.pipe(v.string(), v.regex(/^\d{6}$/)) }),
  v.strictObject({ db: v.literal('MedGen'), id: v.string() }),
  v.strictObject({ db: v.literal('Orphanet'), id: v.pipe(v.string(), v.regex(/^ORPHA\d+$/)) }),
  v.strictObject({ name: v.string() }),
]);
/**
 * The strict tuples hold exactly one element: one submission of one variant, one condition and one
 * observation.
 */
const content = v.strictObject({
  assertionCriteria: v.strictObject({ db: v.literal('PubMed'), id: v.string() }),
  clinvarSubmissionReleaseStatus: v.literal('public'),
  germlineSubmission: v.strictTuple([
    v.strictObject({
      recordStatus: v.literal('novel'),
      submittedAssembly: v.optional(v.picklist(['GRCh38', 'GRCh37', 'not applicable'])),
      variantSet: v.strictObject({
        variant: v.strictTuple([
          v.union([v.strictObject({ hgvs: v.string(), gene }), v.strictObject({ chromosomeCoordinates, gene })]),
        ]),
      }),
      conditionSet: v.strictObject({ condition: v.strictTuple([condition]) }),
      germlineClassification: v.strictObject({
        germlineClassificationDescription: v.string(),
        dateLastEvaluated: v.optional(v.pipe(v.string(), v.isoDate())),
        comment: v.optional(v.string()),
      }),
      observedIn: v.strictTuple([
        v.strictObject({
          alleleOrigin: v.picklist(['germline', 'somatic', 'de novo', 'unknown']),
          affectedStatus: v.picklist(['yes', 'no', 'unknown']),
          collectionMethod: v.picklist(['clinical testing', 'research', 'literature only']),
        }),
      ]),
    }),
  ]),
});
const submission = v.strictObject({
  actions: v.strictTuple([
    v.strictObject({
      type: v.literal('AddData'),
      targetDb: v.literal('clinvar'),
      data: v.strictObject({ content }),
    }),
  ]),
});

/**
 * Filled in the order of arrival and never emptied, so the first test can compare by index.
 */
const received: { url?: string; key: unknown; content: v.InferOutput<typeof content> }[] = [];
/**
 * A body that does not fit the schema throws before it is recorded or answered, so the submission
 * cannot succeed.
 */
const takeIt: RequestListener = async (request, response) => {
  const { actions } = v.parse(submission, JSON.parse(await text(request)));
  received.push({ url: request.url, key: request.headers['sp-api-key'], content: actions[0].data.content });
  response.writeHead(201).end('{"id":"SUB1"}');
};
let clinvar = takeIt;
/**
 * The arrow looks the listener up anew for each request. Passing "clinvar" itself would fix the
 * first one for good. Port 0 lets the system choose a free port.
 */
const standIn = createServer((...exchange) => clinvar(...exchange)).listen(0, '127.0.0.1');
await once(standIn, 'listening');
const address = standIn.address();
const url = `http://127.0.0.1:${typeof address === 'object' && address?.port}`;
/**
 * The short time limit keeps the case of a server that never answers to about a second.
 */
const backend = await startTestBackend({ clinvar: { ...CLINVAR_DEFAULTS, url, timeoutMs: 1000 } });
// Connections left without an answer would otherwise keep the server open.
after(async () => {
  standIn.close().closeAllConnections();
  await backend.close();
});

/**
 * The reference allele is in small letters on purpose, as it must arrive in capitals. Its four
 * bases fill the places from 117559590 to 117559593, both included.
 */
const request: ClinvarQuickSubmissionRequest = {
  assembly: 'GRCh38',
  chromosome: '7',
  start: 117559590,
  stop: 117559593,
  referenceAllele: 'atct',
  alternateAllele: 'A',
  geneSymbol: 'C11orf65',
  conditionName: 'Cystic fibrosis',
  significance: 'Pathogenic',
  dateLastEvaluated: '2026-02-01',
  alleleOrigin: 'germline',
  affectedStatus: 'yes',
  collectionMethod: 'clinical testing',
  apiKey: KEY,
  dryRun: false,
  testEndpoint: false,
};
/**
 * What is left has no place and no alleles, for variants that are named by HGVS alone.
 */
const {
  assembly: _a,
  chromosome: _c,
  start: _s,
  stop: _e,
  referenceAllele: _r,
  alternateAllele: _t,
  ...unplaced
} = request;

/**
 * The change is spread last, so a member set to undefined there takes the one of the base away.
 */
const submit = (change: Partial<ClinvarQuickSubmissionRequest> = {}, base: ClinvarQuickSubmissionRequest = request) =>
  backend.call(submitGermline, { body: { ...base, ...change } });

test('a submission fits the schema, and goes to the chosen place', async () => {
  const { message, ...answer } = await submit();
  assert.deepEqual(answer, { success: true, id: 'SUB1', statusCode: 201 });
  assert.match(message ?? '', /^ClinVar has received this and will now check it/);
  // "M" must become "MT" and "586" must become "ORPHA586", or the schema refuses the body.
  await submit({ chromosome: 'M', testEndpoint: true, dryRun: true, conditionDb: 'Orphanet', conditionId: '586' });
  await submit({ conditionDb: 'OMIM', conditionId: '#219700', testEndpoint: true });
  await submit({ conditionDb: 'MedGen', conditionId: 'C0010674', dryRun: true });
  // A database without an ID: the name of the condition is sent instead.
  await submit({ conditionDb: 'OMIM', comment: 'Seen twice.' });
  const named = ['NM_000492.4:c.1521_1523del', 'NC_000007.14(NM_000492.4):c.1del', 'NC_000007.13:g.1del'];
  for (const hgvs of named) await submit({ hgvs, geneSymbol: undefined }, unplaced);

  // Eight requests in all. Those at 1 and 2 go to the test endpoint, those at 1 and 3 are dry
  // runs, and so the one at 1 is both.
  assert.deepEqual(
    received.map(({ url, key }) => [url, key]),
    ['/api/v1', '/apitest/v1', '/apitest/v1', ...Array.from({ length: 5 }, () => '/api/v1')].map((path, index) => [
      `${path}/submissions/${[1, 3].includes(index) ? '?dry-run=true' : ''}`,
      KEY,
    ]),
  );
  const sent = received.map(({ content }) => content.germlineSubmission[0]);
  assert.deepEqual(sent[0]?.variantSet.variant, [
    {
      chromosomeCoordinates: {
        assembly: 'GRCh38',
        chromosome: '7',
        start: 117559590,
        stop: 117559593,
        referenceAllele: 'ATCT',
        alternateAllele: 'A',
      },
      gene: [{ symbol: 'C11orf65' }],
    },
  ]);
  assert.deepEqual(
    sent.slice(0, 5).map(({ conditionSet }) => Object.values(conditionSet.condition[0]).join(' ')),
    ['Cystic fibrosis', 'Orphanet ORPHA586', 'OMIM 219700', 'MedGen C0010674', 'Cystic fibrosis'],
  );
  // Without a gene symbol the variant has no "gene" member at all, not an empty list.
  assert.deepEqual(sent[5]?.variantSet.variant, [{ hgvs: named[0] }]);
  // Coordinates carry their own assembly, so none is stated beside them. For HGVS it follows from
  // the sequence: a transcript alone has none, NC_000007.14 belongs to GRCh38 and NC_000007.13 to
  // GRCh37.
  assert.deepEqual(
    sent.slice(4).map(({ submittedAssembly }) => submittedAssembly),
    [undefined, 'not applicable', 'GRCh38', 'GRCh37'],
  );
});

test('what ClinVar could not place is not sent', async () => {
  clinvar = () => assert.fail('It was sent.');
  // No allele, one of 51 bases where 50 are allowed, a symbolic one, no start, and a key with a
  // line break, which no HTTP header can carry.
  for (const [change, message] of [
    [{ referenceAllele: '' }, /Use an HGVS expression/],
    [{ alternateAllele: 'A'.repeat(51) }, /Use an HGVS expression/],
    [{ alternateAllele: '<DEL>' }, /Use an HGVS expression/],
    [{ start: undefined }, /chromosome and start/],
    [{ apiKey: 'két\nkeys' }, /SP-API-KEY/],
  ] as const) {
    const { success, message: told } = await submit(change);
    assert.deepEqual([success, message.test(told ?? '')], [false, true], told);
  }
});

test('a refusal, an answer that makes no sense and none at all are failures, and the key is in no log', async () => {
  // Silences the console and keeps the arguments of each call for the search at the end.
  const logs = (['log', 'warn', 'error'] as const).map((method) => mock.method(console, method, () => {}));
  const reply =
    (status: number, body = ''): RequestListener =>
    (_, response) =>
      response.writeHead(status).end(body);
  // Listener, change to the request, expected success, and a pattern for the status code and
  // message joined by a blank. A success status is not enough: 200 with a page of HTML fails even
  // for a dry run, while an empty 204 is a success there.
  const cases: [RequestListener, object, boolean, RegExp][] = [
    [reply(401, '{"message":"No valid API key."}'), {}, false, /^401 No valid API key\.$/],
    [reply(400, '{"errors":[{"code":"7"}]}'), {}, false, /^400 .*"code": "7"/s],
    [reply(400, '{"message":"Incorrect.","errors":[{"code":"7"}]}'), {}, false, /^400 Incorrect\..*"code": "7"/s],
    [reply(502, '<html>'), {}, false, /^502 .*no reason/],
    [reply(307), {}, false, /^307 /],
    [reply(200, '<html>Welcome'), {}, false, /^200 .*could not be understood.*Submission Portal/],
    [reply(200, '<html>Welcome'), { dryRun: true }, false, /^200 /],
    [reply(204), { dryRun: true }, true, /^204 .*Nothing was submitted/],
    [reply(201, '{"id":1,"message":"Taken."}'), { testEndpoint: true }, true, /^201 Taken\.\nThis was a test/],
    [() => {}, {}, false, /did not answer in time.*Submission Portal/],
    [(asked) => asked.socket.destroy(), { dryRun: true }, false, /broke off.*try again/],
  ];
  let asked = 0;
  for (const [listener, change, success, told] of cases) {
    clinvar = (...exchange) => {
      asked++;
      return listener(...exchange);
    };
    const answer = await submit(change);
    assert.equal(answer.success, success);
    assert.match([answer.statusCode, answer.message ?? answer.details].join(' '), told);
  }
  // One request for each case, so none is sent again by itself, not even after a timeout or a
  // broken connection.
  assert.equal(asked, cases.length);
  assert.doesNotMatch(
    JSON.stringify(logs.flatMap(({ mock: { calls } }) => calls.map((call) => call.arguments))),
    /secret/,
  );
  mock.restoreAll();
});

test('of a ClinVar that is not there it is said that nothing was sent', async () => {
  // Started without settings for ClinVar, unlike the shared backend.
  await using offline = await startTestBackend();
  const { success, message = '' } = await offline.call(submitGermline, { body: request });
  assert.deepEqual([success, /nothing was sent/.test(message)], [false, true], message);
});
