// Phenotype programs also give a patient's findings as JSON, such as a phenopacket.
import { answerOf, holdsDenial, inWords } from './answers';

/** They say more of a finding, or speak of somebody else. */
const NO_FINDINGS = new Set(['onset', 'resolution', 'severity', 'modifiers', 'evidence', 'relatives']);
/** As phenopackets, PhenoTips, face analyses and tables that were turned into JSON say it. */
const DENYING_FIELD =
  /^(?:is )?(?:excluded|negated|absent):(?:true|yes|1)$|^(?:is )?(?:observed|present|status):(?:false|no|0|absent|excluded)$/i;
const ONLY_CODES = /^(?:(?:HP|MONDO|PANEL|HGNC):\d+[\s,;|]*)+$/i;

/** A line for each term, with its denial, which may stand far below it. Undefined when the text is no such record. */
export function linesOfRecord(text: string): string[] | undefined {
  const record = parsed(text);
  const lines = record === undefined ? [] : linesIn(record, '');
  return lines.length > 0 ? lines : undefined;
}

/** Also of a part that was cut out of a list or an object, but not of a table's row, whose cells belong together. */
function parsed(text: string): unknown {
  const part = text.trim().replace(/,$/, '');
  for (const whole of [/^[[{]/.test(part) ? `[${part}]` : '', `{${part}}`]) {
    try {
      return JSON.parse(whole);
    } catch {
      // Most texts are no JSON.
    }
  }
  return undefined;
}

/** `denial` is what the fields around a value say of it, as "absentFeatures" does. */
function linesIn(value: unknown, denial: string): string[] {
  if (typeof value === 'string') return [denial ? `${value} (${denial})` : value];
  if (Array.isArray(value)) return value.flatMap((item) => linesIn(item, denial));
  if (typeof value !== 'object' || value === null) return [];
  const fields = Object.entries(value).map(([name, field]: [string, unknown]) => ({ name: inWords(name), field }));
  const isExcluded = fields.some(({ name, field }) => DENYING_FIELD.test(`${name}:${String(field)}`));
  const said = denial || (isExcluded ? 'excluded' : '');
  const { id, label }: { id?: unknown; label?: unknown } = value;
  if (typeof id === 'string' && typeof label === 'string') return linesIn(`${id} ${label}`, said);
  return fields.flatMap(({ name, field }) => {
    if (NO_FINDINGS.has(name) || (typeof field === 'string' && !ONLY_CODES.test(field))) return [];
    const denies = answerOf(name) === 'no' || holdsDenial(name);
    return linesIn(field, said || (denies ? name : ''));
  });
}
