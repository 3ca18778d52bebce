// What the words and signs around a finding say of it.

export type Answer = 'no' | 'yes';

/** Of texts that say nothing else, such as a table's cell: "non" also begins "non-verbal", and "x" is a name's part. */
const ANSWERS = new Map<string, Answer>([
  ...answers(
    'no',
    'no not none never absent neg negative excluded ruled out false n na n/a 0 - – − ? ± ¬ ✗ ✘ ❌ ☐ unknown unclear normal nein nicht non nie nej nei nee ne não нет',
  ),
  ...answers(
    'yes',
    'yes y + x ✓ ✔ ☑ ✅ true present seen observed found noted reported confirmed findings features ja oui sí si tak sim да',
  ),
]);

/** These deny wherever they stand outside a term's name. What a relative has is not the patient's either. */
const DENIALS = [
  "no|not|\\p{L}{2,5}n't|none|nor|never|without|w/o|absent|absence|lack(?:s|ing)?|den(?:y|ies|ied)|neg(?:at(?:ive|ed))?",
  'excluded|ruled? out|false|\\p{L}+[ -]free|keine?n?|ohne|sans|sin|senza|bez',
  'family|mother|father|parents?|sisters?|brothers?|siblings?|maternal|paternal',
];
const DENIAL = new RegExp(`(?<![\\p{L}\\p{N}])(?:${DENIALS.join('|')})(?![\\p{L}\\p{N}])|[¬≠✗✘❌☐]`, 'iu');

/** Like "-", "(yes)" or "Not seen". Undefined for a text that says anything else. */
export function answerOf(text: string): Answer | undefined {
  const words = text
    .toLowerCase()
    .split(/[\s"'()[\],.:;=]/)
    .filter(Boolean);
  // A dash before the answer is none itself.
  const said = (/^[-–−]$/.test(words[0] ?? '') && words.length > 1 ? words.slice(1) : words).map((word) =>
    ANSWERS.get(word),
  );
  if (said.includes(undefined)) return undefined;
  return said.find((answer) => answer === 'no') ?? said[0];
}

/** Of a text that also says something else. */
export function holdsDenial(text: string): boolean {
  return DENIAL.test(text);
}

function answers(answer: Answer, words: string): [string, Answer][] {
  return words.split(' ').map((word) => [word, answer]);
}
