/*
 * Holds a fixed list of sample cases, searches it by text and gives each sequencing type its text
 * colour. Searching is left to a shared helper, which is told here what texts a case offers.
 */
import { searchRows } from './search-rows';

export interface GeneticCase {
  id: string;
  name: string;
  project: string;
  type: string;
  sequencingId: string;
}

const CASES: readonly GeneticCase[] = [
  { id: '1', name: 'Marta Lindholt', project: 'Rare Disease Cohort A', type: 'WGS', sequencingId: 'SEQ-2024-001' },
  { id: '2', name: 'Idris Valcourt', project: 'Oncology Pilot', type: 'WES', sequencingId: 'SEQ-2024-042' },
  { id: '3', name: 'Baby Girl Amsari', project: 'NICU Rapid', type: 'WGS', sequencingId: 'SEQ-2024-089' },
  { id: '4', name: 'Subject 8821', project: 'Cardiology Study', type: 'Targeted', sequencingId: 'TRG-2023-991' },
  { id: '5', name: 'Henrike Solberg', project: 'Resistance Gene Map', type: 'WES', sequencingId: 'SEQ-2025-001' },
  { id: '6', name: 'Paulo Ferrandi', project: 'Rare Disease Cohort A', type: 'RNA-Seq', sequencingId: 'RNA-2024-112' },
];

/**
 * Partial, so that a lookup may come back undefined and the fallback in typeColor is required.
 */
const TYPE_COLORS: Partial<Record<string, string>> = {
  WGS: 'text-hue-1',
  WES: 'text-hue-2',
  Targeted: 'text-hue-4',
  'RNA-Seq': 'text-hue-3',
};

export function findCases(text: string): GeneticCase[] {
  // The type is not among the searched texts, so 'wgs' finds nothing although some cases have that
  // type.
  return searchRows(CASES, text, ({ name, project, sequencingId }) => [name, project, sequencingId]);
}

export function typeColor(type: string): string {
  return TYPE_COLORS[type] ?? 'text-secondary';
}
