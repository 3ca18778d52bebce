/*
 * Sorts a source's columns into the categories shown to the user and turns columns into the keys
 * that a selection is made of. One table serves twice: turned inside out it gives the category of
 * a known column, and the order of its keys gives the rank of each category. A column's category
 * is settled first, then the groups are ranked, and columns stay in name order within their group.
 */
import type { AnnotationCatalogColumn } from '#shared/annotation';

export interface ColumnCategoryGroup {
  category: string;
  columns: AnnotationCatalogColumn[];
}

const OTHER = 'Other';

/** Where the well-known columns go when their source names no category; in the order in which categories are shown. */
const KNOWN_COLUMNS: Record<string, string[]> = {
  Identity: [
    'chr_base',
    'pos_base',
    'ref_base',
    'alt_base',
    'gene_symbol_base',
    'gene_hgnc_id_base',
    'effect_base',
    'transcript_base',
    'dbsnp_base',
  ],
  'Population frequency': [
    'frequency_reference_population_base',
    'hom_count_reference_population_base',
    'allele_count_reference_population_base',
    'gnomad_exomes_af_base',
    'gnomad_genomes_af_base',
    'gnomad_exomes_ac_base',
    'gnomad_genomes_ac_base',
    'gnomad_exomes_homalt_base',
    'gnomad_genomes_homalt_base',
    'gnomad_mito_homoplasmic_base',
    'gnomad_mito_heteroplasmic_base',
  ],
  'Computational scores': [
    'computational_score_selected_base',
    'computational_prediction_selected_base',
    'computational_source_selected_base',
    'splice_score_selected_base',
    'splice_prediction_selected_base',
    'splice_source_selected_base',
    'revel_score_base',
    'revel_prediction_base',
    'alphamissense_score_base',
    'alphamissense_prediction_base',
    'bayesdelnoaf_score_base',
    'bayesdelnoaf_prediction_base',
    'phylop100way_score_base',
    'phylop100way_prediction_base',
    'spliceai_max_score_base',
    'spliceai_max_prediction_base',
    'dbscsnv_ada_score_base',
    'dbscsnv_ada_prediction_base',
    'apogee2_score_base',
    'apogee2_prediction_base',
    'mitotip_score_base',
    'mitotip_prediction_base',
  ],
  'ACMG classification': ['acmg_score_base', 'acmg_classification_base', 'acmg_criteria_base', 'acmg_by_gene_base'],
  'Clinical significance': [
    'clinvar_disease_base',
    'clinvar_classification_base',
    'clinvar_review_status_base',
    'clinvar_submissions_summary_base',
    'phenotype_combined_base',
    'pathogenicity_classification_combined_base',
  ],
  Consequences: ['consequences_base'],
  [OTHER]: ['custom_annotations_base', 'warning_base'],
};

/**
 * Object keys like these keep the order in which they are written, so moving an entry in the table
 * moves its category on screen.
 */
const annotationCategoryOrder = Object.keys(KNOWN_COLUMNS);
const annotationColumnCategory = new Map(
  Object.entries(KNOWN_COLUMNS).flatMap(([category, names]) => names.map((name) => [name, category])),
);

export function groupColumnsByCategory(columns: readonly AnnotationCatalogColumn[]): ColumnCategoryGroup[] {
  // toSorted leaves the caller's array as it was, and groupBy keeps this order inside each group.
  const byName = columns.toSorted((a, b) => a.name.localeCompare(b.name));
  return [...Map.groupBy(byName, columnCategory)]
    .map(([category, columns]) => ({ category, columns }))
    .sort((a, b) => rank(a.category) - rank(b.category) || a.category.localeCompare(b.category));
}

/** What is sent to choose these columns: a nested column is named only through its parts. */
export function selectableColumnKeys(columns: readonly AnnotationCatalogColumn[]): string[] {
  // A struct with the children b and a gives "struct.b" and "struct.a" but no "struct"; a column
  // with no children or an empty list gives its bare name.
  return columns.flatMap(({ name, children }) =>
    children?.length ? children.map((child) => `${name}.${child.name}`) : name,
  );
}

function columnCategory({ name, category }: AnnotationCatalogColumn): string {
  // The source's own category wins over the table, and an empty one counts as missing.
  return category || (annotationColumnCategory.get(name) ?? OTHER);
}

/** A source's own categories stand just before "Other". */
function rank(category: string): number {
  const known = annotationCategoryOrder.indexOf(category);
  // "Other" is at index 6, so every unknown category ranks 5.5, after "Consequences" at 5. They
  // tie with each other, and the caller then orders them by name.
  return known === -1 ? annotationCategoryOrder.indexOf(OTHER) - 0.5 : known;
}
