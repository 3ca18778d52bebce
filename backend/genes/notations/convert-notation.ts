// The one converter from a text to variants.
import { chromosomeKey } from '#shared/chromosome-key';
import { chromosomeLength } from '#shared/genome-build';
import type { ConversionResult, ConvertedVariant, GenomicRange, GenomicVariant } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import { variantText } from '#shared/variant-text';
import { HttpError } from '../../http/http-error.ts';
import type { BrowserData } from '../browser-data/browser-data.ts';
import { otherBase, type KnownBases, type ReferenceSequence } from '../browser-data/reference-sequence.ts';
import { byWeight, clinvarByRsId, CLINVARS_BASES, findInClinvar } from '../clinvar.ts';
import { BUILT_IN, missingNote } from '../data-sets.ts';
import { findGene } from '../gene-lookup.ts';
import { liftBases, liftVariant } from '../lift-over.ts';
import { lengthOf } from '../span-index.ts';
import { isOutsideId, isTranscriptName, withoutVersion, type Transcript } from '../transcripts.ts';
import { rangeOf, trimmed, variantIdentity } from '../variant-alleles.ts';
import { findInTable, meantByRsId, referenceNote, type AskingTable } from './asking-table.ts';
import { fitsName, spellingsOf } from './change-spellings.ts';
import { onStrand } from './coding-name.ts';
import { currentName } from './former-names.ts';
import { leftAligned } from './left-align.ts';
import { basesKnownFor, possibleEntryFor } from './listed-edit.ts';
import { changeAlong, countedNote, countingsOf, countsInOneVersion, FOUND_IN_FILES } from './named-change.ts';
import { isProteinName, readNotation, type Alleles, type Edit, type Named } from './read-notation.ts';

export interface NameSearch {
  role: 'DBSNP_ID' | 'HGVS_C' | 'HGVS_P';
  /** Any of these. A "%" stands for any text. */
  texts: string[];
  /** Spellings of a gene. The texts are then a change alone, and count after any of that gene's transcripts. */
  symbols?: string[];
  /** In place of a gene: the id of a transcript or a protein, without its version. Every version counts. */
  outsideId?: string;
}

/** A variant of an open file, on that file's genome. */
export interface FoundVariant extends GenomicVariant {
  genome: GenomeBuild;
  /** The file does not say which genome it is on. */
  genomeAssumed?: boolean;
  /** How the file writes the wanted `outsideId`, with the version. */
  outsideIds?: string[];
}

export interface Conversion extends Pick<ConversionResult, 'meansOne'> {
  variants: ConvertedVariant[];
  /** What the answer takes for granted, for the screen. */
  note?: string;
}

/** Most of what is typed into the filter bar is refused so, and nothing needs to be said of it. */
export class NoNotation extends HttpError {
  constructor(text: string) {
    super(404, `"${text}" is not a variant in any notation that Mirevo reads.`);
  }
}

/** The text is about other bases than those of the reference. */
class OtherBases extends HttpError {
  readonly #bases: string;
  readonly #stated: string;

  constructor(place: string, bases: string, stated: string) {
    super(404, `The reference has ${bases} at ${place}, not ${stated}.`);
    [this.#bases, this.#stated] = [bases, stated];
  }

  /** On the strand along which the name counts. */
  inWordsOf({ change }: Named, transcript: Transcript): OtherBases {
    const [place] = /^[cn]\.[-+*\d_]+/.exec(change) ?? [];
    const [bases, stated] = [this.#bases, this.#stated].map((one) => onStrand(transcript, one));
    return new OtherBases(`${place} of ${transcript.name}`, bases ?? '', stated ?? '');
  }
}

/** Nothing but the sequence is missing, and ClinVar has what the name may mean. */
class PossiblyListed extends HttpError {}

const placeText = ({ chr, start }: GenomicRange) => `${chr}:${start} of hg38`;

export interface ConversionContext {
  /** The build of the answer, and of coordinates that name none. */
  genome: GenomeBuild;
  browserData: BrowserData;
  /** The variants that have the text in the column of that role, in the open files that the asker may read. */
  searchOpenFiles: (search: NameSearch) => Promise<FoundVariant[]>;
  /** The variants that begin there in the table that asks, if one does. It is on the build of the answer. */
  rowsOfTable?: AskingTable['rowsIn'];
}

const LONGEST_EDIT = 100_000;
/** The longer of the two mitochondrial sequences that are in use. */
const MITOCHONDRION_BASES = 16_571;

const LIFTED_NOTE = 'Lifted over: in the few places where the two references differ, a file has other alleles.';
const ASSUMED_NOTE =
  'An open file has it, but does not say which genome it is on: its places are taken for those of hg38.';

interface Reading extends GenomicVariant {
  inOpenFile?: boolean;
  /** A patient has it: an open file does, whose genome is known. */
  isSeen?: boolean;
  inTable?: boolean;
  isReference?: boolean;
  /** Along which it was counted, where the name says the gene alone. */
  transcript?: Transcript;
}

interface Readings extends Pick<Conversion, 'note' | 'meansOne'> {
  variants: Reading[];
}

/**
 * At least one variant, the likeliest first. Refuses with 404 what is no variant, and with 501 one that needs what is not
 * installed.
 */
export async function convertNotation(typed: string, context: ConversionContext): Promise<Conversion> {
  const { genome } = context;
  const { variants, note, meansOne } = await convert(typed.trim(), context);
  const readings = await Promise.all(variants.map((one) => asInTable(one, context)));
  const distinct = [...Map.groupBy(readings, variantIdentity).values()].flatMap((spellings) => {
    // A file's own spelling is the one that finds its row.
    const best = spellings.find(({ inTable, inOpenFile }) => inTable || inOpenFile) ?? spellings[0];
    const isSeen = spellings.some((one) => one.isSeen);
    const inOpenFile = spellings.some((one) => one.inOpenFile) || undefined;
    const transcript = spellings.find((one) => one.transcript)?.transcript;
    return best ? { ...best, isSeen, inOpenFile, transcript } : [];
  });
  const ordered = await likeliestFirst(distinct, context, meansOne);
  const counted = ordered.flatMap(({ transcript, ...one }) =>
    transcript ? { transcript, place: variantText(one) } : [],
  );
  return {
    variants: ordered.map(({ chr, pos, ref, alt, inOpenFile, transcript }) => {
      return { chr, pos, ref, alt, genome, inOpenFile, transcript: transcript?.name };
    }),
    meansOne,
    note:
      [...ordered.filter((one) => one.isReference).map(referenceNote), countedNote(counted), note]
        .filter(Boolean)
        .join(' ') || undefined,
  };
}

async function asInTable(reading: Reading, { genome, browserData, rowsOfTable }: ConversionContext): Promise<Reading> {
  if (!rowsOfTable) return reading;
  const table = { genome, rowsIn: rowsOfTable };
  const { row, isReference } = await findInTable(reading, table, await browserData.sequenceIfUsable());
  const inOpenFile = isReference ? undefined : reading.inOpenFile;
  return { ...reading, ...row, inOpenFile, inTable: !!row, isReference };
}

/**
 * What the asking table has, then what another patient has, then what ClinVar knows. Of several that it knows the first
 * stays first where only one is meant, else the best reviewed.
 */
async function likeliestFirst(
  readings: Reading[],
  { genome, browserData }: ConversionContext,
  meansOne = false,
): Promise<Reading[]> {
  if (readings.length < 2) return readings;
  const sequence = await browserData.sequenceIfUsable();
  const weighed = await Promise.all(
    readings.map(async (reading) => {
      const inHg38 = genome === 'hg38' ? reading : await liftVariant(reading, 'hg38', sequence);
      const entry = inHg38 && (await findInClinvar(inHg38, sequence)).known;
      const { inTable = false, isSeen = false, inOpenFile = false } = reading;
      return { reading, entry, inTable, isSeen, isKnown: inTable || isSeen || inOpenFile || !!entry };
    }),
  );
  const isAnyKnown = weighed.some(({ isKnown }) => isKnown);
  return weighed
    .filter(({ reading: { transcript }, isKnown }) => isKnown || !isAnyKnown || (transcript?.isFirst ?? true))
    .sort(
      (a, b) =>
        Number(b.inTable) - Number(a.inTable) ||
        Number(b.isSeen) - Number(a.isSeen) ||
        (meansOne ? Number(!a.entry) - Number(!b.entry) : byWeight(a.entry, b.entry)),
    )
    .map(({ reading }) => reading);
}

async function convert(text: string, context: ConversionContext): Promise<Readings> {
  const notation = readNotation(text, context.genome);
  if (!notation) throw new NoNotation(text);
  if (notation.kind === 'rs') return fromRsId(notation.rsId, context);
  if (notation.kind === 'named') {
    const current = await currentName(notation);
    return current ? fromFormerName(notation, current, context) : fromName(notation, context);
  }
  const isLifted = notation.build !== undefined && notation.build !== context.genome;
  const variants = [await fromPlace(notation, context)];
  return { variants, note: isLifted ? LIFTED_NOTE : await otherGenomeNote(notation, context) };
}

/** Of coordinates that name no genome: those of a report on the other one would pass for another variant without a word. */
async function otherGenomeNote(notation: Alleles | Edit, { genome }: ConversionContext): Promise<string | undefined> {
  if (notation.kind === 'edit' || notation.build) return undefined;
  const { variant } = notation;
  // Both references use one mitochondrion.
  if (chromosomeKey(variant.chr) === 'M') return undefined;
  const moved = await liftVariant(variant, 'hg38', undefined);
  const [inHg38, onOther] = genome === 'hg38' ? [variant, moved] : [moved, variant];
  if (inHg38 && (await findInClinvar(inHg38, undefined)).known) return undefined;
  const meant = onOther && (await findInClinvar(onOther, undefined)).known;
  if (!meant) return undefined;
  const [other, here] = genome === 'hg38' ? ['hg19', meant] : ['hg38', await liftVariant(meant, genome, undefined)];
  const ofGene = meant.geneSymbol ? ` of ${meant.geneSymbol}` : '';
  const place = here ? `${variantText(here)} on ${genome}` : `which has no known place on ${genome}`;
  return `Read on ${genome}. On ${other} it is a known variant${ofGene}, ${place}.`;
}

const fromPlace = (notation: Alleles | Edit, context: ConversionContext) =>
  notation.kind === 'edit' ? fromEdit(notation, context) : fromAlleles(notation, context);

/** A patient's allele need not be the one that ClinVar knows. */
async function fromRsId(rsId: string, context: ConversionContext): Promise<Readings> {
  const found = await context.searchOpenFiles({ role: 'DBSNP_ID', texts: [rsId] });
  return withOpenFiles(found.map(meantByRsId), context, async () => {
    const known = await clinvarByRsId(rsId);
    if (known.length === 0)
      throw new HttpError(
        501,
        `${rsId} is not in the built-in ClinVar list. ${missingNote('dbsnp')} ${FOUND_IN_FILES}`,
      );
    return { variants: known, note: `${missingNote('dbsnp')} ${rsId} may have further alleles.` };
  });
}

/** The pipeline that annotated a file need not have counted along the gene's first transcript. */
async function fromName(name: Named, context: ConversionContext): Promise<Readings> {
  const role = isProteinName(name) ? 'HGVS_P' : 'HGVS_C';
  const inFiles = (await context.searchOpenFiles({ role, ...(await writtenInFiles(name)) })).filter((variant) =>
    fitsName(variant, name.change),
  );
  const asked = name.sequence.toUpperCase();
  const ofVersion = inFiles.filter(({ outsideIds }) => outsideIds?.includes(asked));
  const alongModels = readAlongModels(name, context);
  const modelId = await alongModels.then(
    ({ outsideId }) => outsideId,
    () => undefined,
  );
  // Another version counts only where nothing has the one that was asked for.
  const isVersionKnown = ofVersion.length > 0 || modelId === asked;
  const found = isVersionKnown || countsInOneVersion(name) ? ofVersion : inFiles;
  const { variants, note } = await withOpenFiles(found, context, async () =>
    isVersionKnown && modelId !== asked ? { variants: [] } : alongModels,
  );
  const others = isVersionKnown ? [] : [...found.flatMap(({ outsideIds = [] }) => outsideIds), modelId ?? []].flat();
  const versionNote =
    others.length > 0 && `Counted along ${[...new Set(others)].join(', ')}, whose numbering may differ.`;
  return {
    variants,
    note: [versionNote, note].filter(Boolean).join(' ') || undefined,
    meansOne: !isProteinName(name) || undefined,
  };
}

/** What the number says by today's count follows, where it is one of the DNA. */
async function fromFormerName(name: Named, current: Named, context: ConversionContext): Promise<Readings> {
  const [meant, literal] = await Promise.all([
    fromName(current, context),
    isProteinName(name) ? undefined : fromName(name, context).catch(() => undefined),
  ]);
  // Both count along the gene's first transcript, so neither is a reading of a report that counts along another.
  const variants = [...meant.variants, ...(literal?.variants ?? [])]
    .filter(({ transcript }) => transcript?.isFirst ?? true)
    .map((one) => ({ ...one, transcript: undefined }));
  const formerNote = `This is the former name of ${current.sequence} ${current.change}.`;
  return { variants, meansOne: true, note: [formerNote, meant.note].filter(Boolean).join(' ') };
}

async function readAlongModels(name: Named, context: ConversionContext) {
  const countings = await countingsOf(name);
  const variants = await thoseRead(
    countings.map(async (counting): Promise<Reading> => {
      const { transcript, outsideId } = counting;
      const change = changeAlong(counting, name);
      const variant = await fromPlace(change, { ...context, genome: 'hg38' }).catch((error: unknown) => {
        throw error instanceof OtherBases ? error.inWordsOf(name, transcript) : error;
      });
      return { ...variant, transcript: outsideId ? undefined : transcript };
    }),
  );
  return { variants, outsideId: countings[0]?.outsideId };
}

/** Without those that are refused, unless all are. Then one that lacks only data tells what to do. */
async function thoseRead(readings: Promise<Reading>[]): Promise<Reading[]> {
  const results = await Promise.allSettled(readings);
  const refusals = results.flatMap((one): unknown[] => (one.status === 'rejected' ? [one.reason] : []));
  const fault = refusals.find((one) => !(one instanceof HttpError));
  if (fault || (refusals.length > 0 && refusals.length === results.length)) {
    const lacksData = (one: unknown) => one instanceof HttpError && one.status === 501;
    throw fault ?? refusals.find((one) => one instanceof PossiblyListed) ?? refusals.find(lacksData) ?? refusals[0];
  }
  return results.flatMap((one) => (one.status === 'fulfilled' ? one.value : []));
}

async function writtenInFiles({ sequence, change }: Named): Promise<Omit<NameSearch, 'role'>> {
  const texts = spellingsOf(change);
  if (!sequence) return { texts };
  if (isOutsideId(sequence)) return { texts, outsideId: withoutVersion(sequence.toUpperCase()) };
  if (isTranscriptName(sequence)) return { texts: texts.map((text) => `${sequence.toUpperCase()}:${text}`) };
  const gene = await findGene(sequence).catch(() => undefined);
  return { texts, symbols: [sequence, gene?.symbol ?? sequence] };
}

/** What the built-in data make of a name in hg38, then what the open files call so. Either is enough. */
async function withOpenFiles(
  found: FoundVariant[],
  context: ConversionContext,
  fromBuiltIn: () => Promise<Readings>,
): Promise<Readings> {
  const { genome } = context;
  const [own, others] = [found.filter((one) => one.genome === genome), found.filter((one) => one.genome !== genome)];
  const lifted = await liftEach(others, context);

  const builtIn: Readings = { variants: [] };
  try {
    const { variants, note } = await fromBuiltIn();
    builtIn.variants = await thoseRead(
      variants.map(async (one) => ({ transcript: one.transcript, ...(await fromHg38(one, genome)) })),
    );
    builtIn.note = note;
  } catch (error) {
    if (found.length === 0) throw error;
  }
  if (own.length + lifted.length + builtIn.variants.length === 0 && others[0]) {
    throw noPlaceIn(genome, rangeOf(others[0]));
  }

  const isNew = (among: GenomicVariant[]) => {
    const known = new Set(among.map(variantIdentity));
    return (one: GenomicVariant) => !known.has(variantIdentity(one));
  };
  const moved = [...lifted.filter(isNew(own)), ...(genome === 'hg19' && own.length === 0 ? builtIn.variants : [])];
  const isLifted = moved.some(({ chr }) => chromosomeKey(chr) !== 'M');
  const isAssumed = found.filter(({ genomeAssumed }) => genomeAssumed).some(isNew(builtIn.variants));
  const notes = [builtIn.note, isLifted && LIFTED_NOTE, isAssumed && ASSUMED_NOTE];
  const inFiles = own.map(({ chr, pos, ref, alt, genomeAssumed }) => {
    return { chr, pos, ref, alt, inOpenFile: true, isSeen: !genomeAssumed };
  });
  return { variants: [...builtIn.variants, ...inFiles, ...lifted], note: notes.filter(Boolean).join(' ') || undefined };
}

/** Those that have a place in the answer's build. */
async function liftEach(variants: FoundVariant[], { genome, browserData }: ConversionContext): Promise<Reading[]> {
  const sequence = variants.length > 0 ? await browserData.sequenceIfUsable() : undefined;
  const lifted = await Promise.all(
    variants.map(async (variant) => {
      const placed = await liftVariant(variant, genome, sequence);
      return placed && { ...placed, isSeen: !variant.genomeAssumed };
    }),
  );
  return lifted.flatMap((one) => one ?? []);
}

async function fromAlleles(notation: Alleles, { genome, browserData }: ConversionContext): Promise<GenomicVariant> {
  const { build = genome, variant, asInVcf } = notation;
  checkRange(rangeOf(variant), build);
  if (build === 'hg19' && genome === 'hg19') return checked(asInVcf ? variant : trimmed(variant), undefined);

  const sequence = await browserData.sequenceIfUsable();
  const placed = build === 'hg38' ? variant : await lifted(variant, 'hg38', sequence);
  const inHg38 = await checked(placed, sequence ?? CLINVARS_BASES);
  return fromHg38(asInVcf ? inHg38 : await writtenAsInVcf(inHg38, sequence), genome);
}

/** Without the sequence, only ClinVar can tell the base before an indel; else one allele stays empty. */
async function writtenAsInVcf(
  variant: GenomicVariant,
  sequence: ReferenceSequence | undefined,
): Promise<GenomicVariant> {
  if (sequence?.lengthOf(variant.chr)) return leftAligned(variant, sequence);
  const change = trimmed(variant);
  return change.ref && change.alt ? change : ((await findInClinvar(change, sequence)).known ?? change);
}

async function fromEdit(edit: Edit, context: ConversionContext): Promise<GenomicVariant> {
  const { genome, browserData } = context;
  const { build = genome } = edit;
  checkRange(edit.range, build);
  if (lengthOf(edit.range) > LONGEST_EDIT) {
    throw new HttpError(
      404,
      `A change of more than ${LONGEST_EDIT.toLocaleString('en')} bases is not written out as alleles.`,
    );
  }
  const range = build === 'hg38' ? edit.range : await liftBases(edit.range, 'hg38');
  if (!range) throw noPlaceIn('hg38', edit.range);

  const inHg38 = { ...edit, range };
  const sequence = await browserData.sequenceIfUsable();
  const written = await writtenOut(inHg38, sequence ?? basesKnownFor(inHg38));
  if (sequence && !written) {
    throw new HttpError(404, `The bases at ${range.chr}:${range.start} of hg38 are not known.`);
  }
  const variant = sequence ? written : written && (await findInClinvar(written, undefined)).known;
  if (variant) return fromHg38(variant, genome);

  const possible = await possibleEntryFor(inHg38);
  await browserData.sequence().catch((error: unknown) => {
    if (!possible || !(error instanceof HttpError)) throw error;
    const hint = `ClinVar has ${variantText(possible)} (hg38), which may be the same.`;
    throw new PossiblyListed(error.status, `${error.message} ${hint}`);
  });
  // It has come meanwhile.
  return fromEdit(edit, context);
}

/** Undefined where its bases are not known. */
async function writtenOut(edit: Edit, sequence: KnownBases): Promise<GenomicVariant | undefined> {
  const { range, stated } = edit;
  const bases = await sequence.bases(range);
  if (bases.length < lengthOf(range)) throw outsideChromosome(range);
  if (/[^ACGT]/.test(bases)) return undefined;
  if (stated && stated !== bases) throw new OtherBases(placeText(range), bases, stated);
  const variant = { chr: range.chr, pos: range.start, ref: bases, alt: edit.altOf(bases) };
  return leftAligned(await checked(variant, sequence), sequence);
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

async function checked(variant: GenomicVariant, sequence: KnownBases | undefined): Promise<GenomicVariant> {
  if (variant.ref === variant.alt) throw new HttpError(404, 'Both alleles are the same, so this is no variant.');
  if (!sequence) return variant;
  const range = rangeOf(variant);
  if (range.end > (sequence.lengthOf(range.chr) ?? Infinity)) throw outsideChromosome(range);
  const other = await otherBase(sequence, variant);
  if (other) throw new OtherBases(placeText({ ...range, start: other.pos }), other.base, other.stated);
  return variant;
}

export function checkRange(range: GenomicRange, build: GenomeBuild): void {
  if (range.start < 1 || range.end > (chromosomeLength(build, range.chr) ?? MITOCHONDRION_BASES))
    throw outsideChromosome(range);
}

function outsideChromosome({ chr }: GenomicRange): HttpError {
  return new HttpError(404, `This position lies outside chromosome ${chr}.`);
}

function noPlaceIn(build: GenomeBuild, { chr, start }: GenomicRange): HttpError {
  return new HttpError(501, `${chr}:${start} has no known place in ${build}. ${BUILT_IN['lift-over'].note}`);
}
