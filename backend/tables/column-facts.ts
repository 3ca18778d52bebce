// Which well-known fact a text column holds. Only one column has a role, but a file can tell the same fact in several.
import type { ColumnSemantic } from '#shared/enumerations';
import type { ColumnConfigEntry } from '#shared/table-database';

export type Fact = 'gene' | 'hgnc' | 'consequence' | 'impact' | 'significance' | 'prediction' | 'hgvs' | 'genotype';

const FACTS: [Fact, roles: ColumnSemantic[], key: RegExp][] = [
  ['gene', ['GENE_SYMBOL'], /_(symbol|gene_name)$|^bcsq_gene$/i],
  ['hgnc', ['GENE_HGNC_ID'], /hgnc_id/i],
  ['consequence', ['CONSEQUENCE'], /_consequence$|^ann_annotation$/i],
  ['impact', ['FUNCTIONAL_CLASS'], /_impact$/i],
  ['significance', ['CLINICAL_SIGNIFICANCE'], /cli?n_?sig$/i],
  ['prediction', [], /(^|_)(sift|polyphen|condel)$/i],
  ['hgvs', ['HGVS_C', 'HGVS_P', 'HGVS_G'], /hgvs_?[cpg]$/i],
];

export function factOf({ role, name, template }: ColumnConfigEntry): Fact | undefined {
  if (template === 'GENOTYPE') return 'genotype';
  return FACTS.find(([, roles, key]) => (role && roles.includes(role)) || key.test(name))?.[0];
}
