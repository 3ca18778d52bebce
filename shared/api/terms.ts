// Phenotypes, diseases, panels and genes as terms. What needs data that is not installed is refused with a 501.
import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { count, listOf, LONGEST_LIST } from '#shared/api/fields';
import type { DefinedPhenotype, HpoTerm, TermGeneMapping, TermSource, TermSuggestion } from '#shared/phenotype-terms';

/** A former symbol or an alias, under which a file may hold a gene. */
export interface OtherGeneName {
  name: string;
  /** What the gene was called in the question. */
  symbol: string;
  /** The gene's chromosome, if the name stands for another gene too. */
  onlyOn?: string;
}

const TERMS = '/api-x/gene-panel-builder';

/** A code finds exactly its term. Any other text is looked for in the kinds that are installed, the best match first. */
export const suggestTerms = endpoint('GET', `${TERMS}/autosuggest`, {
  query: v.object({
    q: v.string(),
    /** Leaves out diseases that are known to have no genes, unless `q` is their code or name. */
    excludeEmptyResults: v.optional(v.boolean(), false),
    limit: v.optional(count),
    /** For a list to choose from: where nothing has all words of `q`, what has most of them. */
    orNearest: v.optional(v.boolean(), false),
  }),
  answer: answers<TermSuggestion[]>(),
});

export const listTermSources = endpoint('GET', `${TERMS}/sources`, { answer: answers<TermSource[]>() });

const genes = { answer: answers<TermGeneMapping[]>() };

export const getHpoGenes = endpoint('GET', `${TERMS}/hpo/:termId/genes`, genes);
export const getMondoGenes = endpoint('GET', `${TERMS}/mondo/:termId/genes`, genes);
export const getPanelAppGenes = endpoint('GET', `${TERMS}/panelapp/:number/genes`, genes);
export const getGeneGenes = endpoint('GET', `${TERMS}/gene/:number/genes`, genes);

export const findOtherGeneNames = endpoint('POST', `${TERMS}/other-names`, {
  body: listOf(v.object({ symbol: v.string(), hgncId: v.optional(count) }), LONGEST_LIST),
  answer: answers<OtherGeneName[]>(),
});

/** The best matches first; none for an empty text. */
export const findPhenotypes = endpoint('GET', '/api-x/hpo', {
  query: v.object({ q: v.string() }),
  answer: answers<DefinedPhenotype[]>(),
});

const HPO = '/api-x/hpo2';

export const searchHpo = endpoint('GET', HPO, {
  query: v.object({ q: v.string() }),
  answer: answers<{ results: { term: HpoTerm }[] }>(),
});

export const getHpoTerm = endpoint('GET', `${HPO}/:number`, { answer: answers<HpoTerm>() });
export const getHpoAncestors = endpoint('GET', `${HPO}/:number/ancestors`, { answer: answers<HpoTerm[]>() });
export const getHpoChildren = endpoint('GET', `${HPO}/:number/children`, { answer: answers<HpoTerm[]>() });
