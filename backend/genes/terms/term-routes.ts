/*
 * Answers requests about phenotypes, diseases and genes, and lists the genes that belong to each.
 * A handler looks up its term first and passes it through found, so an unknown code ends in an
 * error before genes are read; mapping then makes a row of each symbol. Searching and ranking are
 * left to the imported modules, and the results are cut and shaped here. The data is asked for
 * anew on each request, so the routes keep no copy that could grow old.
 */
import {
  findOtherGeneNames,
  findPhenotypes,
  getGeneGenes,
  getHpoAncestors,
  getHpoChildren,
  getHpoGenes,
  getHpoTerm,
  getMondoGenes,
  getPanelAppGenes,
  listTermSources,
  searchHpo,
  suggestTerms,
} from '#shared/api/terms';
import type { TermGeneMapping } from '#shared/phenotype-terms';
import { found } from '../../http/http-error.ts';
import { route, type Route } from '../../http/route.ts';
import type { BrowserData } from '../browser-data/browser-data.ts';
import { notInstalled } from '../data-sets.ts';
import { diseases } from '../diseases.ts';
import { genesByHgncId, mainGene, type Gene } from '../genes.ts';
import { panelOfDisease } from './disease-genes.ts';
import { ancestorsOf, findHpoTerm, numbered, searchHpoTerms, termsOf } from './hpo-terms.ts';
import { otherNames } from './other-names.ts';
import { nearestSuggestions, termSources, termSuggestions } from './term-suggestions.ts';

const MOST_HPO_RESULTS = 100;
const MOST_PHENOTYPES = 20;

export function termRoutes(data: BrowserData): Route[] {
  // Takes a whole code such as "HP:0001250" from the route for genes, and bare digits from the
  // others. The ontology is returned too, so that a handler walks the same one in which the term
  // was found.
  async function hpoTerm(code: string) {
    const ontology = await data.ontology();
    return { ontology, term: found(findHpoTerm(ontology, code), `The HPO term ${code}`) };
  }

  async function searched(text: string) {
    const [ontology, genes] = await Promise.all([data.ontology(), data.phenotypeGenes()]);
    return { ontology, terms: searchHpoTerms(ontology, text, genes) };
  }

  return [
    route(suggestTerms, 'anyone', async ({ query: { q, excludeEmptyResults, limit, orNearest } }) => {
      // Trimmed because a code is recognised only when it is the whole text: a blank at the end
      // would turn it into a search by name.
      const terms = await termSuggestions(q.trim(), excludeEmptyResults, data);
      const shown = terms.length > 0 || !orNearest ? terms : await nearestSuggestions(q, excludeEmptyResults, data);
      // Cut last, after ranking, so a small limit keeps the best.
      return shown.slice(0, limit);
    }),
    route(listTermSources, 'anyone', () => termSources(data)),

    route(getHpoGenes, 'anyone', async ({ params: { termId } }) => {
      const { ontology, term } = await hpoTerm(termId);
      const genes = await (await data.phenotypeGenes()).of(term, ontology);
      // The rows carry the id that was asked for, even where an old code led to a term with
      // another id.
      return genes.map(({ symbol, gene }) => mapping(termId, symbol, gene));
    }),
    route(getMondoGenes, 'anyone', async ({ params: { termId } }) => {
      const symbols = await panelOfDisease(found((await diseases()).get(termId), `The disease ${termId}`).id);
      // The lookups run side by side, but the genes keep the order of the panel.
      return Promise.all(symbols.map(async (symbol) => mapping(termId, symbol, await mainGene(symbol))));
    }),
    route(getPanelAppGenes, 'anyone', () => {
      // The route exists so that the caller learns what is not installed, instead of taking an
      // empty list for a panel without genes.
      throw notInstalled('panelapp');
    }),
    route(getGeneGenes, 'anyone', async ({ params }) => {
      const termId = `HGNC:${params.number}`;
      const gene = found((await genesByHgncId(params.number))[0], `The gene ${termId}`);
      return [mapping(termId, gene.symbol, gene)];
    }),
    route(findOtherGeneNames, 'anyone', ({ body, signal }) => otherNames(body, signal)),

    route(findPhenotypes, 'anyone', async ({ query }) => {
      const terms = (await searched(query.q)).terms.slice(0, MOST_PHENOTYPES);
      return terms.map(({ id, name, definition = '' }) => ({ id, name, definition }));
    }),
    route(searchHpo, 'anyone', async ({ query }) => {
      const { ontology, terms } = await searched(query.q);
      return { results: terms.slice(0, MOST_HPO_RESULTS).map((term) => ({ term: numbered(ontology, term) })) };
    }),
    route(getHpoTerm, 'anyone', async ({ params }) => {
      const { ontology, term } = await hpoTerm(params.number);
      return numbered(ontology, term);
    }),
    route(getHpoAncestors, 'anyone', async ({ params }) => {
      const { ontology, term } = await hpoTerm(params.number);
      return ancestorsOf(ontology, term).map((ancestor) => numbered(ontology, ancestor));
    }),
    route(getHpoChildren, 'anyone', async ({ params }) => {
      const { ontology, term } = await hpoTerm(params.number);
      return termsOf(ontology, term.children).map((child) => numbered(ontology, child));
    }),
  ];
}

/** A gene that the reference data lacks still belongs to the term, by its symbol alone. */
function mapping(termId: string, geneSymbol: string, gene: Gene | undefined): TermGeneMapping {
  // Without a gene, the number stays undefined while name and chromosome become empty strings.
  const { hgncId, name = '', chr = '' } = gene ?? {};
  return { termId, hgncId, geneSymbol, geneName: name, confidence: 'none', chromosome: chr };
}
