// Files that were annotated years ago call a gene by its symbol of that time, which is now among its aliases.
import type { OtherGeneName } from '#shared/api/terms';
import { lazily } from '#shared/lazily';
import { withPauses } from '../../http/with-pauses.ts';
import {
  genesByAlias,
  genesByHgncId,
  genesByOtherSymbol,
  genesBySymbol,
  mainGene,
  otherSymbolsOf,
  type Gene,
} from '../genes.ts';
import { readTable } from '../reference-data.ts';

interface NamedGene {
  symbol: string;
  hgncId?: number;
}

/** Pseudogenes and the like, which the built-in genes lack: HLA-H is one, and an alias of HFE. */
const namesakes = lazily(() => readTable('org.hs.eg.db/namesakes', ([, chr = '']) => ({ chr })));

/** Aliases such as "parkin" or "H3.3A" never were symbols. */
const SYMBOL = /^[A-Z][A-Z\d-]+(orf\d+[A-Z]?)?$/;

/** The names that a file may have for these genes, beside the given ones. */
export async function otherNames(named: readonly NamedGene[], signal: AbortSignal): Promise<OtherGeneName[]> {
  const genes = new Map<Gene, string>();
  for await (const one of withPauses(named, signal)) {
    const gene = await geneOf(one);
    if (gene && !genes.has(gene)) genes.set(gene, one.symbol);
  }
  const wanted = new Set([...genes.keys()].map(({ symbol }) => symbol));
  const given = new Set(named.map(({ symbol }) => symbol));
  const isOutside = ({ symbol }: Gene) => !wanted.has(symbol);

  const names: OtherGeneName[] = [];
  for await (const [gene, symbol] of withPauses(genes, signal)) {
    const { symbol: today, aliases, chr } = gene;
    const formerSymbols = [...aliases.filter((alias) => SYMBOL.test(alias)), ...(await otherSymbolsOf(gene))];
    for (const name of new Set([today, ...formerSymbols]).difference(given)) {
      const symbolOf = [...(await genesBySymbol(name)), ...(await genesByOtherSymbol(name))];
      const bearers = [...symbolOf.filter(isOutside), ...(await namesakes()).where(0, name)];
      // Nothing would tell the rows of the two apart, and today's files mean the other gene.
      if (bearers.some((bearer) => bearer.chr === chr)) continue;
      const isShared = bearers.length > 0 || (await genesByAlias(name)).some(isOutside);
      names.push({ name, symbol, ...(isShared && { onlyOn: chr }) });
    }
  }
  return names;
}

/** A list may itself hold a former symbol, if the gene came to it from such a file. */
async function geneOf({ symbol, hgncId }: NamedGene): Promise<Gene | undefined> {
  const known = (hgncId ? (await genesByHgncId(hgncId))[0] : undefined) ?? (await mainGene(symbol));
  const aliased = known ? [known] : await genesByAlias(symbol);
  return aliased.length === 1 ? aliased[0] : undefined;
}
