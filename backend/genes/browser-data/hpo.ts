// The user's own Human Phenotype Ontology and its genes, from the two files as they are published.
import { open } from 'node:fs/promises';
import { LineIndex } from '../line-index.ts';
import { Ontology, packTermRow, termNumber, type TermRow } from '../ontology.ts';
import { packGenesRow, PhenotypeGenes } from '../phenotype-genes.ts';
import { UnusableFile } from './user-file.ts';

const packed = (rows: string[][]) => new LineIndex(Buffer.from(rows.map((row) => row.join('\t')).join('\n')));

/**
 * A fault is thrown as UnusableFile, which FileMemo keeps until the file changes, so a bad
 * ontology is not parsed again for every request.
 */
export async function readOntology(path: string): Promise<Ontology> {
  await using file = await open(path);
  const { version, terms } = readObo(await file.readFile('utf8'));
  if (terms.length === 0) throw new UnusableFile(path, 'it holds no terms.');
  // Number() of the empty string that readTerm leaves for a missing id is 0, so one check refuses
  // that, a zero and text that is no number.
  if (terms.some(({ number, name }) => !Number(number) || !name))
    throw new UnusableFile(path, 'one of its terms has no id or no name.');
  return new Ontology(packed(terms.map(packTermRow)), version ?? 'of your own file');
}

/** An obsolete term that another replaces, or names among its old ids, is only an old id of that one. */
export function readObo(text: string): { version?: string; terms: TermRow[] } {
  // The lookahead splits before each "[Term]" or similar line without consuming it, so a stanza
  // still begins with its kind and the filter below can tell terms from the rest.
  const [header = '', ...stanzas] = text.split(/^(?=\[\w+\]\s*$)/m);
  const read = stanzas.filter((stanza) => stanza.startsWith('[Term]')).map(readTerm);
  // An obsolete term has a `consider` list, and even an empty one is truthy, so only terms in use
  // get in here.
  const inUse = new Map(read.flatMap((term) => (term.consider ? [] : [[term.number, term]])));
  // If obsolete 5 is replaced by 7, then 7 gains the old number 5 and the row of 5 is dropped
  // below. Where the successor is itself obsolete, nothing takes the number over.
  for (const { number, successor = '' } of read) {
    const term = inUse.get(successor);
    if (term && !term.oldNumbers.includes(number)) term.oldNumbers.push(number);
  }
  const old = new Set([...inUse.values()].flatMap(({ oldNumbers }) => oldNumbers));
  // An obsolete term that no term in use claims keeps its own row, with what to consider instead.
  const terms = read.filter(({ number, consider }) => !consider || !old.has(number));
  return { version: valuesOf(header, 'data-version')[0]?.replace(/^(?:hp\/)?releases\//, ''), terms };
}

function valuesOf(stanza: string, tag: string): string[] {
  return stanza.split('\n').flatMap((line) => (line.startsWith(`${tag}:`) ? line.slice(tag.length + 1).trim() : []));
}

const ESCAPES: Record<string, string> = { n: '\n', t: '\t', W: ' ' };
/** Any line may end in {modifiers} and a "! comment". */
const TRAILING_REMARK = /\s+(\{\w+=.*|!.*)$/;

function readTerm(stanza: string): TermRow & { successor?: string } {
  const unescaped = (text: string) => text.replace(/\\(.)/g, (_, sign: string) => ESCAPES[sign] ?? sign);
  // Cut at the first space, "!" or "{", so "HP:0000118 ! Phenotypic abnormality" gives
  // "HP:0000118". The Set drops repeated values.
  const words = (tag: string) => [...new Set(valuesOf(stanza, tag).map((value) => value.replace(/[\s!{].*/, '')))];
  const numbers = (tag: string) => words(tag).map(termNumber);
  const quoted = (tag: string) =>
    valuesOf(stanza, tag).flatMap((value) => {
      // The text ends at the first quote without a backslash before it, and the word behind it is
      // the scope: "Tall" EXACT [] gives Tall, exact. Empty texts are left out.
      const [, text, scope] = /^"((?:\\.|[^"\\])*)"\s*(\w*)/.exec(value) ?? [];
      return text ? { name: unescaped(text), isExact: scope === 'EXACT' } : [];
    });
  const isObsolete = words('is_obsolete').includes('true');
  return {
    number: numbers('id')[0] ?? '',
    name: unescaped(valuesOf(stanza, 'name')[0]?.replace(TRAILING_REMARK, '') ?? ''),
    parents: numbers('is_a'),
    oldNumbers: numbers('alt_id'),
    consider: isObsolete ? [...numbers('replaced_by'), ...numbers('consider')] : undefined,
    definition: quoted('def')[0]?.name,
    synonyms: quoted('synonym'),
    successor: isObsolete ? numbers('replaced_by')[0] : undefined,
  };
}

/**
 * The order matters: readPhenotypeGenes takes the positions apart as term, gene id, symbol, so
 * each former list must keep the same order.
 */
const GENE_COLUMNS = ['hpo_id', 'ncbi_gene_id', 'gene_symbol'];
/** Of older releases, whose first line begins with "#Format:" and spells its tabs out. */
const FORMER_GENE_COLUMNS = [
  ['hpo-id', 'entrez-gene-id', 'entrez-gene-symbol'],
  ['hpo-id', 'gene-id', 'gene-name'],
];

/** Undefined when the line is not the header. */
function geneColumnsOf(line: string): number[] | undefined {
  const names = line
    .replace(/^#(?:Format:)?/, '')
    .split(/\t|<tab>/)
    .map((name) => name.trim().toLowerCase());
  // Positions follow the wanted names, not the file: a header of hpo_id, hpo_name, ncbi_gene_id,
  // gene_symbol gives 0, 2, 3. A list with any name missing has a -1 and is passed over.
  return [GENE_COLUMNS, ...FORMER_GENE_COLUMNS]
    .map((columns) => columns.map((name) => names.indexOf(name)))
    .find((positions) => !positions.includes(-1));
}

export async function readPhenotypeGenes(path: string): Promise<PhenotypeGenes> {
  await using file = await open(path);
  // The file has a row for each disease of each gene of each term: a million rows for some thousand genes.
  const rowOfGene = new Map<string, number>();
  const byTerm = new Map<string, Set<number>>();
  let columns: number[] | undefined;

  for await (const line of file.readLines()) {
    // Lines before the header are skipped, since no column is known until it is found.
    if (!columns) {
      columns = geneColumnsOf(line);
    } else if (line.trim()) {
      const fields = line.split('\t');
      const [termId, ncbiId = '', symbol] = columns.map((column) => fields[column]);
      if (!termId || symbol === undefined) throw new UnusableFile(path, 'one of its rows is incomplete.');
      const gene = `${ncbiId.replace('NCBIGene:', '')}\t${symbol}`;
      // A new gene gets the count of genes so far as its row: 0, 1, 2. Setting a known key again
      // does not move it in the Map, so the order of the keys stays that of the row numbers stored
      // in `byTerm`.
      const row = rowOfGene.get(gene) ?? rowOfGene.size;
      rowOfGene.set(gene, row);
      byTerm.set(termId, (byTerm.get(termId) ?? new Set<number>()).add(row));
    }
  }
  // Also reached when no header was found, as then no row was ever read.
  if (byTerm.size === 0) throw new UnusableFile(path, `it has no rows under a header with ${GENE_COLUMNS.join(', ')}.`);
  const relations = [...byTerm].map(([id, genes]) => packGenesRow(termNumber(id), genes.size, genes));
  // Each key is already a finished row, id and symbol with a tab between, and must be written in
  // insertion order for the row numbers to point at it.
  return new PhenotypeGenes(packed(relations), packed([...rowOfGene.keys()].map((gene) => [gene])));
}
