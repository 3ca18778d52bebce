/*
 * Describes one member of a trio and supplies the three blank members a submission starts from.
 */
import type { SampleSexType } from '#shared/enumerations';
import type { TransferRow } from '../../../samples/upload/file-rows';

export interface TrioMember {
  readonly role: 'proband' | 'mother' | 'father';
  readonly label: string;
  readonly selectionType: 'new' | 'existing';
  readonly existingSampleId: string;
  readonly sampleId: string;
  readonly sex: SampleSexType;
  readonly description: string;
  readonly hpoTerms: string;
  readonly files: readonly TransferRow[];
}

/**
 * Spread into each member below, so they share one empty `files` array. Changes must replace it,
 * not push into it.
 */
const NOTHING_YET = {
  selectionType: 'new',
  existingSampleId: '',
  sampleId: '',
  description: '',
  hpoTerms: '',
  files: [],
} as const;

/**
 * The proband must stay first, as the form takes the rest as parents.
 */
export const NEW_TRIO: readonly TrioMember[] = [
  { role: 'proband', label: 'Proband (Child)', sex: 'unknown', ...NOTHING_YET },
  { role: 'mother', label: 'Mother', sex: 'female', ...NOTHING_YET },
  { role: 'father', label: 'Father', sex: 'male', ...NOTHING_YET },
];
