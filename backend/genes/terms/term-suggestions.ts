import { lazily } from '#shared/lazily';
import { termText, type PhenotypeTerm, type TermSource, type TermSuggestion } from '#shared/phenotype-terms';
import type { SampleTerm } from '#shared/sample';
import { HttpError } from '../../http/http-error.ts';
import type { BrowserData } from '../browser-data/browser-data.ts';
import { genesOfDisease } from '../clinvar.ts';
import { BUILT_IN, missingNote, notInstalled } from '../data-sets.ts';
import { diseases, mondoId, type Disease } from '../diseases.ts';
import { genesOfOtherName, suggestGenes } from '../gene-lookup.ts';
import { genesByHgncId, type Gene } from '../genes.ts';
import type { HpoTerm, Ontology } from '../ontology.ts';
import type { PhenotypeGenes } from '../phenotype-genes.ts';
import { panelOfDisease } from './disease-genes.ts';
import { findHpoTerm, hpoTermsNamed, termsOf } from './hpo-terms.ts';
import { bestFirst, nameSearch, plain, RANKS, type Match } from './name-search.ts';

/** Of each kind: the page hides the kinds that are switched off, and they must not have crowded out the others. */
const MOST_OF_A_KIND = 25;

const MANY_TIMES = 10;
/** Each costs a search. No name that people type has more. */
const MOST_WORDS = 12;

const CODE = /^(HP|MONDO|PANEL|HGNC):(\d+)$/i;

const diseaseSearch = lazily(async () => {
  const all = [...(await diseases()).values()];
  return { all, search: nameSearch(all.map(({ name }) => [name])) };
});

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
  const [phenotypes, diseases, genes] = await Promise.all([
    phenotypesFor(text, data),
    diseasesNamed(text, excludeEmpty),
    genesNamed(text),
  ]);
  const kinds = [...(await findingBeforeDisease(phenotypes, diseases)), genes];
  return bestFirst(kinds.flatMap((matches) => matches.slice(0, MOST_OF_A_KIND))).map(({ term }) => term);
}

/**
 * What the list of suggestions shows where nothing has all words: "left renal agenesis" without the side, "history of
 * hypotonia" without one more word. None of it is what the text says.
 */
export async function nearestSuggestions(
  text: string,
  excludeEmpty: boolean,
  data: BrowserData,
): Promise<TermSuggestion[]> {
  const words = wordsOf(text);
  const modifiers = [...(await data.ontology()).modifierNames()].map(plain).sort((a, b) => b.length - a.length);
  const rest = wordsOf(`${plain(text)} `.replace(new RegExp(`(?:${modifiers.join('|')})(?= )`, 'g'), ''));
  if (words.length > MOST_WORDS) return [];
  const withoutOne = rest.map((_, index) => rest.toSpliced(index, 1)).sort((a, b) => lengthOf(b) - lengthOf(a));
  for (const wordings of [[rest], withoutOne]) {
    const found = await Promise.all(
      wordings
        .filter(({ length }) => length > 0 && length < words.length)
        .map((wording) => wording.join(' '))
        .flatMap((shorter) => [phenotypesFor(shorter, data), diseasesNamed(shorter, excludeEmpty)]),
    );
    const terms = new Map(bestFirst(found.flat()).map(({ term }) => [term.id, { ...term, fullMatch: undefined }]));
    if (terms.size > 0) return [...terms.values()].slice(0, MOST_OF_A_KIND);
  }
  return [];
}

const wordsOf = (text: string) => plain(text).split(' ').filter(Boolean);
const lengthOf = (words: string[]) => words.join('').length;

/**
 * "Epilepsy" is a disease with 20 genes of its own, and what people call a seizure. A finding has many times the genes of
 * a disease that is called so; where it has not, as with "Polycystic kidney disease", the disease is meant.
 */
async function findingBeforeDisease(phenotypes: Match<TermSuggestion>[], diseases: Match<TermSuggestion>[]) {
  const [finding, ...others] = phenotypes;
  const disease = diseases.find(({ rank }) => rank === RANKS.name);
  const isFinding =
    finding?.rank === RANKS.synonym &&
    disease &&
    finding.term.geneCount >= (await genesOfDisease(disease.term.id)).length * MANY_TIMES;
  if (!isFinding) return [phenotypes, diseases];
  return [
    [{ ...finding, rank: RANKS.name }, ...others],
    diseases.map((one) => (one === disease ? { ...one, term: { ...one.term, fullMatch: undefined } } : one)),
  ];
}

/** Of a term that a sample holds. It keeps its id, and without data that is its name too. */
export async function describeTerm(id: string, data: BrowserData): Promise<SampleTerm> {
  const [, prefix, digits] = CODE.exec(id) ?? [];
  if (prefix?.toUpperCase() === 'HP') {
    const term = findHpoTerm(await data.ontology(), id);
    return { id, name: term?.name ?? id, definition: term?.definition };
  }
  const [term] = (prefix && digits && (await ifUsable(termsOfCode(prefix.toUpperCase(), digits, data)))) || [];
  return { id, name: term?.name ?? id, definition: term?.description || undefined };
}

export async function termSources(data: BrowserData): Promise<TermSource[]> {
  const { version } = await data.ontology();
  return [
    { type: 'HPO', isInstalled: true, note: `Human Phenotype Ontology, release ${version}` },
    { type: 'MONDO', isInstalled: true, note: BUILT_IN.mondo.note },
    { type: 'PANEL_APP', isInstalled: false, note: missingNote('panelapp') },
    { type: 'GENE', isInstalled: true, note: BUILT_IN.hgnc.note },
  ];
}

async function termsOfCode(prefix: string, digits: string, data: BrowserData): Promise<TermSuggestion[]> {
  if (prefix === 'PANEL') throw notInstalled('panelapp');
  if (prefix === 'HGNC') return (await genesByHgncId(Number(digits))).slice(0, 1).map(geneTerm);
  if (prefix === 'MONDO') {
    const disease = (await diseases()).get(mondoId(digits.padStart(7, '0')));
    return disease ? [await diseaseTerm(disease)] : [];
  }
  const term = findHpoTerm(await data.ontology(), digits);
  return term ? [phenotypeTerm(inUse(term, await data.ontology()), await data.phenotypeGenes())] : [];
}

/** Nobody should describe a patient with a term that has been given up. */
function inUse(term: HpoTerm, ontology: Ontology): HpoTerm {
  if (!term.consider) return term;
  const others = termsOf(ontology, term.consider).map(termText);
  const advice = others.length > 0 ? `Consider ${others.join(' or ')}.` : 'Look for another term by its name.';
  // The ontology begins such a name with the word.
  const name = term.name.replace(/^obsolete /i, '');
  throw new HttpError(422, `${termText({ ...term, name })} is obsolete. ${advice}`);
}

async function phenotypesFor(text: string, data: BrowserData): Promise<Match<TermSuggestion>[]> {
  const [ontology, genes] = await Promise.all([data.ontology(), data.phenotypeGenes()]);
  const coded = findHpoTerm(ontology, text);
  const named = hpoTermsNamed(ontology, text, genes).slice(0, MOST_OF_A_KIND);
  const ofCode = coded && phenotypeTerm(inUse(coded, ontology), genes);
  // In a pasted text a bare number may be anything.
  const isNumber = /^\d+$/.test(text);
  return [
    ...(ofCode ? [{ term: isNumber ? ofCode : { ...ofCode, fullMatch: 'name' as const }, rank: RANKS.name }] : []),
    ...named.map(({ term, rank, fullMatch }) => ({ term: { ...phenotypeTerm(term, genes), fullMatch }, rank })),
  ];
}

async function diseasesNamed(text: string, excludeEmpty: boolean): Promise<Match<TermSuggestion>[]> {
  const shown: Match<TermSuggestion>[] = [];
  const { all, search } = await diseaseSearch();
  const matches = search(text)
    .flatMap(({ row, rank }) => {
      const disease = all[row];
      return disease ? { disease, rank } : [];
    })
    .sort((a, b) => a.rank - b.rank || a.disease.name.length - b.disease.name.length);
  for (const { disease, rank } of matches) {
    const term = await diseaseTerm(disease);
    // Whoever gives a disease's whole name wants that one, and not another in its place.
    const isWhole = rank === RANKS.name;
    if (isWhole) shown.push({ term: { ...term, fullMatch: 'name' }, rank });
    else if (!excludeEmpty || term.geneCount > 0) shown.push({ term, rank: RANKS.disease });
    if (shown.length === MOST_OF_A_KIND) break;
  }
  return shown;
}

/** An alias ranks before the beginnings: "MLL" means KMT2A, not MLLT1. */
async function genesNamed(text: string): Promise<Match<TermSuggestion>[]> {
  const [beginning, aliased] = await Promise.all([suggestGenes(text), genesOfOtherName(text)]);
  // A gene without a number is no term, and a pasted "SOD2" must not pass for found by bringing SOD2-OT1.
  if (beginning.some(({ symbol, hgncId }) => !hgncId && symbol.toUpperCase() === text.toUpperCase())) return [];
  const others = beginning.filter(({ symbol }) => !aliased.some((gene) => gene.symbol === symbol));
  const rankOf = ({ symbol }: { symbol: string }, otherwise: number) =>
    symbol.toUpperCase() === text.toUpperCase() ? RANKS.name : otherwise;
  const matches = [
    ...aliased.map((gene) => ({ term: gene, rank: rankOf(gene, RANKS.synonym) })),
    ...others.map((gene) => ({ term: gene, rank: rankOf(gene, RANKS.wordStart) })),
  ];
  return bestFirst(
    matches.flatMap(({ term, rank }) => {
      if (!term.hgncId) return [];
      const fullMatch = rank === RANKS.name ? 'name' : rank === RANKS.synonym ? 'synonym' : undefined;
      return { term: { ...geneTerm(term), fullMatch }, rank };
    }),
  );
}

const ifUsable = <Value>(reading: Promise<Value>) => reading.catch(() => undefined);

function phenotypeTerm({ id, name, definition = '', isModifier }: HpoTerm, genes: PhenotypeGenes): TermSuggestion {
  return {
    id,
    type: 'HPO',
    name,
    description: definition,
    geneCount: genes.countOf(id),
    isModifier: isModifier || undefined,
  };
}

async function diseaseTerm({ id, name }: Disease): Promise<PhenotypeTerm> {
  return { id, type: 'MONDO', name, description: '', geneCount: (await panelOfDisease(id)).length };
}

function geneTerm({ symbol, name = '', hgncId }: Pick<Gene, 'symbol' | 'hgncId'> & { name?: string }): PhenotypeTerm {
  return { id: `HGNC:${hgncId}`, type: 'GENE', name: symbol, description: name, geneCount: 1 };
}
