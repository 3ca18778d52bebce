import { buildOfName } from '#shared/genome-build';
import { readStart } from '../compression/read-content.ts';
import { FileFault, type SourceFile } from '../compression/source-file.ts';
import { firstRecords, previewOf } from '../imports/first-rows.ts';
import { checkCount, type FoundRecords } from '../imports/found-records.ts';
import { cleanText } from '../imports/record-format.ts';
import { bedColumnConfig, bedSpanSql } from './bed-columns.ts';
import { bedRecordFormat } from './bed-records.ts';
import { bedSchemaOf, trimLine } from './bed-schema.ts';

/** The columns are judged from this much: all of a gene panel, and some 20,000 lines of anything larger. */
const SAMPLE_BYTES = 1024 * 1024;

/** BED and its kin. Ask it last: they have no signature, only lines that look right. */
export async function findBed(file: SourceFile, start: Buffer): Promise<FoundRecords | undefined> {
  if (start.length === 0 || start.includes(0)) return undefined;
  const sample = await readStart(file, SAMPLE_BYTES);
  const whole = sample.length < SAMPLE_BYTES ? sample : sample.subarray(0, sample.lastIndexOf('\n') + 1);
  const lines = cleanText(whole).toString().split('\n').map(trimLine);
  const schema = bedSchemaOf(lines, file.name);
  if (!schema) return undefined;
  // Spreadsheets on a Mac write these. Read as one line, a gene panel would shrink to its first interval.
  if (/\r[^\r\n]/.test(sample.toString('latin1'))) {
    throw new FileFault('Lines of this file end in a carriage return alone. Save it with Unix or Windows line ends.');
  }

  const accession = /^\S*/.exec(lines.find((line) => line.startsWith('NC_')) ?? '')?.[0] ?? '';
  const build = buildOfName(accession);
  const genomeBuild = schema.genomeBuild ?? (build === 'other' ? undefined : build);
  checkCount('columns', schema.fields.length);
  const config = bedColumnConfig(schema.fields);
  const recipe = { kind: 'bed', schema } as const;
  const format = bedRecordFormat(recipe);
  return {
    format: 'bed',
    sampleNames: [],
    config,
    details: {
      profile: schema.profile,
      schemaSource: schema.source,
      genomeBuild: genomeBuild ?? 'hg38',
      genomeBuildAssumed: !genomeBuild,
      otherGenome:
        schema.otherGenome ?? (build === 'other' ? `"${accession}" is a sequence of another build` : undefined),
    },
    recipe,
    spanSql: bedSpanSql(config),
    preview: previewOf(file, format, await firstRecords(file, format)),
  };
}
