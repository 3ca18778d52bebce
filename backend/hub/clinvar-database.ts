// The one database that the hub holds from the start, made of the built-in ClinVar list.
import { existsSync } from 'node:fs';
import { mkdir, mkdtemp, rename, rm, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import type { HubColumn } from '#shared/api/hub';
import { chromosomeKey } from '#shared/chromosome-key';
import { pathogenicVariants, type PathogenicVariant } from '../genes/clinvar.ts';
import { BUILT_IN } from '../genes/data-sets.ts';
import { quoteText } from '../tables/sql.ts';
import type { TableEngine } from '../tables/table-engine.ts';
import type { StoredRecord } from './database-folders.ts';

const { version, credit, licence } = BUILT_IN.clinvar;

/**
 * This table gives the file its columns, their types and values, and the record its descriptions.
 * The file is read without a header, by position, so values and types must stay in the same order.
 * ClinVar counts positions from 1 and the hub from 0: 7,675,088 becomes 7,675,087.
 */
const COLUMNS: [
  name: string,
  type: string,
  valueOf: (variant: PathogenicVariant) => string | number | undefined,
  description: string,
][] = [
  ['_seq', 'VARCHAR', ({ chr }) => chromosomeKey(chr), 'Chromosome, without "chr"'],
  ['_pos', 'INTEGER', ({ pos }) => pos - 1, 'Position of the first deleted base, counted from 0'],
  ['_del', 'VARCHAR', ({ ref }) => ref, 'Bases of the reference, as in the REF of a VCF'],
  ['_ins', 'VARCHAR', ({ alt }) => alt, 'Bases in their place, as in the ALT of a VCF'],
  ['clinvar_id', 'INTEGER', ({ clinvarId }) => clinvarId, 'Variation ID in ClinVar'],
  ['significance', 'VARCHAR', (one) => one.classification, 'Germline classification'],
  ['review_status', 'VARCHAR', (one) => one.reviewStatus, 'How well the classification is supported'],
  ['diseases', 'VARCHAR', (one) => one.diseases.map(({ name }) => name).join('; '), 'Names of the diseases in MONDO'],
  ['consequence', 'VARCHAR', (one) => one.consequences.join('; '), 'Terms of the Sequence Ontology'],
  ['rs_id', 'VARCHAR', ({ rsId }) => rsId, 'dbSNP number'],
];

/**
 * The creation date is added at publishing, as this object is made when the module loads.
 */
const RECORD: StoredRecord = {
  title: 'Agreed pathogenic and likely pathogenic variants of ClinVar',
  type: 'VARIANT',
  species: 'homo_sapiens',
  genome: 'GRCh38',
  labels: ['clinical relevance'],
  githubUrl: 'https://www.ncbi.nlm.nih.gov/clinvar/',
  publiclyAvailable: true,
  status: 'ACTIVE',
  licenseType: 'CC0',
  licenseText: `${licence}\n\n${credit}`,
  descriptionText: `**Only variants that ClinVar calls pathogenic or likely pathogenic, with two or more review stars, are in this database.** It holds no benign, uncertain or conflicting variants, and none that a single laboratory submitted. So a variant that is missing here may still be known to ClinVar, and may still be harmful.

It is the list that Mirevo uses itself, as ClinVar stood on ${version}.`,
  columns: COLUMNS.map(([name, , , description]): HubColumn => ({ name, type: '', description })),
};

/** Once there, the folder is like any other: a deleted database does not come back. */
export async function publishClinvar(hub: string, engine: TableEngine): Promise<void> {
  // The version is part of the path, so a newer list gets a folder beside the older one.
  const folder = join(hub, '@mirevo', 'clinvar', version);
  if (existsSync(folder)) return;
  await mkdir(dirname(folder), { recursive: true });
  // It lies within the hub because a rename works only on one disk. Readers see the folder under
  // its final name only when both files are complete.
  const unfinished = await mkdtemp(join(hub, '.new-'));
  try {
    await writeRows(engine, join(unfinished, 'data.parquet'));
    const record = { ...RECORD, createdDate: new Date().toISOString() };
    await writeFile(join(unfinished, 'database.json'), JSON.stringify(record, null, 2));
    // The desktop and the portal may both be at it.
    await rename(unfinished, folder).catch((error: unknown) => {
      // A rename onto a filled folder fails. If the folder is there now, the other process was
      // quicker and its copy counts; otherwise the failure is real.
      if (!existsSync(folder)) throw error;
    });
  } finally {
    // After a successful rename there is nothing left here, which `force` accepts.
    await rm(unfinished, { recursive: true, force: true });
  }
}

async function writeRows(engine: TableEngine, path: string): Promise<void> {
  // A missing value becomes an empty field. Quoting is switched off in the query below, so
  // quotation marks in disease names stay as they are, but a tab or line break within a value
  // would shift the columns.
  const lines = (await pathogenicVariants()).map((one) =>
    COLUMNS.map(([, , valueOf]) => valueOf(one) ?? '').join('\t'),
  );
  // Gives `'_seq': 'VARCHAR', '_pos': 'INTEGER'` and so on. Types are stated because a chromosome
  // such as 17 would pass for a number.
  const types = COLUMNS.map(([name, type]) => `${quoteText(name)}: ${quoteText(type)}`).join();
  const text = engine.newScratchPath();
  try {
    await writeFile(text, lines.join('\n'));
    await engine.query(`
      COPY (FROM read_csv(${quoteText(text)}, delim = '\t', quote = '', escape = '', header = false, columns = {${types}}))
      TO ${quoteText(path)} (FORMAT parquet)`);
  } finally {
    // The text may not exist yet if writing it failed.
    await rm(text, { force: true });
  }
}
