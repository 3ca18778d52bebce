import { lazily } from '#shared/lazily';
import { withPauses } from '../../http/with-pauses.ts';
import { genesOfDisease } from '../clinvar.ts';
import { diseases } from '../diseases.ts';
import { namesWithin } from './names-within.ts';

/** By the id of the disease that all of them are called after. */
const kinds = lazily(async () => {
  const all = [...(await diseases()).values()];
  const idsIn = namesWithin(all.map(({ id, name }) => [name, id]));
  const kindsOf = new Map<string, string[]>();
  for await (const { id, name } of withPauses(all)) {
    for (const of of idsIn(name)) kindsOf.set(of, [...(kindsOf.get(of) ?? []), id]);
  }
  return kindsOf;
});

/**
 * Sorted. With those of each disease in whose name its own stands: ClinVar files most variants under a numbered kind, so
 * that "Parkinson disease" alone has one gene.
 */
export async function panelOfDisease(id: string): Promise<string[]> {
  const ids = new Set([id, ...((await kinds()).get(id) ?? [])]);
  const genes = await Promise.all(Array.from(ids, genesOfDisease));
  return [...new Set(genes.flat())].sort();
}
