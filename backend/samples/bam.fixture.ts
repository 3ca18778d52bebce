import { compressBlocks, END_BLOCK } from '../files/compression/bgzf.ts';

export const readGroup = (sample?: string) => Buffer.from(`@HD\tVN:1.6\n${sample ? `@RG\tID:1\tSM:${sample}\n` : ''}`);

/** A BAM without reads. */
export function bamOf(sample?: string): Buffer {
  const text = readGroup(sample);
  const content = Buffer.concat([Buffer.from('BAM\x01'), Buffer.of(text.length, 0, 0, 0), text, Buffer.alloc(4)]);
  return Buffer.concat([compressBlocks(content), END_BLOCK]);
}
