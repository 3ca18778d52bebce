/**
 * Describes a predictor's score with its points, and turns points into classes and text.
 * `pointsLook` finds the row's tint by the exact number but the score cell's colour by thresholds,
 * so 5 points give no tint and yet the same cell as 4.
 */
export interface GeneticScore {
  name: string;
  score?: number | string;
  interpretation: string;
  /** ACMG points, from -8 to 8. */
  points?: number;
  description?: string;
  link?: string;
  comment?: string;
}

const POINT_COLORS = new Map([
  [8, 'bg-points-p8'],
  [4, 'bg-points-p4'],
  [3, 'bg-points-p3'],
  [2, 'bg-points-p2'],
  [1, 'bg-points-p1'],
  [0, 'bg-points-none'],
  [-1, 'bg-points-b1'],
  [-2, 'bg-points-b2'],
  [-3, 'bg-points-b3'],
  [-4, 'bg-points-b4'],
  [-8, 'bg-points-b8'],
]);

/** How the row, its score and its points look. */
export function pointsLook(points: number | undefined) {
  // Missing points are coloured like 0, but their text is empty where 0 reads "-".
  const known = points ?? 0;
  return {
    row: POINT_COLORS.get(known),
    scoreCell: scoreCellClasses(known),
    color: known > 0 ? 'text-pathogenic' : known < 0 ? 'text-benign' : 'text-muted',
    text: points == null ? '' : points > 0 ? `+${points}` : String(points || '-'),
  };
}

function scoreCellClasses(points: number): string {
  // Each side is tested from its extreme inwards, so the first match is the strongest.
  if (points >= 8) return 'bg-tier-1 text-white';
  if (points >= 4) return 'bg-zone-p text-white';
  if (points >= 3) return 'bg-tier-2 text-white';
  if (points >= 1) return 'bg-amber text-black';
  if (points <= -8) return 'bg-points-cell-b8 text-white';
  if (points <= -4) return 'bg-tier-3 text-white';
  if (points <= -3) return 'bg-points-cell-b3 text-white';
  if (points <= -1) return 'bg-zone-b text-white';
  return 'bg-base-300';
}
