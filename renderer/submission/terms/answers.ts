// What the words and signs around a finding say of it.

export type Answer = 'no' | 'yes';

/** These deny wherever they stand outside a term's name. */
const DENYING = wordsIn(`
  no not none nor never nil cannot without w/o absent absence lack lacks lacking deny denies denied neg negative negatives
  negated excluded unlikely ruled r/o false normal unremarkable kein keine keinen ohne sans sin senza bez
`);
/** These are answers only where they stand alone, as in a table's cell: "non" also begins "non-verbal". */
const NO = wordsIn('out n na n/a 0 - – − ? ± ¬ ✗ ☐ unknown unclear nein nicht non nie nej nei nee ne não нет');
const YES = wordsIn(`
  yes y + x ✓ ✔ ☑ ✅ true present seen observed found noted reported confirmed findings features ja oui sí si tak sim да
`);
/** These say nothing of their own, as in "The following signs were absent". */
const EMPTY = wordsIn('the following was were phenotype phenotypes symptoms signs terms hpo pertinent');
const ANSWERS = new Map<string, Answer>([
  ...[...DENYING, ...NO].map((word) => [word, 'no'] as const),
  ...YES.map((word) => [word, 'yes'] as const),
]);
const DENIAL = alone(`${DENYING.join('|')}|\\p{L}{2,5}n't|rule out|\\p{L}+[ -]free`);
const SIGN = /[¬≠✗☐]/;

/** What a relative has is not the patient's. What a relative tells of is. */
const RELATIVE = '(?:(?:grand)?(?:mother|father|parent)|sister|brother|sibling|aunt|uncle|cousin|relative)s?';
const KIN = `${RELATIVE}|family|maternal|paternal`;
const ANY_KIN = alone(KIN);
const ONLY_KIN = new RegExp(`^(?:positive )?(?:${KIN})(?: history)?$`, 'i');
const TOLD_BY = alone(
  `(?:by|per|to) (?:(?:the|his|her|their) )?(?:${RELATIVE}|family)|` +
    `(?:${RELATIVE}|family) (?:reports?|reported|says?|said|notes|noted|noticed|describes?|described)(?! (?:to|as) )`,
);

/** Like "-", "(yes)" or "Not seen". Undefined for a text that says anything else. */
export function answerOf(text: string): Answer | undefined {
  const words = text
    .toLowerCase()
    .split(/[\s"'()[\],.:;=]/)
    .filter((word) => word && !EMPTY.includes(word));
  // A dash before the answer is none itself.
  const said = (/^[-–−]$/.test(words[0] ?? '') && words.length > 1 ? words.slice(1) : words).map((word) =>
    ANSWERS.get(word),
  );
  if (said.includes(undefined)) return undefined;
  return said.find((answer) => answer === 'no') ?? said[0];
}

/** Of a text that also says something else: whether it denies, or speaks of somebody else. */
export function holdsDenial(text: string): boolean {
  return SIGN.test(text) || DENIAL.test(text) || ANY_KIN.test(text.replace(TOLD_BY, ''));
}

/** "Mother" or "Family history", above a list. */
export function namesOnlyKin(text: string): boolean {
  return ONLY_KIN.test(text);
}

function wordsIn(text: string): string[] {
  return text.trim().split(/\s+/);
}

function alone(words: string): RegExp {
  return new RegExp(`(?<![\\p{L}\\p{N}])(?:${words})(?![\\p{L}\\p{N}])`, 'iu');
}
