// Frequencies, predictions and ClinVar's word on a row. No role tells one predictor or one part of gnomAD from another,
// so their columns are found by the names that annotation tools give them.
import type { ColumnSemantic } from '#shared/enumerations';
import type { PopulationFrequency, VariantSnapshot } from '#shared/workspace';
import { decimalOf, type RowValues, valueText } from '../../query/columns/cell-value';
import { columnsInOrder, findColumnByRole, getValueByRole } from '../../query/columns/row-roles';
import type { TableColumn } from '../../query/columns/table-column';

type Evidence = Pick<VariantSnapshot, 'frequencies' | 'variantScores' | 'variantSpliceScores' | 'clinvarData'>;

const PREDICTORS = {
  REVEL: 'REVEL(_score)?',
  CADD: 'CADD(_PHRED)?',
  PolyPhen: 'PolyPhen(2_H(DIV|VAR)_score)?',
  SIFT: 'SIFT(_score)?',
};

/** As ClinVar wrote its significances until 2017. */
const CLINVAR_CODES: Partial<Record<string, string>> = {
  0: 'Uncertain significance',
  1: 'not provided',
  2: 'Benign',
  3: 'Likely benign',
  4: 'Likely pathogenic',
  5: 'Pathogenic',
  6: 'drug response',
  7: 'histocompatibility',
  255: 'other',
};

export function evidenceOf(columns: readonly TableColumn[], row: RowValues): Evidence {
  /** The cells that hold something, those of the role first. */
  function texts(name: string, role?: ColumnSemantic): string[] {
    const ofRole = role ? columnsInOrder(columns).filter(({ configEntry }) => configEntry?.role === role) : [];
    const cells = [...ofRole, ...columnsNamed(columns, name)].map(({ key }) => valueText(row[key]));
    return cells.filter((text) => /[^.,&|]/.test(text));
  }

  const spliceScores = texts('SpliceAI_(pred_)?DS_(AG|AL|DG|DL|max)').flatMap((text) => decimalOf(text) ?? []);
  const [significance] = texts('(ClinVar_)?CLNSIG|CLIN_SIG', 'CLINICAL_SIGNIFICANCE');
  return {
    frequencies: frequenciesOf(columns, row),
    variantScores: Object.entries(PREDICTORS).flatMap(([tool, name]) => {
      const [text] = texts(name);
      const score = decimalOf(text);
      return text ? [score === undefined ? { tool, text } : { tool, score }] : [];
    }),
    variantSpliceScores: spliceScores.length > 0 ? [{ score: Math.max(...spliceScores) }] : undefined,
    clinvarData: {
      significance: significance?.replace(/(?<=^|[,|])\d+(?=$|[,|])/g, (code) => CLINVAR_CODES[code] ?? code),
      clinvarPhenotype: texts('(ClinVar_)?CLNDB?N', 'DISEASE')[0]?.replaceAll('_', ' ').replace(/[|&]/g, '; '),
    },
  };
}

/** Only the parts of gnomAD that the row has a figure of, the one that serves as "the" frequency first. */
function frequenciesOf(columns: readonly TableColumn[], row: RowValues): PopulationFrequency[] {
  // VEP's own gnomAD_AF, which comes with one for each population, is that of the exomes. Any other does not say.
  const bareIsExomes = columnsNamed(columns, 'gnomAD_NFE_AF').length > 0;
  const parts = [
    { database: 'gnomAD_overall', prefix: bareIsExomes ? 'gnomAD_joint' : 'gnomAD(_joint)?' },
    { database: 'gnomAD', prefix: `gnomAD(e|_exomes?)${bareIsExomes ? '?' : ''}` },
    { database: 'gnomAD_genomes', prefix: 'gnomAD(g|_genomes?)' },
  ];
  const figure = (name: string) => columnsNamed(columns, name).flatMap(({ key }) => decimalOf(row[key]) ?? [])[0];
  const named = parts.map(({ database, prefix }) => ({
    database,
    af: figure(`${prefix}_AF`),
    ac: figure(`${prefix}_AC`),
    homozygotes: figure(`${prefix}_(nhomalt|n?hom|HN|AC_hom)`),
  }));

  const byRole = (role: ColumnSemantic) => decimalOf(getValueByRole(columns, row, role));
  const roleColumn = findColumnByRole(columns, 'ALLELE_FREQUENCY');
  const roleIsNamed = parts.some(({ prefix }) =>
    columnsNamed(columns, `${prefix}_AF`).some((one) => one === roleColumn),
  );
  const ofRoles = {
    database: 'gnomAD',
    af: roleIsNamed ? undefined : byRole('ALLELE_FREQUENCY'),
    ac: byRole('ALLELE_COUNT'),
    homozygotes: byRole('HOMOZYGOUS_ALTERNATE_COUNT'),
  };
  return [...named, ofRoles].filter(({ af, ac, homozygotes }) => (af ?? ac ?? homozygotes) !== undefined);
}

/** A VCF's keys begin with the field that they come from. */
function columnsNamed(columns: readonly TableColumn[], name: string): TableColumn[] {
  const pattern = new RegExp(`^((info|csq|ann|vep)_)?(dbNSFP_)?(${name})$`, 'i');
  const found = columnsInOrder(columns).filter(({ key }) => pattern.test(key));
  // A transcript's own value comes before one for the whole line.
  return found.sort((a, b) => Number(a.key.startsWith('info_')) - Number(b.key.startsWith('info_')));
}
