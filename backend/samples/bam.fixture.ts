/*
 * Builds small BAM files for tests from a text header, with no reads in them.
 */
import { compressBlocks, END_BLOCK } from '../files/compression/bgzf.ts';

export const readGroup = (sample?: string) => Buffer.from(`@HD\tVN:1.6\n${sample ? `@RG\tID:1\tSM:${sample}\n` : ''}`);

/** Without reads. */
export function bamOf(sample?: string): Buffer {
  return bamWith(readGroup(sample));
}

export function bamWith(header: Buffer): Buffer {
  const length = Buffer.alloc(4);
  length.writeUInt32LE(header.length);
  // The last four zero bytes say that there are no reference sequences.
  const content = Buffer.concat([Buffer.from('BAM\x01'), length, header, Buffer.alloc(4)]);
  return Buffer.concat([compressBlocks(content), END_BLOCK]);
}
