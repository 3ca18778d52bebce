// How many variants of each kind gnomAD saw in a gene, and how many it expected.
import type { GnomadConstraint } from '#shared/gene-page';
import { lazily } from '#shared/lazily';
import type { Gene } from './genes.ts';
import { readTable } from './reference-data.ts';

const TEXTS = ['gene_type', 'transcript_type', 'transcript'] as const;

const POPULATIONS = ['afr', 'amr', 'asj', 'eas', 'fin', 'nfe', 'sas', 'oth'] as const;
/** What is known only where somebody's genotype was called with confidence. */
const FIGURES_ON_PEOPLE = [
  ...(['defined', 'no_lofs', 'obs_hom_lof', 'obs_het_lof', 'p'] as const),
  ...POPULATIONS.flatMap((population) => [`classic_caf_${population}`, `p_${population}`] as const),
];

const FIGURES = [
  ...(['num_coding_exons', 'gene_length', 'pli', 'prec', 'oe_lof_upper'] as const),
  ...(['mis', 'syn', 'lof'] as const).flatMap(
    (kind) => [`${kind}_z`, `obs_${kind}`, `exp_${kind}`, `oe_${kind}`, `mu_${kind}`, `possible_${kind}`] as const,
  ),
  ...(['obs_mis_pphen', 'exp_mis_pphen', 'oe_mis_pphen', 'possible_mis_pphen'] as const),
  ...FIGURES_ON_PEOPLE,
];

/** One of gnomAD's rows, by its own names, as a row of our table. What gnomAD doesn't know stays empty. */
export function packConstraint(ensemblId: string, row: Record<string, string>): (string | number)[] {
  const { pLI: pli, pRec: prec, ...others } = row;
  const figures: Record<string, string | undefined> = { ...others, pli, prec };
  const hasPeople = Number(row['defined']) > 0;
  const valueOf = (name: (typeof FIGURES)[number]) => {
    const value = Number.parseFloat(figures[name] ?? '');
    if (Number.isNaN(value) || (!hasPeople && FIGURES_ON_PEOPLE.some((one) => one === name))) return '';
    return Number.isInteger(value) ? value : Number(value.toPrecision(3));
  };
  return [ensemblId, ...TEXTS.map((name) => others[name] ?? ''), ...FIGURES.map(valueOf)];
}

const table = lazily(() =>
  readTable('gnomad/constraint', ([, ...fields]): GnomadConstraint => {
    const texts = TEXTS.map((name, index) => [name, fields[index]]);
    const figures = FIGURES.map((name, index) => [name, fields[TEXTS.length + index]])
      .filter(([, value]) => value)
      .map(([name, value]) => [name, Number(value)]);
    return Object.fromEntries([...texts, ...figures]);
  }),
);

export async function constraintOf({ ensemblId }: Pick<Gene, 'ensemblId'>): Promise<GnomadConstraint | undefined> {
  return (await table()).where(0, ensemblId)[0];
}
