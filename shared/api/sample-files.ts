// The files of a sample, by their locations. A sample is named by its number or by its public id.
import * as v from 'valibot';
import { answers, answersBytes, endpoint, upload } from '#shared/api/endpoint';
import { filledText, integer } from '#shared/api/fields';
import type { AnalysisFileRecord } from '#shared/sample';

const BASE = '/api-x/v2/files/sample/:sampleId';

/** Opens one file for whoever has it, also by range, as long as the account that asked for it may read the file. */
export interface SignedAddress {
  url: string;
  /** Seconds since 1970. */
  expiresAt: number;
}

export interface FolderListing {
  folders: string[];
  files: AnalysisFileRecord[];
}

export interface AnalysisFiles {
  inputFiles: AnalysisFileRecord[];
  /** The results. */
  files: AnalysisFileRecord[];
}

/** An attachment, which its name identifies within its sample. */
export interface ArtFile {
  name: string;
  length: number;
  modifiedDate?: string;
}

export interface FastqLinkResult {
  downloadUrl?: string;
}

const ofSample = v.object({ id: filledText });

export const listAnalysisFiles = endpoint('GET', '/api-x/v1/analyses/files', {
  query: ofSample,
  answer: answers<AnalysisFiles>(),
});

export const listSampleFiles = endpoint('GET', '/api2/sample/files', {
  query: ofSample,
  answer: answers<AnalysisFiles>(),
});

/** Inputs and results, each with a signed address as its `link`. */
export const listSampleDocuments = endpoint('GET', '/api2/sample/documents', {
  query: ofSample,
  answer: answers<{ files: AnalysisFileRecord[] }>(),
});

/** Reads of one patient may take hundreds of gigabytes. Only the disk bounds them. */
const maxBodyMegabytes = 10_000_000;

/** A file that the sample is made from. The same name again is refused with 409 unless `force` is true. */
export const uploadInputFile = endpoint('POST', '/api-x/v1/files', {
  body: upload(
    'file',
    v.object({
      analysisPublicId: filledText,
      uploadType: filledText,
      force: v.optional(v.boolean(), false),
      deduplicate: v.optional(v.boolean()),
      target: v.optional(v.string()),
    }),
  ),
  maxBodyMegabytes,
  answer: answers<void>(),
});

export const removeInputFile = endpoint('DELETE', '/api-x/v1/files/:rawId', { answer: answers<void>() });

/** Which trios, pairs and joint analyses lose the file when it is deleted, as far as the caller may see them. */
export const listAnalysesWith = endpoint('GET', '/api-x/v1/files/:rawId/analyses', { answer: answers<string[]>() });

export const listArtFiles = endpoint('GET', `${BASE}/art`, { answer: answers<ArtFile[]>() });

export const uploadArtFile = endpoint('POST', `${BASE}/art`, {
  body: upload('file'),
  maxBodyMegabytes,
  answer: answers<void>(),
});

export const downloadArtFile = endpoint('GET', `${BASE}/art/:name`, { answer: answersBytes });

export const generateFastqLink = endpoint('POST', '/api-x/v1/sample-action/:sampleId/actions/GENERATE_FASTQ_LINK', {
  body: v.object({ samplePublicId: filledText, filename: filledText, password: filledText }),
  answer: answers<FastqLinkResult>(),
});

/** One level of the result files. */
export const browseResultFiles = endpoint('GET', '/api-x/v1/analyses/files/browse', {
  query: v.object({ id: filledText, path: v.optional(v.string()) }),
  answer: answers<FolderListing>(),
});

export const getResultFile = endpoint('GET', `${BASE}/result/*location`, { answer: answersBytes });

export const getInputFile = endpoint('GET', `${BASE}/input/*location`, { answer: answersBytes });

/** What links to the genome browser's page name. */
export const getSampleFile = endpoint('GET', '/api2/sample/:sampleId/file/*location', { answer: answersBytes });

export const presignResultFile = endpoint('POST', `${BASE}/presign/result/*location`, {
  answer: answers<SignedAddress>(),
});

export const presignInputFile = endpoint('POST', `${BASE}/presign/input/:rawId/*location`, {
  answer: answers<SignedAddress>(),
});

/** The path ends in the file's name, by which a desktop IGV tells its format. */
export const getSignedFile = endpoint('GET', '/api-x/v2/files/signed/:id/:name', {
  query: v.object({
    part: v.picklist(['content', 'index']),
    account: integer,
    expiresAt: integer,
    signature: filledText,
  }),
  answer: answersBytes,
});
