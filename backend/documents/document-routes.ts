/*
 * Serves a fixed list of Markdown documents to anyone, reading each from disk when it is
 * requested. Marks in double braces are replaced by facts of this installation, which the two
 * functions given to the route builder supply; the three lists of data sets are all drawn from one
 * of them.
 */
import { readFile } from 'node:fs/promises';
import { getDocument } from '#shared/api/documents';
import { dataFile } from '../data-file.ts';
import { found } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import { absentList, addableList, installedList, type ListedDataSet } from './data-set-list.ts';

/** Each is a file of `backend/data/documents`. Nothing else is ever read. */
export const DOCUMENTS = [
  'overview',
  'pathogenicity-calculator',
  'datasources',
  'api',
  'api-endpoints',
  'api-account',
  'api-pandas',
  'api-variant-annotation',
  'api-cnv-annotation',
  'vcf-file-annotation',
  'api-variant-tools',
  'api-troubleshooting',
  'hub-introduction',
  'hub-getting-started',
  'hub-create',
  'hub-database-operations',
  'hub-format',
  'workspaces',
  'sample-upload',
  'limits',
];

interface Sources {
  /** Where the printed requests go, so that they work as they stand. */
  portalAddress: () => Promise<string>;
  dataSets: () => Promise<ListedDataSet[]>;
}

export function documentRoutes({ portalAddress, dataSets }: Sources): Route[] {
  /** What stands in double braces is true for this installation alone. */
  const insertions: Record<string, () => Promise<string>> = {
    '{{portal}}': portalAddress,
    '{{installed data}}': async () => installedList(await dataSets()),
    '{{addable data}}': async () => addableList(await dataSets()),
    '{{absent data}}': async () => absentList(await dataSets()),
  };

  return [
    route(getDocument, 'anyone', async ({ params }) => {
      // The requested name is compared with the known ones and never becomes part of a path
      // itself: `api.md` gives the slug `api`, while `api` or `../documents/api.md` matches none
      // and is answered with 404.
      const slug = found(
        DOCUMENTS.find((one) => `${one}.md` === params.file),
        'The document',
      );
      let text = await readFile(dataFile(`documents/${slug}.md`), 'utf8');
      for (const [mark, insertion] of Object.entries(insertions)) {
        // An insertion is made only where its mark occurs, so a document without marks waits for
        // neither the address nor the data sets. One with two of the lists asks for the data sets
        // twice.
        if (text.includes(mark)) text = text.replaceAll(mark, await insertion());
      }
      return text;
    }),
  ];
}
