/*
 * Imports small VCF files into one backend and asks who carries a variant, alone or together with
 * a second one. The files of the first block are settled before any test runs. Later tests add
 * their own on chromosomes 3 and 4, so that they leave the answers for chromosome 2 alone.
 */
import assert from 'node:assert/strict';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, before, test } from 'node:test';
import type { SamplesByTwoVariantsResult, SamplesByVariantResult, SamplesGroup } from '#shared/api/carriers';
import { startTestBackend } from '../backend.fixture.ts';
import { openImport } from '../files/imports/open-import.fixture.ts';
import { bamOf } from '../samples/bam.fixture.ts';
import { openFolder } from '../samples/open.fixture.ts';

const backend = await startTestBackend();
after(backend.close);

/**
 * Anna has the variant twice in family.vcf, in a LowQual row and in a PASS row as AT>CT, which is
 * A>C with a base to spare. Cleo's 0/2 there is the deletion AT>A, another change at the same
 * place. Dora's file is on another build, so she must not appear.
 */
const FILES = {
  'family.vcf': `##reference=GRCh38
#CHROM POS ID REF ALT QUAL FILTER INFO FORMAT Anna Ben Cleo
chr2 100 . A C . LowQual . GT 1/1 0/0 0/0
chr2 100 . AT CT,A . PASS . GT 1/1 0/1 0/2
chr2 200 . G T . . . GT 0/0 0/1 1/1`,
  'other.vcf': `##reference=GRCh38
#CHROM POS ID REF ALT QUAL FILTER INFO FORMAT Cleo
2 100 . A C . LowQual . GT 0/1`,
  'old.vcf': `##reference=GRCh37
#CHROM POS ID REF ALT QUAL FILTER INFO FORMAT Dora
2 100 . A C . PASS . GT 0/1`,
};

before(async () => {
  for (const [name, text] of Object.entries(FILES)) {
    const path = join(backend.filesDir, name);
    // Every space becomes a tab, so no field in these texts can hold a space.
    writeFileSync(path, `##fileformat=VCFv4.2\n${text.replaceAll(' ', '\t')}\n`);
    await (await openImport(backend, path)).settled();
  }
});

const VARIANT = { chr: '2', pos: 100, ref: 'A', alt: 'C', genome: 'hg38' };
const names = (group?: SamplesGroup) => group?.samples?.map(({ name, project }) => `${name} ${project}`).sort();

// Anna counts once, under the passing row. Cleo comes from other.vcf alone, with a low-quality
// call.
test('each carrier of that very allele on hg38 counts once, by genotype and quality', async () => {
  const found = await backend.post<SamplesByVariantResult>('/api2/samplesByVariant2', VARIANT);
  assert.deepEqual([found.othHomHq, found.othHetHq, found.othHomLq, found.othHetLq].map(names), [
    ['Anna family'],
    ['Ben family'],
    [],
    ['Cleo other'],
  ]);
});

test("a carrier's reads are those that name the carrier, whatever the file is called", async () => {
  const folder = join(backend.filesDir, 'trio');
  mkdirSync(join(folder, 'reads'), { recursive: true });
  const vcf = '#CHROM POS ID REF ALT QUAL FILTER INFO FORMAT Eva Finn Gus\n3 100 . A C . . . GT 0/1 0/1 0/1\n';
  writeFileSync(join(folder, 'trio.vcf'), `##fileformat=VCFv4.2\n##reference=GRCh38\n${vcf.replaceAll(' ', '\t')}`);
  // Finn.bam names Eva in its header, so it is hers, and Finn is left with none. Gus.hg38.bam
  // names nobody, so its file name decides, without the build.
  writeFileSync(join(folder, 'reads/Finn.bam'), bamOf('Eva'));
  writeFileSync(join(folder, 'Gus.hg38.bam'), bamOf());
  await (await openImport(backend, join(folder, 'trio.vcf'))).settled();
  await openFolder(backend, folder);

  const { othHetHq } = await backend.post<SamplesByVariantResult>('/api2/samplesByVariant2', { ...VARIANT, chr: '3' });
  const [eva, ...others] = othHetHq?.samples ?? [];
  assert.deepEqual(
    [eva?.alignment, ...others.map(({ alignment }) => alignment)],
    ['reads/Finn.bam', null, 'Gus.hg38.bam'],
  );
  // The path given for the reads must be one that the file route accepts.
  assert.equal((await backend.send('GET', `/api2/sample/${eva?.id}/file/${eva?.alignment}`)).status, 200);
});

// Cleo carries the first variant in one sample and the second in another, so she is in both outer
// lists. The lower-case alleles must match too.
test('a namesake in another sample does not make somebody carry both variants', async () => {
  const vpc2 = { ...VARIANT, pos: 200, ref: 'g', alt: 't' };
  const found = await backend.post<SamplesByTwoVariantsResult>('/api2/samplesByDoubleVars2', { vpc1: VARIANT, vpc2 });
  assert.deepEqual([found.samplesVar1, found.samplesBoth, found.samplesVar2].map(names), [
    ['Anna family', 'Ben family', 'Cleo other'],
    ['Ben family'],
    ['Cleo family'],
  ]);
});

test('a file without genotypes is named: nobody in it counts as free of the variant', async () => {
  const path = join(backend.filesDir, 'tumour.vcf');
  const vcf = '#CHROM POS ID REF ALT QUAL FILTER INFO FORMAT NORMAL TUMOR\n4 100 . A C . . . DP 50 60\n';
  writeFileSync(path, `##fileformat=VCFv4.1\n##reference=GRCh38\n${vcf.replaceAll(' ', '\t')}`);
  await (await openImport(backend, path)).settled();
  const { note } = await backend.post<SamplesByVariantResult>('/api2/samplesByVariant2', { ...VARIANT, chr: '4' });
  assert.match(note ?? '', /; 1 without genotypes cannot tell who has a variant/);
});
