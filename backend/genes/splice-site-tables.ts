/*
 * Cuts one unpacked file of little-endian doubles into tables with a number for each sequence of
 * three, four or seven bases.
 */
import { lazily } from '#shared/lazily';
import { readPacked } from './reference-data.ts';

/** MaxEntScan's tables (Yeo and Burge, 2004). */
export const spliceSiteTables = lazily(async () => {
  const bytes = await readPacked('gmap/splice-site-tables.bin.gz');
  let taken = 0;
  // Calls share `taken`, so the order and lengths below must match the file: acc8 begins at byte
  // 2048.
  const next = (length: number) => Float64Array.from({ length }, () => bytes.readDoubleLE(8 * taken++));
  return {
    acc9: next(256),
    acc8: next(64),
    acc7: next(256),
    acc6: next(64),
    acc5: next(16_384),
    acc4: next(16_384),
    acc3: next(16_384),
    acc2: next(16_384),
    acc1: next(16_384),
    donor: next(16_384),
  };
});
