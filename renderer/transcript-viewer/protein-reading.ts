import { type GeneticCode, translate } from '#shared/genetic-code';

/** What a ribosome makes of one version of a transcript, up to and including its first stop. */
export interface ProteinReading {
  /** One letter per codon; "*" is the stop, "?" a codon that can't be read. */
  protein: string;
  coding: string;
  /** The column of each coding base. */
  columns: readonly number[];
}

/** The frame begins with the first base. */
export function readProtein(bases: string, columns: readonly number[], code: GeneticCode): ProteinReading {
  const residues = translate(bases, code).replaceAll('X', '?');
  const stop = residues.indexOf('*');
  const protein = stop === -1 ? residues : residues.slice(0, stop + 1);
  const length = 3 * protein.length;
  return { protein, coding: bases.slice(0, length), columns: columns.slice(0, length) };
}

export function describeProteinChange(reference: ProteinReading, edited: ProteinReading): string {
  if (reference.protein === edited.protein) return 'No change in protein sequence.';
  const [oldStop, stop] = [reference, edited].map(({ protein }) => protein.indexOf('*') + 1) as [number, number];
  const gain = edited.protein.length - reference.protein.length;
  // A protein that lost residues in frame still ends at the reference's own stop, which is no new one.
  const isNewStop = reference.columns.at(-1) !== edited.columns.at(-1);

  if (stop && (!oldStop || (stop < oldStop && isNewStop))) return `Premature Stop Codon at AA ${stop}.`;
  if (oldStop && !stop) return "Stop loss. Translation extends into 3' UTR.";
  if (stop > oldStop) return `Stop codon shift (Extension by ${gain} aa).`;
  if (gain !== 0) return `Protein length changed by ${gain > 0 ? '+' : ''}${gain} aa.`;
  return 'Missense variant(s). Length unchanged.';
}
