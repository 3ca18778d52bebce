/*
 * Runs a real GenomicSource behind the GenomicFileSource component, with only the upload of a
 * single file replaced by each test's own function. Files are added to the source directly, and
 * the outcome is read from its signals, from the result of `uploadAll` and from the page.
 */
import { EnvironmentInjector, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it, vi } from 'vitest';
import { provideTestApi } from '../../frame/api/api.fixture';
import { FileUploadService } from '../../samples/upload/file-upload-service';
import { all, buttons, press, textOf } from '../../screen.fixture';
import { GenomicFileSource } from './genomic-file-source';
import { GenomicSource } from './genomic-source';

const file = (name: string, content = '') => new File([content], name);

/**
 * The source is made in an injection context because its fields inject what they need. Both
 * required inputs are set before anything is drawn.
 */
function open(dataType: 'vcf' | 'fastq', uploadFile: (file: File) => Promise<void>) {
  TestBed.configureTestingModule({
    providers: [provideTestApi(), { provide: FileUploadService, useValue: { uploadFile } }],
  });
  const source = runInInjectionContext(TestBed.inject(EnvironmentInjector), () => new GenomicSource());
  const component = TestBed.createComponent(GenomicFileSource);
  component.componentRef.setInput('source', source);
  component.componentRef.setInput('dataType', dataType);
  return { source, disable: () => component.componentRef.setInput('disabled', true) };
}

// Gives `console.error` back after the test that silences it.
afterEach(() => vi.restoreAllMocks());

it('keeps one VCF file, and of two with one name the newer', async () => {
  const sent: string[] = [];
  const { source } = open('vcf', async (one) => void sent.push(await one.text()));
  source.add([file('a.vcf', 'a'), file('b.vcf', 'b')], 'vcf');
  expect(textOf('app-chosen-files li')).toEqual([expect.stringContaining('a.vcf')]);
  // Takes the place of the first a.vcf, so a single text is sent. b.vcf was already dropped, as a
  // VCF sample keeps one file.
  source.add([file('a.vcf', 'newer')], 'vcf');
  expect(await source.uploadAll('S')).toEqual({ ok: true });
  expect(sent).toEqual(['newer']);
});

it('stops at the first file that fails, and lets it be taken off', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { source, disable } = open('fastq', async ({ name }) => {
    if (name === 'b.bam') throw new Error('The disk is full.');
  });
  source.add([file('a.fastq'), file('b.bam'), file('c.fastq')], 'fastq');
  expect(await source.uploadAll('S')).toEqual({
    ok: false,
    errorMessage: 'File "b.bam" failed to upload: The disk is full.',
  });
  // The rejection ends the loop in `uploadAll`, so c.fastq is never tried and stays pending.
  expect(source.files().map(({ status }) => status)).toEqual(['completed', 'error', 'pending']);
  press('Remove');
  expect(source.files().map(({ name }) => name)).toEqual(['a.fastq', 'c.fastq']);
  disable();
  expect([buttons('Remove c.fastq'), buttons('+ Add more files')]).toEqual([[], []]);
  // Once disabled, the pending c.fastq moves to the sent rows beside a.fastq, which makes two.
  expect(all('app-transfer-progress')).toHaveLength(2);
});
