/*
 * Supplies invented data with a value for each placeholder of a report, so that a template can be
 * tried without a patient's record.
 */
import type { ReportTemplateData, ReportTemplateVariant } from '#shared/report-template-data';

/**
 * The gene names are made up, and the calls say EXAMPLE, so that even a template that prints only
 * its variants shows that they are not findings.
 */
const VARIANTS: ReportTemplateVariant[] = [
  {
    variantDisplay: 'chr1:1000000-C>T',
    sourceFile: '',
    calls: 'Het (EXAMPLE)',
    gene: 'EXAMPLE1',
    hgvsC: 'c.100C>T',
    hgvsP: 'p.Arg34Ter',
    effects: 'stop_gained',
    classification: 'Pathogenic',
    tier: 'TIER_1',
    reportComment: 'An invented variant, to show how a finding is laid out.',
    vaf: '0.48',
    af: '1.23e-5',
  },
  {
    variantDisplay: 'chr2:2000000-A>G',
    sourceFile: '',
    calls: 'Hom (EXAMPLE)',
    gene: 'EXAMPLE2',
    hgvsC: 'c.200A>G',
    hgvsP: 'p.Tyr67Cys',
    effects: 'missense_variant',
    classification: 'Uncertain Significance',
    tier: 'TIER_3',
    reportComment: 'A second invented variant.',
    vaf: '1.00',
    af: '4.56e-4',
  },
];

/** What a template is tried with. A printout of it must never pass for a patient's. */
export function exampleReport(): ReportTemplateData {
  // Each call makes a new object with the current day in UTC, but both lists are the one shared
  // array, so a caller must not change it.
  return {
    sampleName: 'Example Patient (not a real person)',
    samplePublicId: 'EXAMPLE-0001',
    workspaceName: 'Example notebook',
    reportDate: new Date().toISOString().slice(0, 10),
    reportText: 'This is an example report.\nIts patient, genes and variants are invented.',
    diagnosis: 'Example diagnosis',
    phenotype: 'HP:0001250, HP:0001263',
    clinician: 'Dr. Example',
    variants: VARIANTS,
    variantRows: VARIANTS,
  };
}
