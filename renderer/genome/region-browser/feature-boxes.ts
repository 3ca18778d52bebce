/*
 * Turns protein domains, regulatory features and BigBed features into boxes ready to draw: packed
 * into rows, coloured, measured and labelled where there is room. The results hold for the view
 * passed in and have to be made again for another one.
 */
import type { ProteinDomain } from '#shared/region-data';
import { trackColor } from '../track-kit/color-ranges';
import { packFeatures } from './pack-features';
import { proteinFeatureColor } from './protein-feature-color';
import type { BigBedFeature } from './region-tracks';
import { describeBigBedFeature, type Described, describeDomain, describeRegulatoryFeature } from './selection';
import type { RegulatoryFeature } from './simulated-tracks';
import { type Box, boxOf, overlaps, type Span, type View } from './view-window';

export interface FeatureBox extends Box {
  name: string;
  row: number;
  fill: string;
  /** Absent where it has no room. */
  label?: { text: string; x: number };
  describe(): Described;
}

const REGULATORY_HUES = { Promoter: 'red', Enhancer: 'yellow', Insulator: 'violet' };
const LETTER_WIDTH = 6.5;

export function domainBoxes(domains: readonly ProteinDomain[], view: View): FeatureBox[] {
  // A domain can have several pieces. It is filtered and packed by its full extent, so that its
  // pieces share one row.
  const shown = domains
    .map((domain) => ({ domain, start: Math.min(...domain.ntStart), end: Math.max(...domain.ntEnd) }))
    .filter((whole) => overlaps(whole, view));
  return packFeatures(shown, view, () => 0, 3).flatMap(({ region: { domain }, row }) =>
    domain.ntStart.map((start, index) => {
      // The last base is included, so 1100 to 1200 becomes 1100 to 1201. A piece without an end
      // counts as one base.
      const piece = { start, end: (domain.ntEnd[index] ?? start) + 1 };
      const look = { row, fill: proteinFeatureColor(domain.type), ...labelled(view, piece, domain.type, 50) };
      return { ...look, describe: () => describeDomain(domain, piece) };
    }),
  );
}

export function regulatoryBoxes(features: readonly RegulatoryFeature[], view: View): FeatureBox[] {
  return packFeatures(features, view).map(({ region, row }) => ({
    row,
    fill: trackColor(REGULATORY_HUES[region.type]),
    ...labelled(view, region, region.name, 30),
    describe: () => describeRegulatoryFeature(region),
  }));
}

export function bigBedBoxes(features: readonly BigBedFeature[], view: View): FeatureBox[] {
  return packFeatures(features, view).map(({ region, row }) => ({
    row,
    fill: trackColor('violet'),
    ...labelled(view, region, region.name, 30),
    describe: () => describeBigBedFeature(region),
  }));
}

/** The label stands in the middle of what the window shows of the box, and is cut to that. */
function labelled(
  view: View,
  span: Span,
  text: string,
  narrowest: number,
): Pick<FeatureBox, 'name' | 'x' | 'width' | 'label'> {
  const { x, width } = boxOf(view, span);
  // On 800 pixels, a box at -100 with width 300 shows 0 to 200, so its label is centred at 100.
  const [left, right] = [Math.max(x, 0), Math.min(x + width, view.pixels)];
  // A box outside the window gives a negative difference and gets no label either.
  if (right - left <= narrowest) return { name: text, x, width: Math.max(width, 1) };
  return { name: text, x, width, label: { text: fittingText(text, right - left), x: (left + right) / 2 } };
}

/**
 * 40 pixels hold 6 letters, so "Regulatory" becomes "Regul…". It needs room for at least one
 * letter, which `labelled` ensures by its narrowest width.
 */
export function fittingText(text: string, pixels: number): string {
  const letters = Math.floor(pixels / LETTER_WIDTH);
  return text.length > letters ? `${text.slice(0, letters - 1)}…` : text;
}
