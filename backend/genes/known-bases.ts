// Bases of the reference whose places in both builds are known: those at which ClinVar has a change of one base.
import { setImmediate } from 'node:timers/promises';
import { NUCLEAR_CHROMOSOMES } from '#shared/genome-build';
import { clinvarOn } from './clinvar.ts';
import { liftBases } from './lift-over.ts';

export interface KnownBase {
  chr: string;
  hg38: number;
  /** Absent without a place there. */
  hg19?: number;
  base: string;
}

/** A chromosome at a time, so that other requests are answered in between. */
export async function* knownBases(): AsyncGenerator<KnownBase[]> {
  for (const chr of NUCLEAR_CHROMOSOMES) {
    const changes = (await clinvarOn(chr)).filter(({ ref, alt }) => ref.length === 1 && alt.length === 1);
    const places = new Map(changes.map(({ pos, ref }) => [pos, ref]));
    const bases: KnownBase[] = [];
    for (const [pos, base] of places) {
      const lifted = await liftBases({ chr, start: pos, end: pos }, 'hg19');
      bases.push({ chr, hg38: pos, hg19: lifted?.chr === chr ? lifted.start : undefined, base });
    }
    yield bases;
    await setImmediate();
  }
}
