/**
 * Gives the age in whole minutes or hours, rounded down, and from 24 hours on the local date and
 * time instead.
 */
export function getRelativeTime(timestamp: string, now: number): string {
  const date = new Date(timestamp);
  const minutes = Math.floor((now - date.getTime()) / 60_000);
  if (minutes < 1) return 'just now';
  if (minutes < 60) return `${minutes}m ago`;
  if (minutes < 24 * 60) return `${Math.floor(minutes / 60)}h ago`;
  return `${date.toLocaleDateString()} ${date.toLocaleTimeString([], { hour: '2-digit', minute: '2-digit' })}`;
}
