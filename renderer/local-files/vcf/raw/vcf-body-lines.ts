import { FIXED_COLUMN_COUNT, readPairs } from './vcf-header-entries';

/** A piece of a line that has one look: a field, a part of a sample's field, or a separator. */
export interface Run {
  text: string;
  look: string;
  tooltip?: string;
  isSeparator?: true;
  /** The number of the search match that this run is. */
  match?: number;
}

export type FormatRegistry = ReadonlyMap<string, { look: string; description?: string }>;

const HUES = [
  'text-hue-1',
  'text-hue-2',
  'text-hue-3',
  'text-hue-4',
  'text-hue-5',
  'text-hue-6',
  'text-hue-7',
  'text-hue-8',
];
const GREY = 'text-muted';
const COLUMN_LOOKS = [...HUES, 'text-base-content'];
const FORMAT_KEY_LOOKS = [...HUES, ...HUES.map((hue) => `${hue} underline decoration-dotted opacity-80`)];

const FIELD_SEPARATOR: Run = { text: ' | ', look: 'text-muted/50', isSeparator: true };
const TOKEN_SEPARATOR: Run = { text: ':', look: GREY, isSeparator: true };

/** A colour for every FORMAT key: first those that the header declares, then those met only in the body. */
export function buildFormatRegistry(headerLines: readonly string[], bodyLines: readonly string[]): FormatRegistry {
  const registry = new Map<string, { look: string; description?: string }>();
  const enter = (key: string | undefined, description?: string) => {
    if (!key || registry.has(key)) return;
    registry.set(key, { look: FORMAT_KEY_LOOKS[registry.size % FORMAT_KEY_LOOKS.length] ?? GREY, description });
  };

  for (const line of headerLines) {
    const pairs = readPairs(/^##FORMAT=<(.*)>$/.exec(line)?.[1] ?? '');
    enter(pairs.get('ID'), pairs.get('Description'));
  }
  for (const line of bodyLines) {
    const format = line.split('\t', FIXED_COLUMN_COUNT)[FIXED_COLUMN_COUNT - 1];
    for (const key of format?.split(':') ?? []) enter(key);
  }
  return registry;
}

export function headerChromLine(columns: readonly string[]): Run[] {
  return joinRuns(
    columns.map((text, at) => [{ text, look: COLUMN_LOOKS[at] ?? GREY }]),
    FIELD_SEPARATOR,
  );
}

/** `formatIndex` is the position of the FORMAT column, or -1 in a file without one. */
export function parseBodyLine(line: string, formatIndex: number, registry: FormatRegistry): Run[] {
  const fields = line.split('\t');
  const keyLooks = (fields[formatIndex]?.split(':') ?? []).map((key) => {
    const { look = GREY, description } = registry.get(key) ?? {};
    return { look, tooltip: description ? `${key} — ${description}` : key };
  });

  const runsOfField = (text: string, at: number): Run[] => {
    if (formatIndex === -1 || at < formatIndex) return [{ text, look: COLUMN_LOOKS[at] ?? GREY }];
    const tokens = text.split(':').map((part, position) => [{ text: part, look: GREY, ...keyLooks[position] }]);
    return joinRuns(tokens, TOKEN_SEPARATOR);
  };
  return joinRuns(fields.map(runsOfField), FIELD_SEPARATOR);
}

function joinRuns(groups: Run[][], separator: Run): Run[] {
  return groups.flatMap((runs, at) => (at === 0 ? runs : [separator, ...runs]));
}

/** Cuts every occurrence of the query into a run of its own, numbered in reading order. */
export function highlightBody(lines: Run[][], query: string): { lines: Run[][]; matchCount: number } {
  if (!query) return { lines, matchCount: 0 };
  const occurrence = new RegExp(`(${RegExp.escape(query)})`, 'i');
  let matchCount = 0;

  const mark = (run: Run): Run | Run[] => {
    if (run.isSeparator || !occurrence.test(run.text)) return run;
    // Splitting at a captured pattern leaves the occurrences at the odd positions.
    const parts = run.text.split(occurrence);
    return parts.flatMap((text, at) => (text ? { ...run, text, match: at % 2 ? matchCount++ : undefined } : []));
  };
  const marked = lines.map((runs) => runs.flatMap(mark));
  return { lines: marked, matchCount };
}
