// The Human Phenotype Ontology and the genes of its terms, from the two files as they are published.
import { open } from 'node:fs/promises';
import { genesByNcbiId, mainGene, type Gene } from '../genes.ts';
import { UnusableFile } from './user-file.ts';

export interface HpoTerm {
  /** Like "HP:0001250". */
  id: string;
  name: string;
  definition?: string;
  synonyms: string[];
  parents: string[];
  children: string[];
  isObsolete: boolean;
}

export interface Ontology {
  /** Its `data-version`. */
  version?: string;
  /** The terms that are in use. */
  terms: HpoTerm[];
  /** Also knows obsolete terms. An old id gives the term that it was merged into. */
  byId: ReadonlyMap<string, HpoTerm>;
}

/** A gene that the reference data lacks keeps the file's symbol. */
export interface HpoGene {
  symbol: string;
  gene?: Gene;
}

/** By the term's id. A term has the genes of the terms below it too. */
export type HpoGenes = ReadonlyMap<string, ReadonlySet<HpoGene>>;

export async function readOntology(path: string): Promise<Ontology> {
  await using file = await open(path);
  const [header = '', ...stanzas] = (await file.readFile('utf8')).split(/^(?=\[\w+\]\s*$)/m);
  const read = stanzas.filter((stanza) => stanza.startsWith('[Term]')).map(readTerm);
  if (read.length === 0) throw new UnusableFile(path, 'it holds no terms.');
  if (read.some(({ term }) => !term.id || !term.name))
    throw new UnusableFile(path, 'one of its terms has no id or no name.');

  const byId = new Map(read.map(({ term }) => [term.id, term]));
  const inUse = read.filter(({ term }) => !term.isObsolete);
  for (const { term, oldIds } of inUse) {
    for (const id of oldIds) if (byId.get(id)?.isObsolete !== false) byId.set(id, term);
    for (const id of term.parents) byId.get(id)?.children.push(term.id);
  }
  for (const { term, replacedBy } of read) {
    const successor = replacedBy && byId.get(replacedBy);
    if (byId.get(term.id)?.isObsolete && successor && !successor.isObsolete) byId.set(term.id, successor);
  }
  return { version: valuesOf(header, 'data-version')[0], terms: inUse.map(({ term }) => term), byId };
}

function valuesOf(stanza: string, tag: string): string[] {
  return stanza.split('\n').flatMap((line) => (line.startsWith(`${tag}:`) ? line.slice(tag.length + 1).trim() : []));
}

const ESCAPES: Record<string, string> = { n: '\n', t: '\t', W: ' ' };
/** Any line may end in {modifiers} and a "! comment". */
const TRAILING_REMARK = /\s+(\{\w+=.*|!.*)$/;

function readTerm(stanza: string): { term: HpoTerm; oldIds: string[]; replacedBy?: string } {
  const unescaped = (text: string) => text.replace(/\\(.)/g, (_, sign: string) => ESCAPES[sign] ?? sign);
  const ids = (tag: string) => [...new Set(valuesOf(stanza, tag).map((value) => value.replace(/[\s!{].*/, '')))];
  const quoted = (tag: string) =>
    valuesOf(stanza, tag)
      .flatMap((value) => /^"((?:\\.|[^"\\])*)"/.exec(value)?.[1] ?? [])
      .map(unescaped);
  const term = {
    id: ids('id')[0] ?? '',
    name: unescaped(valuesOf(stanza, 'name')[0]?.replace(TRAILING_REMARK, '') ?? ''),
    definition: quoted('def')[0],
    synonyms: quoted('synonym'),
    parents: ids('is_a'),
    children: [],
    isObsolete: ids('is_obsolete').includes('true'),
  };
  return { term, oldIds: ids('alt_id'), replacedBy: ids('replaced_by')[0] };
}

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
  return [GENE_COLUMNS, ...FORMER_GENE_COLUMNS]
    .map((columns) => columns.map((name) => names.indexOf(name)))
    .find((positions) => !positions.includes(-1));
}

export async function readHpoGenes(path: string): Promise<HpoGenes> {
  await using file = await open(path);
  const byTerm = new Map<string, Set<HpoGene>>();
  // The file has a row for each disease of each gene of each term: a million rows for some thousand genes.
  const joined = new Map<string, HpoGene>();
  let columns: number[] | undefined;

  for await (const line of file.readLines()) {
    if (!columns) {
      columns = geneColumnsOf(line);
    } else if (line.trim()) {
      const fields = line.split('\t');
      const [termId, ncbiId = '', symbol] = columns.map((column) => fields[column]);
      if (!termId || symbol === undefined) throw new UnusableFile(path, 'one of its rows is incomplete.');
      const key = `${ncbiId} ${symbol}`;
      const gene = joined.get(key) ?? (await joinGene(ncbiId, symbol));
      joined.set(key, gene);
      byTerm.set(termId, (byTerm.get(termId) ?? new Set<HpoGene>()).add(gene));
    }
  }
  if (byTerm.size === 0) throw new UnusableFile(path, `it has no rows under a header with ${GENE_COLUMNS.join(', ')}.`);
  return byTerm;
}

async function joinGene(ncbiId: string, symbol: string): Promise<HpoGene> {
  const numbered = await genesByNcbiId(ncbiId.replace('NCBIGene:', ''));
  const gene = numbered.find((one) => one.symbol === symbol) ?? numbered[0] ?? (await mainGene(symbol));
  return { symbol: gene?.symbol ?? symbol, gene };
}
