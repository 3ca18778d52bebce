/*
 * Checks how the paths of a link become track configurations, and which links are refused.
 */
import { expect, it } from 'vitest';
import { linkedTracks } from './linked-tracks';

it('gives each path of a link its format, its index and an address that keeps its signs', () => {
  expect(linkedTracks('12/file/a #1%.cram,12/file/b.vcf.gz', '/base')).toEqual([
    {
      url: '/base/api2/sample/12/file/a%20%231%25.cram',
      indexURL: '/base/api2/sample/12/file/a%20%231%25.cram.crai',
      format: 'cram',
      name: 'a #1%.cram',
    },
    { url: '/base/api2/sample/12/file/b.vcf.gz', format: 'vcf', name: 'b.vcf.gz' },
  ]);
});

// The first link fails because endings are matched by case: `a.bam` is accepted, but `b.BAM`
// beside it refuses the whole link.
it.each([
  ['12/file/a.bam,12/file/b.BAM', 'Unsupported format'],
  ['../../api-x/me/a.bam', 'not a valid identifier'],
])('refuses %s', (paths, reason) => {
  expect(() => linkedTracks(paths, '')).toThrow(reason);
});
