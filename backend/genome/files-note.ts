// Says which of the open files an answer comes from.
import type { FileImport } from '../files/imports/file-import.ts';
import { hasCalls } from '../files/vcf/call-stats.ts';
import { hg38Files } from './file-variants.ts';

/**
 * Files without samples can still give frequencies, but cannot say who carries a variant.
 */
export const hasSamples = ({ opened }: FileImport) => opened.sampleNames.length > 0;

export function samplesNote(files: FileImport[]): string {
  const { complete, unread } = hg38Files(files);
  if (complete.length + unread.length === 0) return 'no hg38 file with samples is open';
  // A file with no rows has no genotypes either, but it lacks nothing, so it is not counted here.
  const uncalled = complete.filter(({ tally }) => tally.rows > 0 && !hasCalls(tally.counts)).length;
  const lacking = uncalled > 0 ? `; ${uncalled} without genotypes cannot tell who has a variant` : '';
  return `from your open hg38 files${reservations(files)}${lacking}`;
}

/** What an answer lacks, and what it takes for granted. */
export function reservations(files: FileImport[]): string {
  const { complete, unread } = hg38Files(files);
  // Unread files are left out of this count because no variants are taken from them. With three
  // complete files, one assumed, and one unread, the text is ", 1 of them only assumed to be hg38,
  // without 1 that is not fully loaded".
  const assumed = complete.filter(({ opened }) => opened.details?.genomeBuildAssumed);
  return [
    assumed.length > 0 && `, ${assumed.length} of them only assumed to be hg38`,
    unread.length > 0 && `, without ${unread.length} that ${unread.length === 1 ? 'is' : 'are'} not fully loaded`,
  ]
    .filter(Boolean)
    .join('');
}
