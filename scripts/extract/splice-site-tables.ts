/*
 * Cuts the tables out of a program file: the bytes of the first two numbers mark the start, and
 * one number deep inside confirms it.
 */
import { readFileSync } from 'node:fs';
import type { Package } from './packages.ts';

const NUMBERS = 98_944;
const FIRST_NUMBERS = [0.08086417, 1.061148];
const DONOR = { numbers: 16_384, first: 0.14359596 };

/** MaxEntScan's tables, which stand in the program as one run of little-endian doubles. */
export function readSpliceSiteTables(gmap: Package): Buffer {
  const program = readFileSync(gmap.path('usr/lib/gmap/gmap.nosimd'));
  const beginning = Buffer.alloc(8 * FIRST_NUMBERS.length);
  FIRST_NUMBERS.forEach((number, index) => beginning.writeDoubleLE(number, 8 * index));
  const start = program.indexOf(beginning);
  const tables = program.subarray(start, start + 8 * NUMBERS);
  // The donor numbers come last, so they begin at number 98,944 - 16,384 = 82,560, which is byte
  // 660,480. A start of -1 is caught before that read, which would throw a range error of its own.
  if (start < 0 || tables.readDoubleLE(8 * (NUMBERS - DONOR.numbers)) !== DONOR.first) {
    throw new Error('The splice-site tables are not where they are expected.');
  }
  return tables;
}
