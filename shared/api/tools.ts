import * as v from 'valibot';
import { answers, answersBytes, endpoint, textBody, upload } from '#shared/api/endpoint';
import { count, filledText } from '#shared/api/fields';

/** Entry k is the score of the window that starts at base k, counted from 0. */
export interface MaxentscanScores {
  /** Donor sites, in windows of 9 bases. */
  scores5: number[];
  /** Acceptor sites, in windows of 23 bases. */
  scores3: number[];
}

/** The body is the bare sequence. */
export const scoreSpliceSites = endpoint('POST', '/api-x/v1/maxentscan', {
  body: textBody,
  maxBodyMegabytes: 0.1,
  answer: answers<MaxentscanScores>(),
});

/** A variant either as `hgvs` or by its coordinates. */
const clinvarQuickSubmission = v.object({
  hgvs: v.optional(v.string()),
  assembly: v.optional(v.picklist(['GRCh38', 'GRCh37'])),
  chromosome: v.optional(v.string()),
  start: v.optional(count),
  stop: v.optional(count),
  referenceAllele: v.optional(v.string()),
  alternateAllele: v.optional(v.string()),
  geneSymbol: v.optional(v.string()),
  conditionName: v.optional(v.string()),
  conditionDb: v.optional(v.picklist(['OMIM', 'MedGen', 'Orphanet'])),
  conditionId: v.optional(v.string()),
  significance: filledText,
  dateLastEvaluated: v.optional(v.string()),
  comment: v.optional(v.string()),
  alleleOrigin: filledText,
  affectedStatus: filledText,
  collectionMethod: filledText,
  apiKey: filledText,
  dryRun: v.boolean(),
  testEndpoint: v.boolean(),
});

export type ClinvarQuickSubmissionRequest = v.InferOutput<typeof clinvarQuickSubmission>;

export interface ClinvarSubmissionResponse {
  /** Only an explicit false is a failure. */
  success?: boolean;
  id?: string;
  /** ClinVar's, where it answered. */
  statusCode?: number;
  message?: string;
  details?: string;
}

/** A refusal by ClinVar is an answer too. */
export const submitGermline = endpoint('POST', '/api-x/v1/clinvar-submission/germline', {
  body: clinvarQuickSubmission,
  answer: answers<ClinvarSubmissionResponse>(),
});

export const annotateUploadedVcf = endpoint('POST', '/upload-vcf', {
  body: upload('file'),
  maxBodyMegabytes: 20,
  answer: answersBytes,
});

/** The address at which users' programs and the API's page look for the description of the API. */
export const describeApi = endpoint('GET', '/mz-api-doc/swagger-ui/index.html', { answer: answersBytes });
