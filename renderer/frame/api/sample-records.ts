import type { BodyOf } from '#shared/api/outgoing';
import type { patchSampleDetails } from '#shared/api/sample-edits';
import type { createAnalysis } from '#shared/api/submission';

export type FileCategory = 'input' | 'result';

export type CreateAnalysisRequest = BodyOf<typeof createAnalysis>;

/** The whole form of a sample's details: what is left out is cleared. */
export type SampleDetailsUpdate = BodyOf<typeof patchSampleDetails>;
