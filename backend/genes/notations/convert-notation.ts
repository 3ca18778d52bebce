// The one converter from a text to variants.
import { chromosomeLength } from '#shared/genome-build';
import type { GenomicRange, GenomicVariant } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import { HttpError } from '../../http/http-error.ts';
import type { BrowserData } from '../browser-data/browser-data.ts';
import { contradicts, type ReferenceSequence } from '../browser-data/reference-sequence.ts';
import { clinvarByRsId, clinvarEntryOf } from '../clinvar.ts';
import { BUILT_IN, missingNote } from '../data-sets.ts';
import { liftBases, liftVariant } from '../lift-over.ts';
import { lengthOf } from '../span-index.ts';
import { rangeOf, trimmed, variantIdentity } from '../variant-alleles.ts';
import { variantOfName } from './coding-name.ts';
import { leftAligned } from './left-align.ts';
import { readNotation, type Alleles, type Edit, type Named } from './read-notation.ts';

export interface NameSearch {
  genome: GenomeBuild;
  role: 'DBSNP_ID' | 'HGVS_C' | 'HGVS_P';
  text: string;
}

export interface ConversionContext {
  /** The build of the answer, and of coordinates that name none. */
  genome: GenomeBuild;
  browserData: BrowserData;
  /** The variants that have the text in the column of that role, in the open files of that build that the asker may read. */
  searchOpenFiles(search: NameSearch): Promise<GenomicVariant[]>;
}

const LONGEST_TEXT = 10_000;
const LONGEST_EDIT = 100_000;
/** The longer of the two mitochondrial sequences that are in use. */
const MITOCHONDRION_BASES = 16_571;

/** At least one variant. Refuses with 404 what is no variant, and with 501 one that needs what is not installed. */
export async function convertNotation(typed: string, context: ConversionContext): Promise<GenomicVariant[]> {
  const { genome } = context;
  const variants = await variantsOf(typed.trim(), context);
  const distinct = Map.groupBy(variants, variantIdentity)
    .values()
    .flatMap((spellings) => spellings.slice(0, 1));
  return [...distinct].map(({ chr, pos, ref, alt }) => ({ chr, pos, ref, alt, genome }));
}

async function variantsOf(text: string, context: ConversionContext): Promise<GenomicVariant[]> {
  const notation = text.length > LONGEST_TEXT ? undefined : readNotation(text);
  if (!notation) throw new HttpError(404, `"${text}" is not a variant in any notation that Mirevo reads.`);
  switch (notation.kind) {
    case 'alleles':
      return [await fromAlleles(notation, context)];
    case 'edit':
      return [await fromEdit(notation, context)];
    case 'rs':
      return fromRsId(notation.rsId, context);
    case 'named':
      return fromName(notation, text, context);
  }
}

/** The files' alleles come first: a patient's need not be the one that ClinVar knows. */
async function fromRsId(rsId: string, context: ConversionContext): Promise<GenomicVariant[]> {
  const { genome } = context;
  const inFiles = await context.searchOpenFiles({ genome, role: 'DBSNP_ID', text: rsId });
  try {
    const known = await clinvarByRsId(rsId);
    if (known.length === 0)
      throw new HttpError(501, `${rsId} is not in the built-in ClinVar list. ${missingNote('dbsnp')}`);
    return [...inFiles, ...(await Promise.all(known.map((variant) => fromHg38(variant, genome))))];
  } catch (error) {
    if (inFiles.length === 0) throw error;
    return inFiles;
  }
}

async function fromName(name: Named, text: string, context: ConversionContext): Promise<GenomicVariant[]> {
  const { genome, browserData } = context;
  try {
    const variant = await checked(await variantOfName(name), await browserData.sequenceIfUsable());
    return [await fromHg38(variant, genome)];
  } catch (error) {
    const inFiles = await context.searchOpenFiles({ genome, role: name.isProtein ? 'HGVS_P' : 'HGVS_C', text });
    if (inFiles.length === 0) throw error;
    return inFiles;
  }
}

async function fromAlleles(notation: Alleles, { genome, browserData }: ConversionContext): Promise<GenomicVariant> {
  const { build = genome, variant, asInVcf } = notation;
  checkRange(rangeOf(variant), build);
  if (build === 'hg19' && genome === 'hg19') return checked(asInVcf ? variant : trimmed(variant), undefined);

  const sequence = await browserData.sequenceIfUsable();
  const inHg38 = await checked(build === 'hg38' ? variant : await lifted(variant, 'hg38', sequence), sequence);
  return fromHg38(asInVcf ? inHg38 : await writtenAsInVcf(inHg38, sequence), genome);
}

/** Without the sequence, only ClinVar can tell the base before an indel; else one allele stays empty. */
async function writtenAsInVcf(
  variant: GenomicVariant,
  sequence: ReferenceSequence | undefined,
): Promise<GenomicVariant> {
  if (sequence?.lengthOf(variant.chr)) return leftAligned(variant, sequence);
  const change = trimmed(variant);
  return change.ref && change.alt ? change : ((await clinvarEntryOf(change)) ?? change);
}

async function fromEdit(edit: Edit, { genome, browserData }: ConversionContext): Promise<GenomicVariant> {
  const { build = genome, stated } = edit;
  checkRange(edit.range, build);
  if (lengthOf(edit.range) > LONGEST_EDIT) {
    throw new HttpError(
      404,
      `A change of more than ${LONGEST_EDIT.toLocaleString('en')} bases is not written out as alleles.`,
    );
  }
  const sequence = await browserData.sequence();
  const range = build === 'hg38' ? edit.range : await liftBases(edit.range, 'hg38');
  if (!range) throw noPlaceIn('hg38', edit.range);

  const bases = await sequence.bases(range);
  if (bases.length < lengthOf(range)) throw outsideChromosome(range);
  if (stated && stated !== bases) throw otherBases(range, bases, stated);
  const variant = { chr: range.chr, pos: range.start, ref: bases, alt: edit.altOf(bases) };
  return fromHg38(await leftAligned(await checked(variant, sequence), sequence), genome);
}

async function fromHg38(variant: GenomicVariant, into: GenomeBuild): Promise<GenomicVariant> {
  return into === 'hg38' ? variant : lifted(variant, into);
}

async function lifted(variant: GenomicVariant, into: GenomeBuild, hg38?: ReferenceSequence): Promise<GenomicVariant> {
  const placed = await liftVariant(variant, into, hg38);
  if (placed) return placed;
  if (!(await liftBases(rangeOf(variant), into))) throw noPlaceIn(into, rangeOf(variant));
  throw new HttpError(
    404,
    `${variant.chr}:${variant.pos} has no place in hg38, where the reference is not ${variant.ref}.`,
  );
}

async function checked(variant: GenomicVariant, sequence: ReferenceSequence | undefined): Promise<GenomicVariant> {
  if (variant.ref === variant.alt) throw new HttpError(404, 'Both alleles are the same, so this is no variant.');
  if (!sequence) return variant;
  const range = rangeOf(variant);
  if (range.end > (sequence.lengthOf(range.chr) ?? Infinity)) throw outsideChromosome(range);
  if (await contradicts(sequence, variant)) throw otherBases(range, await sequence.bases(range), variant.ref);
  return variant;
}

function checkRange(range: GenomicRange, build: GenomeBuild): void {
  if (range.start < 1 || range.end > (chromosomeLength(build, range.chr) ?? MITOCHONDRION_BASES))
    throw outsideChromosome(range);
}

function outsideChromosome({ chr }: GenomicRange): HttpError {
  return new HttpError(404, `This position lies outside chromosome ${chr}.`);
}

function otherBases({ chr, start }: GenomicRange, bases: string, stated: string): HttpError {
  return new HttpError(404, `The reference has ${bases} at ${chr}:${start} of hg38, not ${stated}.`);
}

function noPlaceIn(build: GenomeBuild, { chr, start }: GenomicRange): HttpError {
  return new HttpError(501, `${chr}:${start} has no known place in ${build}. ${BUILT_IN['lift-over'].note}`);
}
