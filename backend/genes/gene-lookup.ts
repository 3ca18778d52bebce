import type { GeneSuggestion } from '#shared/genome-records';
import { HttpError } from '../http/http-error.ts';
import { genesByAlias, genesByEnsemblId, genesByHgncId, genesByInitials, genesBySymbol, type Gene } from './genes.ts';

/**
 * By symbol in any case, Ensembl id, "HGNC:4284", or else an alias that only one gene has. Overlapping records of one
 * symbol count as one gene that spans them all.
 */
export async function findGene(key: string): Promise<Gene> {
  const named = await recordsNamed(key.trim());
  // A pseudoautosomal gene is listed on both X and Y; variant callers report it on X.
  const records = named.some(({ chr }) => chr === 'X') ? named.filter(({ chr }) => chr !== 'Y') : named;

  const [first, ...others] = records.toSorted((a, b) => a.start - b.start);
  if (!first) throw new HttpError(404, `No gene is named "${key}". Check its symbol, or enter a region.`);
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
  const [gene, ...others] = await (/^HGNC:/i.test(key) ? genesByHgncId(key.slice('HGNC:'.length)) : genesByAlias(key));
  if (gene && others.length > 0) {
    const symbols = [gene, ...others].map(({ symbol }) => symbol);
    throw new HttpError(404, `"${key}" is an alias of several genes: ${symbols.join(', ')}. Enter one of these.`);
  }
  return gene ? genesBySymbol(gene.symbol) : [];
}

/** The exact symbol first, then the best known. */
export async function suggestGenes(prefix: string, limit: number): Promise<GeneSuggestion[]> {
  const wanted = prefix.trim().toUpperCase();
  const matches = (await genesByInitials(wanted.slice(0, 2))).filter(({ symbol }) =>
    symbol.toUpperCase().startsWith(wanted),
  );
  const exact = matches.filter(({ symbol }) => symbol.length === wanted.length);
  return [...new Set([...exact, ...matches])]
    .slice(0, limit)
    .map(({ symbol, name, hgncId }) => ({ symbol, name, hgncId }));
}
