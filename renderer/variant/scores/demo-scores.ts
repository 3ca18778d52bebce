import { environment } from '../../frame/boot/environment';
import type { GeneticScore } from './genetic-score';

/** Invented, for the test bench. */
export const DEMO_SCORES: readonly GeneticScore[] = [
  {
    name: 'REVEL',
    score: 0.956,
    interpretation: 'Very Strong Pathogenic',
    points: 8,
    description: 'Combines thirteen tools into one score for missense variants.',
    link: environment.outsideResources.revel,
  },
  {
    name: 'CADD',
    score: 25.3,
    interpretation: 'Strong Pathogenic',
    points: 4,
    description: 'Ranks how harmful a variant is among all possible substitutions.',
    comment: 'Score is in the top 1% of all possible variants.',
  },
  {
    name: 'AlphaMissense',
    score: 0.89,
    interpretation: 'Pathogenic',
    points: 3,
    description: "Rates missense variants by the protein's structure and evolution.",
    link: environment.outsideResources.alphaMissense,
  },
  {
    name: 'ClinPred',
    score: 0.6,
    interpretation: 'Supporting Benign',
    points: -1,
    description: 'Rates missense variants by other scores and by their frequency in populations.',
  },
  {
    name: 'SpliceAI',
    interpretation: 'Not Available',
    points: 0,
    description: 'Predicts whether a variant creates or destroys a splice site.',
  },
];
