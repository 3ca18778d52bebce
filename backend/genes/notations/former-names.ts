// The four changes of thrombophilia that reports call by numbers which no transcript has today.
import { findGene } from '../gene-lookup.ts';
import { isProteinName, readNotation, type Named } from './read-notation.ts';

const CURRENT: Record<string, Record<string, string>> = {
  MTHFR: { '677C>T': 'c.665C>T', '1298A>C': 'c.1286A>C' },
  F5: { '1691G>A': 'c.1601G>A' },
  F2: { '20210G>A': 'c.*97G>A' },
};

/** Also for "MTHFR C677T", which reads like a change of the protein, as "KRAS G12C" is one. */
export async function currentName(name: Named): Promise<Named | undefined> {
  const change = name.change.slice(2).replace(/^([ACGT])(\d+)([ACGT])$/, isProteinName(name) ? '$2$1>$3' : '$&');
  if (!Object.values(CURRENT).some((changes) => change in changes)) return undefined;
  const gene = await findGene(name.sequence).catch(() => undefined);
  const current = CURRENT[gene?.symbol ?? '']?.[change];
  const read = current ? readNotation(`${gene?.symbol} ${current}`, 'hg38') : undefined;
  return read?.kind === 'named' ? read : undefined;
}
