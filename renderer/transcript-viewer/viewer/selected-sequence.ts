import type { AlignedColumn, AminoAcidSegment } from '../mutation-effect-engine.ts';
import type { ColumnRun } from './sequence-changes.ts';

/** What a stretch of columns holds, as shown: complemented and reversed in a view of the minus strand. */
export interface SelectedSequenceInfo {
  /** Absent when only inserted bases are selected. */
  genomicStart?: number;
  genomicEnd?: number;
  refSeq: string;
  altSeq: string;
  refAA: string;
  altAA: string;
  /** The first and the last residue, absent outside the protein. They count from 1. */
  aaStart?: number;
  aaEnd?: number;
}

export function selectedSequence(
  columns: readonly AlignedColumn[],
  { start, end }: ColumnRun,
  reference: readonly AminoAcidSegment[],
  edited: readonly AminoAcidSegment[],
): SelectedSequenceInfo {
  const selected = columns.slice(start, end + 1);
  const first = selected.find(({ genomicPos }) => genomicPos !== undefined)?.genomicPos;
  const last = selected.findLast(({ genomicPos }) => genomicPos !== undefined)?.genomicPos;
  const isInside = ({ codonColumns }: AminoAcidSegment) =>
    Math.max(...codonColumns) >= start && Math.min(...codonColumns) <= end;
  const textOf = (segments: readonly AminoAcidSegment[]) => segments.map(({ aa }) => aa).join('');
  const residues = reference.filter(isInside);
  const info: SelectedSequenceInfo = {
    refSeq: selected.map(({ wild }) => wild.nt ?? '').join(''),
    altSeq: selected.map(({ mutated }) => mutated.nt ?? '').join(''),
    refAA: textOf(residues),
    altAA: residues.length > 0 ? textOf(edited.filter(isInside)) : '',
  };
  if (first !== undefined && last !== undefined) {
    info.genomicStart = Math.min(first, last);
    info.genomicEnd = Math.max(first, last);
  }
  if (residues.length > 0) {
    info.aaStart = reference.findIndex(isInside) + 1;
    info.aaEnd = reference.findLastIndex(isInside) + 1;
  }
  return info;
}
