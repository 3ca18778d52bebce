// A file that does not name its genome still shows it: its reference alleles are the bases of one build.
import { GENOME_BUILDS } from '#shared/genome-build';
import { lazily } from '#shared/lazily';
import type { GenomeBuild } from '#shared/local-import';
import { knownBases } from '../../genes/known-bases.ts';
import { chromosomeKeySql } from '../../tables/chromosome-names.ts';
import { loadRows } from '../../tables/load-rows.ts';
import { RowWriter } from '../../tables/row-writer.ts';
import type { TableEngine } from '../../tables/table-engine.ts';

/** Fewer known places prove nothing. */
const FEWEST_PLACES = 20;
const ONE_BASE = 'length(ref) = 1 AND length(alt) = 1';

/** By all rows of a file. Undefined where they fit neither build, or both, or stand on too few known places. */
export async function buildByAlleles(
  engine: TableEngine,
  rows: string,
  signal: AbortSignal,
): Promise<GenomeBuild | undefined> {
  const [[changes = 0] = []] = await engine.query(`SELECT count(*) FROM ${rows} WHERE ${ONE_BASE}`, signal);
  if (Number(changes) < FEWEST_PLACES) return undefined;

  const known = engine.newName('known_bases');
  try {
    await loadRows(engine, known, KNOWN_COLUMNS, [await knownRows()], { signal });
    const fitting: GenomeBuild[] = [];
    for (const build of GENOME_BUILDS) if (await fits(engine, rows, known, build, signal)) fitting.push(build);
    return fitting.length === 1 ? fitting[0] : undefined;
  } finally {
    await engine.query(`DROP TABLE IF EXISTS ${known}`);
  }
}

const KNOWN_COLUMNS = [
  { name: 'chr', type: 'STRING' },
  { name: 'hg38', type: 'INTEGER' },
  { name: 'hg19', type: 'INTEGER' },
  { name: 'base', type: 'STRING' },
] as const;

const knownRows = lazily(async () => {
  const writer = new RowWriter();
  for await (const bases of knownBases()) {
    for (const { chr, hg38, hg19, base } of bases) writer.addRow([chr, hg38, hg19, base]);
  }
  return writer.batch();
});

/** Nearly all of the file's places that are known in this build have its base, and most of them not the other's. */
async function fits(engine: TableEngine, rows: string, known: string, build: GenomeBuild, signal: AbortSignal) {
  const other = GENOME_BUILDS.find((one) => one !== build);
  const called = `
    SELECT DISTINCT ${chromosomeKeySql('chrom')} AS chr, pos, upper(ref) AS base FROM ${rows}
    WHERE ${ONE_BASE} AND pos IN (SELECT ${build} FROM ${known})`;
  const [[places = 0, own = 0, others = 0] = []] = await engine.query(
    `SELECT count(*), count(*) FILTER (called.base = here.base), count(*) FILTER (called.base = there.base)
     FROM (${called}) AS called
       JOIN ${known} AS here ON here.chr = called.chr AND here.${build} = called.pos
       LEFT JOIN ${known} AS there ON there.chr = called.chr AND there.${other} = called.pos`,
    signal,
  );
  const count = Number(places);
  return count >= FEWEST_PLACES && Number(own) >= 0.95 * count && Number(others) < 0.5 * count;
}
