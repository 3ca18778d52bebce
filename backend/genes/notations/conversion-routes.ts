/*
 * Answers three routes: a list of texts, a single text, and a lift of texts from one build to
 * another. For each request it gathers the sources that the converter may use, the installed data
 * and the open files of whoever asks, then takes the texts one after another, so that results keep
 * their order. In a conversion a refused text becomes a result with its error and the rest go on,
 * but an error that is no HttpError ends the request.
 */
import { convertNotations, convertOneNotation, liftOverTexts } from '#shared/api/genes';
import type { GenomeVersion } from '#shared/enumerations';
import type { ConversionResult, GenomicRange, GenomicVariant, LiftoverEntry } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import type { Caller } from '../../http/caller.ts';
import { HttpError } from '../../http/http-error.ts';
import { route, type Route } from '../../http/route.ts';
import { withPauses } from '../../http/with-pauses.ts';
import type { BrowserData } from '../browser-data/browser-data.ts';
import { notInstalled } from '../data-sets.ts';
import { convertNotation, NoNotation, type FoundVariant, type NameSearch } from './convert-notation.ts';
import { liftOverText } from './lift-over-text.ts';

/** Of the caller's. */
export interface OpenFiles {
  search(caller: Caller, search: NameSearch, signal: AbortSignal): Promise<FoundVariant[]>;
  variantsOfTable(
    caller: Caller,
    databaseId: string,
    build: GenomeBuild,
    range: GenomicRange,
    signal: AbortSignal,
  ): Promise<GenomicVariant[]>;
}

interface Asker {
  caller: Caller | undefined;
  signal: AbortSignal;
}

export function conversionRoutes(browserData: BrowserData, files: OpenFiles): Route[] {
  const sourcesOf = ({ caller, signal }: Asker) => ({
    browserData,
    // Without a caller the search finds nothing, so the answer rests on the installed data alone.
    searchOpenFiles: async (wanted: NameSearch) => (caller ? files.search(caller, wanted, signal) : []),
  });

  async function convertAll(
    texts: string[],
    genome: GenomeVersion,
    asker: Asker,
    databaseId?: string,
  ): Promise<ConversionResult[]> {
    if (genome === 'hs1') throw notInstalled('hs1');
    const { caller, signal } = asker;
    // Left undefined, it makes the converter skip the look into the asking table. The rows are
    // asked for on the build of the answer.
    const rowsOfTable =
      caller && databaseId
        ? (range: GenomicRange) => files.variantsOfTable(caller, databaseId, genome, range, signal)
        : undefined;
    const sources = { ...sourcesOf(asker), rowsOfTable };
    const results: ConversionResult[] = [];
    for await (const text of withPauses(texts, asker.signal)) {
      try {
        results.push(await convertNotation(text, { genome, ...sources }));
      } catch (error) {
        if (!(error instanceof HttpError)) throw error;
        // A text that is no notation gets no note. Other refusals, such as an rs number that is
        // not listed, repeat their message as the note.
        const note = error instanceof NoNotation ? undefined : error.message;
        results.push({ error: error.message, variants: [{ errorMsg: error.message }], note });
      }
    }
    return results;
  }

  return [
    route(convertNotations, 'anyone', (asked) =>
      convertAll(asked.body, asked.query.genome, asked, asked.query.databaseId),
    ),
    route(convertOneNotation, 'anyone', (asked) => convertAll([asked.query.id], asked.query.genome, asked)),
    route(liftOverTexts, 'anyone', async (asked) => {
      const { from, dest } = asked.query;
      if (from === dest) throw new HttpError(400, 'Choose two different genome builds.');
      const sources = sourcesOf(asked);
      const entries: LiftoverEntry[] = [];
      for await (const text of withPauses(asked.body, asked.signal)) {
        entries.push(await liftOverText(text, from, sources));
      }
      return { from, dest, entries };
    }),
  ];
}
