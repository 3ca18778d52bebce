// Whether the loss of a gene causes disease.
import type { DosageSensitivityEvidence } from '#shared/enumerations';
import { dosageOf } from './dosage.ts';
import { countNullVariants } from './gene-clinvar.ts';
import type { Gene } from './genes.ts';

export interface LossMechanism {
  /** Absent where nothing shows that the loss harms. ClinVar's variants don't tell whether one copy is enough. */
  shownBy?: 'ClinGen' | 'ClinVar';
  text: string;
}

const LOSS_THAT_HARMS: Partial<Record<DosageSensitivityEvidence, string>> = {
  SUFFICIENT_EVIDENCE: 'one copy',
  AUTOSOMAL_RECESSIVE_PHENOTYPE: 'both copies',
};
const AGAINST_ONE_COPY: (DosageSensitivityEvidence | undefined)[] = [
  'NO_EVIDENCE_AVAILABLE',
  'DOSAGE_SENSITIVITY_UNLIKELY',
];
const FEWEST_NULL = 3;
/** ClinGen's judgement speaks of the loss of one copy only. */
const FEWEST_NULL_AGAINST_ONE_COPY = 20;
const SMALLEST_SHARE = 0.1;

export async function lossMechanismOf(gene: Gene): Promise<LossMechanism> {
  const evidence = (await dosageOf(gene)).haploinsufficiency?.evidence;
  const copies = evidence && LOSS_THAT_HARMS[evidence];
  if (copies) return { shownBy: 'ClinGen', text: `ClinGen: the loss of ${copies} of ${gene.symbol} causes disease.` };
  const { nulls, all } = await countNullVariants(gene);
  const fewest = AGAINST_ONE_COPY.includes(evidence) ? FEWEST_NULL_AGAINST_ONE_COPY : FEWEST_NULL;
  const text = `Built-in ClinVar variants of ${gene.symbol} that destroy it: ${nulls} of ${all}`;
  return nulls >= fewest && nulls >= SMALLEST_SHARE * all
    ? { shownBy: 'ClinVar', text: `${text}.` }
    : { text: `${text}, too few to show that its loss causes disease.` };
}
