// How the cards of a position word and colour what the service knows.
import type { ClinvarEffect, DescribedVariant, FrequencyEntry, ResidueChange } from '#shared/region-data';
import { variantText } from '#shared/variant-text';
import { formatCompactDecimal } from '../../../frame/format/compact-number';

const NOT_AVAILABLE = 'N/A';

/** By the words that a review status holds, the best first. */
const STARS = { guideline: '★★★★', expert: '★★★☆', 'no conflicts': '★★☆☆', 'single submitter': '★☆☆☆' };

const spaced = (text: string) => text.replaceAll('_', ' ');

/**
 * Only 1 takes the singular, so 0 reads `0 samples`. Pass `many` where an added s is wrong, as for
 * `studies`.
 */
export const counted = (count: number, one: string, many = `${one}s`) => `${count} ${count === 1 ? one : many}`;

export const foundEntries = (count: number) => `Found ${counted(count, 'entry', 'entries')} at this position.`;

/**
 * All three parts are required, so that no half change such as `R12` is shown.
 */
function wholeChange({ aaRef, aaPos, aaAlt }: ResidueChange): string | undefined {
  return aaRef && aaPos && aaAlt ? `${aaRef}${aaPos}${aaAlt}` : undefined;
}

export function clinvarText(text: string | undefined): string {
  // The underscores must go first, since the pattern expects a space: `missense_variant` becomes
  // `missense variant` and then `missense`.
  return text ? spaced(text).replace(/ variant/gi, '') : NOT_AVAILABLE;
}

export function clinvarEffectText({ annotation, aaRef, aaPos, aaAlt, transcriptId = '' }: ClinvarEffect): string {
  // `join` turns an absent part into nothing, so without any of them `change` is empty. If there
  // is no transcript either, the annotation stands alone, as in `intron`.
  const change = [aaRef, aaPos, aaAlt].join('');
  return clinvarText(annotation) + (change || transcriptId ? `; ${change} in ${transcriptId}` : '');
}

export function reviewStars(status: string | undefined): string {
  if (!status) return '---';
  const words = spaced(status).toLowerCase();
  // The first sign found wins, so the order of `STARS` matters. A status without a sign gets four
  // empty stars, unlike a missing status.
  return Object.entries(STARS).find(([sign]) => words.includes(sign))?.[1] ?? '☆☆☆☆';
}

export function frequencyEffectText(variant: DescribedVariant): string {
  const effect = variant.effect?.replace(/[[\]]/g, '') ?? '';
  const change = wholeChange(variant);
  if (change) return `${effect.replaceAll('_variant', '')}, ${change} in ${variant.transcript ?? ''}`;
  return spaced(effect) || NOT_AVAILABLE;
}

/**
 * Only a missense variant with a whole change gets the long form. A missing effect gives an empty
 * text here, not `N/A`.
 */
export function samplesEffectText(variant: DescribedVariant): string {
  const change = variant.effect === 'missense_variant' && wholeChange(variant);
  return change ? `missense, ${change}, ${variant.transcript ?? ''}` : spaced(variant.effect ?? '');
}

/** In the order in which the variants first occur. The first entry describes its variant. */
export function groupByVariant(entries: readonly FrequencyEntry[]) {
  const groups = new Map<string, { variant: DescribedVariant; sources: FrequencyEntry[] }>();
  for (const entry of entries) {
    const group = groups.get(variantText(entry)) ?? { variant: entry, sources: [] };
    group.sources.push(entry);
    // Setting a key again keeps its place in a `Map`, so the order of first occurrence holds.
    groups.set(variantText(entry), group);
  }
  return [...groups.values()];
}

export function frequencyBadge(frequency: number | null | undefined): { text: string; tone: string } {
  // 0 is a known frequency and must not read like a missing one, though both are falsy.
  if (!frequency) return { text: frequency === 0 ? '0' : NOT_AVAILABLE, tone: 'text-muted' };
  const tone = frequency >= 0.01 ? 'text-hue-1' : frequency >= 0.001 ? 'text-hue-6' : 'text-hue-4';
  return { text: formatCompactDecimal(frequency, 3), tone };
}

/**
 * Below 10 the pass state has no effect on the look. A passing 120 is green-toned by
 * `text-success` and bold; 99 is semibold.
 */
export function countEmphasis(count: number, isPass: boolean): string {
  if (count < 10) return count === 0 ? 'text-faint' : '';
  const weight = count >= 100 ? 'bg-current/15 font-bold' : count >= 50 ? 'bg-current/8 font-semibold' : 'font-medium';
  return `${isPass ? 'text-success' : 'text-hue-3'} ${weight}`;
}
