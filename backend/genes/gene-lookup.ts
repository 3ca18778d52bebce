import { HttpError } from '../http/http-error.ts';
import { genes, type Gene } from './reference-data.ts';

/** By symbol or Ensembl id, in any case. Overlapping records of one symbol count as one gene that spans them all. */
export async function findGene(key: string): Promise<Gene> {
  const wanted = key.trim().toUpperCase();
  const named = (await genes()).filter(({ symbol, ensemblId }) => [symbol.toUpperCase(), ensemblId].includes(wanted));
  // A pseudoautosomal gene is listed on both X and Y; variant callers report it on X.
  const records = named.some(({ chr }) => chr === 'X') ? named.filter(({ chr }) => chr !== 'Y') : named;

  const [first, ...others] = records.toSorted((a, b) => a.start - b.start);
  if (!first) throw new HttpError(404, `No gene is named "${key}". Check its symbol, or enter a region.`);
  return others.reduce((gene, other) => {
    if (other.chr !== gene.chr || other.start > gene.end) {
      throw new HttpError(
        409,
        `${gene.symbol} lies at ${records.length} places in the genome. Enter a region instead.`,
      );
    }
    return { ...gene, end: Math.max(gene.end, other.end) };
  }, first);
}

/** The exact symbol first, then the best known. */
export async function suggestGenes(prefix: string, limit: number): Promise<Pick<Gene, 'symbol' | 'name'>[]> {
  const wanted = prefix.trim().toUpperCase();
  if (!wanted) return [];
  const matches = (await genes()).filter(({ symbol }) => symbol.toUpperCase().startsWith(wanted));
  const exact = matches.filter(({ symbol }) => symbol.length === wanted.length);
  const names = new Map([...exact, ...matches].map(({ symbol, name }) => [symbol, name]));
  return [...names].slice(0, limit).map(([symbol, name]) => ({ symbol, name }));
}
