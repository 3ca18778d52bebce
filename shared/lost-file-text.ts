import type { AwaitedFile } from '#shared/api/awaited-files';

/** What became of a file that was sent and is not there. Its name goes before, what to do behind. */
export const lostFileText = ({ refusal }: Pick<AwaitedFile, 'refusal'>) =>
  refusal ? `was refused: ${refusal}` : 'was sent, but did not arrive.';
