/*
 * Opens files and folders through the endpoints of a running test backend and checks what comes of
 * them: which sample and notebook they land in, what is refused, and what is listed as recent.
 * Each test starts a backend of its own, writes its files into that backend's folder and opens
 * them from there; `await using` ends it with the test. Several restart it between two openings,
 * so that the answer has to come from what was stored. Patients are told apart by the sample name
 * that the fixtures put inside the file.
 */
import assert from 'node:assert/strict';
import { mkdirSync, symlinkSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { test } from 'node:test';
import { gzipSync } from 'node:zlib';
import type { SampleAnalysisContext } from '#shared/analysis-context';
import type { RecentFileEntry } from '#shared/desktop-api';
import type { SampleDetails } from '#shared/sample';
import { startTestBackend, type TestBackend } from '../backend.fixture.ts';
import { randomVcf } from '../files/vcf/random-vcf.fixture.ts';
import { bamOf, readGroup } from '../samples/bam.fixture.ts';
import { IMPORT, openFile, openFolder, settledStatus, tableOf } from '../samples/open.fixture.ts';

const RECENT = '/api/desktop/recent-files';

const vcfOf = (sample: string) => randomVcf({ records: 6, multiAllelic: 0, samples: [sample] });
/**
 * As much of a CRAM as it takes to find the sample: the magic, padded to 50 bytes, then the read
 * group compressed with gzip. What follows is plain text and no real block, so finding the sample
 * must not depend on it.
 */
const cramOf = (sample: string) =>
  Buffer.concat([Buffer.from('CRAM\x03'.padEnd(50, '\0')), gzipSync(readGroup(sample)), Buffer.from('further blocks')]);

function write({ filesDir }: TestBackend, name: string, content: string | Buffer): string {
  const path = join(filesDir, name);
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, content);
  return path;
}

const contextOf = (backend: TestBackend, sampleId: string) =>
  backend.get<Required<SampleAnalysisContext>>(`/api-x/v1/sample/${sampleId}/analysis-context`);

test('a file opened again meets its sample and notebook under a new handle', async () => {
  await using backend = await startTestBackend();
  const path = write(backend, 'Zoë Müller.vcf.gz', gzipSync(vcfOf('ZOE')));
  // The import and its status address belong to one opening. All the rest has to come back the
  // same after the restart.
  const { importId, statusUrl, ...first } = await openFile(backend, path);
  // The id is reduced to ASCII, `Zoë Müller` to `Zoe_Muller`, with eight hex digits after it,
  // while the sample's name keeps its letters.
  assert.match(first.samplePublicId, /^local-Zoe_Muller-[0-9a-f]{8}$/);
  assert.equal(first.fileLocation, `local-vcf:${first.sourceId}`);
  assert.equal((await settledStatus(backend, statusUrl)).importId, importId);
  const details = await backend.get<SampleDetails>(`/api2/sample/details?id=${first.samplePublicId}`);
  assert.equal(details.summary.name, 'Zoë Müller');

  await backend.restart();
  const second = await openFile(backend, path);
  assert.partialDeepStrictEqual(second, { ...first, editorType: 'vcf' });
  assert.notEqual(second.importId, importId);
});

for (const [name, contentOf] of Object.entries({ 'a.vcf': vcfOf, 'a.bam': bamOf, 'a.cram': cramOf })) {
  test(`another patient's ${name} under the same path is never shown in the first one's notebook`, async () => {
    await using backend = await startTestBackend();
    const path = write(backend, name, contentOf('ANNA'));
    const first = await openFile(backend, path);
    await backend.restart();

    write(backend, name, contentOf('BERT'));
    const [artifact] = (await contextOf(backend, first.samplePublicId)).analysisRuns[0]?.artifacts ?? [];
    // Whether it is the artifact's status address or the file's location, it was given out for
    // Anna's content and has to answer 409 for Bert's.
    assert.equal((await backend.send('GET', artifact?.metadata?.statusUrl ?? first.fileLocation)).status, 409);
    const second = await openFile(backend, path);
    for (const id of ['samplePublicId', 'workspaceId', 'sourceId'] as const) assert.notEqual(second[id], first[id]);
  });
}

test('content decides what a file is, and tracks get no import', async () => {
  await using backend = await startTestBackend();
  // `par.bed` starts with the four letters that also open a Parquet file, and still has to be read
  // as regions of a chromosome called PAR1.
  const cases = [
    ['variants.bed', vcfOf('ANNA'), 'vcf', true],
    ['targets.gz', gzipSync('chr1\t5\t10\n'), 'bed', true],
    ['par.bed', 'PAR1\t5\t10\n', 'bed', true],
    ['reads.vcf.gz', bamOf('ANNA'), 'igv', false],
    ['signal.bw', Buffer.from('26fc8f8804000000', 'hex'), 'bigwig', false],
  ] as const;
  for (const [name, content, editorType, imported] of cases) {
    const result = await openFile(backend, write(backend, name, content));
    assert.deepEqual([result.editorType, 'importId' in result], [editorType, imported], name);
  }
});

test('what cannot be opened is refused in a plain sentence and leaves no trace', async () => {
  await using backend = await startTestBackend();
  // `.only` is hidden and therefore skipped, so its folder counts as empty.
  const cases: [string, string, RegExp][] = [
    [IMPORT, write(backend, 'notes.gz', gzipSync('Dear colleague,\n')), /^"notes.gz" is not a VCF/],
    [IMPORT, write(backend, 'empty.vcf', ''), /no "#CHROM" line/],
    [IMPORT, write(backend, 'cut.parquet', 'PAR1\x15\x04 and no more'), /^The Parquet file is cut short/],
    [IMPORT, join(backend.filesDir, 'gone.vcf'), /^"gone.vcf" cannot be read/],
    [IMPORT, backend.filesDir, /is not a regular file/],
    [IMPORT, 'relative.vcf', /is not an absolute path/],
    [`${IMPORT}-folder`, join(backend.filesDir, 'gone'), /cannot be read/],
    [`${IMPORT}-folder`, dirname(write(backend, 'hidden/.only', '')), /holds no files/],
  ];
  for (const [resource, path, sentence] of cases) {
    const response = await backend.send('POST', resource, { path, liftover: false });
    assert.equal(response.status, 400, path);
    assert.match(await response.text(), sentence);
  }
  assert.deepEqual(await backend.get(RECENT), []);
});

test("a folder's files are listed, and open without an import request even after a restart", async () => {
  await using backend = await startTestBackend();
  const folder = dirname(write(backend, 'case 7/calls.vcf', vcfOf('ANNA')));
  write(backend, 'case 7/broken.vcf.gz', 'not gzip');
  write(backend, 'case 7/reads.bam', bamOf('ANNA'));
  write(backend, 'case 7/reads.bai', 'the index');
  write(backend, 'case 7/letter.pdf', '%PDF');
  write(backend, 'case 7/qc/report.html', '<h1>QC</h1>');
  // Leads back into the folder that is being opened, so it is neither followed nor reported.
  symlinkSync(folder, join(folder, 'qc/circle'));
  symlinkSync(join(folder, 'on a lost share.vcf'), join(folder, 'qc/cnv.vcf'));
  // Points above the opened folder, so it is reported as unread and not followed.
  symlinkSync(backend.filesDir, join(folder, 'sv'));
  // Reading it fails as a bad sector does.
  symlinkSync('/proc/self/mem', join(folder, 'unread.vcf'));
  const { samplePublicId, ...opened } = await openFolder(backend, `${folder}/`);
  // The walk through the folder reports first, its own `sv` before the broken link in `qc`.
  // `unread.vcf` passes the walk as a regular file and fails only when it is read. The five files
  // counted are two VCFs, the BAM, the PDF and the report; the index `reads.bai` is left out.
  const unreadEntries = ['sv', 'qc/cnv.vcf', 'unread.vcf'];
  assert.partialDeepStrictEqual(opened, { sampleName: 'case 7', fileCount: 5, unreadEntries });
  for (const [name, lacksGenomicFile] of Object.entries({
    'photo/a.jpg': true,
    'reads/a.bam': false,
    'depths/coverage-per-transcript.json.gz': false,
  })) {
    // These files are all empty, so here the name decides whether a genomic file is present.
    const other = dirname(write(backend, name, ''));
    assert.partialDeepStrictEqual(await openFolder(backend, other), { fileCount: 1, lacksGenomicFile });
  }

  await backend.restart();
  const { analysisRuns, evidenceSources } = await contextOf(backend, samplePublicId);
  const artifacts = analysisRuns.flatMap((run) => run.artifacts ?? []);
  // The broken VCF is listed like the others; its fault shows only when its table is asked for,
  // below.
  assert.deepEqual(
    artifacts.map(({ file, fileType, metadata }) => [file?.displayName, fileType, metadata?.viewable]),
    [
      ['broken.vcf.gz', 'VCF', true],
      ['calls.vcf', 'VCF', true],
      ['letter.pdf', 'PDF', false],
      ['reads.bam', 'BAM', true],
      ['report.html', 'HTML', true],
    ],
  );
  const [broken, calls = '', , reads = '', report = ''] = artifacts.map(({ file }) => file?.location);
  assert.equal((await tableOf(backend, calls).rows()).length, 6);
  await assert.rejects(tableOf(backend, `${broken}`).config(), /no .*#CHROM.* line/);
  assert.partialDeepStrictEqual(evidenceSources, [{ type: 'BAM', fileRef: { location: reads } }]);
  // `reads.bai` lies beside `reads.bam` and is served through the BAM's own address, with `index`
  // in place of `content`.
  assert.equal(await (await backend.send('GET', reads.replace(/content$/, 'index'))).text(), 'the index');

  const page = await backend.send('GET', report);
  const headers = ['Content-Type', 'Content-Security-Policy'].map((name) => page.headers.get(name));
  // `sandbox` without further permissions keeps the browser from running the report's scripts.
  assert.deepEqual([await page.text(), ...headers], ['<h1>QC</h1>', 'text/html', 'sandbox']);
});

test('a folder keeps its notebook as it grows, and loses it to nobody else', async () => {
  await using backend = await startTestBackend();
  const folder = dirname(write(backend, 'stick/notes.txt', ''));
  // Adds to the folder or overwrites, and removes nothing: `notes.txt` and the files of earlier
  // calls stay.
  const notebookWith = async (files: Record<string, string>) => {
    for (const [name, sample] of Object.entries(files)) write(backend, `stick/${name}.vcf`, vcfOf(sample));
    return (await openFolder(backend, folder)).workspaceId;
  };
  const annas = await notebookWith({});
  assert.equal(await notebookWith({ child: 'ANNA' }), annas);
  assert.equal(await notebookWith({ parent: 'MOTHER' }), annas);
  // The mother's file is still there unchanged, but one file that now holds another person is
  // enough for another notebook.
  assert.notEqual(await notebookWith({ child: 'SISTER' }), annas);
  assert.notEqual(await notebookWith({ child: 'BERT', parent: 'FATHER' }), annas);
  assert.equal(await notebookWith({ child: 'ANNA', parent: 'MOTHER' }), annas);
});

test('recent files are newest first, one for each path', async () => {
  await using backend = await startTestBackend();
  const path = write(backend, 'a.bed', 'chr1\t5\t10\n');
  await openFile(backend, path);
  await openFolder(backend, backend.filesDir);
  await openFile(backend, path);
  await backend.restart();

  const recent = await backend.get<RecentFileEntry[]>(RECENT);
  // Three openings of two paths: opening `a.bed` again moved it ahead of the folder instead of
  // adding an entry. Its 10 bytes are `chr1`, `5`, `10`, two tabs and a line break.
  assert.equal(recent.length, 2);
  assert.partialDeepStrictEqual(recent, [
    { kind: 'file', name: 'a.bed', path, size: 10 },
    { kind: 'folder', name: 'files', path: backend.filesDir, fileCount: 1 },
  ]);
  await backend.ask('DELETE', `${RECENT}/${recent[0]?.id}`);
  assert.deepEqual(await backend.get(RECENT), recent.slice(1));
  await backend.ask('DELETE', RECENT);
  assert.deepEqual(await backend.get(RECENT), []);
});
