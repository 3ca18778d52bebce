// Frequencies, predictions and ClinVar's word on a row.
import { type ColumnMeaning, holdersOf } from '#shared/column-meaning';
import type { ColumnSemantic } from '#shared/enumerations';
import type { PopulationFrequency, VariantSnapshot } from '#shared/workspace';
import { decimalOf, type RowValues, valueText } from '../../query/columns/cell-value';
import { columnsInOrder, findColumnByRole, getValueByRole } from '../../query/columns/row-roles';
import type { TableColumn } from '../../query/columns/table-column';

type Evidence = Pick<VariantSnapshot, 'frequencies' | 'variantScores' | 'variantSpliceScores' | 'clinvarData'>;

/**
 * At most one score per tool comes out of this, from the first usable text among its meanings.
 */
const PREDICTORS: [tool: string, ...meanings: ColumnMeaning[]][] = [
  ['REVEL', 'revel'],
  ['CADD', 'cadd'],
  ['PolyPhen', 'polyphen', 'polyphen_hdiv', 'polyphen_hvar'],
  ['SIFT', 'sift'],
];

/** The one that serves as "the" frequency first. */
const GNOMAD = [
  { database: 'gnomAD_overall', af: 'gnomad_af', ac: 'gnomad_ac', homozygotes: 'gnomad_hom' },
  { database: 'gnomAD', af: 'gnomad_exomes_af', ac: 'gnomad_exomes_ac', homozygotes: 'gnomad_exomes_hom' },
  { database: 'gnomAD_genomes', af: 'gnomad_genomes_af', ac: 'gnomad_genomes_ac', homozygotes: 'gnomad_genomes_hom' },
] as const;

export function evidenceOf(columns: readonly TableColumn[], row: RowValues): Evidence {
  // A value made only of dots and separators, such as "." or ".,.", counts as no value, and so
  // does an empty one. "0.1,." passes, as it holds a digit.
  const texts = (...meanings: ColumnMeaning[]) =>
    cellsOf(columns, row, ...meanings)
      .map(valueText)
      .filter((text) => /[^.,&|]/.test(text));

  const spliceScores = texts('spliceai_ag', 'spliceai_al', 'spliceai_dg', 'spliceai_dl', 'spliceai_max');
  // Texts without a number drop out here, while a score of 0 stays. The length is tested below
  // because Math.max of nothing is -Infinity.
  const changes = spliceScores.flatMap((text) => decimalOf(text) ?? []);
  return {
    frequencies: frequenciesOf(columns, row),
    variantScores: PREDICTORS.flatMap(([tool, ...meanings]) => {
      const [text] = texts(...meanings);
      const score = decimalOf(text);
      // The comparison is with undefined so that a score of 0 is kept as a number. A verdict in
      // words goes out as text instead.
      return text ? [score === undefined ? { tool, text } : { tool, score }] : [];
    }),
    variantSpliceScores: changes.length > 0 ? [{ score: Math.max(...changes) }] : undefined,
    clinvarData: {
      significance: texts('clinvar_significance').find((text) => /[a-z]/i.test(text)),
      clinvarPhenotype: texts('clinvar_disease')[0]?.replaceAll('_', ' ').replace(/[|&]/g, '; '),
    },
  };
}

/** Only the parts of gnomAD that the row has a figure of. */
function frequenciesOf(columns: readonly TableColumn[], row: RowValues): PopulationFrequency[] {
  // A column without a readable number is passed over for the next one of the same meaning.
  const figure = (meaning: ColumnMeaning) =>
    cellsOf(columns, row, meaning).flatMap((value) => decimalOf(value) ?? [])[0];
  const known = GNOMAD.map(({ database, af, ac, homozygotes }) => ({
    database,
    af: figure(af),
    ac: figure(ac),
    homozygotes: figure(homozygotes),
  }));

  const byRole = (role: ColumnSemantic) => decimalOf(getValueByRole(columns, row, role));
  const meaning = findColumnByRole(columns, 'ALLELE_FREQUENCY')?.configEntry?.meaning;
  // The column with the frequency role may be one that a gnomAD entry above has already read. With
  // the meaning gnomad_exomes_af, its figure stands there, and repeating it here would list it
  // twice.
  const ofRoles = {
    database: 'gnomAD',
    af: GNOMAD.some(({ af }) => af === meaning) ? undefined : byRole('ALLELE_FREQUENCY'),
    ac: byRole('ALLELE_COUNT'),
    homozygotes: byRole('HOMOZYGOUS_ALTERNATE_COUNT'),
  };
  // A figure of 0 keeps its entry, since ?? passes over only null and undefined.
  return [...known, ofRoles].filter(({ af, ac, homozygotes }) => (af ?? ac ?? homozygotes) !== undefined);
}

function cellsOf(columns: readonly TableColumn[], row: RowValues, ...meanings: ColumnMeaning[]) {
  const entries = columnsInOrder(columns).flatMap(({ configEntry }) => configEntry ?? []);
  // Values are looked up by the name in the config entry, so a column without an entry adds
  // nothing.
  return holdersOf(entries, ...meanings).map(({ name }) => row[name]);
}
