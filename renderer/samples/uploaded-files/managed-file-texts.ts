import type { ManagedFile } from '#shared/managed-file';

/** For the question before a deletion. Empty where no sample has the file. */
export function useText({ sampleCount = 0 }: ManagedFile): string {
  if (sampleCount === 0) return '';
  const samples = sampleCount === 1 ? '1 sample uses' : `${sampleCount.toLocaleString('en')} samples use`;
  return `${samples} it as target region, and will keep only its name.`;
}

export function shownName({ displayName, originalFilename }: ManagedFile): string {
  return displayName ?? originalFilename ?? '';
}
