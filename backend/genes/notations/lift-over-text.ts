// One line of a pasted list, in both builds.
import { GENOME_BUILDS } from '#shared/genome-build';
import type { GenomicRange, GenomicVariant, LiftoverEntry } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import { HttpError } from '../../http/http-error.ts';
import { liftRange, liftVariant } from '../lift-over.ts';
import { rangeOf } from '../variant-alleles.ts';
import { checkRange, convertNotation, type ConversionContext } from './convert-notation.ts';
import { readNotation, sequenceNamed } from './read-notation.ts';

type Sources = Omit<ConversionContext, 'genome'>;

interface Reading extends Pick<LiftoverEntry, 'type' | 'ref' | 'alt' | 'note'> {
  build: GenomeBuild;
  locus: GenomicRange;
  /** In the other build. */
  lifted?: GenomicRange;
}

const NUMBER = String.raw`(\d{1,3}(?:,\d{3})+|\d+)`;
/** A single "." between digits may group thousands, so it does not part two positions. */
const PLACE = new RegExp(String.raw`^(NC_\d+\.\d+|[A-Z\d]+)[^A-Z\d]+${NUMBER}(?:(?:[^A-Z\d.]|\.\.)+${NUMBER})?$`);

/** A text that names no build counts in `from`, and a name that counts along our gene models in theirs, hg38. */
export async function liftOverText(text: string, from: GenomeBuild, sources: Sources): Promise<LiftoverEntry> {
  try {
    const reading = (await readPlace(text, from)) ?? (await readVariant(text, from, sources));
    const { build, locus, lifted, ...rest } = reading;
    const [source, target] = build === from ? [locus, lifted] : [lifted, locus];
    return { query: text, ...rest, source, target };
  } catch (error) {
    if (!(error instanceof HttpError)) throw error;
    return { query: text, type: 'UNKNOWN' };
  }
}

async function readPlace(text: string, from: GenomeBuild): Promise<Reading | undefined> {
  const [, name = '', first = '', last] = PLACE.exec(text.trim().toUpperCase()) ?? [];
  const sequence = sequenceNamed(name);
  if (!sequence) return undefined;
  const { chr, build = from } = sequence;
  const [start, end] = [positionOf(first), positionOf(last ?? first)];
  if (start > end) throw new HttpError(400, 'The interval ends before it starts.');
  const locus = { chr, start, end };
  checkRange(locus, build);
  return { type: last ? 'INTERVAL' : 'POINT', build, locus, lifted: await liftRange(locus, otherThan(build)) };
}

async function readVariant(text: string, from: GenomeBuild, sources: Sources): Promise<Reading> {
  const notation = readNotation(text.trim());
  const isName = !notation || notation.kind === 'named' || notation.kind === 'rs';
  const build = isName ? 'hg38' : (notation.build ?? from);
  const { variants, note } = await convertNotation(text, { genome: build, ...sources });
  const [variant, ...others] = variants;
  if (!variant) throw new HttpError(404, 'This text stands for no variant.');
  if (others.length > 0) return { ...(await readCommonPlace(variants, build)), note };

  const lifted = await liftVariant(variant, otherThan(build), await sources.browserData.sequenceIfUsable());
  const { ref, alt } = variant;
  return { type: 'VARIANT', build, locus: rangeOf(variant), lifted: lifted && rangeOf(lifted), ref, alt, note };
}

/** An rs number can have several alleles: its place is certain, and none of them is. */
async function readCommonPlace(variants: GenomicVariant[], build: GenomeBuild): Promise<Reading> {
  const [place, another] = new Set(variants.map(({ chr, pos }) => `${chr}:${pos}`));
  const reading = another ? undefined : await readPlace(place ?? '', build);
  if (!reading) throw new HttpError(404, 'This text stands for variants at several places.');
  return reading;
}

const positionOf = (digits: string) => Number(digits.replaceAll(',', ''));

const otherThan = (build: GenomeBuild) => GENOME_BUILDS.find((one) => one !== build) ?? build;
