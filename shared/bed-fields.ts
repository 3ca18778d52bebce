// The columns of a BigBed file. The page types a window by this rule and the backend the whole file, so both agree.
import type { BedFieldDescriptor } from '#shared/local-import';

type FieldType = BedFieldDescriptor['type'];

export const STANDARD_BED_COLUMNS: readonly { name: string; type: FieldType }[] = [
  { name: 'chrom', type: 'STRING' },
  { name: 'chromStart', type: 'INTEGER' },
  { name: 'chromEnd', type: 'INTEGER' },
  { name: 'name', type: 'STRING' },
  { name: 'score', type: 'INTEGER' },
  { name: 'strand', type: 'STRING' },
  { name: 'thickStart', type: 'INTEGER' },
  { name: 'thickEnd', type: 'INTEGER' },
  { name: 'itemRgb', type: 'STRING' },
  { name: 'blockCount', type: 'INTEGER' },
  { name: 'blockSizes', type: 'STRING' },
  { name: 'blockStarts', type: 'STRING' },
];

const DECLARATION = /^\s*([a-z]\w*)(\[\w+\]|\s*\([^)]*\))?\s+([a-z_]\w*)\s*;(?:\s*"([^"]*)")?/i;
const INTEGER_TYPES = new Set(['byte', 'ubyte', 'short', 'ushort', 'int', 'uint', 'long', 'ulong', 'bigint']);
const FLOAT_TYPES = new Set(['float', 'double']);
/** The colour ("255,0,0") and the block lists ("567,488,") are declared as integers but hold several. */
const LIST_POSITIONS = new Set([9, 11, 12]);

/** The columns that the autoSql text declares, or the standard ones when it does not describe every column. */
export function bigBedFields(autoSql: string, fieldCount: number): BedFieldDescriptor[] {
  const declared = autoSql
    .split('\n')
    .map((line) => DECLARATION.exec(line))
    .filter((match) => match !== null)
    .map(([, typeWord = '', size, name = '', description], index): BedFieldDescriptor => {
      const standard = index < STANDARD_BED_COLUMNS.length;
      const scalar = scalarType(typeWord.toLowerCase());
      const holdsList = size !== undefined || (scalar === 'INTEGER' && LIST_POSITIONS.has(index + 1));
      const type = holdsList ? 'STRING' : scalar;
      return { name, label: name, type, description: description ?? null, standard };
    });
  return declared.length === fieldCount ? declared : Array.from({ length: fieldCount }, (_, at) => generatedField(at));
}

/** The names of all columns that an autoSql text declares, the three of the place first. */
export function parseAutoSqlFieldNames(autoSql: string): string[] {
  return autoSql.split('\n').flatMap((line) => DECLARATION.exec(line)?.[3] ?? []);
}

function scalarType(typeWord: string): FieldType {
  if (INTEGER_TYPES.has(typeWord)) return 'INTEGER';
  return FLOAT_TYPES.has(typeWord) ? 'FLOAT' : 'STRING';
}

function generatedField(index: number): BedFieldDescriptor {
  const standardColumn = STANDARD_BED_COLUMNS[index];
  const { name, type } = standardColumn ?? { name: `column_${index + 1}`, type: 'STRING' };
  return { name, label: name, type, standard: standardColumn !== undefined };
}

export function bedValue(text: string | undefined, type: FieldType): string | number | null {
  if (text === undefined || text === '' || text === '.') return null;
  if (type === 'STRING') return text;
  const number = type === 'INTEGER' ? Number.parseInt(text, 10) : Number.parseFloat(text);
  return Number.isFinite(number) ? number : null;
}
