import { convertNotations, convertOneNotation } from '#shared/api/genes';
import type { GenomeVersion } from '#shared/enumerations';
import type { ConversionResult, GenomicVariant } from '#shared/genome-records';
import type { Caller } from '../../http/caller.ts';
import { HttpError } from '../../http/http-error.ts';
import { route, type Route } from '../../http/route.ts';
import type { BrowserData } from '../browser-data/browser-data.ts';
import { notInstalled } from '../data-sets.ts';
import { convertNotation, NoNotation, type NameSearch } from './convert-notation.ts';

export type OpenFileSearch = (caller: Caller, search: NameSearch, signal: AbortSignal) => Promise<GenomicVariant[]>;

interface Asker {
  caller: Caller | undefined;
  query: { genome: GenomeVersion };
  signal: AbortSignal;
}

export function conversionRoutes(browserData: BrowserData, search: OpenFileSearch): Route[] {
  async function convertAll(texts: string[], { caller, query, signal }: Asker): Promise<ConversionResult[]> {
    const { genome } = query;
    if (genome === 'hs1') throw notInstalled('hs1');
    const searchOpenFiles = async (wanted: NameSearch) => (caller ? search(caller, wanted, signal) : []);
    const results: ConversionResult[] = [];
    for (const text of texts) {
      signal.throwIfAborted();
      try {
        results.push(await convertNotation(text, { genome, browserData, searchOpenFiles }));
      } catch (error) {
        if (!(error instanceof HttpError)) throw error;
        const note = error instanceof NoNotation ? undefined : error.message;
        results.push({ error: error.message, variants: [{ errorMsg: error.message }], note });
      }
    }
    return results;
  }

  return [
    route(convertNotations, 'anyone', (asked) => convertAll(asked.body, asked)),
    route(convertOneNotation, 'anyone', (asked) => convertAll([asked.query.id], asked)),
  ];
}
