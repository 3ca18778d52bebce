import type { AwaitedFile } from '#shared/api/awaited-files';

/** What became of a file that was sent and is not there. Its name goes before, what to do behind. */
export function lostFileText({ name, refusal }: Pick<AwaitedFile, 'name' | 'refusal'>): string {
  // The refusal often begins with the name, which stands there already.
  return refusal ? `was refused: ${refusal.replace(`"${name}" `, 'It ')}` : 'was sent, but did not arrive.';
}
