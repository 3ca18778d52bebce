/*
 * Defines the sources that variants can be annotated from, ClinVar and the genes. Each brings its
 * result columns, a reference table and a function that writes the SQL to join a file's rows with
 * that table. Chromosome names pass through `chromosomeKey` on the reference side and
 * `chromosomeKeySql` on the file's, so that both sides meet under one spelling. ClinVar is matched
 * by the exact change of an allele, genes by the overlap of two stretches.
 */
import type { AnnotationCatalogEntry } from '#shared/annotation';
import type { CellValue, ColumnConfigEntry } from '#shared/table-database';
import { genes, pathogenicVariants } from '../genes/reference-data.ts';
import { chromosomeKey, chromosomeKeySql } from '../tables/chromosome-names.ts';
import { valueColors } from '../tables/column-templates.ts';
import { ROW_NUMBER } from '../tables/columns.ts';

/**
 * `join` gets table names and expressions as SQL text and builds them into its query. The
 * expressions of `span` are evaluated on `rows`, so they may use its columns. A row without a
 * match is missing from the result of either source.
 */
export interface AnnotationSource extends Pick<AnnotationCatalogEntry, 'sourceId' | 'label' | 'description' | 'note'> {
  columns: ColumnConfigEntry[];
  /** The table that the file's rows are joined with. */
  reference: { columns: ColumnConfigEntry[]; rows(): Promise<CellValue[][]> };
  /** SQL that selects `_row_number` and all of `columns`; `span` is a row's stretch, 0-based with the end excluded. */
  join(tables: { rows: string; reference: string }, span: { start: string; end: string }): string;
}

const HG38_ONLY = 'For hg38 only; a file whose header does not tell its build is taken to be hg38.';

/** Genes and rows meet by equal bins of this many bases, which is far quicker than comparing ranges. */
const BIN_BASES = 100_000;

const texts = (...names: string[]) => names.map((name): ColumnConfigEntry => ({ name, type: 'STRING' }));
const integers = (...names: string[]) => names.map((name): ColumnConfigEntry => ({ name, type: 'INTEGER' }));

/**
 * The column is spread last, so its own type, category or source wins over the ones given here.
 */
function columnsOf(categoryOverride: string, source: string, columns: ColumnConfigEntry[]): ColumnConfigEntry[] {
  return columns.map((column) => ({ type: 'STRING', categoryOverride, source, ...column }));
}

const CLINVAR_COLUMNS = columnsOf('Clinical significance', 'ClinVar', [
  {
    name: 'clinvar_classification',
    label: 'ClinVar classification',
    vcfDescription: 'Pathogenic or likely pathogenic. Empty does not mean benign',
    role: 'CLINICAL_SIGNIFICANCE',
    colorRuleOverride: valueColors({
      Pathogenic: 'pathogenic',
      'Pathogenic/Likely pathogenic': 'pathogenic',
      'Likely pathogenic': 'likely-pathogenic',
    }),
    width: { value: 200, unit: 'PX' },
  },
  { name: 'clinvar_review_status', label: 'ClinVar review status', vcfDescription: 'How well it is supported' },
  {
    name: 'clinvar_disease',
    label: 'ClinVar diseases',
    vcfDescription: 'The conditions that it was submitted for',
    role: 'DISEASE',
    width: { value: 260, unit: 'PX' },
  },
  { name: 'clinvar_consequence', label: 'ClinVar consequence', vcfDescription: 'Its effect on the transcripts' },
  { name: 'clinvar_id', label: 'ClinVar ID', vcfDescription: "ClinVar's variation ID", role: 'CLINVAR_ID' },
  { name: 'clinvar_dbsnp', label: 'ClinVar rs number', vcfDescription: 'Its dbSNP identifier' },
]);

/**
 * A worked match: a row at 100 with CAT > CGT, and a known A > G at 101. Cutting one common base
 * leaves AT > GT at 101. AT starts with the known A, and the T left after it, put behind the known
 * G, gives GT, so they match. Cutting two fails, as CA is not CG. A cut of 0 is tried too, for
 * alleles without extra bases. The cuts end one base short of the shorter allele, so neither side
 * becomes empty, and at 199 for long ones.
 */
const CLINVAR: AnnotationSource = {
  sourceId: 'clinvar',
  label: 'ClinVar pathogenic variants',
  description: 'Pathogenic and likely pathogenic variants with two or more review stars, as of 15 December 2024.',
  note: `${HG38_ONLY} Indels must be left-aligned. A variant without a match may still be pathogenic.`,
  columns: CLINVAR_COLUMNS,
  reference: {
    columns: [...texts('chrom', 'ref', 'alt'), ...integers('pos'), ...CLINVAR_COLUMNS],
    // The values stand in the order of `columns` above: the three texts, the position, then
    // `CLINVAR_COLUMNS`. A column that is added or moved there has to be added or moved here too.
    rows: async () =>
      (await pathogenicVariants()).map((variant) => [
        chromosomeKey(variant.chr),
        variant.ref,
        variant.alt,
        variant.pos,
        variant.classification,
        variant.reviewStatus,
        variant.diseases,
        variant.consequences,
        variant.clinvarId,
        variant.rsId,
      ]),
  },
  // An allele that shared a line with others carries bases on either side that are no part of its change.
  // So each of its common beginnings is cut off in turn, and what it has beyond a known allele must be common too.
  join: ({ rows, reference }) => `
    WITH padded AS (
      SELECT ${ROW_NUMBER}, ${chromosomeKeySql('chrom')} AS chrom, pos, upper(ref) AS ref, upper(alt) AS alt,
        unnest(range(least(length(ref), length(alt), 200))) AS cut
      FROM ${rows}
    ), called AS (
      SELECT ${ROW_NUMBER}, chrom, pos + cut AS pos, ref[cut + 1:] AS ref, alt[cut + 1:] AS alt
      FROM padded WHERE left(ref, cut) = left(alt, cut)
    )
    SELECT called.${ROW_NUMBER}, ${CLINVAR_COLUMNS.map(({ name }) => name).join()}
    FROM called JOIN ${reference} AS known USING (chrom, pos)
    WHERE starts_with(called.ref, known.ref) AND called.alt = known.alt || called.ref[length(known.ref) + 1:]`,
};

/**
 * A pair that shares several bins must count once, so it is kept only in the bin where its overlap
 * begins. A gene from 150001 to 420000 lies in bins 1 to 4 and a deletion from 250000 to 390000 in
 * bins 2 and 3. They meet in 2 and 3, but the later of the two starts, 250000, falls into bin 2,
 * and the pair from bin 3 is dropped.
 */
const GENES: AnnotationSource = {
  sourceId: 'genes',
  label: 'Genes',
  description: 'The genes of Ensembl release 110 that a variant lies in or overlaps, the best known first.',
  note: HG38_ONLY,
  columns: columnsOf('Identity', 'Ensembl', [
    { name: 'gene_symbol', label: 'Gene', vcfDescription: 'Their symbols', role: 'GENE_SYMBOL', multiValued: true },
    { name: 'gene_id', label: 'Ensembl gene', vcfDescription: 'Their Ensembl IDs', role: 'GENE_ID', multiValued: true },
  ]),
  reference: {
    columns: [...texts('chrom', 'symbol', 'id'), ...integers('first', 'last')],
    // The join lists a variant's genes by the row number of the reference table, so the order of
    // these rows matters beyond this function.
    rows: async () =>
      (await genes()).map(({ chr, symbol, ensemblId, start, end }) => [
        chromosomeKey(chr),
        symbol,
        ensemblId,
        start,
        end,
      ]),
  },
  // Several genes can carry the same symbol, so a symbol is kept only where it first occurs: A, B,
  // A becomes A, B. The IDs are not thinned out, so the two lists can differ in length and must
  // not be paired by position.
  join: ({ rows, reference }, span) => {
    // No chromosome is longer than the last bin, whatever a damaged END may say.
    const binned = (select: string) =>
      `SELECT *, unnest(generate_series(first // ${BIN_BASES}, least(last, 300000000) // ${BIN_BASES})) AS bin FROM ${select}`;
    // The span counts from 0 with its end excluded, genes from 1 with both ends included. Adding 1
    // to the start alone converts it: 99 to 100 becomes the single base 100.
    const called = `(SELECT ${ROW_NUMBER}, ${chromosomeKeySql('chrom')} AS chrom, ${span.start} + 1 AS first, ${span.end} AS last FROM ${rows})`;
    return `
      SELECT ${ROW_NUMBER}, list_filter(symbols, lambda s, i: list_position(symbols, s) = i) AS gene_symbol, gene_id FROM (
        SELECT called.${ROW_NUMBER}, list(symbol ORDER BY gene.${ROW_NUMBER}) AS symbols, list(id ORDER BY gene.${ROW_NUMBER}) AS gene_id
        FROM (${binned(called)}) AS called JOIN (${binned(reference)}) AS gene USING (chrom, bin)
        WHERE called.first <= gene.last AND called.last >= gene.first AND bin = greatest(called.first, gene.first) // ${BIN_BASES}
        GROUP BY called.${ROW_NUMBER}
      )`;
  },
};

export const ANNOTATION_SOURCES: readonly AnnotationSource[] = [CLINVAR, GENES];
