// Filters over the rows of a region. They are matched in the page, where only the very same text is equal; so rows and
// filter are first written alike, and a filter finds what it would find in a file's own table.
import type { AnnotatedVariant } from '#shared/api/variants';
import { chromosomeKey } from '#shared/chromosome-key';
import { termSpellings } from '#shared/consequence-terms';
import type { Operator } from '#shared/enumerations';
import { folded } from '#shared/folded';
import { GRAVEST_FIRST } from '#shared/gravest-first';
import type { Condition, ConditionScalar, QueryNode } from '#shared/query-model';
import { isGroup } from '../../query/query-nodes';
import { type LooseRow, matchesRow } from '../../table/in-memory/row-matching';
import type { ColumnDescription } from '../../table/in-memory/row-query';

/** Of items that are already `folded`. */
function gravestOf(fact: keyof typeof GRAVEST_FIRST, items: readonly string[]): string[] {
  // Keeps the items that share the best place in the list, where a lower index is graver. Words
  // not in the list are placed at Infinity, behind all known ones; if no item is known, all tie
  // there and all are kept. An empty list gives an empty list.
  const words: readonly string[] = GRAVEST_FIRST[fact];
  const place = (item: string) => (words.includes(item) ? words.indexOf(item) : Infinity);
  const first = Math.min(...items.map(place));
  return items.filter((item) => place(item) === first);
}

/** A row without one of these has a gap there, even where no row of the region has it. */
const ANNOTATIONS = [
  'gene',
  'consequence',
  'transcript',
  'hgvsc',
  'hgvsp',
  'clinvar_id',
  'clinvar_classification',
  'clinvar_review_status',
  'clinvar_disease',
  'rs',
] as const satisfies readonly (keyof AnnotatedVariant)[];

/** "Pathogenic/Likely pathogenic" is also each of the two. */
const SEPARATORS = /[,;/|&]\s*/;

/**
 * Equality is asked as membership in a list of items. Operators that are missing here, such as
 * CONTAINS, are matched against the whole text.
 */
const AMONG: Partial<Record<Operator, Operator>> = { EQUAL: 'IN', NOT_EQUAL: 'NOT_IN', IN: 'IN', NOT_IN: 'NOT_IN' };

/**
 * Maps a column to its list in GRAVEST_FIRST. In these columns only the gravest item decides
 * whether a row is excluded.
 */
const GRADED = new Map<string, keyof typeof GRAVEST_FIRST>([
  ['consequence', 'consequence'],
  ['clinvar_classification', 'significance'],
]);

/**
 * Keeps a respelled copy of the rows for matching, and gives back the original rows. Callers ask
 * refusal first, because matching doesn't report an unknown column.
 */
export class RegionFilter {
  private readonly types: ReadonlyMap<string, string>;
  /**
   * Runs parallel to rows: the same index is the same row, which matching relies on.
   */
  private readonly comparable: readonly LooseRow[];

  constructor(
    private readonly rows: readonly LooseRow[],
    columns: readonly ColumnDescription[],
  ) {
    // Later entries win, so a column described from the rows keeps its own type, and an annotation
    // that no row has still counts as text.
    this.types = new Map([
      ...ANNOTATIONS.map((name) => [name, 'string'] as const),
      ...columns.map(({ name, type }) => [name, type] as const),
    ]);
    this.comparable = rows.map((row) =>
      Object.fromEntries([...this.types].flatMap(([name, type]) => comparableCells(name, type, row[name]))),
    );
  }

  /** Why the conditions cannot be asked. */
  refusal(node: QueryNode | undefined): string | undefined {
    if (!node) return undefined;
    // Reports just the first unknown column, in the order of the conditions.
    if (isGroup(node)) return node.en.map((member) => this.refusal(member)).find(Boolean);
    return this.nameOf(node) ? undefined : `This table has no column "${node.column}".`;
  }

  matching(conditions: QueryNode | undefined): LooseRow[] {
    const asked = conditions && this.asked(conditions);
    return this.rows.filter((_, index) => matchesRow(asked, this.comparable[index] ?? {}));
  }

  private asked(node: QueryNode): QueryNode {
    // Groups are rebuilt rather than changed, so the query that the page holds keeps the user's
    // own spelling.
    if (isGroup(node)) return { op: node.op, en: node.en.map((member) => this.asked(member)) };
    const name = this.nameOf(node) ?? node.column;
    if (this.types.get(name) !== 'string') return node;

    const write = (value: ConditionScalar) => spelled(name, String(value ?? ''));
    const { operator, value = null } = node;
    const among = AMONG[operator];
    if (among) {
      // A single value and a list take the same path. Other spellings of a consequence term are
      // added, so missense also finds missense_variant.
      const wanted = [value].flat().flatMap((item) => [item, ...termSpellings(String(item ?? ''))]);
      // Inclusion looks at all items of a cell, exclusion only at those that may exclude it.
      const column = among === 'IN' ? itemsKey(name) : excludedKey(name);
      return { column, operator: among, value: wanted.map(write) };
    }
    return { column: name, operator, value: Array.isArray(value) ? value.map(write) : write(value) };
  }

  private nameOf({ column }: Condition): string | undefined {
    // An exact name goes first; only then is case ignored, so GENE finds gene.
    if (this.types.has(column)) return column;
    return [...this.types.keys()].find((name) => name.toLowerCase() === column.toLowerCase());
  }
}

/**
 * These keys exist only in the comparable rows, beside the plain column name.
 */
const itemsKey = (name: string) => `${name} items`;
const excludedKey = (name: string) => `${name} excluded by`;

/**
 * A text cell becomes three: the whole text, the whole with all items, and the whole with the
 * items that can exclude it. "Pathogenic/Likely pathogenic" lists both items in the second, but
 * only Pathogenic in the third. The whole is in both lists, so a filter for the full text works
 * too.
 */
function comparableCells(name: string, type: string, cell: unknown): [string, unknown][] {
  if (type !== 'string') return [[name, cell]];
  // A gap becomes an empty text, so that negative conditions find the row as well.
  const text = typeof cell === 'string' ? cell : '';
  const whole = spelled(name, text);
  const items = text.split(SEPARATORS).map((item) => spelled(name, item));
  const fact = GRADED.get(name);
  return [
    [name, whole],
    [itemsKey(name), [whole, ...items]],
    [excludedKey(name), [whole, ...(fact ? gravestOf(fact, items) : items)]],
  ];
}

/**
 * Rows and conditions must both go through here, or equal values would differ. It makes chr17
 * equal to 17, and nf1 equal to NF1.
 */
function spelled(name: string, text: string): string {
  return name === 'chr' ? chromosomeKey(text) : folded(text);
}
