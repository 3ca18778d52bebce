// Phenotype programs also give a patient's findings as JSON, such as a phenopacket.
import { answerOf, holdsDenial, inWords } from './answers';
import { namesPeople, personNamedBy } from './people';

/** They say more of a finding, or speak of somebody else. */
const NO_FINDINGS = new Set(['onset', 'resolution', 'severity', 'modifiers', 'evidence', 'relatives']);
/** Whether the finding beside it was seen, as "observed", "termPresence" and the columns of a table turned into JSON say. */
const TELLS_WHETHER =
  /\b(?:present|presence|observed|status|value|result|answer|assertion|exists|has feature|proband)\b/i;
/** Of whom the findings around it are. */
const TELLS_WHOSE = /^(?:relation(?:ship)?(?: to \w+)?|role|person|individual|subject|member|family member)$/i;
const ONLY_CODES = /^(?:(?:HP|MONDO|PANEL|HGNC):\d+[\s,;|]*)+$/i;

export interface RecordLine {
  text: string;
  /** Whose finding it is. */
  people: string[];
}

/** What the fields around a value say of it: a denial, as "absentFeatures" does, and whose it is. */
interface Around {
  denial: string;
  person?: string;
  /** Only by an id, which may also be a cohort's. */
  isPersonUnsure?: boolean;
}

/** A line for each term, with its denial, which may stand far below it. Undefined when the text is no such record. */
export function linesOfRecord(text: string): RecordLine[] | undefined {
  const record = parsed(text);
  const lines = record === undefined ? [] : linesIn(record, { denial: '' });
  return lines.length > 0 ? lines : undefined;
}

/** Also of a part that was cut out of a list or an object, but not of a table's row, whose cells belong together. */
function parsed(text: string): unknown {
  // Some programs write a record in each line.
  const part = text
    .trim()
    .replace(/,$/, '')
    .replace(/(?<=\})[ \t\r]*\n\s*(?=\{)/g, ',');
  for (const whole of [/^[[{]/.test(part) ? `[${part}]` : '', `{${part}}`]) {
    try {
      return JSON.parse(whole);
    } catch {
      // Most texts are no JSON.
    }
  }
  return undefined;
}

function linesIn(value: unknown, around: Around): RecordLine[] {
  const { denial, person } = around;
  if (typeof value === 'string') {
    return [{ text: denial ? `${value} (${denial})` : value, people: person ? [person] : [] }];
  }
  if (Array.isArray(value)) return value.flatMap((item) => linesIn(item, around));
  if (typeof value !== 'object' || value === null) return [];
  const fields = Object.entries(value).map(([name, field]: [string, unknown]) => ({ name: inWords(name), field }));
  const relative = fields.find(({ name, field }) => TELLS_WHOSE.test(name) && holdsDenial(textOf(field)));
  const said = denial || (fields.some(isDenied) ? 'excluded' : relative ? textOf(relative.field) : '');
  const inside = { ...around, ...personIn(fields, around), denial: said };
  const { id, label }: { id?: unknown; label?: unknown } = value;
  if (typeof id === 'string' && typeof label === 'string') return linesIn(`${id} ${label}`, inside);
  return fields.flatMap(({ name, field }) => {
    if (NO_FINDINGS.has(name) || (typeof field === 'string' && !ONLY_CODES.test(field))) return [];
    const named = personNamedBy(name);
    return linesIn(field, {
      ...inside,
      ...(named && { person: named, isPersonUnsure: false }),
      denial: said || (denies(name) ? name : ''),
    });
  });
}

interface Field {
  name: string;
  field: unknown;
}

const textOf = (field: unknown) =>
  typeof field === 'string' || typeof field === 'number' || typeof field === 'boolean' ? String(field) : '';
/** The column of a table that was turned into JSON. */
const isPerson = (name: string) => namesPeople(name) || personNamedBy(name) !== undefined;
const denies = (name: string) => answerOf(name) === 'no' || holdsDenial(name);

/** Like `"excluded": true` and `"is_present": "0"`. */
function isDenied({ name, field }: Field): boolean {
  const text = textOf(field);
  const answer = text === '1' ? 'yes' : answerOf(inWords(text));
  return denies(name)
    ? answer === 'yes'
    : answer === 'no' && (TELLS_WHETHER.test(name) || (text !== '0' && isPerson(name)));
}

/** A phenopacket has its subject, a row its patient, and other records an id above their lists. */
function personIn(fields: Field[], { person, isPersonUnsure }: Around): Partial<Around> {
  if (person && !isPersonUnsure) return {};
  const whose = fields.find(({ name, field }) => namesPeople(name) && field !== null && !Array.isArray(field));
  if (whose && answerOf(textOf(whose.field)) === undefined) {
    return { person: JSON.stringify(whose.field, ['id', 'name']), isPersonUnsure: false };
  }
  const id = fields.find(({ name, field }) => name === 'id' && typeof field === 'string' && !ONLY_CODES.test(field));
  return id && fields.some(({ field }) => Array.isArray(field))
    ? { person: textOf(id.field), isPersonUnsure: true }
    : {};
}
