import { getBrowserData } from '#shared/api/genes';
import { fileResponse } from '../../http/file-response.ts';
import { found } from '../../http/http-error.ts';
import { route, type Route } from '../../http/route.ts';
import { notInstalled, USER_FILE_IDS, USER_FILES } from '../data-sets.ts';
import { GENE_TRACK_FILE } from '../transcripts.ts';
import type { BrowserData } from './browser-data.ts';

/** The viewers ask for the genes by this name. They get one transcript of each, also where MANE has none. */
const GENE_TRACK_NAME = 'MANE.GRCh38.v1.5.bb';
const INDEX_NAME = `${USER_FILES.sequence.file}.fai`;
const SERVED = USER_FILE_IDS.filter((id) => id !== 'hpo' && id !== 'hpo-genes');

export function browserDataRoutes(browserData: BrowserData): Route[] {
  /** The name is only compared: it never becomes part of a path. */
  async function pathOf(name: string): Promise<string> {
    if (name === GENE_TRACK_NAME) return GENE_TRACK_FILE;
    const id =
      name === INDEX_NAME
        ? 'sequence'
        : found(
            SERVED.find((one) => USER_FILES[one].file === name),
            'The file',
          );
    const file = await browserData.find(id);
    if (!file) throw notInstalled(id, 404);
    if (id !== 'sequence') return file.path;
    const { path, indexPath } = await browserData.sequence();
    return name === INDEX_NAME ? indexPath : path;
  }

  return [
    route(getBrowserData, 'anyone', async ({ params, headers }) =>
      fileResponse(await pathOf(params.name), 'application/octet-stream', headers.range),
    ),
  ];
}
