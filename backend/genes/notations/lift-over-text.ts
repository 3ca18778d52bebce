// One line of a pasted list, in both builds.
import { GENOME_BUILDS } from '#shared/genome-build';
import type { GenomicRange, GenomicVariant, LiftoverEntry } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import { otherReadingsNote } from '#shared/other-readings';
import { plainText } from '#shared/variant-text';
import { HttpError } from '../../http/http-error.ts';
import { BUILT_IN } from '../data-sets.ts';
import { liftBases, liftRange, liftVariant } from '../lift-over.ts';
import { rangeOf } from '../variant-alleles.ts';
import { checkRange, convertNotation, NoNotation, type ConversionContext } from './convert-notation.ts';
import { LONGEST_TEXT, readNotation, sequenceNamed } from './read-notation.ts';

type Sources = Omit<ConversionContext, 'genome'>;

interface Reading extends Pick<LiftoverEntry, 'type' | 'ref' | 'alt' | 'note'> {
  build: GenomeBuild;
  locus: GenomicRange;
  /** In the other build. */
  lifted?: GenomicRange;
}

/** Any sign may part the numbers, but for a single "." between positions, which may group thousands. */
const PLACE = /^(NC_\d+\.\d+|[A-Z\d]+)[^A-Z\d]+(\d+)(?:(?:[^A-Z\d.]|\.\.)+(\d+))?$/;
const UNCERTAIN_PLACES = [
  // One number without its chromosome, as in "17,578,406".
  /^\d{1,3}[,.]\d{3}(?!\d)/,
  // A blank can group thousands as well as part two positions, as in "1:226 811". A tab never groups.
  /(?<!\d)\d{1,3}(?:[^\S\t]|['’])\d{3}[\s,;]*$/,
  // A PDF breaks a line within a number, as in "7:140,453,".
  /(?<![\d,])\d{1,3},\d{3},$/,
];

/** A text that names no build counts in `from`, and a name that counts along our gene models in theirs, hg38. */
export async function liftOverText(text: string, from: GenomeBuild, sources: Sources): Promise<LiftoverEntry> {
  try {
    if (text.length > LONGEST_TEXT) throw new NoNotation(text);
    const reading = (await readPlace(text, from)) ?? (await readVariant(text, from, sources));
    const { build, locus, lifted, ...rest } = reading;
    const [source, target] = build === from ? [locus, lifted] : [lifted, locus];
    return { query: text, ...rest, source, target };
  } catch (error) {
    if (!(error instanceof HttpError)) throw error;
    // Of a text in no notation there is nothing more to say.
    return { query: text, type: 'UNKNOWN', note: error instanceof NoNotation ? undefined : error.message };
  }
}

async function readPlace(text: string, from: GenomeBuild): Promise<Reading | undefined> {
  if (UNCERTAIN_PLACES.some((form) => form.test(text.trim()))) {
    throw new HttpError(400, 'It is not certain where this position begins and ends. Write it like chr7:140453136.');
  }
  const [, name = '', first, last] = PLACE.exec(plainText(text).toUpperCase()) ?? [];
  const sequence = sequenceNamed(name, from);
  if (!sequence) return undefined;
  const { chr, build = from } = sequence;
  const [start, end] = [Number(first), Number(last ?? first)];
  if (start > end) throw new HttpError(400, 'The interval ends before it starts.');
  const locus = { chr, start, end };
  checkRange(locus, build);
  const lifted = await liftRange(locus, otherThan(build));
  const note = lifted ? undefined : BUILT_IN['lift-over'].note;
  return { type: last ? 'INTERVAL' : 'POINT', build, locus, lifted, note };
}

async function readVariant(text: string, from: GenomeBuild, sources: Sources): Promise<Reading> {
  const notation = readNotation(text.trim(), from);
  const isName = !notation || notation.kind === 'named' || notation.kind === 'rs';
  const build = isName ? 'hg38' : (notation.build ?? from);
  const { variants, note } = await convertNotation(text, { genome: build, ...sources });
  const [variant, ...others] = variants;
  if (!variant) throw new HttpError(404, 'This text stands for no variant.');
  const common = others.length > 0 && (await readCommonPlace(variants, build));
  if (common) return { ...common, note: joined(note, common.note) };
  const remark = joined(otherReadingsNote({ variants }), note);
  const [other, locus] = [otherThan(build), rangeOf(variant)];
  const lifted = await liftVariant(variant, other, await sources.browserData.sequenceIfUsable());
  const { ref, alt } = variant;
  const found = { type: 'VARIANT', build, locus, ref, alt } as const;
  if (lifted) return { ...found, lifted: rangeOf(lifted), note: remark };
  const hasPlace = await liftBases(locus, other);
  const reason = hasPlace ? `The reference of ${other} is not ${ref} there.` : BUILT_IN['lift-over'].note;
  return { ...found, note: joined(remark, reason) };
}

const joined = (...notes: (string | undefined)[]) => notes.filter(Boolean).join(' ') || undefined;

/** An rs number can have several alleles: its place is certain, and none of them is. */
async function readCommonPlace(variants: GenomicVariant[], build: GenomeBuild): Promise<Reading | undefined> {
  const [place, another] = new Set(variants.map(({ chr, pos }) => `${chr}:${pos}`));
  return another ? undefined : readPlace(place ?? '', build);
}

const otherThan = (build: GenomeBuild) => GENOME_BUILDS.find((one) => one !== build) ?? build;
