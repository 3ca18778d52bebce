import { FIXED_COLUMN_COUNT, readPairs } from './vcf-header-entries';

/** A piece of a line that has one look: a field, a part of a sample's field, or a separator. */
export interface Run {
  text: string;
  look: string;
  tooltip?: string;
  /** The number of the search match that this run is. */
  match?: number;
}

export type FormatRegistry = ReadonlyMap<string, { look: string; description?: string }>;

/** How a file's lines are read. */
export interface LineLayout {
  /** The position of the FORMAT column, from which on fields have parts; Infinity in a file without one. */
  formatIndex: number;
  registry: FormatRegistry;
}

export const PLAIN_LAYOUT: LineLayout = { formatIndex: Infinity, registry: new Map() };

/** Some neighbouring fields of a line. A cohort's lines hold millions of runs, so these are made only on demand. */
export interface Stretch {
  text: string;
  firstMatch: number;
  matchCount: number;
  runs(): Run[];
}

const FIELDS_PER_STRETCH = 25;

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
/** INFO, the eighth column, is most of the text and so has the calmest colour. */
const COLUMN_LOOKS = HUES.toSpliced(7, 0, 'text-base-content');
const FORMAT_KEY_LOOKS = [...HUES, ...HUES.map((hue) => `${hue} underline decoration-dotted opacity-90`)];

const FIELD_SEPARATOR: Run = { text: ' | ', look: 'text-line-strong' };
const TOKEN_SEPARATOR: Run = { text: ':', look: GREY };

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

/** Occurrences of the query in tab-separated fields, the first of which stands at `firstField` of its line. */
export function countMatches(fields: string, query: string, { formatIndex }: LineLayout, firstField = 0): number {
  if (!query || query.includes('\t')) return 0;
  // No match spans two parts of a field, so a colon is found only in the fields that stay whole.
  const searched = query.includes(':') ? fields.split('\t').slice(0, Math.max(0, formatIndex - firstField)) : [fields];
  return searched.join('\t').match(new RegExp(RegExp.escape(query), 'gi'))?.length ?? 0;
}

/** Cuts a text at the occurrences of the query, in whatever case. */
export function splitterAt(query: string): (text: string) => { text: string; isMatch: boolean }[] {
  // Splitting at a captured pattern leaves its occurrences at the odd positions.
  const occurrence = new RegExp(`(${RegExp.escape(query)})`, 'i');
  return (whole) =>
    (query ? whole.split(occurrence) : [whole]).flatMap((text, at) => (text ? { text, isMatch: at % 2 === 1 } : []));
}

/** The matches of the line are numbered from `firstMatch` on, in reading order. */
export function parseBodyLine(line: string, layout: LineLayout, query = '', firstMatch = 0): Stretch[] {
  const { formatIndex, registry } = layout;
  const fields = line.split('\t');
  const keyLooks = (fields[formatIndex]?.split(':') ?? []).map((key) => {
    const { look = GREY, description } = registry.get(key) ?? {};
    return { look, tooltip: description ? `${key} — ${description}` : key };
  });

  function runsOf(start: number, own: string[], match: number): Run[] {
    const piecesOf = splitterAt(query);
    const marked = (run: Run): Run[] =>
      piecesOf(run.text).map(({ text, isMatch }) => ({ ...run, text, ...(isMatch && { match: match++ }) }));

    return own.flatMap((field, offset) => {
      const at = start + offset;
      const runs =
        at < formatIndex
          ? marked({ text: field, look: COLUMN_LOOKS[at] ?? GREY })
          : field
              .split(':')
              .flatMap((text, part) => [
                ...(part ? [TOKEN_SEPARATOR] : []),
                ...marked({ text, look: GREY, ...keyLooks[part] }),
              ]);
      return at ? [FIELD_SEPARATOR, ...runs] : runs;
    });
  }

  const stretches: Stretch[] = [];
  for (let start = 0; start < fields.length; start += FIELDS_PER_STRETCH) {
    const own = fields.slice(start, start + FIELDS_PER_STRETCH);
    const previous = stretches.at(-1);
    const match = previous ? previous.firstMatch + previous.matchCount : firstMatch;
    stretches.push({
      text: (previous ? FIELD_SEPARATOR.text : '') + own.join(FIELD_SEPARATOR.text),
      firstMatch: match,
      matchCount: countMatches(own.join('\t'), query, layout, start),
      runs: () => runsOf(start, own, match),
    });
  }
  return stretches;
}

export function holdsMatch(
  { firstMatch, matchCount }: Pick<Stretch, 'firstMatch' | 'matchCount'>,
  match: number,
): boolean {
  return match >= firstMatch && match < firstMatch + matchCount;
}
