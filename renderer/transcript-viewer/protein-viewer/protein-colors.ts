// The fills of the protein viewer, as CSS colours.
import { trackColor } from '../../genome/track-kit/color-ranges';

const CHEMISTRY = {
  aliphatic: 'AVILM',
  polar: 'STNQ',
  basic: 'KRH',
  acidic: 'DE',
  aromatic: 'FYW',
  cysteine: 'C',
  flexible: 'GP',
};

/** By the residue's chemistry. */
export function residueColor(letter: string): string {
  const [group = 'unknown'] = Object.entries(CHEMISTRY).find(([, letters]) => letters.includes(letter)) ?? [];
  return `var(--color-residue-${group})`;
}

export const frequencyColor = (source: string) => trackColor(source === 'gnomAD' ? 'blue' : 'violet');

/** Blue for a score of 0, through green and yellow to red for 1. */
export function conservationColor(score: number): string {
  return `color-mix(in hsl decreasing hue, ${trackColor('indigo')}, ${trackColor('red')} ${score * 100}%)`;
}

/** A fill's hue as a text colour. */
export const inkOf = (fill: string) => `color-mix(in oklab, ${fill} 45%, var(--color-base-content))`;
