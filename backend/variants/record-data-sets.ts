// Tells the page, for each of its sections, whether an absent value was looked for and not found, or never looked for.
import type { VariantClassification } from '#shared/acmg';
import type { RecordDataSet, RecordDataSetId } from '#shared/variant-record';
import { absentSet, BUILT_IN, missingNote, USER_FILES } from '../genes/data-sets.ts';
import type { Conservation } from './conservation.ts';
import { PHYLOP, type FileScores } from './file-scores.ts';
import type { VariantFacts } from './variant-facts.ts';

export const UNPLACED_NOTE = `This variant has no known place in hg38, so it was not looked up in the genes or in ClinVar. ${BUILT_IN['lift-over'].note}`;

/** As at factor V Leiden, where hg19 has the variant's base and the usual one reads as a change. */
const UNCHECKED_NOTE = `The coding name takes the base of hg19 for that of hg38, and is wrong in the few places where they differ. With ${USER_FILES.sequence.file} this is checked.`;

interface Answered {
  facts: VariantFacts;
  scores: FileScores;
  track: Conservation | undefined;
  classification: VariantClassification;
  /** The gene models named a lifted variant, and no sequence confirmed its reference base. */
  hasUncheckedName: boolean;
  /** They know of a coding change, but not what it does to the protein. */
  hasUnreadCodon: boolean;
}

export function recordDataSets({
  facts,
  scores,
  track,
  classification,
  hasUncheckedName,
  hasUnreadCodon,
}: Answered): RecordDataSet[] {
  const { file, places } = facts;
  const fromFile = (id: RecordDataSetId, gives: unknown): RecordDataSet | undefined =>
    file && gives ? { id, name: file.fileName, state: 'part', note: `Only what ${file.fileName} holds.` } : undefined;
  const builtIn = (id: 'genes' | 'clinvar', name: string, note: string): RecordDataSet =>
    places.hg38 ? { id, name, state: 'part', note } : { id, name, state: 'none', note: UNPLACED_NOTE };
  const genes = builtIn(
    'genes',
    `${BUILT_IN.genes.version} genes, ${BUILT_IN.transcripts.version} transcripts`,
    `${BUILT_IN.genes.note} ${BUILT_IN.transcripts.note}`,
  );
  const scoreKeys = Object.keys({ ...scores.predictors, ...scores.annotations, ...scores.dbnsfp });
  const { phyloP: _, ...ofTrack } = track ?? { name: 'Conservation', state: 'none', note: UNPLACED_NOTE };

  return [
    file
      ? { id: 'file', name: file.fileName, state: 'full', note: `From your own file ${file.fileName}.` }
      : { id: 'file', name: 'Your files', state: 'none', note: 'No open file has annotations for this variant.' },
    hasUncheckedName
      ? { ...genes, name: `${genes.name}, REF unchecked`, note: `${genes.note} ${UNCHECKED_NOTE}` }
      : genes,
    ...(hasUnreadCodon
      ? [{ id: 'sequence', name: USER_FILES.sequence.file, state: 'none', note: missingNote('sequence') } as const]
      : []),
    builtIn('clinvar', BUILT_IN.clinvar.name, BUILT_IN.clinvar.note),
    fromFile('frequencies', file?.populations.length) ?? absentSet('frequencies'),
    fromFile(
      'scores',
      scoreKeys.some((key) => key !== PHYLOP),
    ) ?? absentSet('scores'),
    fromFile('conservation', scoreKeys.includes(PHYLOP)) ?? { id: 'conservation', ...ofTrack },
    absentSet('mitomap'),
    absentSet('gene-disease'),
    absentSet('publications'),
    absentSet('mavedb'),
    {
      id: 'classification',
      name: 'Automated classification',
      state: 'part',
      note: `${classification.classificationLabel}. Nothing in this installation shows that the others are met.`,
    },
  ];
}
