// A one-sheet workbook written as its rows arrive. Spreadsheet libraries build the sheet as one string, which a
// million rows do not fit into.
import type { CellScalar } from '#shared/table-database';
import { zipBytes } from './zip.ts';

export const XLSX_MEDIA_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';
export const SHEET_ROWS = 1_048_576;
export const SHEET_COLUMNS = 16_384;

const XML = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
const SCHEMAS = 'http://schemas.openxmlformats.org';
const PART_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml';

const relationship = (type: string, target: string) =>
  `${XML}<Relationships xmlns="${SCHEMAS}/package/2006/relationships"><Relationship Id="rId1" ` +
  `Type="${SCHEMAS}/officeDocument/2006/relationships/${type}" Target="${target}"/></Relationships>`;

/**
 * The parts are written in the order of these keys, and the sheet comes last. It is a generator,
 * so no row is asked for until the small parts before it are out.
 */
export function xlsxBytes(portions: AsyncIterable<CellScalar[][]>): AsyncGenerator<Buffer> {
  return zipBytes({
    '[Content_Types].xml': [
      `${XML}<Types xmlns="${SCHEMAS}/package/2006/content-types">`,
      '<Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>',
      `<Override PartName="/xl/workbook.xml" ContentType="${PART_TYPE}.sheet.main+xml"/>`,
      `<Override PartName="/xl/worksheets/sheet1.xml" ContentType="${PART_TYPE}.worksheet+xml"/></Types>`,
    ],
    '_rels/.rels': [relationship('officeDocument', 'xl/workbook.xml')],
    'xl/workbook.xml': [
      `${XML}<workbook xmlns="${SCHEMAS}/spreadsheetml/2006/main" xmlns:r="${SCHEMAS}/officeDocument/2006/relationships">`,
      '<sheets><sheet name="Sheet1" sheetId="1" r:id="rId1"/></sheets></workbook>',
    ],
    'xl/_rels/workbook.xml.rels': [relationship('worksheet', 'worksheets/sheet1.xml')],
    'xl/worksheets/sheet1.xml': sheetXml(portions),
  });
}

/**
 * The row number runs on across portions: after a first portion of 500 rows, the next begins at
 * row 501. An empty portion leaves it as it is.
 */
async function* sheetXml(portions: AsyncIterable<CellScalar[][]>): AsyncGenerator<string> {
  yield `${XML}<worksheet xmlns="${SCHEMAS}/spreadsheetml/2006/main"><sheetData>`;
  let rowNumber = 0;
  for await (const rows of portions) yield rows.map((row) => rowXml(row, ++rowNumber)).join('');
  yield '</sheetData></worksheet>';
}

/**
 * Strings stand in their cells, so no table of shared strings has to be gathered first. A null,
 * NaN or infinite value writes no cell. The cells after it keep their columns, since each carries
 * its own reference, such as "C5".
 */
function rowXml(row: CellScalar[], rowNumber: number): string {
  const cells = row.map((cell, column) => {
    const start = `<c r="${columnLetters(column)}${rowNumber}"`;
    if (typeof cell === 'string')
      return `${start} t="inlineStr"><is><t xml:space="preserve">${xmlText(cell)}</t></is></c>`;
    if (typeof cell === 'boolean') return `${start} t="b"><v>${Number(cell)}</v></c>`;
    return Number.isFinite(cell) ? `${start}><v>${cell}</v></c>` : '';
  });
  return `<row r="${rowNumber}">${cells.join('')}</row>`;
}

/**
 * Counts from 0, in letters that have no zero, hence the "- 1": 25 is "Z", 26 is "AA", and 16383,
 * the last column of a sheet, is "XFD".
 */
function columnLetters(column: number): string {
  return (column < 26 ? '' : columnLetters(Math.floor(column / 26) - 1)) + String.fromCharCode(65 + (column % 26));
}

/**
 * Tabs and line ends become numeric references, since a parser would turn a bare carriage return
 * into a line feed. The other control characters become U+FFFD.
 */
function xmlText(text: string): string {
  // XML has no way to write most control characters.
  return text.replace(/[&<>\p{Cc}\uFFFE\uFFFF]/gu, (character) =>
    '&<>\t\n\r'.includes(character) ? `&#${character.charCodeAt(0)};` : '\uFFFD',
  );
}
