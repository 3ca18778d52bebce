// A whole genome through the real backend process. `MIREVO_BENCH_RECORDS` makes the file smaller for a quick look.
import { execFileSync } from 'node:child_process';
import { linkSync, readFileSync } from 'node:fs';
import { mkdtempDisposable } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { QueryNode } from '#shared/query-model';
import type { VariantSearchResult } from '#shared/variant-record';
import { readVariant, variantText } from '#shared/variant-text';
import { startBackendProcess } from '../backend/files/imports/backend-process.fixture.ts';
import { openImport } from '../backend/files/imports/open-import.fixture.ts';
import { writeRandomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { contradicts } from '../backend/genes/browser-data/reference-sequence.ts';
import { CLINVARS_BASES } from '../backend/genes/clinvar.ts';
import { holdBound, milliseconds } from './bounds.ts';

/**
 * Measures opening, importing and querying a generated genome, then a smaller trio with VEP
 * entries. Imports are judged against the time bcftools needs to read the same file, which makes
 * those limits relative to the machine. The queries run twice, on an idle backend and while other
 * copies are being imported. The order matters: the genome has to be loaded before its row count
 * can place the late page, and it stays open while variants are looked up in the trio.
 */
const RECORDS = Number(process.env['MIREVO_BENCH_RECORDS'] ?? 5_000_000);
const VEP_RECORDS = Math.ceil(RECORDS / 5);
/**
 * With 20 rounds the 95 % figure is the second slowest time, so a single outlier does not decide
 * it.
 */
const ROUNDS = 20;

await using root = await mkdtempDisposable(join(tmpdir(), 'mirevo-bench-'));
console.log(`Writing a VCF of ${RECORDS.toLocaleString('en')} records...`);
const path = writeRandomVcf(join(root.path, 'genome.vcf.gz'), { records: RECORDS, infoColumns: 8 });
// Writes the .tbi index beside the file, which copyOfFile links along with it.
execFileSync('tabix', [path]);

let copies = 0;
/** The same bytes under another name are another file to the backend. */
function copyOfFile(): string {
  const copy = join(root.path, `copy-${++copies}.vcf.gz`);
  for (const ending of ['', '.tbi']) linkSync(path + ending, copy + ending);
  return copy;
}

/**
 * Reads and prints the whole file with the output thrown away. The call blocks this process until
 * bcftools ends.
 */
const bcftoolsView = (file: string) =>
  milliseconds(() => execFileSync('bcftools', ['view', file], { stdio: 'ignore' }));
const against = (ms: number, otherMs: number) => `${(ms / 1000).toFixed(1)} s against ${(otherMs / 1000).toFixed(1)} s`;
/**
 * Taken before the backend starts, so the two do not compete for the machine.
 */
const bcftoolsMs = await bcftoolsView(path);

// Files are cached on request only, so that one of them can stay with its index.
await using backend = await startBackendProcess(root.path, { MIREVO_MEDIUM_FILE_BYTES: '1' });

/**
 * Imports the file completely and gives its row count. More rows than records are accepted, fewer
 * are an error. The trio has to pass its own count, since the default is that of the genome.
 */
async function load(file: Awaited<ReturnType<typeof openImport>>, records = RECORDS): Promise<number> {
  const { state, message, rowsMaterialized } = await file.run('materialize');
  if (state !== 'READY' || rowsMaterialized < records) throw new Error(`The import ended ${state}: ${message}`);
  return rowsMaterialized;
}

/**
 * The first page and the import share this start, so the import figure includes opening the file,
 * reading its columns and fetching the first rows.
 */
const opened = performance.now();
const genome = await openImport(backend, path);
await genome.columns();
const firstRows = await genome.search({ skipCount: true });
// A short page would make the time meaningless. It also means that a run needs at least 100
// records.
if (firstRows.records.length !== 100) throw new Error('The first page is not full.');
holdBound('First 100 rows (ms)', performance.now() - opened, 500);

const rows = await load(genome);
const importMs = performance.now() - opened;
holdBound('Import, against bcftools view', importMs / bcftoolsMs, 0.65, against(importMs, bcftoolsMs));
// VmHWM is the highest resident memory since the process started, in kB, so it is read before
// anything else is opened. Without a match the figure is NaN, which counts as missed.
if (process.platform === 'linux') {
  const peakKb = Number(/VmHWM:\s*(\d+)/.exec(readFileSync(`/proc/${backend.pid}/status`, 'utf8'))?.[1]);
  holdBound('Peak memory of the import (GB)', peakKb / 1e6, 1.5);
}

/**
 * Never passed to load, so its regions are answered through the index, beside the same regions
 * from the imported genome.
 */
const indexed = await openImport(backend, copyOfFile());
/**
 * The quality limit moves from 30 to 49 over the rounds, so no round repeats the conditions of an
 * earlier one in its series.
 */
const threeConditions = (round: number): QueryNode => ({
  op: 'AND',
  en: [
    { column: 'qual', operator: 'GREATER_THAN', value: 30 + round },
    { column: 'filter', operator: 'EQUAL', value: 'PASS' },
    { column: 'info_AF', operator: 'LESS_THAN', value: 0.5 },
  ],
});
const orderByColumns = [{ name: 'info_MQ', ascending: false, nullsLast: true }];
/**
 * A window of 125,950 bases that moves by 10,000 a round: round 1 asks for 43,054,295 to
 * 43,180,245.
 */
const region = (round: number) => ({
  chromosome: '17',
  start: 43_044_295 + round * 10_000,
  end: 43_170_245 + round * 10_000,
});

/**
 * With 5,000,000 rows the page at 90 % starts at offset 4,500,000 in round 0 and at 4,501,900 in
 * round 19. Distinct values ignore the round and send the same request each time.
 */
const QUERIES: Record<string, (round: number) => Promise<unknown>> = {
  'count with three conditions': (round) => genome.search({ conditions: threeConditions(round), pageSize: 1 }),
  'filter and sort, first page': (round) =>
    genome.search({ conditions: threeConditions(round), orderByColumns, skipCount: true }),
  'page at 90 %': (round) =>
    genome.search({ orderByColumns, offset: Math.floor(0.9 * rows) + 100 * round, skipCount: true }),
  'distinct values': () => backend.post(`${genome.tableUrl('records/distinct-values')}&column=info_NOTE`),
  'region through the index': (round) => indexed.region(region(round)),
  'region from the cache': (round) => genome.region(region(round)),
};

async function reportRounds(name: string, ask: (round: number) => Promise<unknown>, note = ''): Promise<void> {
  const taken: number[] = [];
  for (let round = 0; round < ROUNDS; round++) taken.push(await milliseconds(() => ask(round)));
  // Nearest rank: 0.95 of 20 is the 19th time, at index 18, and 0.5 is the 10th, at index 9.
  const percentile = (share: number) => taken.toSorted((a, b) => a - b)[Math.ceil(share * ROUNDS) - 1] ?? NaN;
  holdBound(`${name}, 95 % (ms)`, percentile(0.95), 300, `median ${percentile(0.5).toFixed(0)} ms${note}`);
}

async function measure(situation: string): Promise<void> {
  for (const [name, ask] of Object.entries(QUERIES)) await reportRounds(`${situation}: ${name}`, ask);
}

// Asked once ahead of the rounds and printed without a limit, so what the first use costs stays
// out of the idle figures.
console.log(`First use of the page at 90 %: ${(await milliseconds(() => QUERIES['page at 90 %']?.(0))).toFixed(0)} ms`);
await measure('Idle');

const measured = new AbortController();
async function keepImporting(): Promise<void> {
  // The signal is looked at between imports, so the one under way still finishes and is deleted.
  while (!measured.signal.aborted) {
    const other = await openImport(backend, copyOfFile());
    await load(other);
    // Deleted again so that finished imports do not pile up in the backend during the measurement.
    await backend.ask('DELETE', other.url);
  }
}
// The abort sits in finally because the importing loop would otherwise go on after a failed
// measurement.
await Promise.all([keepImporting(), measure('During an import').finally(() => measured.abort())]);

console.log(`Writing a trio of ${VEP_RECORDS.toLocaleString('en')} records with eight VEP entries each...`);
const vepOptions = { records: VEP_RECORDS, samples: ['CHILD', 'MOTHER', 'FATHER'], vepEntryCount: 8 };
const vepPath = writeRandomVcf(join(root.path, 'vep.vcf.gz'), vepOptions);
const vepBcftoolsMs = await bcftoolsView(vepPath);
const vepOpened = performance.now();
const trio = await openImport(backend, vepPath);
const vepRows = await load(trio, VEP_RECORDS);
const vepMs = performance.now() - vepOpened;
holdBound('VEP: import, against bcftools view', vepMs / vepBcftoolsMs, 1.6, against(vepMs, vepBcftoolsMs));

const offset = Math.floor(0.7 * vepRows);
/**
 * Fetches 2,000 rows in one request, of which filterByGene takes every hundredth, so the rounds
 * ask for genes from different places.
 */
const someRows = await trio.search({ columns: ['gene'], offset, pageSize: 100 * ROUNDS, skipCount: true });
async function filterByGene(round: number): Promise<void> {
  const value = String(someRows.records[(100 * round) % someRows.records.length]?.['gene']);
  const { records } = await trio.search({ conditions: { column: 'gene', operator: 'EQUAL', value }, skipCount: true });
  // An empty answer could be fast for the wrong reason, so it ends the run.
  if (records.length === 0) throw new Error(`No row has the gene ${value}.`);
}
await reportRounds('VEP: gene filter, first page', filterByGene, '; aim 100 ms');

// What a click on a row waits for, with two genomes open.
const { records: nearby } = await trio.search({ offset, pageSize: 2 * ROUNDS, skipCount: true });
/**
 * Forty rows are fetched because some are refused below. At least 21 have to remain: rounds 0 to
 * 19, and index 20 for the first lookup.
 */
const clicked: string[] = [];
for (const record of nearby) {
  const variant = readVariant(['chrom', 'pos', 'ref', 'alt'].map((key) => String(record[key])).join('-'));
  // The alleles are made up, and what has another base than ClinVar is refused.
  if (variant && !(await contradicts(CLINVARS_BASES, variant))) clicked.push(variantText(variant));
}
async function lookUp(round: number): Promise<void> {
  const q = clicked[round];
  const { dataSets } = await backend.get<VariantSearchResult>(`/api-x/variant?q=${q}`);
  // The genome is open too, so the answer has to name the trio's file first.
  if (dataSets?.[0]?.name !== 'vep.vcf.gz') throw new Error(`${q} was not found in its file.`);
}
// Uses the variant at index 20, which the rounds after it do not ask for again.
console.log(`First record of a variant: ${(await milliseconds(() => lookUp(ROUNDS))).toFixed(0)} ms`);
await reportRounds('VEP: record of a variant', lookUp, '; aim 50 ms');
