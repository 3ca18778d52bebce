import type { GenomicRange } from '#shared/genome-records';
import { lazily } from '#shared/lazily';
import { dataFile } from '../data-file.ts';
import { found } from '../http/http-error.ts';
import { notInstalled } from './data-sets.ts';
import { genesIn, mainGene, type Gene } from './genes.ts';
import { readTable } from './reference-data.ts';
import type { Span } from './span-index.ts';
import type { TranscriptModel } from './transcript-model.ts';

export interface Transcript extends TranscriptModel, GenomicRange {
  /** Like TP53-201. */
  name: string;
  gene: Gene;
  /** In Ensembl's words, such as "protein_coding". */
  biotype: string;
  isCanonical: boolean;
}

/** The canonical transcripts as a BigBed of twelve columns, named by their genes. */
export const GENE_TRACK_FILE = dataFile('ideogram/genes.bb');

const TRANSCRIPT_NAME = /^(.+)-\d{3}$/;

/** A gene's Ensembl id, then a field for each transcript. */
const table = lazily(() => readTable('ideogram/transcripts', (fields) => fields.slice(1)));

/** The canonical one first. None for a gene that codes for no protein, or whose models could not be placed. */
export async function transcriptsOf(gene: Gene): Promise<Transcript[]> {
  const [fields = []] = (await table()).where(0, gene.ensemblId);
  return fields.map((field, index) => {
    const [name = '', biotype = '', strand, codingStart, codingEnd, ...steps] = field.split(',');
    const exons = exonsOf(steps.map(Number));
    return {
      name,
      gene,
      biotype,
      isCanonical: index === 0,
      chr: gene.chr,
      start: exons[0]?.start ?? 0,
      end: exons.at(-1)?.end ?? 0,
      strand: strand === '-' ? '-' : '+',
      exons,
      coding: { start: Number(codingStart), end: Number(codingEnd) },
    };
  });
}

/** The steps are the first exon's start, then the lengths of exons and introns in turn. */
function exonsOf([first = 0, ...lengths]: number[]): Span[] {
  let start = first;
  return lengths.flatMap((length, index) => {
    const span = { start, end: start + length - 1 };
    start += length;
    return index % 2 === 0 ? span : [];
  });
}

export async function transcriptsIn(range: GenomicRange): Promise<Transcript[]> {
  const ofGenes = await Promise.all((await genesIn(range)).map(transcriptsOf));
  return ofGenes.flat().filter(({ start, end }) => start <= range.end && end >= range.start);
}

/** An id of RefSeq's, Ensembl's or LRG's for a transcript or a protein. No built-in transcript stands in for one. */
export function isOutsideId(name: string): boolean {
  return /^([NX][MRP]_|ENS[TP]|LRG_)\d/i.test(name);
}

export const isTranscriptName = (name: string) => TRANSCRIPT_NAME.test(name);

export async function transcriptNamed(name: string): Promise<Transcript | undefined> {
  const gene = await mainGene(TRANSCRIPT_NAME.exec(name)?.[1] ?? '');
  return gene && (await transcriptsOf(gene)).find((one) => one.name.toUpperCase() === name.toUpperCase());
}

export async function findTranscript(name: string): Promise<Transcript> {
  if (isOutsideId(name)) throw notInstalled('transcript-ids', 404);
  return found(await transcriptNamed(name), `The transcript ${name}`);
}
