/*
 * Unpacks a gzipped coverage report and turns its loosely typed JSON into genes with their exons.
 * Broken structure, such as a transcript without an exon list, throws and rejects the whole file,
 * while missing names become empty text and unusable percentages undefined.
 */
import { isRecord, parsePythonJson } from '#shared/json';

/** The percentage that reaches each sequencing depth. */
export type DepthMap = Readonly<Partial<Record<number, number>>>;

export interface CoverageExon {
  id: string;
  number: number;
  chromosome: string;
  start: number;
  end: number;
  coverage: DepthMap;
}

export interface CoverageGene {
  id: string;
  symbol: string;
  transcript: string;
  transcriptCoverage: DepthMap;
  cdsCoverage: DepthMap;
  exons: CoverageExon[];
}

/** Reads a pipeline's "coverage-per-transcript.json.gz". */
export async function readCoverageFile(bytes: ArrayBuffer): Promise<CoverageGene[]> {
  // Tested with `typeof`, since naming an undeclared global directly would throw a ReferenceError
  // instead of this message.
  if (typeof DecompressionStream === 'undefined') {
    throw new Error('Gzip decompression is not supported in this browser.');
  }
  const unpacked = new Response(bytes).body?.pipeThrough(new DecompressionStream('gzip'));
  const entries = parsePythonJson(await new Response(unpacked).text());
  if (!Array.isArray(entries)) throw new Error('The file holds no list of transcripts.');
  return entries.map(geneOf);
}

function geneOf(entry: unknown): CoverageGene {
  if (!isRecord(entry) || !Array.isArray(entry['exons'])) throw new Error('A transcript has no list of exons.');
  const symbol = textOf(entry['gene']);
  const transcript = textOf(entry['transcript_id']);
  // The id joins symbol and transcript, because one gene can appear with several transcripts.
  return {
    id: `${symbol}:${transcript}`,
    symbol,
    transcript,
    transcriptCoverage: depthMapOf(entry['transcript_coverage']),
    cdsCoverage: depthMapOf(entry['cds_coverage']),
    exons: entry['exons'].map(exonOf),
  };
}

function exonOf(entry: unknown): CoverageExon {
  // An entry that is no record becomes an empty one, so it fails the check below with the same
  // message.
  const { exon_number: number, chrom, start, end, coverage } = isRecord(entry) ? entry : {};
  if (typeof number !== 'number' || typeof start !== 'number' || typeof end !== 'number') {
    throw new Error('An exon has no number or no position.');
  }
  // This id is unique only within its transcript.
  return { id: `e${number}`, number, chromosome: textOf(chrom), start, end, coverage: depthMapOf(coverage) };
}

function textOf(value: unknown): string {
  // A chromosome written as the number 17 becomes "17".
  return typeof value === 'string' || typeof value === 'number' ? `${value}` : '';
}

/** What is not a number is no value: a null would otherwise compare as 0 %. */
function depthMapOf(value: unknown): DepthMap {
  const map: Record<number, number | undefined> = {};
  for (const [depth, percent] of Object.entries(isRecord(value) ? value : {})) {
    // Keys that are not all digits are skipped. A depth with a null percentage keeps its key, with
    // undefined as its value.
    if (/^\d+$/.test(depth)) map[Number(depth)] = typeof percent === 'number' ? percent : undefined;
  }
  return map;
}
