import { errorMessage } from '#shared/error-message';
import { lazily } from '#shared/lazily';
import type { PhenotypeTerm, TermSource, TermSuggestion } from '#shared/phenotype-terms';
import type { SampleTerm } from '#shared/sample';
import type { BrowserData } from '../browser-data/browser-data.ts';
import type { HpoGenes, HpoTerm } from '../browser-data/hpo.ts';
import { genesOfDisease } from '../clinvar.ts';
import { BUILT_IN, missingNote, notInstalled } from '../data-sets.ts';
import { diseases, mondoId, type Disease } from '../diseases.ts';
import { suggestGenes } from '../gene-lookup.ts';
import { genesByAlias, genesByHgncId, type Gene } from '../genes.ts';
import { findHpoTerm, hpoTermsNamed } from './hpo-terms.ts';
import { bestFirst, nameSearch, RANKS, type Match } from './name-search.ts';

/** Of each kind: the page hides the kinds that are switched off, and they must not have crowded out the others. */
const MOST_OF_A_KIND = 25;

const CODE = /^(HP|MONDO|PANEL|HGNC):(\d+)$/i;

const diseaseSearch = lazily(async () => nameSearch((await diseases()).values()));

export async function termSuggestions(
  text: string,
  excludeEmpty: boolean,
  data: BrowserData,
): Promise<TermSuggestion[]> {
  const [, prefix, digits] = CODE.exec(text) ?? [];
  if (prefix && digits) {
    const terms = await termsOfCode(prefix.toUpperCase(), digits, data);
    return terms.map((term) => ({ ...term, fullMatch: 'name' }));
  }
  if (!text) return [];
  const kinds = await Promise.all([
    phenotypesNamed(text, excludeEmpty, data),
    diseasesNamed(text, excludeEmpty),
    genesNamed(text),
  ]);
  return bestFirst(kinds.flatMap((matches) => matches.slice(0, MOST_OF_A_KIND))).map(({ term, rank }) =>
    isFullMatch({ rank }) ? { ...term, fullMatch: rank === RANKS.name ? 'name' : 'synonym' } : term,
  );
}

/** Whoever gives a term's whole name wants that term, and not another in its place. */
const isFullMatch = ({ rank }: { rank: number }) => rank <= RANKS.synonym;

/** Of a term that a sample holds. It keeps its id, and without data that is its name too. */
export async function describeTerm(id: string, data: BrowserData): Promise<SampleTerm> {
  const [, prefix, digits] = CODE.exec(id) ?? [];
  if (prefix?.toUpperCase() === 'HP') {
    // Without its genes, whose file takes seconds to read.
    const ontology = await ifUsable(data.ontology());
    const term = ontology && findHpoTerm(ontology, id);
    return { id, name: term?.name ?? id, definition: term?.definition };
  }
  const [term] = (prefix && digits && (await ifUsable(termsOfCode(prefix.toUpperCase(), digits, data)))) || [];
  return { id, name: term?.name ?? id, definition: term?.description || undefined };
}

export async function termSources(data: BrowserData): Promise<TermSource[]> {
  const hpo = await data.ontology().then(
    ({ version = 'unknown' }) => ({ isInstalled: true, note: `Human Phenotype Ontology, release ${version}` }),
    (error: unknown) => ({ isInstalled: false, note: errorMessage(error) }),
  );
  return [
    { type: 'HPO', ...hpo },
    { type: 'MONDO', isInstalled: true, note: BUILT_IN.mondo.note },
    { type: 'PANEL_APP', isInstalled: false, note: missingNote('panelapp') },
    { type: 'GENE', isInstalled: true, note: BUILT_IN.hgnc.note },
  ];
}

async function termsOfCode(prefix: string, digits: string, data: BrowserData): Promise<PhenotypeTerm[]> {
  if (prefix === 'PANEL') throw notInstalled('panelapp');
  if (prefix === 'HGNC') return (await genesByHgncId(Number(digits))).slice(0, 1).map(geneTerm);
  if (prefix === 'MONDO') {
    const disease = (await diseases()).get(mondoId(digits.padStart(7, '0')));
    return disease ? [await diseaseTerm(disease)] : [];
  }
  const term = findHpoTerm(await data.ontology(), digits);
  return term ? [phenotypeTerm(term, await ifUsable(data.hpoGenes()))] : [];
}

async function phenotypesNamed(
  text: string,
  excludeEmpty: boolean,
  data: BrowserData,
): Promise<Match<PhenotypeTerm>[]> {
  const ontology = await ifUsable(data.ontology());
  if (!ontology) return [];
  const genes = await ifUsable(data.hpoGenes());
  return hpoTermsNamed(ontology, text)
    .filter((match) => !excludeEmpty || !genes || genes.has(match.term.id) || isFullMatch(match))
    .map(({ term, rank }) => ({ term: phenotypeTerm(term, genes), rank }));
}

async function diseasesNamed(text: string, excludeEmpty: boolean): Promise<Match<PhenotypeTerm>[]> {
  const shown: Match<PhenotypeTerm>[] = [];
  for (const { term: disease, rank } of (await diseaseSearch())(text)) {
    const term = await diseaseTerm(disease);
    if (!excludeEmpty || term.geneCount > 0 || isFullMatch({ rank })) shown.push({ term, rank });
    if (shown.length === MOST_OF_A_KIND) break;
  }
  return shown;
}

/** An alias ranks before the beginnings: "MLL" means KMT2A, not MLLT1. */
async function genesNamed(text: string): Promise<Match<PhenotypeTerm>[]> {
  const [beginning, aliased] = await Promise.all([suggestGenes(text), genesByAlias(text)]);
  // A gene without a number is no term, and a pasted "SOD2" must not pass for found by bringing SOD2-OT1.
  if (beginning.some(({ symbol, hgncId }) => symbol.length === text.length && !hgncId)) return [];
  const others = beginning.filter(({ symbol }) => !aliased.some((gene) => gene.symbol === symbol));
  const rankOf = ({ symbol }: { symbol: string }, otherwise: number) =>
    symbol.toUpperCase() === text.toUpperCase() ? RANKS.name : otherwise;
  const matches = [
    ...aliased.map((gene) => ({ term: gene, rank: rankOf(gene, RANKS.synonym) })),
    ...others.map((gene) => ({ term: gene, rank: rankOf(gene, RANKS.beginning) })),
  ];
  return bestFirst(matches.filter(({ term }) => term.hgncId).map(({ term, rank }) => ({ term: geneTerm(term), rank })));
}

/** What is wrong with a file of the user's is told by `termSources`, and by the requests that cannot do without it. */
const ifUsable = <Value>(reading: Promise<Value>) => reading.catch(() => undefined);

function phenotypeTerm({ id, name, definition = '' }: HpoTerm, genes: HpoGenes | undefined): PhenotypeTerm {
  return { id, type: 'HPO', name, description: definition, geneCount: genes?.get(id)?.size ?? 0 };
}

async function diseaseTerm({ id, name }: Disease): Promise<PhenotypeTerm> {
  return { id, type: 'MONDO', name, description: '', geneCount: (await genesOfDisease(id)).length };
}

function geneTerm({ symbol, name = '', hgncId }: Pick<Gene, 'symbol' | 'hgncId'> & { name?: string }): PhenotypeTerm {
  return { id: `HGNC:${hgncId}`, type: 'GENE', name: symbol, description: name, geneCount: 1 };
}
