// Which page answers a text that was typed into the search box.
import type { NamedSample, ParsedQuery } from '#shared/api/variants';
import type { ParsedQueryType } from '#shared/enumerations';
import type { GenomeBuild } from '#shared/local-import';
import { plainText, readRegion } from '#shared/variant-text';
import { withoutEnd } from '#shared/without-end';
import { BUILT_IN } from '../genes/data-sets.ts';
import { findGene, NoSuchGene } from '../genes/gene-lookup.ts';
import { liftRange } from '../genes/lift-over.ts';
import { checkRange } from '../genes/notations/convert-notation.ts';
import { readNotation, sequenceNamed } from '../genes/notations/read-notation.ts';
import { isOutsideId, transcriptNamed } from '../genes/transcripts.ts';
import { HttpError } from '../http/http-error.ts';
import { queryTypeOf } from './query-type.ts';
import { readVariants, type RecordSources } from './variant-record.ts';

export interface SearchSources extends RecordSources {
  /** Those that the asker may read, the likeliest first. */
  samplesNamed(name: string): NamedSample[];
}

const TYPED_RANGE = /^(?:(DEL|DUP)[\s:_-]*)?(.*?)(DEL|DUP)?$/s;

/** A text that cannot be shown is answered too, with the reason. */
export async function parseQuery(typed: string, genome: GenomeBuild, sources: SearchSources): Promise<ParsedQuery> {
  const text = typed.trim();
  try {
    return (await asVariant(text, genome, sources)) ?? (await asRange(text, genome)) ?? (await asName(text, sources));
  } catch (error) {
    if (!(error instanceof HttpError)) throw error;
    return { type: 'ERROR', normalizedQuery: text, errorMsg: error.message };
  }
}

function page(type: ParsedQueryType, base: string, normalizedQuery: string): ParsedQuery {
  // The router reads brackets as outlets, and `encodeURIComponent` leaves them.
  const segment = encodeURIComponent(normalizedQuery).replaceAll('(', '%28').replaceAll(')', '%29');
  return { type, normalizedQuery, url: `${base}/${segment}` };
}

/** The page gets the text as it was typed, to tell of further alleles and of what the reading takes for granted. */
async function asVariant(text: string, genome: GenomeBuild, sources: RecordSources): Promise<ParsedQuery | undefined> {
  if (!readNotation(text, genome)) return undefined;
  const { notation } = await readVariants(text, genome, sources);
  return page(queryTypeOf(text, notation), `/variant/${genome}`, text);
}

async function asRange(text: string, genome: GenomeBuild): Promise<ParsedQuery | undefined> {
  const [, prefix, place = '', suffix] = TYPED_RANGE.exec(plainText(text).toUpperCase()) ?? [];
  const region = readRegion((suffix ? withoutEnd(place, /[\s:_-]/) : place).replace(/\||, /g, ' '));
  const sequence = region && sequenceNamed(region.chr, genome);
  if (!sequence) return undefined;
  const { chr, build = genome } = sequence;
  const range = { chr, start: region.start, end: region.end ?? region.start };
  if (range.end < range.start) throw new HttpError(400, 'The end lies before the start.');
  checkRange(range, build);

  const type = prefix ?? suffix;
  if (type) return page('CNV', `/cnv/${build}`, `${type} ${chr}-${range.start}-${range.end}`);
  // The page of a position shows hg38 whatever its address says.
  const placed = build === 'hg38' ? range : await liftRange(range, 'hg38');
  if (!placed) throw new HttpError(501, `It has no known place in hg38. ${BUILT_IN['lift-over'].note}`);
  return page(
    'POSITION',
    '/position/hg38',
    [placed.chr, placed.start, ...(region.end === undefined ? [] : [placed.end])].join('-'),
  );
}

/** A gene comes before a sample of the same name, and a sample before the former name of a transcript. */
async function asName(text: string, sources: SearchSources): Promise<ParsedQuery> {
  const named = await transcriptNamed(text);
  const ofTranscript = named && page('TRANSCRIPT', '/gene/hg38', named.transcript.gene.symbol);
  if (ofTranscript && named.match !== 'stand-in') return ofTranscript;
  if (isOutsideId(text)) throw new HttpError(501, `${text} is not part of this installation.`);
  try {
    const { symbol, ensemblId } = await findGene(text);
    if (/^HGNC:/i.test(text)) return page('HGNC', '/gene/hg38', symbol);
    // The page says of another name that it is one.
    const isOther = ![symbol, ensemblId].some((name) => name.toUpperCase() === text.toUpperCase());
    return page('GENE', '/gene/hg38', isOther ? text : symbol);
  } catch (error) {
    const [sample, ...others] = sources.samplesNamed(text);
    if (sample) {
      const found = page('SAMPLE', '/sample2', sample.publicId);
      return others.length ? { ...found, samples: [sample, ...others] } : found;
    }
    if (!(error instanceof NoSuchGene)) throw error;
    if (ofTranscript) return ofTranscript;
    return {
      type: 'UNKNOWN',
      normalizedQuery: text,
      errorMsg: 'Enter a variant, a gene, a region or the name of a sample.',
    };
  }
}
