// Gathers what the user's files and the reference data know of one variant. Every answer about a variant is made of this.
import type { GenomicVariant } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import type { TranscriptEffect } from '#shared/variant-record';
import type { FileImport } from '../files/imports/file-import.ts';
import type { ReferenceSequence } from '../genes/browser-data/reference-sequence.ts';
import { findInClinvar, type PathogenicVariant } from '../genes/clinvar.ts';
import { findGene } from '../genes/gene-lookup.ts';
import { liftVariant } from '../genes/lift-over.ts';
import { effectsOnAll, modelEffects } from '../genes/model-effects.ts';
import { acrossRepeat } from '../genes/notations/left-align.ts';
import { withoutVersion } from '../genes/transcripts.ts';
import { fileFacts, tellsOfVariant, type FileFacts } from './file-facts.ts';
import { fileRowsOf } from './file-row.ts';

export interface Sources {
  /** The open files that the asker may read, in the order of their opening. */
  files: readonly FileImport[];
  sequence: ReferenceSequence | undefined;
  signal: AbortSignal;
}

export interface VariantFacts {
  /** A build is missing where the lift-over has no answer. */
  places: Partial<Record<GenomeBuild, GenomicVariant>>;
  file?: FileFacts;
  clinvar?: PathogenicVariant;
  /** May be the same change, which takes the sequence to tell. */
  possibleClinvar?: PathogenicVariant;
  /** The file's come first, then those of the gene models on transcripts that it doesn't name. */
  effects: TranscriptEffect[];
  /** Without "rs". */
  rsNumber?: string;
}

/** Reading the effect on all transcripts takes longer. Else the gene models only stand in for a file. */
export async function variantFacts(
  { chr, pos, ref, alt }: GenomicVariant,
  build: GenomeBuild,
  sources: Sources,
  isOnAll = false,
): Promise<VariantFacts> {
  const { sequence } = sources;
  const variant = { chr, pos, ref, alt };
  const other: GenomeBuild = build === 'hg38' ? 'hg19' : 'hg38';
  const places: VariantFacts['places'] = { [build]: variant, [other]: await liftVariant(variant, other, sequence) };
  const { hg38 } = places;

  // Links from the page of an hg19 variant name its place in hg38, and must not lose what its file says.
  const [own, lifted, { known: clinvar, possible: possibleClinvar } = {}] = await Promise.all([
    inFiles(variant, build, sources),
    inFiles(places[other], other, sources),
    hg38 && findInClinvar(hg38, sequence),
  ]);
  const told = [...own, ...lifted];
  // An rs number in a plain file must not hide an annotated one that was opened earlier.
  const file = told.find(({ effects }) => effects.length > 0) ?? told[0];

  const ofFile = file?.effects.map(({ effect }) => effect) ?? [];
  const isModelled = hg38 && (isOnAll || ofFile.length === 0);
  const ofModels = isModelled ? await (isOnAll ? effectsOnAll : modelEffects)(hg38, { clinvar, sequence }) : [];
  const effects = await Promise.all(joined(ofFile, ofModels).map(withHgncId));
  const rsNumber = file?.rsNumber ?? clinvar?.rsId?.slice('rs'.length);
  return { places, file, clinvar, possibleClinvar, effects, rsNumber };
}

/** Many files don't mark MANE's transcripts. */
function joined(ofFile: TranscriptEffect[], ofModels: TranscriptEffect[]): TranscriptEffect[] {
  const idOf = ({ transcript = '' }: TranscriptEffect) => withoutVersion(transcript);
  const modelled = new Map(ofModels.map((effect) => [idOf(effect), effect]));
  const named = ofFile.map((effect) => {
    const { maneSelect, manePlusClinical } = modelled.get(idOf(effect)) ?? {};
    return effect.maneSelect || effect.manePlusClinical ? effect : { ...effect, maneSelect, manePlusClinical };
  });
  const known = new Set(ofFile.map(idOf));
  return [...named, ...ofModels.filter((effect) => !known.has(idOf(effect)))];
}

async function inFiles(variant: GenomicVariant | undefined, build: GenomeBuild, { files, sequence, signal }: Sources) {
  if (!variant) return [];
  const inRepeat = await acrossRepeat(variant, build === 'hg38' ? sequence : undefined);
  const rows = await fileRowsOf(files, build, { variant, inRepeat }, tellsOfVariant, signal);
  return rows.flatMap((row) => fileFacts(row) ?? []);
}

/** An older file may have a gene's older name, such as MUT for MMUT. */
/** Many files lack it, and so do the built-in genes of Y that lie on X too. */
async function withHgncId(effect: TranscriptEffect): Promise<TranscriptEffect> {
  const gene = effect.hgncId ? undefined : await findGene(effect.geneSymbol ?? '').catch(() => undefined);
  return { ...effect, hgncId: effect.hgncId ?? gene?.hgncId };
}
