/*
 * Defines what a file can be annotated from: ClinVar's pathogenic variants and Ensembl's genes.
 * Each source lists the columns that it adds, yields the rows of a reference table in pieces, and
 * builds the SQL that joins a file's rows with that table. Both joins find their candidates
 * through `overlapping`; ClinVar then compares the spelled-out alleles, and the genes are put in
 * order so that the first one names the row. The order of values in `pieces` must be that of
 * `reference.columns`, and the names that a join selects must be those of `columns`. A row for
 * which a join finds nothing is absent from its result.
 */
import type { AnnotationCatalogEntry } from '#shared/annotation';
import type { CellValue, ColumnConfigEntry } from '#shared/table-database';
import { NUCLEAR_CHROMOSOMES } from '#shared/genome-build';
import { variantText } from '#shared/variant-text';
import type { ReferenceSequence } from '../../genes/browser-data/reference-sequence.ts';
import { clinvarOn, lastPlaceOf } from '../../genes/clinvar.ts';
import { genes } from '../../genes/genes.ts';
import { NAMING_ORDER_SQL, namingParts, PROMOTER_BASES, standingOf } from '../../genes/naming-order.ts';
import { acrossRepeat } from '../../genes/notations/left-align.ts';
import { firstTranscriptOf } from '../../genes/transcripts.ts';
import { repeatUnit, trimmed } from '../../genes/variant-alleles.ts';
import { chromosomeKeySql } from '../../tables/chromosome-names.ts';
import { valueColors } from '../../tables/column-templates.ts';
import { allEntriesKeyOf, ROW_NUMBER } from '../../tables/columns.ts';
import { knownColumns } from '../../tables/known-columns.ts';
import type { Reference } from './reference-tables.ts';

/** SQL: a row's stretch, 0-based with the end excluded, and the place that it is joined to. */
interface RowPlace {
  start: string;
  end: string;
  /**
   * The position is null for a row that is joined to no other place.
   */
  mate: { chromosome: string; position: string };
}

export interface AnnotationSource extends Pick<AnnotationCatalogEntry, 'sourceId' | 'label' | 'description' | 'note'> {
  columns: ColumnConfigEntry[];
  /** The table that the file's rows are joined with. */
  reference: Reference;
  /** SQL that selects `_row_number` and all of `columns`. */
  join(tables: { rows: string; reference: string }, place: RowPlace): string;
}

const HG38_ONLY = 'For hg38 only.';

/**
 * SQL: the pairs of a `called` row and a `known` one that overlap from `first` to `last`, each once. They meet by equal
 * bins, which is far quicker than comparing ranges.
 */
function overlapping(called: string, known: string, binBases: number): string {
  // No chromosome is longer than the last bin, whatever a damaged END may say.
  const binned = (rows: string) =>
    `(SELECT *, unnest(generate_series(first // ${binBases}, least(last, 300000000) // ${binBases})) AS bin FROM ${rows})`;
  // Two stretches can share several bins, so a pair counts only in the bin where its overlap
  // begins. With bins of 16, 30 to 50 lies in bins 1 to 3 and 40 to 60 in bins 2 and 3; they meet
  // in both 2 and 3, but the overlap begins at 40, in bin 2, and the pair comes out once.
  return `${binned(called)} AS called JOIN ${binned(known)} AS known USING (chrom, bin)
    WHERE called.first <= known.last AND called.last >= known.first
      AND bin = greatest(called.first, known.first) // ${binBases}`;
}

/** SQL: one variant's allele, with those bases of the other's REF that reach beyond its own on either side. */
function widened(own: string, allele: 'ref' | 'alt', other: string): string {
  // `greatest` stops at 0 because `left` and `right` read a negative count as all but that many
  // characters. For T>A at 5227002 beside CTC>CAC at 5227001, the shorter one gets a C on either
  // side and becomes CTC>CAC too, while the longer one gets nothing.
  const before = `left(${other}.ref, greatest(${own}.first - ${other}.first, 0))`;
  const after = `right(${other}.ref, greatest(${other}.last - ${own}.last, 0))`;
  return `${before} || ${own}.${allele} || ${after}`;
}

const texts = (...names: string[]) => names.map((name): ColumnConfigEntry => ({ name, type: 'STRING' }));
const integers = (...names: string[]) => names.map((name): ColumnConfigEntry => ({ name, type: 'INTEGER' }));

function columnsOf(categoryOverride: string, source: string, columns: ColumnConfigEntry[]): ColumnConfigEntry[] {
  // Read by index below, so the answer has to keep the order of the names.
  const known = knownColumns(columns.map(({ name }) => name));
  // The column is spread last, so its own type or category wins over these defaults.
  return columns.map((column, index) => ({
    type: 'STRING',
    categoryOverride,
    source,
    isAdded: true,
    meaning: known[index]?.meaning,
    ...column,
  }));
}

/**
 * Kept apart from the other ClinVar columns: they are filled by a match of alleles, this one only
 * where there is none.
 */
const POSSIBLE = 'clinvar_possible';

/**
 * `pieces` yields its last seven values in this order, so a column that is moved or added here has
 * to be moved or added there as well.
 */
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
    width: { value: 220, unit: 'PX' },
  },
  {
    name: 'clinvar_review_status',
    label: 'ClinVar review status',
    vcfDescription: 'How well it is supported',
    width: { value: 200, unit: 'PX' },
  },
  {
    name: 'clinvar_disease',
    label: 'ClinVar diseases',
    vcfDescription: 'The conditions that it was submitted for',
    role: 'DISEASE',
    width: { value: 260, unit: 'PX' },
  },
  {
    name: 'clinvar_consequence',
    label: 'ClinVar consequence',
    vcfDescription: 'Its effect on the transcripts',
    width: { value: 170, unit: 'PX' },
  },
  { name: 'clinvar_id', label: 'ClinVar ID', vcfDescription: "ClinVar's variation ID", role: 'CLINVAR_ID' },
  {
    name: 'clinvar_dbsnp',
    label: 'ClinVar rs number',
    vcfDescription: 'Its dbSNP identifier',
    width: { value: 150, unit: 'PX' },
  },
  {
    name: POSSIBLE,
    label: 'Possibly in ClinVar as',
    vcfDescription: 'May be the same indel, written at another place of its repeat. No match',
    width: { value: 190, unit: 'PX' },
  },
]);

const MATCHED_COLUMNS = CLINVAR_COLUMNS.filter(({ name }) => name !== POSSIBLE);

/** With the sequence, an indel is written across its repeat: whatever place a file gives it, the two overlap. */
async function writtenForSearch(chr: string, sequence: ReferenceSequence | undefined) {
  const variants = await clinvarOn(chr);
  return Promise.all(
    variants.map(async (variant, index) => {
      // A variant without a unit is searched for as it is written.
      const unit = repeatUnit(variant);
      if (!unit) return { variant, written: variant };
      // Without this chromosome's sequence the repeat can't be spelled out. The unit and the last
      // place then allow a possible match instead; with the sequence neither is given, and no
      // possible match can come up.
      if (sequence?.lengthOf(variant.chr) === undefined)
        return { variant, written: variant, unit, lastPlace: lastPlaceOf(variant, variants, index) };
      return { variant, written: await acrossRepeat(variant, sequence) };
    }),
  );
}

/** SQL: the rows of `called` with an indel that may also begin earlier, each with its `repeatUnit`. */
function unplacedIndels(called: string): string {
  // The longer allele has to end with the shorter one, or else the indel can't begin earlier: GA
  // does not end with G, so GA>G is left out. What remains in front are the bases removed or
  // added. They are turned to start at a multiple of their length, so that every place in a repeat
  // gives the same unit. For TAT>T at 9207 they are TA; 9207 is odd, so the turn is 1 and the unit
  // `-AT`. The sign keeps deletions and insertions apart.
  const longer = 'CASE WHEN length(ref) > length(alt) THEN ref ELSE alt END';
  const shorter = 'CASE WHEN length(ref) > length(alt) THEN alt ELSE ref END';
  return `(
    SELECT *, sign || substr(bases, turn + 1) || left(bases, turn) AS unit FROM (
      SELECT *, (length(bases) - first % length(bases)) % length(bases) AS turn FROM (
        SELECT *, if(length(ref) > length(alt), '-', '+') AS sign, left(longer, length(longer) - length(shorter)) AS bases
        FROM (SELECT *, ${longer} AS longer, ${shorter} AS shorter FROM ${called} WHERE length(ref) <> length(alt))
        WHERE ends_with(longer, shorter)
      )
    )
  )`;
}

const CLINVAR: AnnotationSource = {
  sourceId: 'clinvar',
  label: 'ClinVar pathogenic variants',
  description: 'Pathogenic and likely pathogenic variants with two or more review stars, as of 15 December 2024.',
  note: `${HG38_ONLY} Without hg38.fa, an indel that is not left-aligned has only a possible match. A variant without a match may still be pathogenic.`,
  columns: CLINVAR_COLUMNS,
  reference: {
    columns: [
      ...texts('chrom', 'ref', 'alt', 'unit'),
      ...integers('pos', 'changed_at', 'last_place'),
      ...CLINVAR_COLUMNS,
    ],
    async *pieces(sequence) {
      for (const chromosome of [...NUCLEAR_CHROMOSOMES, 'M']) {
        // The unit and `changed_at` are null together, and a row without a unit is skipped by the
        // search for possible matches. `changed_at` is taken from the trimmed variant, not from
        // the way it is written for the search.
        yield (await writtenForSearch(chromosome, sequence)).map(({ variant, written, unit, lastPlace }) => [
          variant.chr,
          written.ref,
          written.alt,
          unit ?? null,
          written.pos,
          unit ? trimmed(variant).pos : null,
          lastPlace ?? null,
          variant.classification,
          variant.reviewStatus,
          [...new Set(variant.diseases.map(({ name }) => name))].join('; '),
          variant.consequences.join(),
          variant.clinvarId,
          variant.rsId ?? '',
          variantText(variant),
        ]);
      }
    },
  },
  // One change can be written with more bases around it, and an indel at another place of its repeat. Two records whose
  // REFs overlap or touch spell out that stretch of the genome together: they are the same if they make the same of it.
  join: ({ rows, reference }) => {
    // `last` is one past the REF, so that records which only touch also meet: an insertion written
    // at the base before and one at the base after are compared. Upper case lets `t a` match `T
    // A`.
    const alleles = 'pos AS first, pos + length(ref) AS last, upper(ref) AS ref, upper(alt) AS alt';
    // Names such as `chr11` and `11` are brought to one key, as the join is by equal chromosomes.
    const called = `(SELECT ${ROW_NUMBER}, ${chromosomeKeySql('chrom')} AS chrom, ${alleles} FROM ${rows})`;
    const names = MATCHED_COLUMNS.map(({ name }) => name).join();
    // The first part compares both alleles over the stretch that the two REFs cover together; a
    // differing REF is no match either. The second takes, for each unplaced indel, the nearest
    // record before it with the same unit, and keeps it only if the indel begins no later than
    // that record's last place. `matched` is read twice, for its rows and to leave them out of the
    // second part, so that no row has both. Its nulls must be as many as the matched columns for
    // the two parts to line up.
    return `
      WITH matched AS MATERIALIZED (
        SELECT called.${ROW_NUMBER}, ${names}, NULL AS ${POSSIBLE}
        FROM ${overlapping(called, `(SELECT chrom, ${alleles}, ${names} FROM ${reference})`, 16)}
          AND ${widened('called', 'ref', 'known')} = ${widened('known', 'ref', 'called')}
          AND ${widened('called', 'alt', 'known')} = ${widened('known', 'alt', 'called')}
      )
      SELECT * FROM matched
      UNION ALL
      SELECT called.${ROW_NUMBER}, ${MATCHED_COLUMNS.map(() => 'NULL').join()}, known.${POSSIBLE}
      FROM ${unplacedIndels(called)} AS called
      ASOF JOIN (SELECT chrom, unit, changed_at, last_place, ${POSSIBLE} FROM ${reference} WHERE unit IS NOT NULL) AS known
        ON called.chrom = known.chrom AND called.unit = known.unit AND called.first > known.changed_at
      WHERE called.first <= known.last_place
        AND called.${ROW_NUMBER} NOT IN (SELECT ${ROW_NUMBER} FROM matched)`;
  },
};

/** How many genes' coding parts are read without a pause. */
const GENES_AT_ONCE = 2000;

const GENES: AnnotationSource = {
  sourceId: 'genes',
  label: 'Genes',
  description: `The gene of Ensembl release 110 that a variant changes. Filters also find the others that it lies in or overlaps, and those within ${PROMOTER_BASES} bases, as behind a promoter.`,
  note: HG38_ONLY,
  columns: columnsOf('Identity', 'Ensembl', [
    { name: 'gene_symbol', label: 'Gene', vcfDescription: 'Its symbol', role: 'GENE_SYMBOL' },
    { name: 'gene_id', label: 'Ensembl gene', vcfDescription: 'Its Ensembl ID', role: 'GENE_ID' },
  ]).map((column) => ({ ...column, allEntriesKey: allEntriesKeyOf(column.name) })),
  reference: {
    // A row for each gene, and one for each of its parts, which alone have a reach.
    columns: [...texts('chrom', 'symbol', 'id'), ...integers('gene', 'standing', 'reach', 'first', 'last')],
    async *pieces() {
      const all = await genes();
      // Between two pieces other requests get their turn, so a larger batch means a longer wait
      // for them.
      for (let from = 0; from < all.length; from += GENES_AT_ONCE) {
        // The index starts anew in each batch, so the gene's number is `from + index`: the sixth
        // gene of the third batch is 4005. This number ties a gene's parts to its own row.
        const rows = all.slice(from, from + GENES_AT_ONCE).map(async (gene, index): Promise<CellValue[][]> => {
          const model = await firstTranscriptOf(gene);
          const { chr, symbol, ensemblId } = gene;
          return [
            [chr, symbol, ensemblId, from + index, standingOf(gene, model), null, gene.start, gene.end],
            ...namingParts(gene, model).map(({ reach, start, end }) => {
              // A part has no chromosome or name of its own, so it can be reached only through its
              // gene's number.
              return [null, null, null, from + index, null, reach, start, end];
            }),
          ];
        });
        yield (await Promise.all(rows)).flat();
      }
    },
  },
  join: ({ rows, reference }, { start, end, mate }) => {
    // Going from 0-based with the end excluded to 1-based with it included changes only the start:
    // 5 to 6 becomes 6 to 6. The place that a row is joined to is added as a second stretch of a
    // single base.
    const called = `(
      SELECT ${ROW_NUMBER}, ${chromosomeKeySql('chrom')} AS chrom, ${start} + 1 AS first, ${end} AS last, FALSE AS is_mate FROM ${rows}
      UNION ALL
      SELECT ${ROW_NUMBER}, ${chromosomeKeySql(mate.chromosome)}, ${mate.position}, ${mate.position}, TRUE FROM ${rows}
      WHERE ${mate.position} IS NOT NULL
    )`;
    // Only the genes' own rows have no reach. They are widened on both sides, whatever the strand,
    // to find candidates. Parts are looked up for these candidates alone, so one that lay farther
    // out than this would go unnoticed.
    const reaching = `(SELECT * REPLACE (first - ${PROMOTER_BASES} AS first, last + ${PROMOTER_BASES} AS last) FROM ${reference} WHERE reach IS NULL)`;
    // The row's own place comes before its mate's, which puts EML4 before ALK. The gene's number
    // settles ties, so that symbols and IDs are listed in the same order and the first of each
    // belong to the same gene.
    const order = `ORDER BY is_mate, ${NAMING_ORDER_SQL}, near.gene`;
    // Keeps the first of equal entries and the order: in ALK, EML4, ALK the third is found at
    // position 1, not 3, and is dropped. A gene comes up twice when both ends of a joined row are
    // near it.
    const distinct = (list: string) => `list_filter(${list}, lambda s, i: list_position(${list}, s) = i)`;
    // The bins are wide because genes are long: 2 million bases would fill 125,000 bins of 16, but
    // about 20 of 100,000. The smallest reach among the touched parts stands for a gene.
    return `
      WITH near AS MATERIALIZED (
        SELECT called.*, known.gene, symbol, id, standing
        FROM ${overlapping(called, reaching, 100_000)}
      ), touched AS (
        SELECT near.${ROW_NUMBER}, is_mate, gene, min(reach) AS reach
        FROM near JOIN (SELECT gene, reach, first, last FROM ${reference} WHERE reach IS NOT NULL) AS part USING (gene)
        WHERE near.first <= part.last AND near.last >= part.first
        GROUP BY ALL
      )
      SELECT ${ROW_NUMBER}, symbols[1] AS gene_symbol, ids[1] AS gene_id,
        ${distinct('symbols')} AS "${allEntriesKeyOf('gene_symbol')}", ${distinct('ids')} AS "${allEntriesKeyOf('gene_id')}"
      FROM (
        SELECT near.${ROW_NUMBER}, list(symbol ${order}) AS symbols, list(id ${order}) AS ids
        FROM near LEFT JOIN touched USING (${ROW_NUMBER}, is_mate, gene)
        GROUP BY near.${ROW_NUMBER}
      )`;
  },
};

export const ANNOTATION_SOURCES: readonly AnnotationSource[] = [CLINVAR, GENES];
