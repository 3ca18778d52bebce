export const SAMPLE_COMMAND_NAMES = [
  'ORGANIZATION_ADD',
  'ORGANIZATION_REMOVE',
  'SAMPLE_REMOVE',
  'SAMPLE_RESTORE',
  'SAMPLE_RECOMPUTE_FROM_BEGINNING',
  'SAMPLE_CONTINUE_COMPUTATIONS',
  'SAMPLE_ADD_LABELS',
] as const;

export type SampleCommandName = (typeof SAMPLE_COMMAND_NAMES)[number];

/** A command before it is addressed to a sample. */
export interface BulkCommand {
  name: SampleCommandName;
  /** Its short name. */
  organization: string;
  comment: string;
  labels: string[];
}

export interface SampleCommand extends BulkCommand {
  sampleId: number;
}
