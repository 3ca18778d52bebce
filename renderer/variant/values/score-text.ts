import { numericText } from './numeric-marks';

export const SCORE_PRECISION = 2;

/** Predictors write "." for a transcript that they have no score for, and ";" between transcripts. */
export function isEmptyScore(score: unknown): boolean {
  return typeof score === 'string' ? /^[.;]+$/.test(score) : typeof score !== 'number';
}

/** The number that a score is, or that its text begins with. */
export function scoreNumber(score: unknown): number | undefined {
  const number = typeof score === 'string' ? parseFloat(score) : score;
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined;
}

export function scoreText(score: unknown): string {
  const number = scoreNumber(score);
  if (number !== undefined) return numericText(number, SCORE_PRECISION);
  if (typeof score !== 'string') return '';
  return /^[\d.;]+$/.test(score) ? scoreList(score).join(', ') : score;
}

/** What `scoreText` leaves out of "0.2;0.9". Another transcript's score may be the one that matters. */
export function furtherScores(score: unknown): string[] {
  return typeof score === 'string' && scoreNumber(score) !== undefined ? scoreList(score).slice(1) : [];
}

function scoreList(text: string): string[] {
  const distinct = new Set(text.split(';').flatMap((part) => scoreNumber(part) ?? []));
  return [...distinct].map((one) => numericText(one, SCORE_PRECISION));
}
