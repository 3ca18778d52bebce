// On which transcript a variant is shown, and on which one it is classified. They differ where a file's row names another
// than the gene's first one, and nobody has chosen.
import type { VariantClassification } from '#shared/acmg';
import type { TranscriptEffect } from '#shared/variant-record';
import { classificationOf, decide, effectOf, type TreeChoice } from '../acmg/classify-variant.ts';
import type { ReferenceSequence } from '../genes/browser-data/reference-sequence.ts';
import { isOutsideId, transcriptNamed, withoutVersion, type Transcript } from '../genes/transcripts.ts';
import type { VariantFacts } from './variant-facts.ts';

interface Choice {
  /** Any name of a transcript or a gene, or nothing. */
  wanted: string;
  known?: Transcript;
  tree: TreeChoice;
}

interface ClassifiedFacts {
  classification: VariantClassification;
  effects: TranscriptEffect[];
  main?: TranscriptEffect;
  judgedTranscript?: string;
}

export async function classifyFacts(
  { effects, places: { hg38 }, clinvar }: VariantFacts,
  { wanted, known, tree }: Choice,
  sequence: ReferenceSequence | undefined,
): Promise<ClassifiedFacts> {
  const shown = mainEffect(effects, wanted, known);
  const isChosen = isOutsideId(wanted);
  const isShown = isNamed(shown, [wanted, known?.name, known?.ensemblId]);
  const transcript = isShown ? shown?.transcript : known?.name;
  const decided = await decide(hg38, sequence, tree, { ...shown, transcript: isChosen ? transcript : undefined });

  // A file may lack the gene's first transcript, which must be there to choose from.
  const model =
    decided.effect ??
    (hg38 && (await effectOf(hg38, { clinvar, sequence }, { geneSymbol: shown?.geneSymbol, hgncId: shown?.hgncId })));
  const { name, ensemblId } = (await transcriptNamed(model?.transcript ?? ''))?.transcript ?? {};
  const own = [...(shown ? [shown] : []), ...effects].find((effect) => isNamed(effect, [name, ensemblId]));
  const offered = own || !model || !name ? effects : [...effects, model];

  const main = mainEffect(offered, wanted, known);
  const judged = decided.effect && (own ?? model)?.transcript;
  return {
    classification: classificationOf(decided),
    effects: offered,
    main,
    judgedTranscript: judged === main?.transcript ? undefined : judged,
  };
}

/** The transcript that was asked for, under any of its names, or the gene, else the first. */
function mainEffect(
  effects: readonly TranscriptEffect[],
  wanted: string,
  known: Transcript | undefined,
): TranscriptEffect | undefined {
  const ofTranscript = [wanted, known?.name, known?.ensemblId].flatMap(
    (name) => effects.find((effect) => isNamed(effect, [name])) ?? [],
  );
  const ofGene = [wanted, known?.gene.symbol].flatMap(
    (symbol) => effects.find(({ geneSymbol }) => isSameId(geneSymbol, symbol)) ?? [],
  );
  return [...ofTranscript, ...ofGene, ...effects][0];
}

const isNamed = (effect: TranscriptEffect | undefined, names: (string | undefined)[]) =>
  names.some((name) => isSameId(effect?.transcript, name));

const isSameId = (one = '', other = '') =>
  one !== '' && withoutVersion(one).toUpperCase() === withoutVersion(other).toUpperCase();
