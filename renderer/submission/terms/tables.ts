// What the columns of a pasted table say. Its rows are findings, and a column may be another person's.
import { answerOf, holdsDenial, inWords } from './answers';
import { type CutLine, isGene, type Piece } from './line-cutter';
import { type PastedLine, tidied } from './pasted-lines';
import { namesPeople, personNamedBy } from './people';

export type ReadLine = PastedLine & CutLine;

/** "+ (mild)" and "yes, since birth" are ticks too. */
const FIRST_WORD = /^\s*[^\s,;(]+/;

const isRow = ({ cells }: PastedLine) => cells.length > 1;
const firstAnswerOf = (cell: string) => answerOf(FIRST_WORD.exec(cell)?.[0] ?? '');
const isTick = (cell: string) => firstAnswerOf(cell) === 'yes';
const namesFinding = ({ terms, cause }: Piece) => cause !== undefined || terms.some((term) => !isGene(term));
/** A sign or a letter may stand in many cells. */
const isIn =
  (cell: string) =>
  ({ text }: Piece) =>
    text.length > 2 ? cell.includes(text) : cell.trim() === text;

/** In which columns a row has ticks. None when it names nothing that they could tell of. */
export function ticksOf(line: ReadLine): number[] {
  const namesSomething = line.codes.length > 0 || line.texts.some(({ terms }) => terms.length > 0);
  return isRow(line) && namesSomething ? line.cells.flatMap((cell, column) => (isTick(cell) ? column : [])) : [];
}

/** Case series also list the people below each other, under the names of the findings. */
export function withFindingsInRows(lines: ReadLine[]): PastedLine[] {
  return [...Map.groupBy(lines, ({ block }) => block).values()].flatMap((block) => {
    const [names, ...people] = block.filter(isRow);
    const isTurned = names?.cells.some(
      (cell, column) =>
        [...names.codes, ...names.texts].filter(isIn(cell)).some(namesFinding) &&
        people.some(({ cells }) => answerOf(cells[column] ?? '')),
    );
    if (!names || !isTurned || names.cells.some((cell) => answerOf(cell))) return block;
    // The first names the people, and no findings: "Patient", "Family".
    const rows = names.cells.map((name, column) => [
      column === 0 && people.some(({ cells }) => !answerOf(cells[0] ?? '')) ? '' : name,
      ...people.map(({ cells }) => cells[column] ?? ''),
    ]);
    return [...block.filter((line) => !isRow(line)), ...rows.map((cells) => withCells(names, cells))];
  });
}

/**
 * A code, a name or a tick takes along the heading of its column where that denies or speaks of a relative: "x (Mother)"
 * is no tick for the patient. The other findings of its row keep their own columns' word.
 */
export function underHeadings(lines: ReadLine[]): PastedLine[] {
  let headings: string[] = [];
  let lastBlock: number | undefined;
  let people: string[] = [];
  return lines.flatMap((line) => {
    if (!isRow(line)) return line;
    const beginsTable = line.block !== lastBlock;
    lastBlock = line.block;
    const isHeading = beginsTable && !line.codes.length && !line.texts.some(namesFinding);
    // Below an empty row the columns are still the same people's, unless they are named anew.
    if (isHeading && (headings.length === 0 || !line.texts.some(({ answer }) => answer))) {
      // Some programs leave out the name of the first column.
      const isShort = lines.some(({ block, cells }) => block === line.block && widthOf(cells) > widthOf(line.cells));
      headings = (isShort ? ['', ...line.cells] : line.cells).map((cell) => inWords(cell).trim());
      return { ...line, isHeading };
    }
    // A cell that spans several rows is written in the first.
    const named = peopleOf(headings, line);
    people = named.length > 0 ? named : people;
    return rowUnder(headings, { ...line, people });
  });
}

/** They stand before their finding, or above what is told of them. */
function peopleOf(headings: string[], { cells, codes, texts }: ReadLine): string[] {
  const isFinding = cells.map((cell) => [...codes, ...texts].filter(isIn(cell)).some(namesFinding));
  const before = cells
    .slice(0, Math.max(isFinding.indexOf(true), 0))
    .map((cell, column) => (namesPeople(headings[column] ?? '') ? cell.trim() : personNamedBy(cell)));
  const above = headings.filter((_, column) => {
    const cell = cells[column] ?? '';
    return isFinding[column] || (cell.trim() && firstAnswerOf(cell) !== 'no');
  });
  // The names behind the first are the parents'.
  return [...before.filter(Boolean).slice(0, 1), ...above.map(personNamedBy)].filter((name) => name !== undefined);
}

const widthOf = (cells: string[]) => cells.findLastIndex((cell) => cell.trim()) + 1;

function rowUnder(headings: string[], line: ReadLine): PastedLine[] {
  const { cells, codes, texts } = line;
  const isDenied = cells.map((cell, column) => cell.trim() !== '' && isOthers(headings[column] ?? ''));
  if (!isDenied.includes(true)) return [line];
  const isFinding = cells.map((cell) => [...codes, ...texts].filter(isIn(cell)).some(namesFinding));
  const finding = isFinding.indexOf(true);
  const tellsOfPatient = cells.some(
    (cell, column) =>
      column > finding && !isDenied[column] && texts.filter(isIn(cell)).some(({ terms }) => terms.length === 0),
  );
  const withHeading = (cell: string, column: number) => `${cell.trim()} (${headings[column]})`;
  const own = cells.map((cell, column) => {
    if (!isDenied[column]) return cell;
    if (isFinding[column]) return '';
    const isRelatives = answerOf(headings[column] ?? '') !== 'no';
    const answer = firstAnswerOf(cell);
    // What a relative lacks, the patient may have.
    if (isRelatives && answer === 'no' && tellsOfPatient) return '';
    // A sheet of samples has the parents' names before or beside the patient's codes.
    const isName = isRelatives && !answer && (tellsOfPatient || column < finding);
    return isName ? cell : withHeading(cell, column);
  });
  const apart = cells.flatMap((cell, column) =>
    isDenied[column] && isFinding[column] ? [{ ...withCells(line, [withHeading(cell, column)]), cells: [] }] : [],
  );
  return [...(own.some((cell) => cell.trim()) ? [{ ...withCells(line, own), cells }] : []), ...apart];
}

/** Whether a column tells what the patient lacks, or what somebody else has. "Father ID" only says who he is. */
const isOthers = (heading: string) =>
  answerOf(heading) === 'no' || (holdsDenial(heading) && !/\b(?:ids?|names?|samples?)\b/i.test(heading));

function withCells({ block, people }: PastedLine, cells: string[]): PastedLine {
  const raw = cells.join('\t').trim();
  return { text: tidied([raw])[0] ?? raw, raw, block, cells, people };
}
