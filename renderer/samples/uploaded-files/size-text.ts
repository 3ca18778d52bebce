/*
 * Formats a byte count, spelling out a lone "B" as "Bytes".
 */
import { formatBytes } from '../sample-file-entry';

/** "500 Bytes", "1.5 KB", "2 KB". */
export function sizeText(bytes: number): string {
  return formatBytes(bytes).replace(/ B$/, ' Bytes');
}
