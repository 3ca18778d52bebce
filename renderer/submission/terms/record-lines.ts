// Phenotype programs also give a patient's findings as JSON, such as a phenopacket.

/** They say more of a finding, or speak of somebody else. */
const NO_FINDINGS = new Set(['onset', 'resolution', 'severity', 'modifiers', 'evidence', 'relatives']);
/** As phenopackets, PhenoTips and tables that were turned into JSON say it. */
const DENYING_FIELD = /^(?:excluded|negated|absent):true$|^(?:observed|present|status):(?:false|no|absent|excluded)$/i;
const WHOLE_CODE = /^(?:HP|MONDO|PANEL|HGNC):\d+$/i;

/** A line for each term, with its denial, which may stand far below it. Undefined when the text is no such record. */
export function linesOfRecord(text: string): string[] | undefined {
  const record = parsed(text);
  const lines = record === undefined ? [] : linesIn(record, false);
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

function linesIn(value: unknown, isDenied: boolean): string[] {
  if (typeof value === 'string') return [isDenied ? `${value} (excluded)` : value];
  if (Array.isArray(value)) return value.flatMap((item) => linesIn(item, isDenied));
  if (typeof value !== 'object' || value === null) return [];
  const fields: [string, unknown][] = Object.entries(value);
  const denies = isDenied || fields.some(([name, field]) => DENYING_FIELD.test(`${name}:${String(field)}`));
  const { id, label }: { id?: unknown; label?: unknown } = value;
  if (typeof id === 'string' && typeof label === 'string') return linesIn(`${id} ${label}`, denies);
  return fields.flatMap(([name, field]) =>
    NO_FINDINGS.has(name) || (typeof field === 'string' && !WHOLE_CODE.test(field)) ? [] : linesIn(field, denies),
  );
}
