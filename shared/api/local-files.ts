// Files and folders of this computer. Only opening one names a path: from then on a file goes by its id.
import * as v from 'valibot';
import { answers, answersBytes, endpoint } from '#shared/api/endpoint';
import { filledText } from '#shared/api/fields';
import type { LocalFileOpenResult, RecentFileEntry } from '#shared/desktop-api';

const BASE = '/api-x/v1/desktop/local-files';
const RECENT = '/api/desktop/recent-files';

export type OpenAnswer = Omit<LocalFileOpenResult, 'canceled' | 'error'>;

/** What the user says of changed files. It counts for the version that they were asked about. */
const patient = v.optional(v.object({ isNew: v.boolean(), version: v.string() }));

const opening = {
  body: v.object({ path: filledText, liftover: v.optional(v.boolean()), patient }),
  answer: answers<OpenAnswer>(),
  plainErrors: true,
};

export const openLocalFile = endpoint('POST', `${BASE}/import`, opening);

export const openLocalFolder = endpoint('POST', `${BASE}/import-folder`, opening);

export const getFileContent = endpoint('GET', `${BASE}/files/:id/content`, { answer: answersBytes });

/** The same bytes. The name is for the page, which tells a file's kind by the end of its location. */
export const getNamedFileContent = endpoint('GET', `${BASE}/files/:id/content/:name`, { answer: answersBytes });

/** The index that lies beside a BAM, CRAM or VCF. */
export const getFileIndex = endpoint('GET', `${BASE}/files/:id/index`, { answer: answersBytes });

export const listRecentFiles = endpoint('GET', RECENT, { answer: answers<RecentFileEntry[]>() });

export const clearRecentFiles = endpoint('DELETE', RECENT, { answer: answers<void>() });

export const removeRecentFile = endpoint('DELETE', `${RECENT}/:id`, { answer: answers<void>() });
