// The files of a sample, by their locations. A sample is named by its number or by its public id.
import * as v from 'valibot';
import { answers, answersBytes, endpoint } from '#shared/api/endpoint';
import { filledText, integer } from '#shared/api/fields';
import type { AnalysisFileRecord } from '#shared/sample';

const BASE = '/api-x/v2/files/sample/:sampleId';

/** Opens one file for whoever has it, also by range. */
export interface SignedAddress {
  url: string;
  /** Seconds since 1970. */
  expiresAt: number;
}

export interface FolderListing {
  folders: string[];
  files: AnalysisFileRecord[];
}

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
  query: v.object({ part: v.picklist(['content', 'index']), expiresAt: integer, signature: filledText }),
  answer: answersBytes,
});
