/**
 * Turns a byte count into text by dividing it by the largest power of 1024 it reaches.
 */
const UNITS = ['KB', 'MB', 'GB', 'TB'];

/** "512 B", "1.5 KB", "1.0 MB". */
export function formatBytes(bytes: number): string {
  if (bytes < 1024) return `${bytes} B`;
  // 1536 reaches only 1024, so index 0 gives 1536 / 1024, "1.5 KB".
  const unit = UNITS.findLastIndex((_name, index) => bytes >= 1024 ** (index + 1));
  return `${(bytes / 1024 ** (unit + 1)).toFixed(1)} ${UNITS[unit]}`;
}
