/**
 * Words a timestamp as a rough age, and as a date from 30 days on.
 */
export function formatLastOpened(lastOpened: string, now = Date.now()): string {
  const time = Date.parse(lastOpened);
  // Text that cannot be parsed is shown as it came.
  if (Number.isNaN(time)) return lastOpened;

  // Each unit is rounded before it is compared: 3580 seconds become 60 minutes and read 1h ago.
  // Future times fall below 1.
  const minutes = Math.round((now - time) / 60_000);
  if (minutes < 1) return 'Just now';
  if (minutes < 60) return `${minutes}m ago`;
  const hours = Math.round(minutes / 60);
  if (hours < 24) return `${hours}h ago`;
  const days = Math.round(hours / 24);
  return days < 30 ? `${days}d ago` : new Date(time).toLocaleDateString();
}
