// When a text in a file is the one that a filter names. Case counts, but a well-known fact is found however the file
// writes it. Where they can be, the spellings are listed and not the cells converted: that is far quicker.
import { termSpellings } from '#shared/consequence-terms';
import type { ColumnSemantic } from '#shared/enumerations';
import { folded } from '#shared/folded';
import type { ColumnConfigEntry } from '#shared/table-database';
import { isAmongChromosomesSql, isChromosome } from './chromosome-names.ts';
import { clinvarWords } from './clinvar-codes.ts';
import { factOf } from './column-facts.ts';
import { cellSql, textSql, valueKind } from './columns.ts';
import { quoteText, type Bind } from './sql.ts';

const RS_NUMBER = /^rs\d+$/i;
const TRANSCRIPT = /^([NX][MRP]_|ENS[A-Z]*[TGP])\d+(\.\d+)?$/i;

/** Result files and the variant browser write these in words. */
export const NAMED_GENOTYPES: ReadonlyMap<string, string> = new Map([
  ['0/1', 'REF/ALT'],
  ['1/0', 'REF/ALT'],
  ['1/1', 'ALT/ALT'],
]);

/**
 * Calls that may be the wanted one. They are found, but not excluded: "not homozygous" must not hide a boy's variant.
 * Where a line of several alleles was split, "0/." is a parent who has another allele and not this one.
 */
const POSSIBLE_CALLS: Record<string, string[]> = {
  '0/0': ['./0', '0/.', '.|0', '0|.'],
  '0/1': ['./1', '1/.', '.|1', '1|.'],
  '1/1': ['1'],
};

/**
 * SQL: what a call of three alleles or more amounts to, and NULL for any other. That of a tumour names every allele that
 * was found, and a row stands for one of them.
 */
function callOfManySql(text: string): string {
  const [isOther, isOwn] = ['0', '1'].map((allele) => `contains(${text}, '${allele}')`);
  return `if(length(${text}) > 4 AND regexp_full_match(${text}, '[01.]([/|][01.]){2,}'), CASE WHEN ${isOther} AND ${isOwn} THEN '0/1' WHEN contains(${text}, '.') THEN NULL WHEN ${isOwn} THEN '1/1' ELSE '0/0' END, NULL)`;
}

const ROLE_SEPARATORS: Partial<Record<ColumnSemantic, string>> = { DBSNP_ID: ';,', RECORD_ID: ';,', FILTER: ';' };
/** "Pathogenic/Likely_pathogenic|risk_factor" is each of the three. */
const SIGNIFICANCE_SEPARATORS = ',/|&';

/** Writes the test that a text of the column is one of the wanted. */
export function equalsAnySql(
  column: ColumnConfigEntry,
  wanted: string[],
  bind: Bind,
  { excludes = false } = {},
): (text: string) => string {
  const listed = (texts: string[]) => [...new Set(texts)].map(bind).join();
  if (isChromosome(column)) return isAmongChromosomesSql(wanted, bind);
  const fact = factOf(column);
  if (fact === 'significance')
    return (text) =>
      `${foldedSql(text)} IN (${listed(wanted.flatMap((one) => [folded(one), folded(clinvarWords(one))]))})`;

  const whole = listed(wanted.flatMap((text) => spellings(column, text)));
  const tests = [(text: string) => `${text} IN (${whole})`];
  const unversioned = wanted.filter((text) => TRANSCRIPT.test(text) && !text.includes('.'));
  if (unversioned.length > 0) {
    const stems = listed(unversioned.map((text) => text.toUpperCase()));
    tests.push((text) => `split_part(${text}, '.', 1) IN (${stems})`);
  }
  // "deleterious" is also "deleterious(0.01)", and "c.1849G>T" also "NM_004972.4:c.1849G>T".
  if (fact === 'prediction') tests.push((text) => `split_part(${text}, '(', 1) IN (${whole})`);
  if (fact === 'hgvs') tests.push((text) => `split_part(${text}, ':', 2) IN (${whole})`);
  if (fact === 'genotype') {
    tests.push((text) => `coalesce(${callOfManySql(text)} IN (${whole}), FALSE)`);
    const possible = excludes ? [] : wanted.flatMap((call) => POSSIBLE_CALLS[unphasedCall(call)] ?? []);
    if (possible.length > 0) tests.push((text) => `${text} IN (${listed(possible)})`);
  }
  return (text) => `(${tests.map((test) => test(text)).join(' OR ')})`;
}

function spellings(column: ColumnConfigEntry, text: string): string[] {
  const upper = text.toUpperCase();
  if (RS_NUMBER.test(text)) return ['rs', 'RS', 'Rs', 'rS'].map((prefix) => prefix + text.slice(2));
  // A file that gives no version may mean any.
  if (TRANSCRIPT.test(text)) return [text, upper, upper.replace(/\.\d+$/, '')];
  switch (factOf(column)) {
    case 'hgnc': {
      const number = upper.replace(/^HGNC:/, '');
      return [text, number, `HGNC:${number}`];
    }
    case 'consequence':
      return [text, ...termSpellings(text)];
    case 'impact':
      return [text, upper];
    case 'gene':
      // Symbols are in capitals, but for those like C9orf72.
      return [text, upper.replace(/(?<=^C(\d+|X|Y))ORF/, 'orf')];
    case 'genotype': {
      // Callers phase the calls that they can. Who asks for "0/1" means "1|0" too.
      const call = unphasedCall(text);
      const [, a, b] = /^(.)\/(.)$/.exec(call) ?? [];
      // Some callers know that a man has one X. His "0" is no less the reference than his wife's "0/0".
      const single = call === '0/0' ? ['0'] : [];
      return a ? [call, `${b}/${a}`, `${a}|${b}`, `${b}|${a}`, NAMED_GENOTYPES.get(call) ?? call, ...single] : [text];
    }
    default:
      return [text];
  }
}

function unphasedCall(text: string): string {
  const call = NAMED_GENOTYPES.entries().find(([, word]) => word === text)?.[0] ?? text;
  return call === '1/0' ? '0/1' : call;
}

export function foldedSql(text: string): string {
  return `replace(lower(${text}), ' ', '_')`;
}

/** For a text that can hold several values, such as the ID "rs11;rs12". */
export function separatedItems(column: ColumnConfigEntry): { areSeveralSql: string; listSql: string } | undefined {
  const [first, ...others] = valueKind(column) === 'text' ? separatorsOf(column) : '';
  if (first === undefined) return undefined;
  const isSignificance = factOf(column) === 'significance';
  // "perhaps another allele's, Pathogenic"
  const cell = isSignificance ? `replace(${textSql(column)}, ', ', ',')` : textSql(column);
  const text = others.reduce((sql, other) => `replace(${sql}, ${quoteText(other)}, ${quoteText(first)})`, cell);
  return {
    areSeveralSql: `(${[first, ...others].map((mark) => `contains(${cell}, ${quoteText(mark)})`).join(' OR ')})`,
    listSql: `string_split(${text}, ${quoteText(first)})`,
  };
}

function separatorsOf(column: ColumnConfigEntry): string {
  if (factOf(column) === 'significance') return SIGNIFICANCE_SEPARATORS;
  return column.multiValued ? '' : (column.itemSeparators ?? (column.role && ROLE_SEPARATORS[column.role]) ?? '');
}

/** SQL: the list of the values by which "=" finds a row; none where that is just the cell. */
export function findingValuesSql(column: ColumnConfigEntry): string | undefined {
  const cell = cellSql(column);
  if (factOf(column) === 'genotype') {
    const unphased = `least(${cell}[1], ${cell}[3]) || '/' || greatest(${cell}[1], ${cell}[3])`;
    const possible = `CASE ${unphased} WHEN './0' THEN '0/0' WHEN './1' THEN '0/1' END`;
    return `CASE length(${cell}) WHEN 3 THEN [${unphased}, if(${cell}[2] = '|', ${cell}, NULL), ${possible}] WHEN 1 THEN [${cell}, if(${cell} IN ('0', '1'), ${cell} || '/' || ${cell}, NULL)] ELSE if(${cell} IS NULL, NULL, [${cell}, ${callOfManySql(cell)}]) END`;
  }
  return separatedItems(column)?.listSql ?? (column.multiValued ? cell : undefined);
}
