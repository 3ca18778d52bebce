import { expect } from '@playwright/test';
import * as files from '#shared/api/sample-files';
import { listAnalyses } from '#shared/api/samples';
import { randomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { standInForObjectStore } from './object-store.fixture.ts';
import { test } from './portal.fixture.ts';

// The portal's content policy admits no other host, as a deployment with an object store must let it do.
test.use({ bypassCSP: true });

test('every byte arrives through an object store whose line keeps breaking', async ({ page, portal }) => {
  const ada = portal.people.user('ada');
  // Completed files are passed on to the portal's own upload as ada, so the later download finds
  // them. The server is closed when the test's scope ends, even after a failure.
  await using store = await standInForObjectStore(page, (analysisPublicId, file) =>
    ada.call(files.uploadInputFile, { body: { file, analysisPublicId, uploadType: 'SAMPLE_INPUT' } }),
  );
  await portal.signIn(ada);
  await portal.goto('/upload-sample-2');
  await page.getByRole('button', { name: 'Batch Upload' }).click();
  await page.getByRole('button', { name: /^VCF File/ }).click();

  const patients = ['P1', 'P2', 'P3'];
  // Keyed by the name the analysis is expected to have. Sample_P1 leads back to P1.vcf further
  // down.
  const vcfs = new Map(patients.map((name) => [`Sample_${name}`, randomVcf({ records: 60, samples: [name] })]));
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Browse Computer' }).click();
  const chosen = patients.map((name) => {
    return { name: `${name}.vcf`, mimeType: 'text/plain', buffer: Buffer.from(vcfs.get(`Sample_${name}`) ?? '') };
  });
  await (await chooser).setFiles(chosen);
  await page.getByRole('button', { name: /^Submit Batch/ }).click();
  await expect(page.getByText('3 of 3 samples')).toBeVisible({ timeout: 80_000 });

  const { analysis } = await ada.call(listAnalyses);
  expect(analysis).toHaveLength(3);
  for (const { name, publicId: sampleId } of analysis) {
    const params = { sampleId, location: `${name.replace('Sample_', '')}.vcf` };
    expect(await (await ada.call(files.getInputFile, { params })).text()).toBe(vcfs.get(name));
  }
  // Parts must overlap, but with no more than four requests open at a time.
  expect(store.seen.mostOpen).toBeGreaterThan(1);
  expect(store.seen.mostOpen).toBeLessThanOrEqual(4);
});
