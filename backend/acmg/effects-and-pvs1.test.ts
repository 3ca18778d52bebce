import assert from 'node:assert/strict';
import { test } from 'node:test';
import { pathogenicVariants } from '../genes/clinvar.ts';
import { modelEffects } from '../genes/model-effects.ts';
import { transcriptNamed } from '../genes/transcripts.ts';
import { damageBy } from './null-variant.ts';

const DESTROYS = /^(stop_gained|frameshift_variant|splice_(donor|acceptor)_variant|start_lost)$/;

/** Each decides by itself what a change does to a transcript, and a page shows both. */
test('what the page calls a broken gene, PVS1 does too', async () => {
  const contradictions: string[] = [];
  let count = 0;
  for (const [index, variant] of (await pathogenicVariants()).entries()) {
    if (index % 10 !== 0) continue;
    const [effect] = await modelEffects(variant, { clinvar: variant });
    const { transcript } = (await transcriptNamed(effect?.transcript ?? '')) ?? {};
    if (!effect || transcript?.chr !== variant.chr) continue;
    count++;
    const { effectTypes = [] } = effect;
    const damage = await damageBy({ variant, clinvar: { known: variant }, transcript, effectTypes });
    const isBroken = effectTypes.some((term) => DESTROYS.test(term));
    const isContradicted = typeof damage === 'string' ? isBroken && damage.startsWith('nothing shows') : !isBroken;
    if (isContradicted)
      contradictions.push(`${variant.geneSymbol} ${variant.chr}-${variant.pos} ${effectTypes.join()}`);
  }
  assert.ok(count > 7000);
  // The splice site of an exon that codes for nothing, which PVS1 does not judge.
  assert.deepEqual(contradictions, ['BTD 3-15601896 splice_donor_variant']);
});
