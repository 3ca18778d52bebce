/*
 * Builds the HTTP routes that look up, search and annotate variants and page through the top ones;
 * each admits requests without a caller. Handlers that need variant data first await sourcesOf,
 * which ties the stores to the request's caller and abort signal, and pass that bundle on to the
 * search or annotation code. The two top-variant routes need no sources.
 */
import {
  annotateEffects,
  annotateVariant,
  annotateVariants,
  countTopVariantPages,
  listTopVariants,
  searchEverything,
  searchVariant,
} from '#shared/api/variants';
import type { SavedClassifications } from '../acmg/saved-classifications.ts';
import type { ApiUse } from '../account/usage/api-use.ts';
import type { Imports } from '../files/imports/imports.ts';
import type { BrowserData } from '../genes/browser-data/browser-data.ts';
import type { Caller } from '../http/caller.ts';
import { route, type Route } from '../http/route.ts';
import type { GenesLists } from '../lists/genes-lists.ts';
import type { VariantsLists } from '../lists/variants-lists.ts';
import type { Samples } from '../samples/samples.ts';
import { annotateEach, flatRecord } from './batch-annotation.ts';
import { parseQuery, type SearchSources } from './global-search.ts';
import { topVariantPages, topVariants } from './top-variants.ts';
import { buildNamed, variantRecord } from './variant-record.ts';

interface VariantStores {
  imports: Imports;
  samples: Samples;
  browserData: BrowserData;
  savedClassifications: SavedClassifications;
  genesLists: GenesLists;
  variantsLists: VariantsLists;
  apiUse: ApiUse;
}

/** Anyone may ask. Files, samples and saved classifications count only as far as the asker may read them. */
export function variantRoutes(stores: VariantStores): Route[] {
  const { imports, samples, browserData, savedClassifications, genesLists, variantsLists, apiUse } = stores;

  // Built anew for each request, because the closures hold its caller. Without a caller there are
  // no files and no samples; the classification and list stores are still asked, with the caller
  // undefined.
  async function sourcesOf({ caller, signal }: { caller?: Caller; signal: AbortSignal }): Promise<SearchSources> {
    return {
      signal,
      browserData,
      sequence: await browserData.sequenceIfUsable(),
      files: caller ? imports.readableBy(caller) : [],
      savedClassifications: (variant) => savedClassifications.ofVariant(caller, variant),
      variantPresence: (listIds, variant) => variantsLists.presence(caller, listIds, variant),
      genePresence: (listIds, gene) => genesLists.presence(caller, listIds, gene),
      samplesNamed: (name) => (caller ? samples.named(caller, name) : []),
    };
  }

  return [
    route(searchVariant, 'anyone', async (asked) => variantRecord(asked.query, await sourcesOf(asked))),
    route(searchEverything, 'anyone', async (asked) => ({
      parsedQueries: [await parseQuery(asked.query.q, buildNamed(asked.query.genome), await sourcesOf(asked))],
    })),
    route(annotateVariants, 'anyone', async (asked) => {
      const annotated = await annotateEach(asked.body, asked.query.genome, await sourcesOf(asked));
      // Counted after the annotation, so a batch that throws adds nothing. The number is that of
      // the results.
      apiUse.count(asked, { method: 'POST', variants: annotated.length });
      return { variants: annotated.map(flatRecord) };
    }),
    route(annotateVariant, 'anyone', async (asked) => {
      // Takes genome and allGenes out, so that only the variant's own fields go on as a batch of
      // one.
      const { genome, allGenes: _, ...variant } = asked.query;
      const [annotated] = await annotateEach([variant], genome, await sourcesOf(asked));
      apiUse.count(asked, { method: 'GET' });
      // With no result the answer is still a record, built from the variant that was asked for.
      return flatRecord(annotated ?? { asked: variant });
    }),
    route(annotateEffects, 'anyone', async (asked) => {
      const annotated = await annotateEach(asked.body, 'hg38', await sourcesOf(asked));
      // A variant without facts gets an empty list instead of being dropped, so the answers stay
      // in step with the annotated variants.
      return annotated.map(({ facts }) => ({ effects: facts?.effects ?? [] }));
    }),
    route(listTopVariants, 'anyone', ({ query }) => topVariants(query.page)),
    // The page draws one link less than this.
    route(countTopVariantPages, 'anyone', async () => (await topVariantPages()) + 1),
  ];
}
