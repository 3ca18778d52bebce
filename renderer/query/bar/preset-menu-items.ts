/*
 * Chooses the few saved filters that a menu offers for a table, and finds the preset again from
 * the menu item picked. Both directions share one key, the id or, where that is empty, the full
 * name.
 */
import type { FilterPreset } from '#shared/filter-preset';
import { sameSemanticDescriptor } from '#shared/semantic-descriptor';
import type { SemanticDescriptor } from '#shared/table-database';
import type { PresetItem } from '../presets/preset-sections';

type Preset = Pick<FilterPreset, 'id' | 'name' | 'fullName' | 'semanticDescriptor'>;
type TableType = SemanticDescriptor | null | undefined;

const MAX_ITEMS = 5;

/**
 * A preset or a table without a descriptor rules nothing out.
 */
function presetMatchesSd({ semanticDescriptor }: Preset, tableType: TableType): boolean {
  return !semanticDescriptor || !tableType || sameSemanticDescriptor(semanticDescriptor, tableType);
}

/** Use is not recorded, so all count as just used and keep their order. */
export function presetMenuItems(presets: readonly Preset[], tableType: TableType): PresetItem[] {
  const lastUsedAt = Date.now();
  return presets
    .filter((preset) => presetMatchesSd(preset, tableType))
    .slice(0, MAX_ITEMS)
    .map(({ id, fullName, name }) => ({ id: id || fullName, name, lastUsedAt }));
}

export function presetOfItem<Found extends Preset>(presets: readonly Found[], item: PresetItem): Found | undefined {
  // Must build the key just as the items were built, or presets without an id would not be found.
  return presets.find(({ id, fullName }) => (id || fullName) === item.id);
}
