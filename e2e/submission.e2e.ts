/*
 * Submits samples through the upload pages as a user does, then asks the API what has been stored.
 * The tests cover a single case, a batch, a trio and the older pages, and several break an upload
 * on purpose by routing its request. Files are made in memory by payload and handed over through
 * the file chooser; storedFile fetches them back, so that what was sent and what is kept can be
 * compared byte by byte. Where files share a name, their contents differ, which is how a mix-up
 * would show.
 */
import { gzipSync } from 'node:zlib';
import { expect, type Locator, type Page } from '@playwright/test';
import * as files from '#shared/api/sample-files';
import { getSampleDetails, listAnalyses } from '#shared/api/samples';
import { createAnalysis } from '#shared/api/submission';
import { ACCOUNT_HEADER } from '#shared/backend-access';
import type { Person } from '../backend/account/people.fixture.ts';
import { compressBlocks } from '../backend/files/compression/bgzf.ts';
import { randomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { test } from './portal.fixture.ts';

const payload = (name: string, content: string | Buffer) => ({
  name,
  mimeType: 'application/octet-stream',
  buffer: Buffer.from(content),
});

/**
 * Gives the bytes and not a text, since some of the files are compressed.
 */
const storedFile = async (owner: Person, sampleId: string, location: string) =>
  Buffer.from(await (await owner.call(files.getInputFile, { params: { sampleId, location } })).arrayBuffer());

async function choose(page: Page, button: Locator, chosen: ReturnType<typeof payload>[]): Promise<void> {
  // The wait begins before the click; begun after it, it could miss the event.
  const chooser = page.waitForEvent('filechooser');
  await button.click();
  await (await chooser).setFiles(chosen);
}

/**
 * Presses Tab at least once, even if the wanted element has the focus already, and goes forwards
 * only. Callers therefore take the fields in the order of the page. An element that Tab never
 * reaches keeps the loop running until the test's time is up.
 */
async function tabTo(page: Page, wanted: Locator): Promise<void> {
  do await page.keyboard.press('Tab');
  while (!(await wanted.evaluate((element) => element === document.activeElement)));
}

test.describe('where the day is another than in UTC', () => {
  // Auckland is ahead of UTC, so its midnight falls on the day before there: 1999-12-31 00:00 is
  // 1999-12-30 11:00 in UTC. A date converted on its way to the server would arrive one day early.
  test.use({ timezoneId: 'Pacific/Auckland' });

  test('a case with every field filled is submitted with the keyboard alone', async ({ page, portal }) => {
    const ada = portal.people.user('adab');
    await portal.signIn(ada);
    await portal.goto('/upload-sample-2');

    const fill = async (label: string, text: string) => {
      await tabTo(page, page.getByLabel(label, { exact: true }));
      // Typed slowly, a text would be searched twice, and its second list would come between two keys. A date needs keys.
      await (/^\d+$/.test(text) ? page.keyboard.type(text) : page.keyboard.insertText(text));
    };
    // The suggestions come some time after the text. Without the wait, the keys could be pressed
    // before there is an option to take.
    const takeFirst = async () => {
      await expect(page.getByRole('listbox').getByRole('option').first()).toBeVisible();
      for (const key of ['ArrowDown', 'Enter']) await page.keyboard.press(key);
    };
    const pressButton = async (name: string | RegExp) => {
      await tabTo(page, page.getByRole('button', { name }));
      await page.keyboard.press('Enter');
    };
    // Does what choose does, but opens the chooser with the keyboard, as choose clicks.
    const attach = async (name: string, content: string) => {
      const chooser = page.waitForEvent('filechooser');
      await pressButton('Browse Computer');
      await (await chooser).setFiles(payload(name, content));
    };

    await pressButton(/^VCF File/);
    await fill('Sample Identifier', 'Sample_Typed');
    await pressButton('Female');
    // The month is typed first: 12311999 is stored as 1999-12-31, and 01022026 below as
    // 2026-01-02, the second of January.
    await fill('Date of Birth', '12311999');
    await fill('Date of Sample Collection', '01022026');
    await fill('Place of Origin', 'Auckland');
    await takeFirst();
    await fill('Custom Labels', 'urg');
    await takeFirst();
    // No Enter follows. The text must become a label when the focus moves on, and is expected as
    // the second one, after "urgent".
    await page.keyboard.type('left behind');
    await fill('Clinical Description', 'Seizures since birth');
    await fill('Phenotype Terms', 'MONDO:0009861');
    await takeFirst();

    const vcf = randomVcf({ records: 5, samples: ['S'] });
    await attach('calls.vcf', vcf);
    await tabTo(page, page.getByText('Additional Documentation'));
    await page.keyboard.press('Enter');
    await attach('letter.pdf', 'a letter');
    await pressButton('Submit Case & Upload Data');
    await expect(page.getByRole('heading', { name: 'Upload Complete!' })).toBeVisible();
    await pressButton('View Sample Dashboard');
    await expect(page).toHaveURL(/\/sample2\/[^/]+\/overview$/);

    // The path "/sample2/<id>/overview" splits into an empty part, "sample2", the id and
    // "overview", so the id has index 2.
    const id = new URL(page.url()).pathname.split('/')[2] ?? '';
    const details = await ada.call(getSampleDetails, { query: { id } });
    expect(details).toMatchObject({
      summary: { name: 'Sample_Typed', project: 'Project_Default', labels: ['urgent', 'left behind'] },
      sex: 'female',
      affected: true,
      dateOfBirth: '1999-12-31',
      dateOfCollection: '2026-01-02',
      phenotype: 'Seizures since birth',
      phenotypeHO: [{ id: 'MONDO:0009861' }],
      reportedGeographicOrigin: { canonicalName: 'Auckland' },
    });
    expect((await storedFile(ada, id, 'calls.vcf')).toString()).toBe(vcf);
    const letter = await ada.call(files.downloadArtFile, { params: { sampleId: id, name: 'letter.pdf' } });
    expect(await letter.text()).toBe('a letter');
  });
});

test('twelve patients whose files all have one name keep their own, and one that is cut short is named', async ({
  page,
  portal,
}) => {
  const ada = portal.people.user('adab');
  await portal.signIn(ada);
  await portal.goto('/upload-sample-2');
  await page.getByRole('button', { name: 'Batch Upload' }).click();
  await page.getByRole('button', { name: /^VCF File/ }).click();

  const patients = Array.from({ length: 12 }, (_, index) => `P${index + 10}`);
  // Each file names its own patient as the sample, so no two are alike although all are uploaded
  // as calls.vcf.gz.
  const calls = new Map(patients.map((name) => [name, gzipSync(randomVcf({ records: 3, samples: [name] }))]));
  // P21 gets blocks from compressBlocks where the others get a whole gzip file. It is the one that
  // the page must report as cut short.
  calls.set('P21', Buffer.from(compressBlocks(Buffer.from(randomVcf({ records: 3, samples: ['P21'] })))));
  // Empty files, chosen together, merely open the twelve rows and name them. The calls are added
  // row by row below.
  await choose(
    page,
    page.getByRole('button', { name: 'Browse Computer' }),
    patients.map((name) => payload(`${name}.vcf`, '')),
  );
  for (const [index, name] of patients.entries()) {
    // Row 0 is the header, so P10 stands in row 1.
    const row = page.getByRole('row').nth(index + 1);
    await choose(page, row.getByTitle('Add file to this sample'), [payload('calls.vcf.gz', calls.get(name) ?? '')]);
    await expect(row.getByText('calls.vcf.gz')).toBeVisible();
  }
  // Taking one patient's file away leaves the others theirs.
  await page.getByRole('row').nth(1).getByRole('button', { name: 'Remove calls.vcf.gz' }).click();
  // A single patient without calls holds back the whole batch. Once the row of P10 is removed, the
  // other eleven can go.
  await expect(page.getByRole('button', { name: /^Submit Batch/ })).toBeDisabled();
  await page.getByRole('row').nth(1).getByTitle('Remove Sample').click();
  await page.getByRole('button', { name: 'Submit Batch (11 Samples)' }).click();
  // P21 alone fails, and its failure does not stop the others.
  await expect(page.getByText('10 of 11 samples')).toBeVisible();
  await expect(page.getByRole('listitem').filter({ hasText: 'Sample_P21' })).toContainText('The file is cut short');

  const { analysis } = await ada.call(listAnalyses);
  // P10 was removed and is left out by the slice. P21 is expected in the list, because its sample
  // exists in spite of the message.
  expect(analysis.map(({ name }) => name).sort()).toEqual(patients.slice(1).map((name) => `Sample_${name}`));
  for (const { name, publicId } of analysis) {
    const stored = await storedFile(ada, publicId, 'calls.vcf.gz');
    // "Sample_P11" leads back to the calls of P11. This holds for P21 too: its file is stored just
    // as it was sent. The name is passed along so that a failure tells whose file differs.
    expect(stored.equals(calls.get(name.replace('Sample_', '')) ?? Buffer.of()), name).toBe(true);
  }
});

test('a filled form is left on purpose alone, and nobody else gets what stands in it', async ({ page, portal }) => {
  const [ada, bob] = [portal.people.user('adab'), portal.people.user('bob')];
  await portal.signIn(ada);
  await portal.goto('/upload-sample-2');
  const menu = page.getByRole('link', { name: 'Genes', exact: true });
  // Nothing is filled in yet, so the page is left without a question. Going back then leaves the
  // gene page ahead in the history, which gives history.forward() below somewhere to go.
  await menu.click();
  await expect(page).toHaveURL(/\/gene$/);
  await page.goBack();
  await page.getByRole('button', { name: /^VCF File/ }).click();
  const name = page.getByLabel('Sample Identifier');
  await name.fill('Sample_Adas');

  const stay = async (step: () => Promise<unknown>) => {
    const question = page.waitForEvent('dialog');
    // The step is started but not awaited here, because it may not end before the question is
    // answered. Awaiting it first could block the test for good. Dismissing the question means
    // staying, with the address and the field unchanged.
    const taken = step();
    await (await question).dismiss();
    await taken;
    await expect(page).toHaveURL(/\/upload-sample-2$/);
    await expect(name).toHaveValue('Sample_Adas');
  };
  await stay(() => menu.click());
  // The second time there is still something to go forward to.
  for (const _ of [1, 2]) await stay(() => page.evaluate(() => history.forward()));

  // The page is not loaded again, so ada's form still stands there while the session is bob's.
  // Submitting must fail, and bob's list must stay empty.
  await portal.signIn(bob);
  await page.getByRole('button', { name: /^Submit Case/ }).click();
  await expect(page.getByText(/^Upload failed: Another account has signed in/)).toBeVisible();
  expect((await bob.call(listAnalyses)).analysis).toEqual([]);

  // The handler has to be in place before the click that raises the question. Accepting it is the
  // one way out of the filled form.
  page.once('dialog', (dialog) => dialog.accept());
  await menu.click();
  await expect(page).toHaveURL(/\/gene$/);
});

test('a case is left neither to a reload nor to another account', async ({ page, portal }) => {
  const [ada, bob] = [portal.people.user('adab'), portal.people.user('bob')];
  await portal.signIn(ada);
  await portal.goto('/upload-sample-2');
  await page.getByRole('button', { name: /^VCF File/ }).click();
  const name = page.getByLabel('Sample Identifier');
  await name.fill('Sample_Adas');

  // As a second tab does.
  await portal.signIn(bob);
  // Stands for the return to this tab. On it the page finds that the account is another and drops
  // the form, and the form opened next must be empty.
  await page.evaluate(() => dispatchEvent(new Event('focus')));
  await expect(name).toHaveCount(0);
  await page.getByRole('button', { name: /^VCF File/ }).click();
  await expect(name).toHaveValue('');

  await choose(page, page.getByRole('button', { name: 'Browse Computer' }).first(), [
    payload('Bobs.vcf', randomVcf({ records: 3 })),
  ]);
  // "sent" hands out the account header of the upload as soon as the request is made. "held" keeps
  // that request waiting, so that the page can be examined in the middle of an upload.
  const [sent, held] = [Promise.withResolvers<string | undefined>(), Promise.withResolvers<void>()];
  await page.route('**/api-x/v1/files', async (route, request) => {
    sent.resolve(request.headers()[ACCOUNT_HEADER.toLowerCase()]);
    await held.promise;
    await route.continue();
  });
  await page.getByRole('button', { name: /^Submit Case/ }).click();
  expect(await sent.promise).toBe(`${bob.id}`);
  // dispatchEvent returns false when a listener has prevented a cancelable event, so true here
  // means that the page would hold back a reload. It must do so while the upload runs and no
  // longer once it is complete.
  const isHeldBack = () => page.evaluate(() => !dispatchEvent(new Event('beforeunload', { cancelable: true })));
  expect(await isHeldBack()).toBe(true);
  held.resolve();
  await expect(page.getByRole('heading', { name: 'Upload Complete!' })).toBeVisible();
  expect(await isHeldBack()).toBe(false);
});

test('a trio whose link fails once is made of three members all the same', async ({ page, portal }) => {
  const ada = portal.people.user('adab');
  await portal.signIn(ada);
  await portal.goto('/upload-sample-2');
  await page.getByRole('button', { name: 'Family (Trio)' }).click();
  await page.getByRole('button', { name: /^VCF File/ }).click();
  // The order child, mother, father is relied on twice: the next free button belongs to the next
  // member, and the details are compared in the same order at the end.
  const vcfs = ['Kid', 'Mum', 'Dad'].map((name) => ({ name, vcf: randomVcf({ records: 3, samples: [name] }) }));
  const buttons = page.getByRole('button', { name: 'Browse Computer' });
  for (const [index, { name, vcf }] of vcfs.entries()) {
    // A wrong file first: the sample must not keep its name.
    const button = buttons.first();
    if (name === 'Kid') {
      await choose(page, button, [payload('Wrong.vcf', vcf)]);
      await page.getByRole('button', { name: 'Remove Wrong.vcf' }).click();
    }
    // Until the removal shows, the first button is the next member's.
    await expect(buttons).toHaveCount(vcfs.length - index);
    await choose(page, button, [payload(`${name}.vcf`, vcf)]);
  }
  await page.getByLabel('Trio Labels').fill('urgent');

  const failure = { status: 500, json: { detail: 'The disk is full.' } };
  // Only the first request fails, so the second click on the same button reaches the server.
  await page.route('**/api2/create-analysis', (route) => route.fulfill(failure), { times: 1 });
  const submit = page.getByRole('button', { name: 'Submit Trio Analysis' });
  await submit.click();
  await expect(page.getByText('Trio submission failed: The disk is full.')).toBeVisible();
  await submit.click();
  await page.getByRole('button', { name: 'View Trio' }).click();
  await expect(page).toHaveURL(/\/sample\/\d+\/details$/);

  const { analysis } = await ada.call(listAnalyses);
  // Each member is listed once. Had the second attempt submitted them afresh, their names would
  // stand here twice. The trio takes its name from the child.
  expect(analysis.map(({ name }) => name).sort()).toEqual(['Sample_Dad', 'Sample_Kid', 'Sample_Mum', 'Trio_Kid']);
  const trio = analysis.find(({ name }) => name === 'Trio_Kid');
  expect(trio?.labels).toEqual(['urgent']);
  const details = await ada.call(getSampleDetails, { query: { id: trio?.publicId ?? '' } });
  expect([details.child, details.mother, details.father]).toMatchObject(
    vcfs.map(({ name }) => ({ name: `Sample_${name}` })),
  );
});

test("a parent whose upload broke off is picked up as the message says, and the trio has the parent's data", async ({
  page,
  portal,
}) => {
  const ada = portal.people.user('adab');
  await portal.signIn(ada);
  // A sample without a file, made past the page. It is later picked as the father.
  const empty = await ada.call(createAnalysis, { body: { analysisName: 'Sample_Empty', experimentType: 'VCF' } });
  await portal.goto('/upload-sample-2');
  await page.getByRole('button', { name: 'Family (Trio)' }).click();
  await page.getByRole('button', { name: /^VCF File/ }).click();
  const calls = new Map(['Kid', 'Mum', 'Dad'].map((name) => [name, randomVcf({ records: 3, samples: [name] })]));
  for (const [name, vcf] of calls) {
    await choose(page, page.getByRole('button', { name: 'Browse Computer' }).first(), [payload(`${name}.vcf`, vcf)]);
  }
  // The sample column in the header of her VCF tells the mother's upload from the others, and only
  // hers is broken off. A request without a body counts as not hers.
  const isMothers = (body: Buffer | null) => body?.includes('\tMum') ?? false;
  await page.route('**/api-x/v1/files', (route, request) =>
    isMothers(request.postDataBuffer()) ? route.abort('connectionreset') : route.continue(),
  );
  const submit = page.getByRole('button', { name: 'Submit Trio Analysis' });
  await submit.click();
  await expect(page.getByText('switch this role to "Select Existing" and pick it up, then resubmit.')).toBeVisible();
  const statusOf = async (id: string) =>
    (await ada.call(getSampleDetails, { query: { id } })).summary.computationalStatus;
  const mother = (await ada.call(listAnalyses, { query: { sampleName: 'Mum' } })).analysis[0]?.publicId ?? '';
  // A broken upload leaves the status "Failed", while a sample that was never sent a file has no
  // status at all.
  expect([await statusOf(mother), await statusOf(empty.publicId)]).toEqual(['Failed', undefined]);

  const cards = page.locator('app-trio-member-card');
  // The cards stand in the order child, mother, father, so place 1 is the mother and place 2 the
  // father.
  const pick = async (place: number, name: string) => {
    await cards.nth(place).getByRole('button', { name: 'Select Existing' }).click();
    await cards.nth(place).getByLabel('Search samples').fill(name);
    await page.getByRole('option', { name }).click();
  };
  // The connection must work again before the next attempt.
  await page.unroute('**/api-x/v1/files');
  await pick(1, 'Sample_Mum');
  await pick(2, 'Sample_Empty');
  await submit.click();
  await expect(page.getByText('Father: "Sample_Empty" has no file yet.')).toBeVisible();
  // The father's calls reach the sample through the API while the form stays as it is. The same
  // button must then succeed without the sample being picked again.
  const late = new File([calls.get('Dad') ?? ''], 'Dad.vcf');
  const body = { file: late, analysisPublicId: empty.publicId, uploadType: 'SAMPLE_INPUT' };
  await ada.call(files.uploadInputFile, { body });
  await submit.click();
  await expect(page.getByText('Trio Analysis Created!')).toBeVisible();

  const { analysis } = await ada.call(listAnalyses);
  // The child is not submitted a second time, and there is no Sample_Dad: the first attempt went
  // no further than the mother.
  expect(analysis.map(({ name }) => name)).toEqual(['Trio_Kid', 'Sample_Mum', 'Sample_Kid', 'Sample_Empty']);
  // The trio keeps a copy of its own to read from, in a folder named after the role and the
  // sample. It must hold the mother's calls even though her first upload broke off.
  const stored = await storedFile(ada, analysis[0]?.publicId ?? '', 'mother Sample_Mum/Mum.vcf');
  expect(stored.toString()).toBe(calls.get('Mum'));
});

test('on the older pages a lost file is named and sent again, and a run keeps its samples apart', async ({
  page,
  portal,
}) => {
  const ada = portal.people.user('adab');
  await portal.signIn(ada);
  await portal.goto('/upload-sample');
  await page.getByText('DNA-seq analysis of trio').click();
  await page.getByText('File in VCF format.').click();
  const calls = new Map(
    ['Child', 'Mother', 'Father'].map((role) => [role, randomVcf({ records: 3, samples: [role] })]),
  );
  // The three members' buttons share this name, so they are told apart by their order. After "Try
  // again" the same locator must find a single button, the one for the lost file.
  const fileButtons = page.getByRole('button', { name: 'Choose files: Sample VCF file' });
  for (const [index, [role, vcf]] of [...calls].entries()) {
    await page.getByLabel(`${role} Name`).fill(`Sample_${role}`);
    await choose(page, fileButtons.nth(index), [payload('calls.vcf', vcf)]);
  }
  const isMothers = (body: Buffer | null) => body?.includes('\tMother') ?? false;
  await page.route('**/api-x/v1/files', (route, request) =>
    isMothers(request.postDataBuffer()) ? route.abort() : route.continue(),
  );
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect(page.getByText('"Sample_Mother" has no file yet.')).toBeVisible();
  await page.unroute('**/api-x/v1/files');
  await page.getByRole('button', { name: 'Try again' }).click();
  await choose(page, fileButtons, [payload('calls.vcf', calls.get('Mother') ?? '')]);
  await page.getByRole('button', { name: 'Upload File' }).click();
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect(page).toHaveURL(/\/sample\/\d+\/details$/);

  await portal.goto('/upload');
  // Two lanes of A and one file of B: three files, but two samples, hence two successes below.
  // Each file contains its own name, so a swapped one would be noticed.
  const reads = ['A_L001_R1', 'B_R1', 'A_L002_R1'].map((name) => payload(`${name}.fastq.gz`, gzipSync(name)));
  await choose(page, page.getByRole('button', { name: 'Fastq files (select multiple)' }), reads);
  await page.getByRole('button', { name: 'upload', exact: true }).click();
  await expect(page.getByText('UPLOADED SUCCESSFULLY', { exact: true })).toHaveCount(2);

  const { analysis } = await ada.call(listAnalyses);
  const stored = async (name: string, location: string) =>
    storedFile(ada, analysis.find((sample) => sample.name === `Sample_${name}`)?.publicId ?? '', location);
  for (const [role, vcf] of calls) expect((await stored(role, 'calls.vcf')).toString()).toBe(vcf);
  // The first letter of the file name is the sample: "A_L001_R1.fastq.gz" is looked for in
  // Sample_A.
  for (const { name, buffer } of reads) expect((await stored(name.slice(0, 1), name)).equals(buffer)).toBe(true);
});
