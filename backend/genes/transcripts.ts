import type { GenomicRange } from '#shared/genome-records';
import { lazily } from '#shared/lazily';
import { dataFile } from '../data-file.ts';
import { found } from '../http/http-error.ts';
import { genesByEnsemblId, genesIn, isPseudogene, mainGene, type Gene } from './genes.ts';
import type { LineIndex } from './line-index.ts';
import { readLines } from './reference-data.ts';
import { searchByChromosome, type Span } from './span-index.ts';
import { codingLength, type CountedBases, type TranscriptModel } from './transcript-model.ts';

export interface Transcript extends TranscriptModel, GenomicRange {
  /** NCBI's id with its version, like "NM_000546.6". */
  name: string;
  gene: Gene;
  /** What shows one transcript of a gene shows this one: MANE Select, else the longest coding one. */
  isFirst: boolean;
  mane?: 'Select' | 'Plus Clinical';
  /** MANE's names for the same: its protein at NCBI, its transcript and its protein at Ensembl. */
  proteinId?: string;
  ensemblId?: string;
  ensemblProteinId?: string;
}

export interface FoundTranscript {
  transcript: Transcript;
  /** "stand-in" is the gene's first one for a name like "TP53-201", as transcripts were called here before. */
  match: 'exact' | 'other-version' | 'stand-in';
}

/** The first transcripts as a BigBed, named by their genes: of coding genes, MANE's and the mitochondrion's. */
export const GENE_TRACK_FILE = dataFile('refseq/genes.bb');

const FORMER_NAME = /^(.+)-\d{3}$/;

/** "NM_000546" for "NM_000546.6". */
export const withoutVersion = (id: string) => id.replace(/\.\d+$/, '');

const COLUMN = {
  id: 0,
  gene: 1,
  chr: 2,
  mane: 3,
  proteinId: 4,
  ensemblId: 5,
  ensemblProteinId: 6,
  versions: 7,
  structure: 8,
};
/** What a transcript may be named by. */
const ID_COLUMNS = [COLUMN.id, COLUMN.proteinId, COLUMN.ensemblId, COLUMN.ensemblProteinId];
const MANE: Record<string, Transcript['mane']> = { S: 'Select', P: 'Plus Clinical' };

/** A line for each transcript, those of a gene together and its first one first. */
const table = lazily(() => readLines('refseq/transcripts'));

const isFirst = (lines: LineIndex, line: number) =>
  line === 0 || lines.fields(line - 1)[COLUMN.gene] !== lines.fields(line)[COLUMN.gene];

function exonsOf(structure: string): Span[] {
  const [, , , , first, ...lengths] = structure.split(',').map(Number);
  let start = first ?? 0;
  return lengths.flatMap((length, index) => {
    const span = { start, end: start + length - 1 };
    start += length;
    return index % 2 === 0 ? span : [];
  });
}

function countedBasesOf(text: string): CountedBases {
  const [bases = 0, basesBeforeCoding = 0, codingBases = 0, ...spans] = text.split(',').map(Number);
  const stretches = spans.flatMap((start, index) =>
    index % 3 === 0 ? { start, end: spans[index + 1] ?? 0, before: spans[index + 2] ?? 0 } : [],
  );
  return { bases, basesBeforeCoding, codingBases, stretches };
}

/** In the order of `ID_COLUMNS`. MANE's have a version only where it means this very one of the transcript. */
function idsOf(lines: LineIndex, line: number): (string | undefined)[] {
  const fields = lines.fields(line);
  const versions = fields[COLUMN.versions]?.split(',') ?? [];
  return ID_COLUMNS.map((column, index) => {
    const version = versions[index];
    return version ? `${fields[column]}.${version}` : fields[column] || undefined;
  });
}

async function transcriptAt(lines: LineIndex, line: number, known?: Gene): Promise<Transcript> {
  const [, geneId = '', chr = '', mane = '', , , , , structure = '', counted] = lines.fields(line);
  const [name = '', proteinId, ensemblId, ensemblProteinId] = idsOf(lines, line);
  const [strand, codingStart, codingEnd, uncountedFrom] = structure.split(',');
  const exons = exonsOf(structure);
  return {
    name,
    gene: known ?? found((await genesByEnsemblId(geneId))[0], `The gene ${geneId}`),
    isFirst: isFirst(lines, line),
    mane: MANE[mane],
    proteinId,
    ensemblId,
    ensemblProteinId,
    chr,
    start: exons[0]?.start ?? 0,
    end: exons.at(-1)?.end ?? 0,
    strand: strand === '-' ? '-' : '+',
    exons,
    coding: codingStart ? { start: Number(codingStart), end: Number(codingEnd) } : undefined,
    uncountedFrom: uncountedFrom ? Number(uncountedFrom) : undefined,
    counted: counted ? countedBasesOf(counted) : undefined,
  };
}

/** The gene's first one first. Well-known genes have hundreds. */
export async function transcriptsOf(gene: Gene): Promise<Transcript[]> {
  const lines = await table();
  return Promise.all(lines.find(COLUMN.gene, gene.ensemblId).map((line) => transcriptAt(lines, line, gene)));
}

/** By gene: to choose among hundreds takes a hundredth of a second. */
const linesOfReports = new Map<string, number[]>();

/**
 * Along which reports count that name the gene alone, its first one first. Before MANE each gene had a standard of its own.
 * No list of those can be had, but mostly it is the longest coding transcript or the oldest, which has the lowest number.
 */
export async function transcriptsOfReports(gene: Gene): Promise<Transcript[]> {
  const lines = await table();
  const chosen = linesOfReports.get(gene.ensemblId) ?? (await chooseForReports(gene, lines));
  linesOfReports.set(gene.ensemblId, chosen);
  return Promise.all(chosen.map((line) => transcriptAt(lines, line, gene)));
}

async function chooseForReports(gene: Gene, lines: LineIndex): Promise<number[]> {
  const all = await transcriptsOf(gene);
  const coding = all.filter((one) => one.coding && one.name.startsWith('NM_'));
  const [longest] = coding.toSorted((a, b) => codingLength(b) - codingLength(a));
  const [oldest] = coding.toSorted((a, b) => numberIn(a.name) - numberIn(b.name));
  const chosen = new Set([all[0], ...all.filter(({ mane }) => mane), longest, oldest]);
  return lines.find(COLUMN.gene, gene.ensemblId).filter((_, index) => chosen.has(all[index]));
}

const numberIn = (id: string) => Number(withoutVersion(id).replace(/^\D+/, ''));

export async function firstTranscriptOf(gene: Gene): Promise<Transcript | undefined> {
  const lines = await table();
  const [line] = lines.find(COLUMN.gene, gene.ensemblId);
  return line === undefined ? undefined : transcriptAt(lines, line, gene);
}

/** Such as those of the mitochondrial tRNAs. Pseudogenes are left out. */
export async function genesWithoutTranscripts(range: GenomicRange): Promise<Gene[]> {
  const lines = await table();
  return (await genesIn(range)).filter(
    (gene) => gene.isMain && !isPseudogene(gene) && lines.find(COLUMN.gene, gene.ensemblId).length === 0,
  );
}

/** By their own range: some reach far beyond their gene's. */
const linesIn = searchByChromosome(
  async (chr) => {
    const lines = await table();
    return lines.find(COLUMN.chr, chr).map((line) => {
      const fields = lines.fields(line);
      const exons = exonsOf(fields[COLUMN.structure] ?? '');
      const isMain = !!fields[COLUMN.mane] || isFirst(lines, line);
      return { line, isMain, chr, start: exons[0]?.start ?? 0, end: exons.at(-1)?.end ?? 0 };
    });
  },
  (row) => row,
);

export async function transcriptsIn(range: GenomicRange, wanted: 'all' | 'main' = 'all'): Promise<Transcript[]> {
  const lines = await table();
  const found = (await linesIn(range)).filter(({ isMain }) => isMain || wanted === 'all');
  return Promise.all(found.map(({ line }) => transcriptAt(lines, line)));
}

/** MANE's, and the first one of each gene that MANE lacks. */
export const mainTranscriptsIn = (range: GenomicRange) => transcriptsIn(range, 'main');

/** An id of RefSeq's, Ensembl's or LRG's for a transcript or a protein. */
export function isOutsideId(name: string): boolean {
  return /^([NXY][MRP]_|ENS[TP]|LRG_)\d/i.test(name);
}

export const isTranscriptName = (name: string) => FORMER_NAME.test(name);

/** By any of its ids, in this version or else in another. An id that lies on X and on Y means the one on X. */
export async function transcriptNamed(name: string): Promise<FoundTranscript | undefined> {
  const lines = await table();
  const id = name.trim().toUpperCase();
  for (const column of isOutsideId(id) ? ID_COLUMNS : []) {
    const [line] = lines.find(column, withoutVersion(id));
    if (line === undefined) continue;
    const isExact = id === withoutVersion(id) || idsOf(lines, line).includes(id);
    return { transcript: await transcriptAt(lines, line), match: isExact ? 'exact' : 'other-version' };
  }
  const gene = await mainGene(FORMER_NAME.exec(id)?.[1] ?? '');
  const transcript = gene && (await firstTranscriptOf(gene));
  return transcript && { transcript, match: 'stand-in' };
}

export async function findTranscript(name: string): Promise<Transcript> {
  return found(await transcriptNamed(name), `The transcript ${name}`).transcript;
}
