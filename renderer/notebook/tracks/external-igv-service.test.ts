/*
 * Records the addresses sent to a stubbed fetch and compares their whole order, since an unload in
 * the wrong place is what would go wrong.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { ExternalIgvService } from './external-igv-service';

afterEach(() => vi.unstubAllGlobals());

it('leaves no reads of another notebook in IGV, and never unloads what the user has opened there', async () => {
  const sent: string[] = [];
  vi.stubGlobal('fetch', async (address: string) => sent.push(new URL(address).pathname + new URL(address).search));
  const igv = new ExternalIgvService();
  await igv.goto('1:1', 'Anna');
  await igv.synchronize([{ url: 'anna.bam' }], '1:2', 'Anna');
  await igv.goto('1:3', 'Anna');
  // Anna's track is loaded, so Boris's jump unloads first. That leaves nothing of ours in IGV, and
  // the next jump and load for Anna need no unload.
  await igv.goto('1:4', 'Boris');
  await igv.goto('1:5', 'Anna');
  await igv.load({ url: 'anna.bam' }, 'Anna');
  await igv.load({ url: 'boris.bam' }, 'Boris');
  const unload = ['/new', '/execute?command=new'];
  const [first, second, third, fourth, fifth] = [1, 2, 3, 4, 5].map((position) => `/goto?locus=1%3A${position}`);
  const [anna, boris] = ['/load?file=anna.bam', '/load?file=boris.bam'];
  const afterwards = [...unload, fourth, fifth, anna, ...unload, boris];
  expect(sent).toEqual([first, ...unload, anna, second, third, ...afterwards]);
});
