// Which well-known fact a text column holds. Only one column has a role, but a file can tell the same fact in several.
import type { ColumnMeaning } from '#shared/column-meaning';
import type { ColumnSemantic } from '#shared/enumerations';
import type { ColumnConfigEntry } from '#shared/table-database';

export type Fact = 'gene' | 'hgnc' | 'consequence' | 'impact' | 'significance' | 'prediction' | 'hgvs' | 'genotype';

const FACTS: [Fact, roles: ColumnSemantic[], meanings: ColumnMeaning[]][] = [
  ['gene', ['GENE_SYMBOL'], ['gene_symbol']],
  ['hgnc', ['GENE_HGNC_ID'], ['hgnc_id']],
  ['consequence', ['CONSEQUENCE'], ['consequence']],
  ['impact', ['FUNCTIONAL_CLASS'], ['impact']],
  ['significance', ['CLINICAL_SIGNIFICANCE'], ['clinvar_significance']],
  ['prediction', [], ['sift', 'polyphen', 'condel']],
  ['hgvs', ['HGVS_C', 'HGVS_P', 'HGVS_G'], ['hgvs_c', 'hgvs_p', 'hgvs_g']],
];

export function factOf({ role, meaning, template }: ColumnConfigEntry): Fact | undefined {
  if (template === 'GENOTYPE') return 'genotype';
  return FACTS.find(
    ([, roles, meanings]) => (role && roles.includes(role)) || (meaning && meanings.includes(meaning)),
  )?.[0];
}
