// What the row actions bar reads from a row. Of a list it takes the first element.
import type { ColumnSemantic } from '#shared/enumerations';
import { residueLetter } from '#shared/genetic-code';
import type { CellScalar } from '#shared/table-database';
import { environment } from '../../frame/boot/environment';
import { type RowValues, valueText } from '../../query/columns/cell-value';
import { getValueByRole, variantIdentifier } from '../../query/columns/row-roles';
import type { TableColumn } from '../../query/columns/table-column';

export interface IdentityChip {
  kind: 'locus' | 'hgvs';
  text: string;
  copyTooltip: string;
}

export interface ExternalLink {
  label: string;
  href: string;
}

/**
 * A group reaches the bar with at least one link, as linkGroups drops the empty ones.
 */
export interface ExternalLinkGroup {
  label: string;
  links: ExternalLink[];
}

/** All that the bar reads. */
export const BAR_ROLES: readonly ColumnSemantic[] = [
  'CHROMOSOME',
  'POSITION',
  'START',
  'END',
  'REFERENCE_ALLELE',
  'ALTERNATE_ALLELE',
  'HGVS_C',
  'HGVS_P',
  'TRANSCRIPT_ID',
  'DBSNP_ID',
  'GENE_SYMBOL',
];

/**
 * Binds columns and row, so that callers ask by role alone. An empty list reads as undefined, like
 * a missing value.
 */
function roleReader(columns: readonly TableColumn[], row: RowValues) {
  return (role: ColumnSemantic): CellScalar | undefined => {
    const value = getValueByRole(columns, row, role);
    return Array.isArray(value) ? value[0] : value;
  };
}

export function identityChips(columns: readonly TableColumn[], row: RowValues): IdentityChip[] {
  const valueOf = roleReader(columns, row);
  const transcript = valueText(valueOf('TRANSCRIPT_ID'));
  const notation = (role: ColumnSemantic) => {
    const text = valueText(valueOf(role));
    // A small first letter marks a bare notation: "c.1799T>A" becomes "NM_1.6:c.1799T>A", while
    // "NP_1.2:p.Val600Glu" names its sequence already. Empty text fails the test too, so no chip
    // shows a transcript alone.
    return transcript && /^[a-z]/.test(text) ? `${transcript}:${text}` : text;
  };
  const chips: IdentityChip[] = [
    { kind: 'locus', text: variantIdentifier(valueOf) ?? '', copyTooltip: 'Copy variant identifier' },
    { kind: 'hgvs', text: notation('HGVS_C'), copyTooltip: 'Copy HGVS coding notation' },
    { kind: 'hgvs', text: notation('HGVS_P'), copyTooltip: 'Copy HGVS protein notation' },
  ];
  // A row that lacks a fact has no chip for it; the others keep their order.
  return chips.filter(({ text }) => text);
}

export function linkGroups(columns: readonly TableColumn[], row: RowValues, genomeBuild: string): ExternalLinkGroup[] {
  const valueOf = roleReader(columns, row);
  // Encoding keeps a value in its place: "A/B&c" becomes "A%2FB%26c", where a bare slash would
  // begin a new path segment and a bare ampersand a new query parameter.
  const encoded = (role: ColumnSemantic) => encodeURIComponent(valueText(valueOf(role)));
  const { gnomad, ncbi, oncoKb, omim } = environment.outsideResources;

  // The order is that of the gnomAD address, "chr7-5-A-T". These are texts, so a position of 0
  // still counts as present in the check below.
  const locus = (['CHROMOSOME', 'POSITION', 'REFERENCE_ALLELE', 'ALTERNATE_ALLELE'] as const).map(encoded);
  // Reads the whole cell and not its first element, since an rs number may stand behind ids of
  // other catalogues.
  const snp = rsNumberIn(valueText(getValueByRole(columns, row, 'DBSNP_ID')));
  const gene = encoded('GENE_SYMBOL');
  const substitution = oneLetterSubstitution(valueText(valueOf('HGVS_P')));
  // Gives a list of one link or none, which flat() joins below. The address is built in either
  // case, but one with a missing part is thrown away here.
  const link = (isOffered: unknown, label: string, href: string) => (isOffered ? [{ label, href }] : []);

  const variantLinks = [
    // That data set is of GRCh38: the same position of another build is another variant.
    link(
      locus.every(Boolean) && genomeBuild === 'hg38',
      'GnomAD variant',
      `${gnomad}/variant/${locus.join('-')}?dataset=gnomad_r4`,
    ),
    link(snp, 'dbSNP', `${ncbi}/snp/rs${snp}`),
    link(gene && substitution, 'OncoKB', `${oncoKb}/gene/${gene}/${substitution}`),
  ];
  const geneLinks = [
    link(gene, 'OMIM', `${omim}/search?index=entry&sort=score+desc%2C+prefix_sort+desc&limit=10&search=${gene}`),
    link(gene, 'NCBI Gene', `${ncbi}/gene/?term=${gene}`),
  ];
  return [
    { label: 'Variant', links: variantLinks.flat() },
    { label: 'Gene', links: geneLinks.flat() },
  ].filter(({ links }) => links.length > 0);
}

/** The digits of the first rs number among a cell's ids. Other catalogues' ids stand there too. */
function rsNumberIn(ids: string): string | undefined {
  // The separators on both sides make the match a whole id: in "COSV12;RS3;rs4" the digits of
  // COSV12 follow other letters, so the result is "3". A bare "12345" counts as well.
  return /(?:^|[;,&])(?:rs)?(\d+)(?=$|[;,&])/i.exec(ids)?.[1];
}

/** "V600E" for p.Val600Glu and p.(Val600Glu). */
function oneLetterSubstitution(notation: string): string | undefined {
  // No match leaves both names empty and so ends in no substitution. The pattern starts at "p.",
  // so a notation with a sequence name in front is not taken.
  const [, from = '', position, to = ''] = /^p\.\(?([A-Za-z]{3})(\d+)([A-Za-z]{3})\)?$/.exec(notation) ?? [];
  // "Ter" is shut out before the lookup, so a change from or to a stop gives no OncoKB link.
  const [reference, alternate] = [from, to].map((name) => (name === 'Ter' ? undefined : residueLetter(name)));
  return reference && alternate && `${reference}${position}${alternate}`;
}
