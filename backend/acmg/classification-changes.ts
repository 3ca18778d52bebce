import type { CriterionAssessment } from '#shared/acmg';
import type { CuratedClassification } from '#shared/saved-classification';

type Result = CuratedClassification['classificationResult'];

const TYPES = { PASS: 'met', NOT_MET: 'not met', NOT_EVALUATED: 'not evaluated', EXCLUDED: 'excluded', '': '' };

/**
 * What somebody else has made of a classification that is about to be replaced: all that was not seen and would be lost.
 * The comments stand in full, since nobody else keeps them.
 */
export function lostChanges(stored: Result, seen: Result | undefined, wanted: Result | undefined): string[] {
  const [now, before, mine] = [stored, seen, wanted].map(partsOf);
  const names = new Set([now, before].flatMap((parts) => [...(parts?.keys() ?? [])]));
  return [...names].flatMap((name) => {
    const value = now?.get(name) ?? '';
    const isLost = value !== (before?.get(name) ?? '') && value !== (mine?.get(name) ?? '');
    return isLost ? `${name} (now ${value || 'empty'})` : [];
  });
}

function partsOf(result: Result | undefined): Map<string, string> {
  const quoted = (text = '') => text && `"${text}"`;
  const criterion = ({ rule, type = '', level, comment }: CriterionAssessment): [string, string] => {
    const judged = [TYPES[type], type === 'PASS' && level?.toLowerCase().replace('_', ' ')].filter(Boolean).join(', ');
    return [rule, [judged, quoted(comment)].filter(Boolean).join(': ')];
  };
  if (!result) return new Map();
  const { verdict, summary, transcriptDetails, details } = result;
  return new Map([
    ['Verdict', verdict],
    ['Comment', quoted(summary)],
    ['Gene', transcriptDetails.geneName],
    ['Inheritance mode', transcriptDetails.inheritanceMode],
    ...details.map(criterion),
  ]);
}
