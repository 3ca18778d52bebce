/**
 * Turns one cell of the table of counts into a ClinVar search path and a background colour. The
 * link looks up the variant type and the class code in two maps and joins the terms it finds with
 * the gene and a fixed list of review statuses. A type or code without an entry gives no link. The
 * shading works apart from this, on the count and the largest count alone.
 */
const CONSEQUENCE_TERMS = new Map([
  ['missense', ['missense variant']],
  ['synonymous', ['synonymous variant']],
  ['nonsense', ['nonsense']],
  ['frameshift', ['frameshift variant']],
  ['start_loss', ['initiator codon variant']],
  ['inframe_indel', ['inframe indel', 'inframe deletion', 'inframe insertion']],
  ['non_coding', ['non coding_transcript variant', 'intron variant', '3 prime utr variant', '5 prime utr variant']],
  ['splice_variant', ['splice acceptor variant', 'splice donor variant']],
]);

const SIGNIFICANCE_TERMS = new Map([
  ['P', 'pathogenic'],
  ['LP', 'likely+pathogenic'],
  ['US', 'vus'],
  ['LB', 'likely+benign'],
  ['B', 'benign'],
]);

/**
 * Joined with OR, so a variant needs only one of these statuses to be found.
 */
const REVIEW_STATUSES = [
  'criteria provided, conflicting classifications',
  'criteria provided, multiple submitters, no conflicts',
  'criteria provided, single submitter',
  'practice guideline',
  'reviewed by expert panel',
];

/**
 * The brackets keep the OR group together when it is joined to the other clauses with AND.
 */
function generateQueryString(terms: readonly string[]): string {
  return `(${terms.map((term) => `"${term}"[molecular+consequence]`).join('+OR+')})`;
}

/** ClinVar's search for the variants of one type and class, as a path with its query. */
export function clinvar_link(gene: string | undefined, type = '', code = ''): string | undefined {
  const consequences = CONSEQUENCE_TERMS.get(type);
  const significance = SIGNIFICANCE_TERMS.get(code);
  // An empty gene symbol is refused like a missing one.
  if (!gene || !consequences || !significance) return undefined;
  // The class clause opens one bracket more than it closes, and the review clause after it closes
  // that one. The two must stay together and in this order.
  const clauses = [
    `${encodeURIComponent(gene)}%5BGene+Name%5D`,
    generateQueryString(consequences),
    `((%22clinsig+${significance}%22%5BProperties%5D)`,
    `((${REVIEW_STATUSES.map((status) => `"${status}"[Review status]`).join(' OR ')})))`,
  ];
  return `/clinvar/?term=${clauses.join('+AND+')}`;
}

/** The colour, as opaque as the count's share of the largest. Only one written as "#rrggbb" takes an alpha byte. */
export function bg(count: number | null | undefined, max: number, colour: string): string {
  // Leaving here on 0 also avoids dividing by a largest count of 0.
  if (!count) return 'inherit';
  return colour.startsWith('#')
    ? colour +
        Math.round((255 * count) / max)
          .toString(16)
          .padStart(2, '0')
    : `color-mix(in srgb, ${colour} ${Math.round((100 * count) / max)}%, transparent)`;
}
