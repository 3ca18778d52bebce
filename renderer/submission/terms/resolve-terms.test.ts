/*
 * Runs resolveTerms on pasted texts and checks which terms it takes and where the rest goes.
 * Lookups are answered by suggest from a small vocabulary, so the cases need no service, and a
 * changed name there can change the outcome of many of them. The first cases compare a flattened
 * outcome as a whole: ids, pieces left out, pieces whose lookup failed, and remarks. The cases on
 * columns and people look at the resolution itself, since the flattened form drops its flags.
 */
import { expect, it } from 'vitest';
import { PHENOTYPE_TERM_TYPES, type PhenotypeTermType, type TermSuggestion } from '#shared/phenotype-terms';
import { termTypeFromId } from './picked-term';
import { resolveTerms } from './resolve-terms';

/**
 * The first name is the term's own, the others are its synonyms. Some clash on purpose: "ASD" is a
 * synonym of one gene and two findings, "CP" is a gene's own name but a finding's synonym, and
 * "large" and "OF" are genes' synonyms and also plain words. "Excluded" is a term whose name reads
 * like a denial. Both HP:0001249 and MONDO:0001071 are called intellectual disability, so there
 * the wanted kinds matter.
 */
const NAMES = {
  'HP:0001249': ['Intellectual disability'],
  'HP:0001256': ['Intellectual disability, mild', 'Mild intellectual disability'],
  'HP:0010864': ['Intellectual disability, severe'],
  'HP:0012828': ['Severe'],
  'HP:0001250': ['Seizure', 'Seizures'],
  'HP:0002121': ['Absence seizure'],
  'HP:0001344': ['Absent speech', 'No speech development'],
  'HP:0002419': ["'Molar tooth' sign"],
  'HP:0040285': ['Excluded'],
  'MONDO:0001071': ['intellectual disability'],
  'MONDO:0005835': ['Lynch syndrome'],
  'HGNC:4284': ['GJB2'],
  'HGNC:20473': ['BRIP1', 'OF', 'large'],
  'HGNC:31392': ['ARSL', 'ASD'],
  'HP:0000729': ['Autistic behavior', 'ASD'],
  'HP:0001631': ['Atrial septal defect', 'ASD'],
  'HP:0100021': ['Cerebral palsy', 'CP'],
  'HGNC:2295': ['CP'],
  'HP:0032443': ['Past medical history'],
  'HP:0033300': ['Anterior chamber cells grade 2+'],
};

/** Names that only mean something like the term. */
const RELATED: Record<string, string> = {
  'poor school performance': 'HP:0001249',
  'no speech development': 'HP:0001249',
};

/** The service knows a code without its noughts. */
const codeOf = (text: string) => text.replace(/^(HP|MONDO|HGNC):?0*(?=\d)/i, '$1:');

/** It passes over signs. */
const plain = (text: string) =>
  text
    .toLowerCase()
    .match(/[\p{L}\p{N}]+/gu)
    ?.join(' ') ?? '';

/**
 * Answers a lookup from NAMES, at most once for an id. The checks run from the strongest match to
 * the weakest, and the first that fits decides. For "CP" the gene comes back as a name and the
 * finding as a synonym. A text of signs alone becomes an empty string, which is contained in every
 * name, so all terms come back without a fullMatch.
 */
async function suggest(text: string): Promise<TermSuggestion[]> {
  // Gives the cases a lookup that fails. As the function is async, the caller gets a rejected
  // promise. The patterns span the whole text, so "MONDO:0" fails but "MONDO:0 absent teeth" as
  // one query would not.
  if (/^PANEL:\d+$|^MONDO:0$/.test(text)) throw new Error('Not installed.');
  // Signs and case are gone from here on: "Seizures?" is looked up as "seizures" and matches in
  // full. Whatever a sign says of a finding must therefore be read before the lookup.
  const wanted = plain(text);
  return Object.entries(NAMES).flatMap(([id, names]) => {
    const [name = '', ...synonyms] = names.map(plain);
    const term = { id, name: names[0] ?? '', type: termTypeFromId(id), description: '', geneCount: 0 };
    // Both codes lose their leading noughts, so "HP:1344" finds HP:0001344. By the same rule
    // "HP:001250" would find HP:0001250. The case that expects it among the pieces left out
    // therefore rests on resolveTerms, not on this lookup.
    if (codeOf(id) === codeOf(text) || name === wanted) return { ...term, fullMatch: 'name' };
    if (synonyms.includes(wanted)) return { ...term, fullMatch: 'synonym' };
    // The keys of RELATED must be written as plain() leaves a text, in lower case and without
    // signs, or they never match. "no speech development" is a synonym of HP:0001344 and also
    // related to HP:0001249, so one query brings both.
    if (RELATED[wanted] === id) return { ...term, fullMatch: 'related' };
    // A mere part of a name comes without a fullMatch: "disability" brings several terms this way,
    // and the case with that word expects none of them to be added. An empty array adds nothing to
    // the flatMap.
    return name.includes(wanted) ? term : [];
  });
}

/**
 * Flattens a resolution to plain strings and arrays, so that a case can be written in one row. It
 * stays undefined where resolveTerms finds nothing to resolve, which differs from a resolution
 * without terms, whose ids are an empty string.
 */
async function outcomeOf(text: string, kinds: readonly PhenotypeTermType[] = PHENOTYPE_TERM_TYPES) {
  const resolution = await resolveTerms(text, kinds, suggest);
  if (!resolution) return undefined;
  const { terms, notFound, failed, remarks } = resolution;
  // A term that was found twice counts once, at its first place. The order still matters, because
  // the ids are compared as one string.
  const ids = [...new Set(terms.map(({ id }) => id))].join(' ');
  // The cause of a failed lookup is dropped here. The last test looks at it in the resolution
  // itself.
  return [ids, notFound, failed.map(({ piece }) => piece), remarks.map(({ termName, text }) => `${termName}: ${text}`)];
}

/**
 * The severity has a code that NAMES knows, yet no case with these features expects HP:0012828,
 * since linesOfRecord passes over that field. In the second feature the denial stands outside the
 * type, and is carried into it: the line becomes "HP:0001344 Absent speech (excluded)".
 */
const FEATURES = [
  { type: { id: 'HP:0001250', label: 'Seizure' }, severity: { id: 'HP:0012828', label: 'Severe' } },
  { excluded: true, type: { id: 'HP:0001344', label: 'Absent speech' } },
];
/**
 * Has both an id of its own and a subject. The subject is what names the person, so two packets
 * with the same id but the subjects Anna and Tom tell of two people. The disease with an OMIM code
 * has no entry in NAMES and must turn up among the pieces left out, together with its label.
 */
const PHENOPACKET = {
  id: 'P1',
  subject: { id: 'Anna', sex: 'FEMALE' },
  phenotypicFeatures: FEATURES,
  diseases: [{ term: { id: 'OMIM:1', label: 'Spasms' } }, { term: { id: 'MONDO:0005835', label: 'Lynch syndrome' } }],
};

// The last three columns are empty lists unless given, so a row with ids alone also claims that
// nothing was left out, failed or remarked on. Pieces are written as they stand after the cutting,
// not as they were pasted. "- Seizures" below "+ Severe" comes back as "✗ Seizures", because
// beside a plus a minus denies. A quoted row loses its outer quotes but keeps the inner ones. The
// YAML feature comes back as one line, since its label and its "excluded: true" are joined to the
// code above them.
it.each<[text: string, ids: string, notFound?: string[], failed?: string[], remarks?: string[]]>([
  // The name beside a code, as programs and people write it.
  ['HP:0010864 Intellectual disability, severe', 'HP:0010864'],
  [
    'HP:0010864\tIntellectual disability\nHP:0001250\tSEIZURES\t3 genes',
    'HP:0010864 HP:0001250',
    [],
    [],
    ['Seizure: 3 genes'],
  ],
  ['Seizures [HP:0001250]; Absent speech (HP:0001344).', 'HP:0001250 HP:0001344'],
  ['HP_0001250 | HP0001250, "HP 0001250", https://example.org/obo/HP_0001250', 'HP:0001250'],
  [
    '1. HP:0001249 - Disability (any)\n• GJB2 (HGNC:4284)',
    'HP:0001249 HGNC:4284',
    [],
    [],
    ['Intellectual disability: Disability (any)'],
  ],
  // Names alone.
  ['Seizures, Intellectual disability,mild, gjb2\n- absence  SEIZURE.', 'HP:0001250 HP:0001256 HGNC:4284 HP:0002121'],
  [
    'Disability, delay of GJB2, OMIM:261600 Lynch syndrome',
    '',
    ['Disability', 'delay of GJB2', 'OMIM:261600 Lynch syndrome'],
  ],
  // A name that two terms share, and one that only means something like the term.
  ['ASD\nSeverely tired', '', ['ASD', 'Severely tired']],
  ['CP\nSeizures\nSevere', 'HP:0001250 HP:0012828', ['CP']],
  ['CP, GJB2', 'HGNC:2295 HGNC:4284'],
  ['ASD, CP', '', ['ASD', 'CP']],
  ['ASD, gjb2, Seizures', 'HGNC:4284 HP:0001250', ['ASD']],
  ['ASD, GJB2, BRIP1', 'HGNC:4284 HGNC:20473', ['ASD']],
  [
    'Past medical history:\nSeizures\nAnterior chamber cells grade 2+',
    'HP:0001250 HP:0033300',
    ['Past medical history'],
  ],
  [
    'Poor school performance, severe',
    'HP:0001249 HP:0012828',
    [],
    [],
    ['Intellectual disability: Poor school performance'],
  ],
  ['GJB2 BRIP1 XYZ', 'HGNC:4284 HGNC:20473', ['XYZ']],
  // A gene's other name counts among genes alone.
  ['LARGE, gjb2, brip1, XYZ', 'HGNC:20473 HGNC:4284', ['XYZ']],
  ['Seizures\tLARGE\nlarge', 'HP:0001250', ['LARGE', 'large']],
  // A code that lost a digit is another one's.
  ['HP:001250 Lynch syndrome\nHP001250\nHP:1344', 'MONDO:0005835 HP:0001344', ['HP:001250', 'HP001250']],
  // What is denied.
  ['Seizures, absent', '', ['Seizures, absent']],
  [
    'HP:0001250\tSeizure\tNOT\nHP:0001256 (-)\nSeizures: -',
    '',
    ['HP:0001250\tSeizure\tNOT', 'HP:0001256 (-)', 'Seizures: -'],
  ],
  [
    'Seizures\tFALSE\nSeizures,"N",2024\n0\tHP:0001344\nSeizures\tunknown',
    'HP:0001344',
    ['Seizures\tFALSE', 'Seizures,"N",2024', 'Seizures\tunknown'],
  ],
  ['Severe\nSeizures\nabsent\nAbsent speech', 'HP:0012828', ['Seizures', 'absent', 'Absent speech']],
  [
    'Code,Excluded,LARGE\nHP:0001250,true\nHP:0001344,false\n\nSeizures',
    'HP:0001250',
    ['Code,Excluded,LARGE', 'HP:0001250,true', 'HP:0001344,false'],
  ],
  ["She doesn't have\nseizures", '', ["She doesn't have", 'seizures']],
  ['Intellectual disability; seizures were denied', '', ['Intellectual disability; seizures were denied']],
  ['Seizures, excluded', '', ['Seizures, excluded']],
  ['Absent speech, seizures\nHP:0001344 no speech development', 'HP:0001344 HP:0001250'],
  ['No absent speech', '', ['No absent speech']],
  ['No history of:\n- Seizures\n\nAbsent speech', 'HP:0001344', ['No history of', 'Seizures']],
  ['Absent speech:\nSeizures,\nno spasms,\nSevere', 'HP:0001344 HP:0001250 HP:0012828', ['no spasms']],
  [
    'There was no spasm, no regression,\nseizures\nSevere',
    'HP:0012828',
    ['There was no spasm, no regression', 'seizures'],
  ],
  ['"HP:0001250","Seizures","absent in him"', '', ['HP:0001250","Seizures","absent in him']],
  ['Seizures\n(absent)\n\nNot seen\nSevere', '', ['Seizures', 'absent', 'Not seen', 'Severe']],
  ['Seizures (HP:0001250), Excluded (HP:0040285)', '', ['Seizures (HP:0001250), Excluded (HP:0040285)']],
  [
    'Seizures: nein\nSeizures – no\nSevere: yes\nGJB2 (+)\nHP:0001250,Seizures,-',
    'HP:0012828 HGNC:4284',
    ['Seizures: nein', 'Seizures – no', 'HP:0001250,Seizures,-'],
  ],
  ['Severe - HP:0012828 - present\nSeizures - HP:0001250 - absent', 'HP:0012828', ['Seizures - HP:0001250 - absent']],
  ['+ Severe\n- Seizures', 'HP:0012828', ['✗ Seizures']],
  ['Severe\tx\nSeizures\t✖\n!HP:0001344', 'HP:0012828', ['Seizures\t✗', '¬HP:0001344']],
  ['Excluded phenotypes\nSeizures', '', ['Excluded phenotypes', 'Seizures']],
  // What a relative has is not the patient's. What a relative tells of is.
  ['Mother: seizures (HP:0001250)', '', ['Mother: seizures (HP:0001250)']],
  ['Father noted to have seizures (HP:0001250)', '', ['Father noted to have seizures (HP:0001250)']],
  ['Severe\nFamily history\nSeizures\n\nGJB2', 'HP:0012828 HGNC:4284', ['Family history', 'Seizures']],
  ['Mother reports seizures (HP:0001250)', 'HP:0001250', [], [], ['Seizure: Mother reports seizures']],
  ['Laut Mutter Krampfanfälle (HP:0001250)', 'HP:0001250', [], [], ['Seizure: Laut Mutter Krampfanfälle']],
  // Of a code's other words only the user knows what they say of it.
  [
    'Anfälle im Schlaf (HP:0001250), schwer HP:0012828\nHP:0001344 kaum Worte',
    'HP:0001250 HP:0012828 HP:0001344',
    [],
    [],
    ['Seizure: Anfälle im Schlaf', 'Severe: schwer', 'Absent speech: kaum Worte'],
  ],
  ['Seizures, as told by his father', 'HP:0001250', ['as told by his father']],
  [
    'Mum: absent speech, seizures\nPrevious pregnancy: severe, seizures',
    '',
    ['Mum: absent speech, seizures', 'Previous pregnancy: severe, seizures'],
  ],
  // Nor is what is only suspected.
  [
    'Suspected: absent speech, seizures\nSeizures, possible',
    '',
    ['Suspected: absent speech, seizures', 'Seizures, possible'],
  ],
  // One of them is a slip. And what doctors call a finding may have been a gene's name.
  ['HP:0001250 Absent speech', 'HP:0001250 HP:0001344', [], [], ['Seizure: Absent speech']],
  ['LARGE', 'HGNC:20473', [], [], ['BRIP1: LARGE']],
  // A row that is not ticked beside others that are.
  ['Finding\tPresent\nSevere\tx\nSeizures\t\nGJB2\tx', 'HP:0012828 HGNC:4284', ['Finding', 'Seizures']],
  // The marks of other languages, lists and word processors.
  ['Severe；seizures、«GJB2»。 ＨＰ：0001344', 'HP:0001344 HP:0012828 HP:0001250 HGNC:4284'],
  ['a) Severe\n(iv) seizures\n[x] GJB2\n□ Absent speech', 'HP:0012828 HP:0001250 HGNC:4284', ['☐ Absent speech']],
  ["['HP:0001250', 'HP:0012828']\nSeizures (HP:0001250) and severe (HP:0012828)", 'HP:0001250 HP:0012828'],
  ["'Molar tooth' sign, ‘Seizures’, **Severe**", 'HP:0002419 HP:0001250 HP:0012828'],
  // A phenopacket, or a part of one.
  [
    JSON.stringify(PHENOPACKET, null, 2),
    'HP:0001250 MONDO:0005835',
    ['HP:0001344 Absent speech (excluded)', 'OMIM:1 Spasms'],
  ],
  [
    `${JSON.stringify(FEATURES[1])},\n${JSON.stringify(FEATURES[0])},`,
    'HP:0001250',
    ['HP:0001344 Absent speech (excluded)'],
  ],
  [
    '- type:\n    id: HP:0001344\n    label: Absent speech\n  excluded: true',
    '',
    ['HP:0001344 Absent speech excluded: true'],
  ],
  [
    '- excluded: true\n  type:\n    id: HP:0001344\n    label: Absent speech\n- excluded: false\n  type:\n    id: HP:0001250\n    label: Seizure',
    'HP:0001250',
    ['excluded: true HP:0001344 Absent speech'],
  ],
  ['[{"hpo": "HP:0001250", "present": false}, {"hpo": "HP:0001344"}]', 'HP:0001344', ['HP:0001250 (excluded)']],
  ['["Seizures", "HP_0001344"]', 'HP:0001250 HP:0001344'],
  // What could not be looked up stays in the box.
  ['HP:0001250, PANEL:285, Lynch syndrome', 'HP:0001250 MONDO:0005835', [], ['PANEL:285']],
  ['MONDO:0 Intellectual disability', '', ['Intellectual disability'], ['MONDO:0']],
  ['MONDO:0 absent teeth', '', [], ['MONDO:0 absent teeth']],
  // Alone in the box, a row without a tick would state its finding.
  ['Severe\tx\nMONDO:0\t\nPANEL:285\tx', 'HP:0012828', ['MONDO:0'], ['PANEL:285']],
])(
  'takes from %j only what it states, and accounts for every piece',
  async (text, ids, notFound = [], failed = [], remarks = []) => {
    // Compares everything at once, so a piece that vanishes without a trace fails the case just as
    // a wrong term does.
    expect(await outcomeOf(text)).toEqual([ids, notFound, failed, remarks]);
  },
);

/**
 * Gives a name to the last column of the rows below. Where it is missing, the flag is expected to
 * be undefined.
 */
const SEVERAL = true;
/**
 * Turns " | " into a tab, blanks included. An empty cell between two others therefore needs two
 * blanks: "a |  | b" gives three cells, while "a | | b" gives two, the second being "| b".
 */
const table = (...rows: string[]) => rows.map((row) => row.replaceAll(' | ', '\t')).join('\n');

// A piece left out may carry the heading of its column in brackets, as in "x (Mother)", or the
// name of its field, as in "HP:0001344 (hpo absent)". The text from a printed page shows how lost
// tabs are found again: "Absent speech - +" has four words, the last two are signs of one kind,
// and more than one such answer makes it a row with tabs before "-" and "+". A single answer, as
// in "Seizures – no", leaves a line as it was.
it.each<[text: string, ids: string, notFound: string[], hasSeveralTickedColumns?: boolean]>([
  // Nobody knows whose column is the patient's.
  [
    table('Finding | Index | Mother', 'Seizures |  | x', 'Absent speech | x | '),
    '',
    ['Finding\tIndex\tMother', 'Seizures\t\tx (Mother)', 'Absent speech\tx'],
    SEVERAL,
  ],
  [' ,III-1,III-2\nHP:0001250,,x\nHP:0001344,x,', '', ['III-1', 'III-2', 'HP:0001250,,x', 'HP:0001344,x'], SEVERAL],
  // Also across the empty row of a spreadsheet.
  [
    table('Finding | P1 | P2', 'Seizures | x | ', ' |  | ', 'Absent speech |  | yes, mild'),
    '',
    ['Finding', 'P1', 'P2', 'Seizures\tx', 'Absent speech\t\tyes, mild'],
    SEVERAL,
  ],
  [
    table('Patient | Seizures | Absent speech', 'P1 | + | -', 'P2 | - | +'),
    '',
    ['P1', 'P2', 'Seizures\t+\t-', 'Absent speech\t-\t+'],
    SEVERAL,
  ],
  // One column alone is heard with its heading.
  [
    table('Finding | Mother', 'Seizures | x', 'Absent speech | since birth'),
    '',
    ['Finding\tMother', 'Seizures\tx (Mother)', 'Absent speech\tsince birth (Mother)'],
  ],
  [
    table(' | Patient | Mother', 'Seizures | focal | none', 'Absent speech | none | none'),
    'HP:0001250',
    ['Patient\tMother', 'focal', 'Absent speech\tnone'],
  ],
  [table('Patient | Seizures | Absent speech', 'Kim | yes | no'), 'HP:0001250', ['Kim', 'Absent speech\tno']],
  [
    table('sample | hpo_present | hpo_absent', 'Kim | HP:0001250 | HP:0001344'),
    'HP:0001250',
    ['sample\thpo_present\thpo_absent', 'HP:0001344 (hpo absent)'],
  ],
  [
    table('HPO | Name | Excluded', 'HP:0001250 | Seizure | ', 'HP:0001344 | Absent speech | 1'),
    'HP:0001250',
    ['HPO\tName\tExcluded', 'HP:0001344\tAbsent speech\t1 (Excluded)'],
  ],
  [
    table('HPO | Name | Mother', 'HP:0001250 | Seizures | since birth', 'HP:0001344 | Absent speech | -'),
    '',
    ['HPO\tName\tMother', 'HP:0001250\tSeizures\tsince birth (Mother)', 'HP:0001344\tAbsent speech\t- (Mother)'],
  ],
  // Sentences are no table.
  ['Mother well, father well\nSeizures, absent speech', 'HP:0001250 HP:0001344', ['Mother well, father well']],
  // The parents' names beside the patient's codes.
  [
    table('Sample | Father | Mother | HPO', 'Kim | Tom | Anna | HP:0001250'),
    'HP:0001250',
    ['Sample\tFather\tMother\tHPO'],
  ],
  // Out of a printed page, without its tabs.
  [
    'Finding Patient 1 Patient 2\nSeizures + +\nAbsent speech - +',
    '',
    ['Finding Patient 1 Patient 2', 'Seizures\t+\t+', 'Absent speech\t-\t+'],
    SEVERAL,
  ],
  // Fields of other programs.
  [
    '{"features": [{"id": "HP:0001344", "label": "Absent speech", "observed": "no"}], "nonstandard_features": []}',
    '',
    ['HP:0001344 Absent speech (excluded)'],
  ],
  [
    '[{"hpo": "HP:0001250", "termPresence": "yes"}, {"hpo": "HP:0001344", "termPresence": "unknown"}]',
    'HP:0001250',
    ['HP:0001344 (excluded)'],
  ],
  [
    '[{"relation": "proband", "hpo": ["HP:0001250"]}, {"relation": "mother", "hpo": ["HP:0001344"]}]',
    'HP:0001250',
    ['HP:0001344 (mother)'],
  ],
  [
    '{"features": [{"id": "HP:0001250"}], "absentFeatures": [{"id": "HP:0001344"}]}',
    'HP:0001250',
    ['HP:0001344 (absent Features)'],
  ],
  [
    '{"hpo": "HP:0001250, HP:0001249", "hpo_absent": "HP:0001344", "hpo_unknown": ["HP:0010864"]}',
    'HP:0001250 HP:0001249',
    ['HP:0001344 (hpo absent)', 'HP:0010864 (hpo unknown)'],
  ],
  [
    '[{"is_present": "0", "feature": {"id": "HP:0001344"}}, {"is_present": "1", "feature": {"id": "HP:0001250"}}]',
    'HP:0001250',
    ['HP:0001344 (excluded)'],
  ],
  [
    "- HP:0001250\nnegatedHpoIds: ['HP:0001344']\n\nnegatedHpoIds:\n  - HP:0010864",
    'HP:0001250',
    ["negatedHpoIds: ['HP:0001344']", 'negatedHpoIds', 'HP:0010864'],
  ],
])('hears in %j what the columns and fields around a finding say', async (text, ids, notFound, hasSeveral) => {
  // Called directly, because the flag for several ticked columns is not part of what outcomeOf
  // returns.
  const resolution = await resolveTerms(text, PHENOTYPE_TERM_TYPES, suggest);
  // Here ids are not made unique, so a term that was added twice would show.
  expect(resolution?.terms.map(({ id }) => id).join(' ')).toBe(ids);
  expect(resolution?.notFound).toEqual(notFound);
  // The comparison is strict: a flag of false would fail the rows that expect none.
  expect(resolution?.hasSeveralTickedColumns).toBe(hasSeveral);
});

// People are told apart by a heading line, a label at the start of a line, a column of names, the
// headings of columns, or the fields of a record. The two JSON objects in separate lines are
// joined to one list, and each gives its id as the person, since a list stands beside it. In the
// cohort the outer id is only a guess, which the subject of each member replaces.
it.each([
  'Patient 1\nSeizures\n\nPatient 2\nAbsent speech',
  'Patient 1\nSeizures\tfocal\n\nPatient 2\nAbsent speech\tnever spoke',
  'Case 1: severe, seizures\nCase 2: severe, absent speech',
  'II-1 severe, seizures\nII-3 severe, absent speech',
  table('Patient | Finding', 'Kim | Seizures', ' | Severe', 'Tom | Absent speech'),
  table('Finding | II-1 | II-2', 'Seizures | focal | ', 'Absent speech |  | since birth'),
  table('Patient 1 | Patient 2', 'Seizures | Absent speech'),
  'P1\tHP:0001250\nP2\tHP:0001344',
  '{"id": "P1", "hpo": ["HP:0001250"]}\n{"id": "P2", "hpo": ["HP:0001344"]}',
  JSON.stringify({ id: 'Cohort', members: [PHENOPACKET, { ...PHENOPACKET, subject: { id: 'Tom' } }] }),
])('adds nothing of %j, which tells of several people', async (text) => {
  const resolution = await resolveTerms(text, PHENOTYPE_TERM_TYPES, suggest);
  // An array must match in full here, so no term at all may be added. The other fields are free,
  // and what is said of the pieces left out is not checked.
  expect(resolution).toMatchObject({ terms: [], hasSeveralPeople: true });
});

// The counterparts of the cases above, which look like several people but are not. A name may be
// repeated in its column, the labels below Father and Mother are the parents', and a column called
// "index" merely counts rows. In the record the subject has already settled the person, so the
// sample's own id "B1" inside it does not start another.
it.each([
  table('Patient | Finding', 'Kim | Seizures', 'Kim | Absent speech'),
  table('Sample | Father | Mother | HPO', 'P1 | P2 | P3 | HP:0001250, HP:0001344'),
  table('index | hpo', '0 | HP:0001250', '1 | HP:0001344'),
  'Patient 1: \nSeizures\nAbsent speech',
  '{"subject": {"id": "P1"}, "files": [], "phenotypicFeatures": [{"id": "HP:0001250"}], "biosamples": [{"id": "B1", "hpo": ["HP:0001344"]}]}',
])('takes %j for one person', async (text) => {
  expect((await outcomeOf(text))?.[0]).toBe('HP:0001250 HP:0001344');
});

// Each string is a list of phrases parted by "; ", grouped by language, save the last, which names
// relatives in several. A new phrase runs through all the places below without further work.
it.each([
  'Krampfanfälle nicht vorhanden; Anfälle ausgeschlossen; Krämpfe fehlen; Anfälle negativ; Anfälle nein; EEG o.B.',
  'convulsions non retrouvées; pas de crises; crises absentes; aucune crise; épilepsie exclue',
  'crisis ausentes; niega convulsiones; convulsiones descartadas; ninguna crisis',
  'brak drgawek; drgawki nieobecne; drgawki nie występują; napady wykluczono',
  'crisi assenti; senza crisi; convulsioni non presenti; nessuna crisi',
  'geen aanvallen; aanvallen afwezig; epilepsie uitgesloten; aanvallen ontbreken',
  'Mutter; Vater hat Krämpfe; Schwester; mère épileptique; le frère; madre; hermano; matka; ojciec; fratello; broer; moeder',
])("hears in %j that a finding is not the patient's, beside a code and above a list", async (phrases) => {
  for (const phrase of phrases.split('; ')) {
    // The phrase stands behind the code, before it, and in a cell of its own, because a denial
    // must be heard in all three places even though the code is stated in full.
    for (const line of [`HP:0001250 ${phrase}`, `${phrase} (HP:0001250)`, `HP:0001250\tSeizure\t${phrase}`]) {
      // The whole line is expected back as one piece, less the full stop at its end: "HP:0001250
      // EEG o.B." comes back as "HP:0001250 EEG o.B", while a closing bracket stays. The line is
      // also the message, as one test runs through many of them.
      expect(await outcomeOf(line), line).toEqual([
        '',
        [line.replace(/[).]+$/, (end) => (end === ')' ? end : ''))],
        [],
        [],
      ]);
    }
    // As a heading the phrase must reach both lines below it, the one with a name and the one with
    // a code. Severe stands in a block of its own above and must survive.
    expect((await outcomeOf(`Severe\n\n${phrase}:\nSeizures\nHP:0001344`))?.[0], phrase).toBe('HP:0012828');
  }
});

// Without a colon, nothing but the words and their place above the list shows that these are
// headings.
it.each([
  'Ausgeschlossen',
  'Nicht vorhanden',
  'Familienanamnese',
  'Signes absents',
  'Objawy nieobecne',
  'Afwezig',
  'Affected sister (II-2)',
  'Maternal grandfather, 71 y',
])('adds nothing below the bare heading %j', async (heading) => {
  // Severe before the empty line shows that the heading works downwards alone. Only the ids are
  // checked, not how the other pieces are reported.
  expect((await outcomeOf(`Severe\n\n${heading}\nSeizures\nHP:0001344`))?.[0]).toBe('HP:0012828');
});

// To the lookup most of these are a plain "seizures", a full match, so a term would be added if
// the sign were not heeded first. The signs deny, doubt or leave a box unticked, and two of them
// stand beside a code.
it.each([
  '~HP:0001250',
  'Seizures ~',
  '~ Seizures (HP:0001250)',
  'Seizures (-)',
  'Seizures?',
  '(?) Seizures',
  'Seizures +/-',
  '□ Seizures',
  'Seizures 👎',
])('takes no finding from %j, whose sign the search passes over', async (text) => {
  // An empty string means a resolution without terms. Had the text been taken for nothing at all,
  // this would be undefined and fail.
  expect((await outcomeOf(text))?.[0]).toBe('');
});

it('names a doubt beside a code', async () => {
  // "Seizures?" alone adds nothing, but here a code states the term. It is added, and the doubtful
  // words go into a remark for the user to check.
  expect(await outcomeOf('Seizure? (HP:0001250)')).toEqual(['HP:0001250', [], [], ['Seizure: Seizure?']]);
});

it('takes only the wanted kinds, and does nothing about marks alone', async () => {
  // Both a finding and a disease bear the first name in full, and the wanted kind picks the
  // disease. GJB2 is known only as a gene, so it is left out.
  expect(await outcomeOf('Intellectual disability, GJB2', ['MONDO'])).toEqual(['MONDO:0001071', ['GJB2'], [], []]);
  // Once the signs around them are cut off, neither line has anything left, so there is no
  // resolution at all rather than an empty one.
  expect(await outcomeOf(' , ;\n- ')).toBeUndefined();
});

it('keeps a letter of one line for another try when nothing can be looked up', async () => {
  // 459 characters in one line, with commas at which it could be cut, and with two denials at its
  // start.
  const letter = `no, no, ${'very '.repeat(40)}tired, ${'quite '.repeat(40)}weak`;
  const cause = new Error('Offline.');
  // Every lookup is refused, whatever is asked, as without a connection.
  const resolution = await resolveTerms(letter, PHENOTYPE_TERM_TYPES, () => Promise.reject(cause));
  // The letter must come back whole as a single failed piece, so that the user can try the same
  // text again. None of it may count as left out, though it begins with "no". The cause is handed
  // on with the piece. Flags that are undefined would not disturb this comparison.
  expect(resolution).toEqual({ terms: [], remarks: [], notFound: [], failed: [{ piece: letter, cause }] });
});
