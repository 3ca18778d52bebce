import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { integer, listOf } from '#shared/api/fields';
import { MOST_CONVERTED } from '#shared/api/genes';
import { GenomeVersion, type ParsedQueryType } from '#shared/enumerations';
import type { GenomicVariant } from '#shared/genome-records';
import type { TranscriptEffect, VariantSearchResult } from '#shared/variant-record';

const genome = v.optional(v.string(), 'hg38');

export const searchVariant = endpoint('GET', '/api-x/variant', {
  query: v.object({
    q: v.string(),
    genome,
    /** The transcript to classify on, with or without its version. */
    transcript: v.optional(v.string()),
    annotator: v.optional(v.string()),
    mode: v.optional(v.picklist(['germline', 'cancer']), 'germline'),
    /** Where these are left out, the lists that the asker monitors are checked. */
    variantsListsToCheck: v.optional(listOf(integer)),
    genesListsToCheck: v.optional(listOf(integer)),
    classificationTree: v.optional(v.string()),
    classificationVersion: v.optional(v.string()),
  }),
  answer: answers<VariantSearchResult>(),
});

/** As many are offered where several have the name. */
export const MOST_NAMESAKES = 100;

export interface NamedSample {
  publicId: string;
  name: string;
  createdDate: string;
  /** Absent for the asker's own. */
  shared?: { owner?: string; organization?: string };
}

/** What the service made of a search text. A recognised one has the `url` of the page that shows it. */
export interface ParsedQuery {
  type: ParsedQueryType;
  normalizedQuery?: string;
  errorMsg?: string;
  url?: string;
  /** Where several have the name, so that nobody opens another patient. The asker's own come first, as in `url`. */
  samples?: NamedSample[];
}

export const searchEverything = endpoint('GET', '/api-x/search', {
  query: v.object({ q: v.string(), genome }),
  answer: answers<{ parsedQueries?: ParsedQuery[] } | null>(),
});

export const BATCH_SIZE = 100;

export const variantFields = v.object({
  chr: v.string(),
  pos: integer,
  ref: v.string(),
  alt: v.string(),
  genome: v.optional(v.enum(GenomeVersion)),
});

/** A row of a table: each field has one type in all records. The place is that in hg38, unless `error` says otherwise. */
export interface AnnotatedVariant extends GenomicVariant {
  gene?: string;
  consequence?: string;
  transcript?: string;
  hgvsc?: string;
  hgvsp?: string;
  clinvar_id?: string;
  clinvar_classification?: string;
  clinvar_review_status?: string;
  clinvar_disease?: string;
  /** May be the same indel, written at another place of its repeat. */
  clinvar_possible?: string;
  rs?: string;
  error?: string;
}

/** One record for each variant, in their order. `genome` is the build of those that name none. */
export const annotateVariants = endpoint('POST', '/api-public/v1/variants', {
  query: v.object({ genome }),
  body: listOf(variantFields, BATCH_SIZE, `Send at most ${BATCH_SIZE} variants at a time.`),
  answer: answers<{ variants: AnnotatedVariant[] }>(),
});

/** One such record. `allGenes` is part of the published examples and changes nothing: a record names one gene. */
export const annotateVariant = endpoint('GET', '/api-public/v1/variant', {
  query: v.object({ ...variantFields.entries, genome, allGenes: v.optional(v.boolean()) }),
  answer: answers<AnnotatedVariant>(),
});

/** One answer for each variant, in their order. */
export const annotateEffects = endpoint('POST', '/api-public/v1/effect', {
  body: listOf(variantFields, MOST_CONVERTED),
  maxBodyMegabytes: 1,
  answer: answers<{ effects?: TranscriptEffect[] }[]>(),
});

/** Pages count from 1. */
export const listTopVariants = endpoint('GET', '/api-x/top-variants', {
  query: v.object({ page: v.pipe(integer, v.minValue(1)), genome: v.optional(v.literal('hg38')) }),
  answer: answers<string[]>(),
});

export const countTopVariantPages = endpoint('GET', '/api-x/top-variants-pages', { answer: answers<number>() });
