import type { GeneLookupResult, GeneSuggestion } from '#shared/genome-records';
import { found, HttpError } from '../http/http-error.ts';
import {
  genesByAlias,
  genesByEnsemblId,
  genesByHgncId,
  genesByInitials,
  genesByOtherSymbol,
  genesBySymbol,
  isPseudogene,
  type Gene,
} from './genes.ts';

export class NoSuchGene extends HttpError {
  constructor(key: string) {
    super(404, `No gene is named "${key}". Check its symbol, or enter a region.`);
  }
}

/**
 * By symbol in any case, Ensembl id, "HGNC:4284", or else an alias that only one gene has beside its pseudogenes.
 * Overlapping records of one symbol count as one gene that spans them all.
 */
export async function findGene(key: string): Promise<Gene> {
  const named = await recordsNamed(key.trim());
  // A pseudoautosomal gene is listed on both X and Y; variant callers report it on X.
  const records = named.some(({ chr }) => chr === 'X') ? named.filter(({ chr }) => chr !== 'Y') : named;

  const [first, ...others] = records.toSorted((a, b) => a.start - b.start);
  if (!first) throw new NoSuchGene(key);
  let { end } = first;
  for (const other of others) {
    if (other.chr !== first.chr || other.start > end) {
      throw new HttpError(
        409,
        `${first.symbol} lies at ${records.length} places in the genome. Enter a region instead.`,
      );
    }
    end = Math.max(end, other.end);
  }
  return { ...(records.find(({ isMain }) => isMain) ?? first), start: first.start, end };
}

async function recordsNamed(key: string): Promise<readonly Gene[]> {
  if (/^ENSG\d+$/i.test(key)) return genesByEnsemblId(key);
  const bySymbol = await genesBySymbol(key);
  if (bySymbol.length > 0) return bySymbol;
  // An alias may mean another gene: ACKR5 was one of CCRL2, and is now the symbol of GPR182.
  const [renamed, ...namesakes] = await genesByOtherSymbol(key);
  if (renamed && namesakes.length === 0) return genesBySymbol(renamed.symbol);
  const bearers = await (/^HGNC:/i.test(key) ? genesByHgncId(key.slice('HGNC:'.length)) : genesByAlias(key));
  const genes = bearers.filter((gene) => !isPseudogene(gene));
  const [gene, ...others] = genes.length === 1 ? genes : bearers;
  if (gene && others.length > 0) {
    const symbols = bearers.map(({ symbol }) => symbol);
    const reason = `"${key}" is an alias of several genes: ${symbols.join(', ')}. Enter one of these.`;
    throw new HttpError(404, reason, { genes: symbols });
  }
  return gene ? genesBySymbol(gene.symbol) : [];
}

async function genesBeginning(prefix: string): Promise<Gene[]> {
  const wanted = prefix.trim().toUpperCase();
  return (await genesByInitials(wanted.slice(0, 2))).filter(({ symbol }) => symbol.toUpperCase().startsWith(wanted));
}

/** In alphabetical order, with numbers by their value: ABCA2 before ABCA10. */
export async function symbolsBeginning(prefix: string): Promise<string[]> {
  const collator = new Intl.Collator('en', { numeric: true });
  return (await genesBeginning(prefix)).map(({ symbol }) => symbol).sort((a, b) => collator.compare(a, b));
}

/** By a newer symbol, or else by an alias, which may have passed to another gene. */
export async function genesOfOtherName(name: string): Promise<readonly Gene[]> {
  const renamed = await genesByOtherSymbol(name);
  return renamed.length > 0 ? renamed : genesByAlias(name);
}

/** The exact symbol first, or else whose other name it is: "MLL" means KMT2A, not MLLT1. Then the best known. */
export async function suggestGenes(prefix: string, limit = Infinity): Promise<GeneSuggestion[]> {
  const matches = await genesBeginning(prefix);
  const exact = matches.filter(({ symbol }) => symbol.length === prefix.trim().length);
  const named = exact.length > 0 ? exact : await genesOfOtherName(prefix.trim());
  return [...new Set([...named, ...matches])]
    .slice(0, limit)
    .map(({ symbol, name, hgncId }) => ({ symbol, name, hgncId }));
}

export async function suggestHgncGenes(prefix: string, limit: number): Promise<GeneLookupResult[]> {
  return (await suggestGenes(prefix)).filter((gene): gene is GeneLookupResult => !!gene.hgncId).slice(0, limit);
}

/** By any key of `findGene`. Where the gene lies does not matter here. */
export async function findHgncGene(key: string): Promise<GeneLookupResult> {
  const records = await recordsNamed(key.trim());
  const { symbol, name, hgncId } = found(records.find((record) => record.hgncId) ?? records[0], `The gene ${key}`);
  if (!hgncId) throw new HttpError(404, `The HGNC number of ${symbol} is not known here.`);
  return { symbol, name, hgncId };
}
