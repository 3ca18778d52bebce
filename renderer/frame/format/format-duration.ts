/** "45s", "1m 30s", "2h 5m"; empty for what is no duration. */
export function formatDuration(seconds: number): string {
  if (!Number.isFinite(seconds) || seconds < 0) return '';
  if (seconds < 60) return `${Math.ceil(seconds)}s`;
  const whole = Math.round(seconds);
  return whole < 3600 ? inSixties(whole, 'm', 's') : inSixties(Math.floor(whole / 60), 'h', 'm');
}

function inSixties(count: number, largeUnit: string, smallUnit: string): string {
  const large = `${Math.floor(count / 60)}${largeUnit}`;
  return count % 60 === 0 ? large : `${large} ${count % 60}${smallUnit}`;
}
