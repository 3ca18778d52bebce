/*
 * Checks that variants are annotated in batches, one after another, and that a short answer fails
 * the whole call. A table then shows which texts `parseGenomic` reads and which it turns down.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it } from 'vitest';
import { expectRequest, provideTestApi, settle } from './api.fixture';
import { MirevoApiService } from './mirevo-api-service';
import { parseGenomic } from './parse-genomic';

/**
 * Each variant has its own `pos`, so a record that lands on the wrong one shows up; 250 of them
 * make batches of 100, 100 and 50.
 */
const variants = Array.from({ length: 250 }, (_, pos) => ({ chr: '1', pos, ref: 'A', alt: 'G' }));
const nextBatch = () => expectRequest('POST', '/api-public/v1/variants');

describe('annotateVariants', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [provideTestApi()] }));

  it('sends one batch at a time and leaves each record on its own variant', async () => {
    const statuses: string[] = [];
    const records = TestBed.inject(MirevoApiService).annotateVariants({
      variants,
      queryParams: { allGenes: null, genome: 'hg19' },
      statusReporter: { set: (status) => statuses.push(status) },
    });
    for (const size of [100, 100, 50]) {
      // Fails if two batches are open at once, which proves that they go out singly.
      const batch = nextBatch();
      expect(batch.request.body).toHaveLength(size);
      expect([batch.request.params.get('genome'), batch.request.params.has('allGenes')]).toEqual(['hg19', false]);
      batch.flush({ variants: batch.request.body });
      // The next batch is sent by code that waits on this answer, so its promises must run before
      // the loop looks for it.
      await settle();
    }
    expect(await records).toEqual(variants);
    expect(statuses.at(-1)).toBe('Annotating chunk 3 of 3');
  });

  it.each([[{ variants: variants.slice(0, 99) }], [{}]])(
    'fails as a whole when a batch is answered short',
    async (answer) => {
      const records = TestBed.inject(MirevoApiService).annotateVariants({ variants });
      nextBatch().flush(answer);
      await expect(records).rejects.toThrow('of the 100 variants');
      // The 250 variants would need two more batches; none may be sent after the failure.
      TestBed.inject(HttpTestingController).verify();
    },
  );
});

// Spaces, colons, hyphens and `>` all separate the parts, case does not matter, and `MT` becomes
// `chrM`. Chromosome 23, a leading zero, a missing allele and the letter R give null.
it.each([
  [' chr1:12345:g:ga ', { chr: 'chr1', pos: 12345, ref: 'G', alt: 'GA' }],
  ['x 100 a > t', { chr: 'chrX', pos: 100, ref: 'A', alt: 'T' }],
  ['MT-73-A-G', { chr: 'chrM', pos: 73, ref: 'A', alt: 'G' }],
  ['23-1-A-G', null],
  ['01-1-A-G', null],
  ['1-1-A', null],
  ['1-1-A-R', null],
  [undefined, null],
])('parseGenomic reads %j', (text, variant) => {
  expect(parseGenomic(text, 'hg19')).toEqual(variant && { ...variant, genome: 'hg19' });
});
