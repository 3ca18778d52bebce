/*
 * Pins the progress text of a Drive copy, whose total of 0 counts as unknown.
 */
import { expect, it } from 'vitest';
import { driveTransferLabel } from './drive-files';

it('a copy from Google Drive is told in megabytes', () => {
  expect(driveTransferLabel(5_242_880, 10_485_760)).toBe('5.0 MB of 10.0 MB copied from Google Drive');
  expect(driveTransferLabel(undefined, 0)).toBe('0.0 MB copied from Google Drive');
});
