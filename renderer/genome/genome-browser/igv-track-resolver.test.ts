/*
 * Checks which addresses the web resolver builds for a file and its index from the location and
 * the type.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { provideTestApi } from '../../frame/api/api.fixture';
import { WebIgvTrackResolver } from './igv-track-resolver';

const BASE = '/api-x/v2/files/sample/S1/result/';

// Slashes stay while a space becomes %20, and an upper-case ending still gets its index. A plain
// VCF and a BIGWIG have none.
it.each([
  ['a/b c.bam', 'BAM', 'a/b%20c.bam', 'a/b%20c.bam.bai'],
  ['x.VCF.GZ', 'VCF', 'x.VCF.GZ', 'x.VCF.GZ.tbi'],
  ['x.vcf', 'VCF', 'x.vcf', undefined],
  ['/files/7/content', 'CRAM', '/files/7/content', '/files/7/content.crai'],
  ['/files/7/content', 'BIGWIG', '/files/7/content', undefined],
] as const)('finds %s (%s) and its index in the portal', async (fileLocation, fileType, file, index) => {
  TestBed.configureTestingModule({ providers: [provideTestApi(), WebIgvTrackResolver] });
  const track = await TestBed.inject(WebIgvTrackResolver).resolve({ samplePublicId: 'S1', fileLocation, fileType });
  // The guard keeps a missing index undefined instead of joining it to the base as text.
  expect([track.url, track.indexURL]).toEqual([BASE + file, index && BASE + index]);
});
