/*
 * Maps a file type to the colour and the short text of its badge, with a fallback for types that
 * have no entry.
 */
import type { FileType } from '#shared/enumerations';

const COLORS: Partial<Record<FileType, string>> = {
  BAM: 'text-hue-1',
  CRAM: 'text-hue-1',
  VCF: 'text-success',
  BED: 'text-warning',
  BIGWIG: 'text-hue-4',
  BIGBED: 'text-hue-5',
};

const SHORT_LABELS: Partial<Record<FileType, string>> = { BIGWIG: 'bw', BIGBED: 'bb' };

export const badgeColor = (fileType: FileType) => COLORS[fileType] ?? 'text-muted';

/**
 * BIGWIG gives 'bw'. BAM has no entry and gives 'bam'.
 */
export const badgeLabel = (fileType: FileType) => SHORT_LABELS[fileType] ?? fileType.toLowerCase();
