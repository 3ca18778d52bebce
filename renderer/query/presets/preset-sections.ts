/**
 * Sorts presets into the three groups of a menu: the default, the favourites and the recently
 * used. The flags and `lastUsedAt` alone decide where an item goes, and one with none of them
 * appears in no group.
 */
export interface PresetItem {
  id: string;
  name: string;
  isDefault?: boolean;
  isFavorite?: boolean;
  /** In milliseconds. */
  lastUsedAt?: number;
}

const SECTION_SIZE = 4;

export function presetSections(items: readonly PresetItem[]) {
  // `filter` makes a new array, so sorting leaves the caller's items in their order.
  const recent = items
    .filter((item) => !item.isDefault && !item.isFavorite && item.lastUsedAt !== undefined)
    .sort((a, b) => (b.lastUsedAt ?? 0) - (a.lastUsedAt ?? 0));
  // The default is a list of at most one, so all groups can be rendered alike.
  return {
    defaultPreset: items.filter((item) => item.isDefault).slice(0, 1),
    favorites: items.filter((item) => item.isFavorite).slice(0, SECTION_SIZE),
    recent: recent.slice(0, SECTION_SIZE),
  };
}

/** What the menu shows in the widget gallery, where it has no host. */
export function demoPresets(now: number): PresetItem[] {
  // Five items have a time, so 'Old Dashboard', the oldest, falls outside the four.
  return [
    { id: '1', name: 'Global Overview', isDefault: true },
    { id: '2', name: 'Sales Dashboard', isFavorite: true },
    { id: '3', name: 'Marketing Funnel', isFavorite: true },
    { id: '4', name: 'User Analytics', isFavorite: true },
    { id: '5', name: 'Financial Report', isFavorite: true },
    { id: '6', name: 'System Health', lastUsedAt: now - 1000 },
    { id: '7', name: 'Server Logs', lastUsedAt: now - 5000 },
    { id: '8', name: 'Active Users', lastUsedAt: now - 10_000 },
    { id: '9', name: 'Error Tracking', lastUsedAt: now - 20_000 },
    { id: '10', name: 'Old Dashboard', lastUsedAt: now - 90_000 },
  ];
}
