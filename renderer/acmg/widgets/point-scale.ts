/*
 * Defines the zones of the point scale and derives from them the widths, ticks, label slots and
 * pin. All positions are percentages of the span from MIN_SCORE to MAX_SCORE, so parts drawn over
 * one another line up. Scores choose a zone by its score range, while the bar range only says
 * where the zone is painted.
 */
import { clamp } from '../../frame/format/clamp';

// The thermometer's scale. Its zones split the uncertain range in three, so they are not the five verdicts.

export const MIN_SCORE = -10;
export const MAX_SCORE = 14;

export interface Zone {
  label: string;
  shortLabel: string;
  tooltip: string;
  /**
   * Both ends are inclusive whole scores, and the outermost zones are open to infinity.
   */
  scoreFrom: number;
  scoreTo: number;
  /**
   * Half a point beyond the scores, so neighbours meet without a gap: Likely Benign ends at -0.5,
   * where Cold begins. The ends of the scale cut it off, which also keeps infinity out of the
   * widths.
   */
  barFrom: number;
  barTo: number;
  color: string;
  textColor: string;
  isSubZone: boolean;
  parentLabel?: string;
}

function zone(label: string, shortLabel: string, tooltip: string, scoreFrom: number, scoreTo: number): Zone {
  return {
    label,
    shortLabel,
    tooltip,
    scoreFrom,
    scoreTo,
    barFrom: Math.max(scoreFrom - 0.5, MIN_SCORE),
    barTo: Math.min(scoreTo + 0.5, MAX_SCORE),
    color: `var(--color-zone-${shortLabel.toLowerCase()})`,
    textColor: 'var(--color-white)',
    isSubZone: false,
  };
}

const UNCERTAIN = { isSubZone: true, parentLabel: 'Uncertain' };
const COLD: Zone = { ...zone('Uncertain — Cold', 'Cold', 'Uncertain: Cold (0–1)', 0, 1), ...UNCERTAIN };

export const BAR_ZONES: readonly Zone[] = [
  zone('Benign', 'B', 'Benign (≤ −7)', -Infinity, -7),
  zone('Likely Benign', 'LB', 'Likely Benign (−6 to −1)', -6, -1),
  COLD,
  { ...zone('Uncertain — Warm', 'Warm', 'Uncertain: Warm (2–3)', 2, 3), ...UNCERTAIN },
  {
    ...zone('Uncertain — Hot', 'Hot', 'Uncertain: Hot (4–5)', 4, 5),
    ...UNCERTAIN,
    textColor: 'var(--color-zone-hot-content)',
  },
  zone('Likely Pathogenic', 'LP', 'Likely Pathogenic (6–9)', 6, 9),
  zone('Pathogenic', 'P', 'Pathogenic (≥ 10)', 10, Infinity),
];

export const OUTER_ZONES = BAR_ZONES.filter(({ isSubZone }) => !isSubZone);

/**
 * One point is 100 / 24, about 4.17 % of the bar.
 */
const percentOfBar = (span: number) => (span / (MAX_SCORE - MIN_SCORE)) * 100;

export const zoneWidthPct = ({ barFrom, barTo }: Pick<Zone, 'barFrom' | 'barTo'>) => percentOfBar(barTo - barFrom);

/**
 * The three uncertain zones together, from -0.5 to 5.5: 6 / 24 = 25 %.
 */
export const VUS_WIDTH_PCT = zoneWidthPct({ barFrom: -0.5, barTo: 5.5 });

export const signed = (score: number) => (score > 0 ? `+${score}` : `${score}`);

const tick = (value: number) => ({ value, left: percentOfBar(value - MIN_SCORE) });

export const BOUNDARY_TICKS = [-7, -6, -1, 0, 5, 6, 9, 10].map((value) => ({ ...tick(value), label: signed(value) }));
export const VUS_TICKS = [2, 4].map(tick);
export const MINOR_TICKS = [-9, -8, -5, -4, -3, -2, 1, 3, 7, 8, 11, 12, 13].map(tick);

/**
 * The outer zones leave a hole where the uncertain ones lie, so one VUS slot is inserted at index
 * 2, after Benign and Likely Benign. The widths then cover 3.5 + 6 + 6 + 4 + 4.5 = 24 points, the
 * whole bar.
 */
export const LABEL_SLOTS = OUTER_ZONES.map((outer) => {
  const { label, shortLabel, color } = outer;
  return { key: shortLabel, widthPct: zoneWidthPct(outer), color, fullLabel: label, shortLabel };
}).toSpliced(2, 0, {
  key: 'VUS',
  widthPct: VUS_WIDTH_PCT,
  color: COLD.color,
  fullLabel: 'Uncertain',
  shortLabel: 'VUS',
});

export function pinOf(score: number) {
  // The untrimmed score picks the zone, so 20 is still Pathogenic although its pin is held at 14
  // and its text reads >+14.
  const zone = BAR_ZONES.find(({ scoreFrom, scoreTo }) => score >= scoreFrom && score <= scoreTo) ?? COLD;
  const verdict = zone.parentLabel ?? zone.label;
  return {
    zone,
    verdict,
    caption: zone.isSubZone ? `${verdict} · ${zone.shortLabel}` : verdict,
    text: score > MAX_SCORE ? `>+${MAX_SCORE}` : score < MIN_SCORE ? `<${MIN_SCORE}` : signed(score),
    left: tick(clamp(score || 0, MIN_SCORE, MAX_SCORE)).left,
  };
}
