/*
 * Tells from the end of an uncompressed file whether its last line has too few columns, by reading
 * at most the final mebibyte and counting tabs.
 */
import { openUnchanged, readAt, type SourceFile } from '../compression/source-file.ts';
import { FORMAT } from './vcf-line.ts';

export const BROKEN_LINE = 'The last line breaks off: the file is cut short. Copy or download it again.';

const LONGEST_LINE = 1024 * 1024;

/** A plain text has no end marker, but its last line lacks columns when it was cut. */
export async function lastLineBreaksOff(file: SourceFile, sampleCount: number): Promise<boolean> {
  if (file.compression !== 'plain') return false;
  await using handle = await openUnchanged(file);
  const start = Math.max(file.size - LONGEST_LINE, 0);
  const text = (await readAt(handle, start, file.size - start)).toString('latin1');
  const line = text.slice(text.lastIndexOf('\n') + 1);
  // Without a line break in what was read, the line may begin earlier, so nothing is judged.
  const isWholeLine = line.length < text.length;
  // FORMAT is a zero-based index, so without samples the columns before it suffice.
  const columns = sampleCount > 0 ? FORMAT + 1 + sampleCount : FORMAT;
  return isWholeLine && line.trim() !== '' && !line.startsWith('#') && line.split('\t').length < columns;
}
