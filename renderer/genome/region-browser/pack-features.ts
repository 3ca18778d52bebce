import type { Span } from './view-window';

export interface Packed<Item> {
  region: Item;
  row: number;
}

/** Gives each item the first row with room for it. What leads, or lies wholly in the window, chooses first and so stands on top. */
export function packFeatures<Item extends Span>(
  items: readonly Item[],
  window: Span,
  minimumWidth: (item: Item) => number = () => 0,
  gap = 0,
  leads: (item: Item) => boolean = () => false,
): Packed<Item>[] {
  const inside = (position: number) => Number(position >= window.start && position <= window.end);
  const ordered = items
    .map((region) => ({
      region,
      start: region.start,
      end: Math.max(region.end, region.start + minimumWidth(region)),
      rank: Number(leads(region)) * 3 + inside(region.start) + inside(region.end),
    }))
    .sort((a, b) => b.rank - a.rank || a.start - b.start || b.end - a.end);

  return packInOrder(ordered, gap).map(({ region: { region }, row }) => ({ region, row }));
}

/** The first item chooses first. */
export function packInOrder<Item extends Span>(items: readonly Item[], gap: number): Packed<Item>[] {
  const rows: Span[][] = [];
  return items.map((region) => {
    const row = rows.findIndex((taken) => takePlace(taken, region, gap));
    return { region, row: row >= 0 ? row : rows.push([region]) - 1 };
  });
}

/** Puts the item into a row, which is ordered by start, if its neighbours there leave room. */
function takePlace(row: Span[], item: Span, gap: number): boolean {
  const before = row.findLastIndex(({ start }) => start < item.end + gap);
  if (before >= 0 && item.start < (row[before]?.end ?? 0) + gap) return false;
  row.splice(before + 1, 0, item);
  return true;
}

export function rowCount(packed: readonly { row: number }[]): number {
  return packed.reduce((count, { row }) => Math.max(count, row + 1), 0);
}
