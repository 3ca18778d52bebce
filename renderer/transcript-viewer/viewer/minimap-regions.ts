// The regions of the whole transcript, squeezed into the width of the minimap.
import type { RegionItem } from '../mutation-effect-engine.ts';

/** In shares of the minimap's width. */
export interface MinimapBox {
  item: RegionItem;
  x: number;
  width: number;
  /** The middle of its true extent. */
  centre: number;
}

const LEAST_WIDTH = 3;
const HIT_MARGIN = 4;

const isExonic = ({ kind }: RegionItem) => kind === 'exon' || kind === 'utr5' || kind === 'utr3';

/** An exon is widened so that it can be seen and hit. */
export function minimapBoxes(items: readonly RegionItem[], columnCount: number, pixels: number): MinimapBox[] {
  return items.map((item) => {
    const trueWidth = (item.columns.end - item.columns.start + 1) / columnCount;
    const centre = item.columns.start / columnCount + trueWidth / 2;
    const width = isExonic(item) ? Math.max(trueWidth, LEAST_WIDTH / pixels) : trueWidth;
    return { item, x: Math.max(0, centre - width / 2), width, centre };
  });
}

/** The first exon or UTR at this share of the width, or near it. */
export function boxAt(boxes: readonly MinimapBox[], share: number, pixels: number): MinimapBox | undefined {
  const margin = HIT_MARGIN / pixels;
  return boxes.find(
    ({ item, x, width }) => isExonic(item) && share >= Math.max(0, x - margin) && share <= x + width + margin,
  );
}
