// What the words and signs around a finding say of it, in the languages of the laboratories that paste them. The words
// are pieces of patterns. One that means something else in another of the languages stands only with what tells it apart.

export type Answer = 'no' | 'yes';

/** These deny wherever they stand outside a term's name. */
const DENYING = wordsIn(`
  no not none nor never nil cannot without w/o absent absence lack lacks lacking deny denies denied neg negative negatives
  negated excluded unlikely ruled r/o false normal unremarkable sin bez
  nein nicht(?!-) kein(?:e[mnrs]?)? nie niemals ohne weder fehl(?:t|en|te|ten|end\\p{L}{0,2}) negativ\\p{L}{0,2}
  ausgeschlossen\\p{L}{0,2} ausschluss verneint\\p{L}{0,2} abwesend\\p{L}{0,2} unauffällig\\p{L}{0,2}
  differential\\sdiagnos[ei]s ddx dd(?=:) differen[tz]ialdiagnos\\p{L}+ screened\\sfor
  to\\sbe\\s(?:excluded|confirmed|evaluated|determined)
  widerlegt regelrecht\\p{L}{0,2} normale[nrs]? o\\.\\s?b
  non(?!-) pas(?![-\\s]posit) aucune? ni sans jamais absente?s? négati(?:f|ve)s? exclue?s? écartée?s? niée?s?
  ning(?:ún|un[oa]) nunca jamás tampoco ausentes? ausencia negad[oa]s? niegan? descartad[oa]s? excluid[oa]s? normales
  brak(?:uje|u)? żad(?:en|n[aey]|n(?:ych|ego|ej)) nieobecn\\p{L}+ nigdy negatywn\\p{L}+ ujemn\\p{L}+ wykluczon\\p{L}+ neguj[eą]
  zaprzecza prawidłow\\p{L}+
  senza nessun[oa]? assent[ei] assenza nega(?:t[oaie])? esclus[oaie] mancan(?:za|t[ei]) normali
  niet geen zonder nooit afwezig(?:e|heid)? ontbre(?:ekt|ken\\p{L}{0,2}) negatie(?:f|ve) uitgesloten ontken(?:t|d|nen) normaal
`);
/** These are answers only where they stand alone, as in a table's cell. */
const NO = wordsIn(`
  out n na nd n/a 0 0/\\d+ 0% - – − \\? ± ~ ¬ ✗ ☐ unknown unclear nej nei nee ne não нет
  suspected suspicion possibl[ey] probabl[ey] questionable uncertain doubtful pending query
  verdacht fraglich\\p{L}{0,2} vermutet möglich suspectée?s? suspicion douteu(?:x|ses?) incertaine?s?
  sospecha(?:d[oa]s?)? dudos[oa]s? podejrzenie sospett[oaie] dubbi[oa] vermoedelijk mogelijk
  unbekannt unklar inconnue?s? desconocid[oa]s? nieznan[yae] sconosciut[oaie] onbekend
`);
const YES = wordsIn(`
  yes y \\+ x ✓ ✔ ☑ ✅ true present seen observed found noted reported confirmed findings features ja oui sí si tak sim да
  vorhanden\\p{L}{0,2} beobachtet\\p{L}{0,2} nachgewiesen\\p{L}{0,2} bestätigt présente?s? observée?s? retrouvée?s? constatée?s?
  presentes? observad[oa]s? encontrad[oa]s? obecn[yae] stwierdzon[oyae] występuj[eą] presenti osservat[oaie] riscontrat[oaie]
  aanwezige? gezien waargenomen vastgesteld
`);
/** These say nothing of their own, as in "The following signs were absent". */
const EMPTY = whole(
  wordsIn(`
    the following was were phenotypes? symptoms signs terms hpo pertinent folgenden? befunde? symptome?n? zeichen merkmale
    signes symptômes signos síntomas objaw(?:y|ów) segni sintomi kenmerken volgende
  `),
);
const SAYS_NO = whole([...DENYING, ...NO]);
const SAYS_YES = whole(YES);
const DENIAL = alone(
  `${DENYING.join('|')}|\\p{L}{2,5}n't|rule out|\\p{L}+[ -]free|\\p{L}{3,}frei|mai (?:avut|presentat|osservat)[oaie]`,
);
/** "~HP:0001250", but not "~3 years". */
const SIGN = /[¬≠✗☐]|~(?=\s*\p{L})/u;

/** What a relative has is not the patient's. What a relative tells of is. */
const RELATIVE = wordsIn(`
  (?:(?:grand)?(?:mother|father|parent)|sister|brother|sibling|aunt|uncle|cousin|relative)s?
  (?:mom|mum|dad|daughter|wife|husband|spouse|partner|nephew|niece|co-?twin)s? (?:his|her|patient's)\\sson
  tochter sohn ehe(?:frau|mann) neveux? nièces? épou(?:x|se) hij[oa]s? espos[oa] sobrin[oa]s?
  (?:gro(?:ß|ss)|kind(?:e?s))?(?:mutter|vaters?|eltern) schwestern? br[uü]ders? geschwister tanten? onkels? cousinen?
  (?:grands?[-\\s])?(?:mère|père)s? s(?:œ|oe)urs? frères? fratrie oncles? famille
  madres? padres? herman[oa]s? abuel[oa]s? tí[oa]s? familia
  mat(?:k[aięą]|ce) oj(?:ciec|ca|cu|cem) rodzic(?:e|ów|om) siostr[ayęą] siostrze brat(?:a|u|em)? rodzeństw[oa] bab(?:ci|k)a
  dziad(?:ek|ka) ciotk[ai] wuj(?:ek|ka) kuzyn(?:a|ka|ki)? rodzin[ay]
  padri madri genitori sorell[ae] fratell[oi] nonn[oaie] zi[oa] cugin[oaie] famiglia
  (?:groot)?(?:moeder|vader|ouder)s zus(?:ter)?(?:s|sen)? (?:groot)?(?:moeder|vader) broers? ooms? neef nicht familie
`).join('|');
const KIN = `${RELATIVE}|${wordsIn(`
  fhx fh(?=:) previous\\s(?:child|pregnancy|pregnancies|f(?:oe|e)tus|baby)
  frühere\\sschwangerschaft(?:en)? grossesses?\\s(?:précédente|antérieure)s?
  family maternal paternal m[uü]tterlich\\p{L}* väterlich\\p{L}* familienanamnese maternel(?:le)?s? paternel(?:le)?s?
  (?:antécédents\\s)?familiaux (?:antecedentes\\s)?familiares matern[oa]s? patern[oa]s? (?:wywiad\\s)?rodzinn[yae] rodzinie
  (?:anamnesi\\s)?familiar[ei] familieanamnese (?:moeder|vader)szijde
`).join('|')}`;
const ANY_KIN = alone(KIN);
const ONLY_KIN = new RegExp(
  `^(?:(?:positive|(?:un)?affected|healthy|younger|older|elder|deceased|(?:the )?patient's|his|her) )*` +
    `(?:${KIN})(?: (?:${KIN}))?(?: history)?(?:,? \\(?\\d.*|\\s*\\(.*\\))?$`,
  'iu',
);
const TOLD_BY = alone(
  `(?:by|per|to) (?:(?:the|his|her|their) )?(?:${RELATIVE}|family)|` +
    `(?:laut|gemäß|selon|d'après|según|według|secondo|volgens) (?:(?:de[mnr]?|die|la|le|les|el|los|il|i) )?(?:${RELATIVE})|` +
    `(?:${RELATIVE}|family) (?:reports?|reported|says?|said|notes|noted|noticed|describes?|described)(?! (?:to|as) )|` +
    `(?:${RELATIVE}) (?:berichte[nt]|berichteten?|rapporte(?:nt)?|signale(?:nt)?|refieren?|zgłasza(?:ją)?|riferisc(?:e|ono)|meldt|melden)`,
);

/** Like "-", "(yes)" or "Not seen". Undefined for a text that says anything else. */
export function answerOf(text: string): Answer | undefined {
  const words = text
    .toLowerCase()
    .split(/[\s"'()[\],.:;=]/)
    .filter((word) => word && !EMPTY.test(word));
  // A dash before the answer is none itself.
  const said = /^[-–−]$/.test(words[0] ?? '') && words.length > 1 ? words.slice(1) : words;
  const answers = said.map((word) => (SAYS_NO.test(word) ? 'no' : SAYS_YES.test(word) ? 'yes' : undefined));
  if (answers.includes(undefined)) return undefined;
  return answers.find((answer) => answer === 'no') ?? answers[0];
}

/** Of a text that also says something else: whether it denies, or speaks of somebody else. */
export function holdsDenial(text: string): boolean {
  const words = inWords(text);
  return SIGN.test(text) || DENIAL.test(words) || ANY_KIN.test(words.replace(TOLD_BY, ''));
}

/** As a program names its fields and columns: "absentFeatures", "hpo_absent". */
export function inWords(text: string): string {
  return text.replace(/(?<=\p{Ll})(?=\p{Lu})/gu, ' ').replaceAll('_', ' ');
}

/** "Mother", "Affected sister (II-2)" or "Family history", above a list. */
export function namesOnlyKin(text: string): boolean {
  return ONLY_KIN.test(text);
}

function wordsIn(text: string): string[] {
  return text.trim().split(/\s+/);
}

function whole(words: string[]): RegExp {
  return new RegExp(`^(?:${words.join('|')})$`, 'iu');
}

function alone(words: string): RegExp {
  return new RegExp(`(?<![\\p{L}\\p{N}])(?:${words})(?![\\p{L}\\p{N}])`, 'iu');
}
