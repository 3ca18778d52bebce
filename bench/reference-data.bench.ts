// The filter bar asks the converter at nearly every key, and the tables stay in memory once they are read.
import { mkdtempDisposable } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { ConversionResult } from '#shared/genome-records';
import { startBackendProcess } from '../backend/files/imports/backend-process.fixture.ts';
import * as clinvar from '../backend/genes/clinvar.ts';
import { constraintOf } from '../backend/genes/constraint.ts';
import * as genes from '../backend/genes/genes.ts';
import { liftRange } from '../backend/genes/lift-over.ts';
import { builtInOntology } from '../backend/genes/ontology.ts';
import { builtInPhenotypeGenes } from '../backend/genes/phenotype-genes.ts';
import { proteinFeaturesOf } from '../backend/genes/protein-features.ts';
import { spliceSiteTables } from '../backend/genes/splice-site-tables.ts';
import { hpoTermsNamed } from '../backend/genes/terms/hpo-terms.ts';
import { transcriptsIn } from '../backend/genes/transcripts.ts';
import { holdBound, milliseconds } from './bounds.ts';

/**
 * Measures what the gene reference tables cost: the first conversion in a fresh backend, later
 * conversions, and the memory taken once the tables are read. The conversions go through a backend
 * process, while the memory is measured in this one by calling the lookups directly. The number of
 * rounds has to be even, because median uses half of it as an index: 500 gives index 250, and an
 * odd number would give no element and so NaN.
 */
const ROUNDS = 500;
const TP53 = { chr: '17', start: 7_668_421, end: 7_687_490 };

async function median(ask: () => Promise<unknown>): Promise<number> {
  const taken: number[] = [];
  for (let round = 0; round < ROUNDS; round++) taken.push(await milliseconds(ask));
  return taken.sort((a, b) => a - b)[ROUNDS / 2] ?? NaN;
}

await using root = await mkdtempDisposable(join(tmpdir(), 'mirevo-bench-'));

for (const text of ['PAH c.1222C>T', 'rs28934578', 'NC_000007.13:g.140453136A>T']) {
  // Declared inside the loop, so each text meets a new process that has read nothing for the text
  // before it.
  await using backend = await startBackendProcess(root.path);
  const checkHealth = () => backend.get('/actuator/health');
  // The host asks this before any page can ask anything.
  await checkHealth();
  const convert = async () => {
    // The answer is a list with one result for each text sent. An error in it ends the run, so a
    // quick refusal is not counted as a conversion.
    const [result] = await backend.post<ConversionResult[]>('/api-public/v1/convert', [text]);
    if (!result || result.error) throw new Error(`${text} was not converted: ${result?.error}`);
  };
  holdBound(`First conversion of ${text} (ms)`, await milliseconds(convert), 300);
  // Most of a round trip is this program's own `fetch`.
  const [whole, empty] = [await median(convert), await median(checkHealth)];
  // The health check stands for the cost of the bare request: a round trip of 1.9 ms beside an
  // empty one of 0.6 ms leaves 1.3 ms, within the limit of 2.
  holdBound('Later ones, beyond an empty request (ms)', whole - empty, 2, `round trip ${whole.toFixed(2)} ms`);
}

// In this process, since not every table has a request of its own.
const before = process.memoryUsage.rss();
// The answers are not used. Each call is there to have its table read, so the argument need not
// match a gene.
for (const search of [
  genes.genesBySymbol,
  genes.genesByAlias,
  genes.genesByInitials,
  genes.genesByHgncId,
  genes.genesByNcbiId,
  genes.genesByEnsemblId,
])
  await search('1');
for (const search of [clinvar.clinvarByRsId, clinvar.clinvarOfGene, clinvar.genesOfDisease, proteinFeaturesOf])
  await search('1');
await clinvar.findInClinvar({ chr: '1', pos: 1, ref: 'A', alt: 'G' }, undefined);
await Promise.all([clinvar.clinvarIn(TP53), transcriptsIn(TP53), liftRange(TP53, 'hg19'), spliceSiteTables()]);
await constraintOf({ ensemblId: '1' });
hpoTermsNamed(await builtInOntology(), 'seizure', await builtInPhenotypeGenes());
// Resident memory also counts garbage that has not been collected yet, so the figure is more than
// the tables alone.
holdBound('Memory with every table read (MB)', (process.memoryUsage.rss() - before) / 1e6, 200);
