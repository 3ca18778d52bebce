/*
 * Supplies ten samples and a search over them for the selection mockup. A blank text gives the
 * featured project's samples as a starting choice, and any other text searches the whole list,
 * whatever the project.
 */
import type { AnalysisListItem } from '#shared/sample';
import { searchRows } from './search-rows';

export const FEATURED_PROJECT = 'Oncology Panel Alpha';

/**
 * The rows stay tuples through the const assertion, so each position keeps its own type when map
 * takes it apart. Ids count from 1 in list order.
 */
const SAMPLES = (
  [
    ['SMP-1001', FEATURED_PROJECT, 'Patient-A-Tumor-Tissue-Biopsy-Left-Lobe-Extensive-Name', 'SEQ-Run-8821'],
    ['SMP-1002', FEATURED_PROJECT, 'Patient-A-Blood-Control-001', 'SEQ-Run-8821'],
    ['SMP-1003', FEATURED_PROJECT, 'Patient-B-Tumor-Resection', 'SEQ-Run-8822'],
    ['SMP-1004', FEATURED_PROJECT, 'Patient-C-Liquid-Biopsy-Plasma', 'SEQ-Run-8823'],
    ['SMP-1005', 'CardioGenomics 2026', 'Cardio-Cohort-Subject-099', 'Illumina-Nova-09'],
    ['SMP-1006', 'CardioGenomics 2026', 'Cardio-Cohort-Subject-100', 'Illumina-Nova-09'],
    ['SMP-1007', 'Rare Disease Cohort', 'Pediatric-Proband-Exome-01', 'SEQ-Run-9001'],
    ['SMP-1008', 'Rare Disease Cohort', 'Pediatric-Maternal-Exome-01', 'SEQ-Run-9001'],
    ['SMP-1009', FEATURED_PROJECT, 'Patient-D-Metastasis-Liver', 'SEQ-Run-8825'],
    ['SMP-1010', 'Neurology Study Beta', 'Neuro-CSF-Sample-773', 'SEQ-Run-7710'],
  ] as const
).map(([publicId, project, name, sequencingId], index): AnalysisListItem => ({
  id: index + 1,
  publicId,
  project,
  name,
  sequencingId,
}));

/** Without a text, the featured project's samples. */
export function findSamples(text = ''): AnalysisListItem[] {
  if (!text.trim()) return SAMPLES.filter(({ project }) => project === FEATURED_PROJECT);
  // Project and sequencing id may be absent in the type, so they fall back to an empty text. One
  // word can match different fields: cohort finds two samples by name and two by project.
  return searchRows(SAMPLES, text, ({ publicId, project = '', name, sequencingId = '' }) => [
    name,
    project,
    publicId,
    sequencingId,
  ]);
}
