/*
 * Tests report templates over HTTP, from the upload to the finished document. Each test that needs
 * a server starts its own backend, sends it a small DOCX made by the fixture, and compares the
 * paragraphs or the refusal that comes back. Between them they cover storage, text that could
 * break the XML, faulty templates, and who may use one. The last test needs no server: it compares
 * the example report with the documentation.
 */
import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { test } from 'node:test';
import { listManagedFiles, uploadManagedFile } from '#shared/api/managed-files';
import { renderSampleReport, renderSampleReportById } from '#shared/api/reports';
import type { ManagedFile } from '#shared/managed-file';
import { startTestBackend, TEST_TOKEN, type TestBackend } from '../backend.fixture.ts';
import { dataFile } from '../data-file.ts';
import { docxParagraphs, docxTemplate, templateUpload } from './docx-template.fixture.ts';
import { exampleReport } from './example-report.ts';

const FILES = '/api-x/v1/managed-files';

/**
 * The accent in the file name is there on purpose: the first test expects the name back unchanged.
 */
function upload(backend: TestBackend, bytes: Uint8Array<ArrayBuffer>): Promise<Response> {
  return fetch(backend.url(`${FILES}?token=${TEST_TOKEN}`), { method: 'POST', body: templateUpload(bytes, 'é.docx') });
}

const render = (backend: TestBackend, { id }: ManagedFile, data: unknown) =>
  backend.send('POST', `/api-x/v1/report-templates/${id}/render`, { data });

test('a template is kept, comes back filled, and can be deleted', async () => {
  // `await using` closes the backend when the test ends, even after a failed assertion.
  await using backend = await startTestBackend();
  // The loop's tags stand in paragraphs of their own, which disappear when it is filled. Two
  // variants therefore give three paragraphs in all, not seven or more.
  const bytes = docxTemplate(['{sampleName}: {reportText}', '{#variants}', '{gene} {hgvsC} [{af}]', '{/variants}']);
  const template: ManagedFile = await (await upload(backend, bytes)).json();
  // What is read after the restart can't come from the memory of the process that took the upload.
  await backend.restart();

  assert.equal(template.originalFilename, 'é.docx');
  assert.deepEqual(await backend.get(`${FILES}?fileType=DOCX_TEMPLATE`), [template]);
  assert.deepEqual(await backend.get(`${FILES}?fileType=BED_TARGET`), []);
  assert.deepEqual(await (await backend.send('GET', `${FILES}/${template.id}/download`)).bytes(), bytes);

  // The second `hgvsC` holds a tag and a placeholder. Both must come out as plain text: the tag
  // escaped, the placeholder not filled in.
  const variants = [
    { gene: 'BRCA2', hgvsC: 'c.68A>G', af: '' },
    { gene: 'TP53', hgvsC: '<w:p/>{gene}', af: '1.23e-4' },
  ];
  const report = await render(backend, template, {
    sampleName: 'Zoë',
    reportText: 'one\ntwo\u0001\vthree\uD83D\uFFFE 😀',
    variants,
  });
  assert.deepEqual(docxParagraphs(await report.bytes()), [
    'Zoë: one\ntwo three 😀',
    'BRCA2 c.68A&gt;G []',
    'TP53 &lt;w:p/&gt;{gene} [1.23e-4]',
  ]);

  await backend.ask('DELETE', `${FILES}/${template.id}`);
  assert.equal((await render(backend, template, {})).status, 404);
});

test('a faulty template is refused in words', async () => {
  await using backend = await startTestBackend();
  assert.equal((await upload(backend, new TextEncoder().encode('plain text'))).status, 422);
  assert.match(await (await upload(backend, docxTemplate(['{#variants}']))).text(), /variants.* is unclosed/);
  // This error arises only while a loop is being filled, so a refusal at upload shows that the
  // template is already tried there.
  const nested = docxTemplate(['{#variants}{#variants}{gene}{/variants}{/variants}']);
  assert.match(await (await upload(backend, nested)).text(), /list {#variants} stands within itself/);
  assert.deepEqual(await backend.get(FILES), []);

  const paragraphs = [
    '{reportTxt}',
    '{@reportText}',
    '{#variant}{gene}{/variant}',
    '{^findings}Nothing was found.{/findings}',
  ];
  // The upload is accepted, and only rendering with real data refuses the template.
  const misspelt = await (await upload(backend, docxTemplate(paragraphs))).json();
  const refusal = await render(backend, misspelt, { reportText: 'Positive', variants: [{ gene: 'TP53' }] });
  assert.match(await refusal.text(), /asks for \{reportTxt\}, \{@reportText\}, \{variant\}, \{findings\},/);
});

test('a template that would hide whose file a variant is from is refused', async () => {
  await using backend = await startTestBackend();
  const variants = [{ gene: 'TP53', sourceFile: 'mother.vcf' }];
  for (const [line, status] of [
    ['{gene}', 422],
    ['{gene} {sourceFile}', 200],
  ] as const) {
    // The variant names its file, so a list that prints only the gene is refused, and one that
    // also prints `{sourceFile}` passes.
    const template = await (await upload(backend, docxTemplate([`{#variants}${line}{/variants}`]))).json();
    assert.equal((await render(backend, template, { variants })).status, status);
  }
});

test('a template is tried on an example patient, stored or not, by those who may read it', async () => {
  await using backend = await startTestBackend();
  const people = await backend.people();
  const [head, staff, stranger] = [people.user('head'), people.user('staff'), people.user('stranger')];
  const query = { organizationId: people.organization('lab', head, staff) };
  // This loop opens and closes within one paragraph, so both genes end up on one line, each with
  // its space.
  const template = new File([docxTemplate(['{sampleName}', '{#variantRows}{gene} {/variantRows}'])], 'letter.docx');
  const filled = ['Example Patient (not a real person)', 'EXAMPLE1 EXAMPLE2 '];

  const tried = await head.attempt(renderSampleReport, { body: { template } });
  assert.deepEqual(docxParagraphs(await tried.bytes()), filled);
  // Trying a template must not leave it among the stored files.
  assert.deepEqual(await head.call(listManagedFiles), []);

  const { id } = await head.call(uploadManagedFile, { query, body: { file: template, fileType: 'DOCX_TEMPLATE' } });
  const byStaff = await staff.attempt(renderSampleReportById, { params: { id } });
  assert.deepEqual(docxParagraphs(await byStaff.bytes()), filled);
  // A stranger gets the same status as for a template that was deleted, so the answer doesn't tell
  // that it exists.
  assert.equal((await stranger.attempt(renderSampleReportById, { params: { id } })).status, 404);
});

test('the documentation tells of every placeholder', () => {
  const text = readFileSync(dataFile('documents/workspaces.md'), 'utf8');
  const { variants, variantRows, ...texts } = exampleReport();
  // It is the same array, not just an equal one, so looking at the fields of `variants` covers
  // `variantRows` too.
  assert.equal(variantRows, variants);
  // The report's own text fields and those of a variant. A field added to the example fails this
  // test until the document mentions it in braces.
  const names = Object.keys({ ...texts, ...variants[0] });
  assert.deepEqual(
    names.filter((name) => !text.includes(`{${name}}`)),
    [],
  );
});
