/*
 * Gives the CSS colour of a protein feature type. The colours are put together once, when the
 * module loads, from track hues that are used plain, mixed in pairs or darkened; after that a call
 * is only a lookup.
 */
import type { UniprotFeatureType } from '#shared/enumerations';
import { trackColor as hue } from '../track-kit/color-ranges';

/**
 * With no percentages given, color-mix takes half of each.
 */
const between = (one: string, other: string) => `color-mix(in oklab, ${hue(one)}, ${hue(other)})`;
/**
 * Keeps 85% of the colour and adds 15% black. It also accepts a mix, as for propeptide.
 */
const darker = (color: string) => `color-mix(in oklab, ${color} 85%, black)`;

/** Related kinds of features have related hues. What only reports on the sequence is grey. */
const COLORS: Partial<Record<UniprotFeatureType, string>> = {
  domain: hue('blue'),
  repeat: darker(hue('blue')),
  zinc_finger_region: hue('indigo'),
  coiled_coil_region: between('violet', 'pink'),
  transmembrane_region: hue('orange'),
  topological_domain: darker(hue('orange')),
  intramembrane_region: hue('amber'),
  lipid_moiety_binding_region: darker(hue('yellow')),
  helix: hue('green'),
  strand: darker(hue('green')),
  turn: between('green', 'teal'),
  active_site: hue('red'),
  binding_site: hue('pink'),
  site: between('red', 'pink'),
  DNA_binding_region: darker(hue('red')),
  chain: hue('teal'),
  peptide: between('teal', 'blue'),
  propeptide: darker(between('teal', 'blue')),
  signal_peptide: darker(hue('teal')),
  transit_peptide: between('teal', 'blue'),
  modified_residue: hue('violet'),
  glycosylation_site: between('violet', 'pink'),
  disulfide_bond: darker(between('violet', 'pink')),
  cross_link: darker(hue('violet')),
  region_of_interest: darker(hue('amber')),
  compositionally_biased_region: hue('yellow'),
  short_sequence_motif: darker(hue('lime')),
  initiator_methionine: darker(between('green', 'teal')),
};

export function proteinFeatureColor(type: UniprotFeatureType): string {
  // A type without an entry gets the dark grey. A colour does not identify a type: peptide and
  // transit_peptide share one.
  return COLORS[type] ?? darker(hue('grey'));
}
