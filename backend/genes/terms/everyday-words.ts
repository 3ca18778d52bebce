// Letters spell and call things otherwise than the ontologies, which write American English and mostly the singular. What
// is only another spelling of a name is that name; other words for the same help to find it.

const PLURALS: [RegExp, string][] = [
  [/(?<=br|ul|un)ae$/, 'a'],
  [/(?<=[a-z]{3})(?<!car|ser|spec|rab|scab)ies$/, 'y'],
  [/(?<=tch|sh|x|ss)es$/, ''],
  [/(?<=[a-z]{3}o|ta)ses$/, 'sis'],
  [/^testes$/, 'testis'],
  [/(?<=[a-z]{2}[^aiosun]|[a-z]{3}[aon])s$/, ''],
];
/** British and American. A word's beginning must come out like that of its other spelling: a search begins with it. */
const SPELLINGS: [RegExp, string][] = [
  [/ae(?!r)/g, 'e'],
  [/^oe(?=[dst])|(?<=^f|^am|o)oe|(?<=^c)oe(?=l)|oe(?=a)|(?<=rrh|pn)oe$/g, 'e'],
  [/(?<=col|tum|hum|lab|[fl]av|od|vap|vi|rig|ean)ou(?=r|$)/, 'o'],
  [/([iy])z/g, '$1s'],
  [/^leuco/, 'leuko'],
  [/sulph/g, 'sulf'],
  [/^grey/, 'gray'],
  [/(?<=^(?:fib|calib|cent|goit|tit))re$/, 'er'],
];

/** Of a finding these say the same. */
const SAME = `
  high, raised, elevated, increased
  low, lowered, reduced, decreased, diminished
  kidney, renal
  liver, hepatic
  heart, cardiac
  lung, pulmonary
  testis, testicle
  near sighted, short sighted, shortsighted, shortsightedness
  hearing loss, hearing impairment, deafness
  ck, creatine kinase
  ldh, lactate dehydrogenase
  alt, alanine aminotransferase
  ast, aspartate aminotransferase
  alp, alkaline phosphatase
  tsh, thyroid stimulating hormone
  crp, c reactive protein
  wbc, white blood cell, white cell
  lvh, left ventricular hypertrophy
  pfo, patent foramen ovale
  snhl, sensorineural hearing loss
  sga, small for gestational age
  uti, urinary tract infection
  mvp, mitral valve prolapse
  tef, tracheoesophageal fistula
`;

/** Whoever writes one of these may mean another. */
const ALIKE = `
  floppy, hypotonia
  baby, infant, newborn, neonatal
  fit, convulsion, seizure
  problem, difficulty, issue, disturbance, disability, abnormal, change
  disease, defect, malformation
  delayed, late
  enlarged, large, big, dilated
  extra, supernumerary, additional
  bowel, intestine, colorectal, colon
  cancer, carcinoma, tumor, neoplasm
  spine, vertebral column
  patch, spot, macule
  skill, milestone
  stretchy, hyperextensible
  brittle, fragile
  miscarriage, spontaneous abortion
`;

/** These add nothing to a finding. */
const EMPTY = new Set(['a', 'an', 'and', 'for', 'in', 'of', 'on', 'the', 'to', 'with']);

/** "Cerebellum" is also looked for as "cerebellar", and "microcephalic" as "microcephaly". */
const ENDING = /(?<=[a-z]{5})(?:[ia]c|[ai]l|ar|ed|ile|ility|ing|ion|ity|ia|um|y)$/;

/** What may stand for a word or phrase, itself included. Each begins with a blank, like the words of a plain name. */
export interface Wordings {
  same: readonly string[];
  alike: readonly string[];
}

const changed = (word: string, rules: [RegExp, string][]) =>
  rules.reduce((result, [other, ours]) => result.replace(other, ours), word);

/** The same for every spelling of a word, and for one and several. */
export function spelled(word: string): string {
  const singular = changed(word, PLURALS);
  // "AEA" is short for something, and no "EA".
  return singular.length < 4 ? singular : changed(singular, SPELLINGS);
}

export function countPlurals(words: readonly string[]): number {
  return words.filter((word) => changed(word, PLURALS) !== word).length;
}

const spelledText = (text: string) => text.trim().split(/\s+/).map(spelled).join(' ');

function groupsOf(table: string): Map<string, string[]> {
  const groups = new Map<string, string[]>();
  for (const line of table.trim().split('\n')) {
    const phrases = line.split(',').map(spelledText);
    for (const phrase of phrases) groups.set(phrase, [...(groups.get(phrase) ?? []), ...phrases]);
  }
  return groups;
}

const same = groupsOf(SAME);
const alike = groupsOf(ALIKE);
const MOST_WORDS = 4;

/** Of the words of a text, as `spelled` gives them. */
export function wordingsOf(words: readonly string[]): Wordings[] {
  const wordings: Wordings[] = [];
  for (let at = 0; at < words.length;) {
    let length = Math.min(MOST_WORDS, words.length - at);
    const phraseOf = () => words.slice(at, at + length).join(' ');
    while (length > 1 && !same.has(phraseOf()) && !alike.has(phraseOf())) length--;
    const phrase = phraseOf();
    at += length;
    const others = same.get(phrase) ?? [phrase];
    wordings.push({
      same: others.map(asWords),
      alike: EMPTY.has(phrase) ? [] : [...others, ...(alike.get(phrase) ?? [])].map(asBeginning),
    });
  }
  return wordings;
}

const asWords = (phrase: string) => ` ${phrase}`;
/** A single letter is a word: "vitamin D" is not just any deficiency. */
const asBeginning = (phrase: string) => (phrase.length === 1 ? ` ${phrase} ` : ` ${phrase.replace(ENDING, '')}`);
