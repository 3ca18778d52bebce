// When a text in a file is the one that a filter names. Case counts, but a gene, a chromosome, an rs number or a
// transcript is found however the file writes it. The spellings are listed, not the cells converted: that is far quicker.
import { termSpellings } from '#shared/consequence-terms';
import type { ColumnSemantic } from '#shared/enumerations';
import type { ColumnConfigEntry } from '#shared/table-database';
import { chromosomeSpellings, isChromosome } from './chromosome-names.ts';
import { quoteName, quoteText, type Bind } from './sql.ts';

const RS_NUMBER = /^rs\d+$/i;
const TRANSCRIPT = /^([NX][MRP]_|ENS[A-Z]*[TGP])\d+(\.\d+)?$/i;
const PREDICTION = /(^|_)(sift|polyphen|condel)$/i;

const CASELESS_ROLES: (ColumnSemantic | undefined)[] = ['GENE_SYMBOL', 'CONSEQUENCE', 'FUNCTIONAL_CLASS'];
const ROLE_SEPARATORS: Partial<Record<ColumnSemantic, string>> = { DBSNP_ID: ';,', RECORD_ID: ';,', FILTER: ';' };

/** Writes the test that a text of the column is one of the wanted. */
export function equalsAnySql(column: ColumnConfigEntry, wanted: string[], bind: Bind): (text: string) => string {
  const listed = (texts: string[]) => [...new Set(texts)].map(bind).join();
  if (isChromosome(column)) return (text) => `upper(${text}) IN (${listed(wanted.flatMap(chromosomeSpellings))})`;

  const whole = listed(wanted.flatMap((text) => spellings(column, text)));
  const tests = [(text: string) => `${text} IN (${whole})`];
  const unversioned = wanted.filter((text) => TRANSCRIPT.test(text) && !text.includes('.'));
  if (unversioned.length > 0) {
    const stems = listed(unversioned.map((text) => text.toUpperCase()));
    tests.push((text) => `split_part(${text}, '.', 1) IN (${stems})`);
  }
  // "deleterious" is also "deleterious(0.01)".
  if (PREDICTION.test(column.name)) tests.push((text) => `split_part(${text}, '(', 1) IN (${whole})`);
  return (text) => `(${tests.map((test) => test(text)).join(' OR ')})`;
}

function spellings(column: ColumnConfigEntry, text: string): string[] {
  const upper = text.toUpperCase();
  if (RS_NUMBER.test(text)) return ['rs', 'RS', 'Rs', 'rS'].map((prefix) => prefix + text.slice(2));
  // A file that gives no version may mean any.
  if (TRANSCRIPT.test(text)) return [text, upper, upper.replace(/\.\d+$/, '')];
  if (column.role === 'GENE_HGNC_ID' || /HGNC_ID/i.test(column.name)) {
    const number = upper.replace(/^HGNC:/, '');
    return [text, number, `HGNC:${number}`];
  }
  if (!CASELESS_ROLES.includes(column.role)) return [text];
  if (column.role === 'CONSEQUENCE') return [text, ...termSpellings(text)];
  // Symbols are in capitals, but for those like C9orf72.
  return [text, upper.replace(/(?<=^C(\d+|X|Y))ORF/, 'orf')];
}

/** For a text cell that can hold several values, such as the ID "rs11;rs12". */
export function separatedItems(column: ColumnConfigEntry): { areSeveralSql: string; listSql: string } | undefined {
  const [first, ...others] = column.itemSeparators ?? (column.role && ROLE_SEPARATORS[column.role]) ?? '';
  if (first === undefined || column.multiValued || (column.type ?? 'STRING') !== 'STRING') return undefined;
  const cell = quoteName(column.name);
  const text = others.reduce((sql, other) => `replace(${sql}, ${quoteText(other)}, ${quoteText(first)})`, cell);
  return {
    areSeveralSql: `(${[first, ...others].map((mark) => `contains(${cell}, ${quoteText(mark)})`).join(' OR ')})`,
    listSql: `string_split(${text}, ${quoteText(first)})`,
  };
}
