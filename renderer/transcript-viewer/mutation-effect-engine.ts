/** "exon" is a coding piece; the untranslated pieces of exons are regions of their own. */
export type RegionType = 'upstream' | 'utr5' | 'exon' | 'intron' | 'utr3' | 'downstream';

/** Half-open, in ascending genomic order on either strand. */
export interface RegionDefinition {
  type: RegionType;
  start: number;
  end: number;
  label: string;
}

export interface StructureRegion extends RegionDefinition {
  id: string;
  /** The loaded region that this one descends from. */
  originalId: string;
  /** Made by splitting a region at its middle. */
  isNew?: boolean;
}

/** A region as the tables list it, in transcript order. `relStart` and `relEnd` count from 1, both included. */
export interface StructureSegment extends StructureRegion {
  arrayIndex: number;
  relStart: number;
  relEnd: number;
  lengthBp: number;
}

/** Bases are those of the plus strand. An insertion goes before the base at `pos`. */
export interface SequenceMutation {
  pos: number;
  type: 'sub' | 'del' | 'ins';
  ref: string;
  alt: string;
}

export interface TranscriptMutationInput {
  chr: string;
  /** The genomic position of the first base, counted as in variants. */
  offset: number;
  /** True for the plus strand. */
  geneStrand: boolean;
  featureName: string;
  featureSubname: string;
  /** In genomic order, flanks included. */
  rawWildSeq: string;
  /** Only their order and their lengths count: they are laid end to end. */
  structureDef: readonly RegionDefinition[];
  mutations: readonly SequenceMutation[];
}

export type EditResult = { success: true; message?: undefined } | { success: false; message: string };

/** "wild" is the reference, "mutated" the edited copy. */
export type SequenceVersion = 'wild' | 'mutated';

export interface BaseCell {
  /** Absent on a gap. */
  nt?: string;
  isGap: boolean;
}

export interface AlignedColumn {
  /** Counts from the left edge as shown. */
  colIndex: number;
  /** The column that every operation of the engine takes. */
  alignedIndex: number;
  genomicPos?: number;
  variantPos?: number;
  isInsertion: boolean;
  wild: BaseCell;
  mutated: BaseCell;
}

export interface AminoAcidSegment {
  id: string;
  /** One letter; "*" is a stop, "?" a codon that can't be read. */
  aa: string;
  /** As shown, in reading order. */
  codonColumns: [number, number, number];
  frame: 0;
}

export interface RegionItem {
  id: string;
  /** As shown, both included. */
  columns: { start: number; end: number };
  label: string;
  kind: RegionType;
}

export interface VersionTexts {
  genomic: string;
  cds: string;
  aa: string;
}

export interface ViewStats {
  refAA: number;
  refCDS: number;
  varAA: number;
  varCDS: number;
  aaChangeDescription: string;
  sequences: { ref: VersionTexts; var: VersionTexts };
}

interface TrackBase {
  id: string;
  title: string;
  heightPx: number;
}

export type ViewTrack =
  | (TrackBase & { type: 'position'; source?: undefined })
  | (TrackBase & { type: 'nucleotide'; source: SequenceVersion })
  | (TrackBase & {
      type: 'aminoacid';
      source: SequenceVersion;
      segments: AminoAcidSegment[];
      transcriptStrand: boolean;
    });

export interface TranscriptViewModel {
  strand: '+' | '-';
  columns: AlignedColumn[];
  stats: ViewStats;
  regionsWild: RegionItem[];
  regionsMut: RegionItem[];
  tracks: ViewTrack[];
}

/** Both count from 1. */
export interface TranscriptPosition {
  transcriptIndex: number;
  cdsIndex?: number;
  inCDS: boolean;
}

export interface RegionDetails extends Partial<TranscriptPosition> {
  type: RegionType;
  /** Its number among the regions of its type, in transcript order. */
  rank: number;
  label: string;
  distLeft: number;
  distRight: number;
}

/**
 * A window around a transcript in two versions, the reference and an edited copy, aligned column by column. Columns run
 * in genomic order on either strand. An inserted base has a column of its own, and so keeps a deleted one.
 */
export declare class MutationEffectEngine {
  chr: string;
  offset: number;
  geneStrand: boolean;
  /** One letter per column, "-" for a gap. */
  wildSeq: string[];
  mutSeq: string[];
  /** Genomic positions, none for a gap. */
  wildPosCache: (number | undefined)[];
  /** The same for the edited copy, counted from the same offset. */
  mutPosCache: (number | undefined)[];
  wildStructure: readonly StructureRegion[];
  mutStructure: readonly StructureRegion[];
  idCounter: number;

  constructor(input?: TranscriptMutationInput | null);

  getGenomicPosAtCol(column: number): number | undefined;
  getVariantPosAtCol(column: number): number | undefined;
  /** The column of a reference base, by its genomic position. */
  columnOfGenomicPos(position: number): number | undefined;
  /** The column of an edited base, by its variant position. */
  columnOfVariantPos(position: number): number | undefined;

  applyGenomicVariant(text: string): EditResult;
  mutate(column: number, base: string): void;
  delete(column: number): void;
  deleteRange(column: number, count: number): void;
  /** Puts the bases before the column. */
  insert(column: number, bases: string): void;

  setStructureType(column: number, type: RegionType): void;
  splitRegion(column: number): void;
  setStructureTypeByIndex(index: number, type: RegionType): EditResult;
  splitRegionAtIndex(index: number): EditResult;
  removeSplitRegion(index: number): EditResult;
  applyBoundaryMove(index: number, side: 'start' | 'end', position: number): EditResult;
  moveRegionBoundary(index: number, side: 'start' | 'end', position: number): EditResult;
  moveRegionBoundaryByTranscriptPos(index: number, field: 'relStart' | 'relEnd', value: number): EditResult;

  getStructureSegments(which: SequenceVersion): StructureSegment[];
  countModifiedStructureSegments(): number;
  getTranscriptInfo(column: number, which: SequenceVersion): TranscriptPosition | undefined;
  getRegionDetails(column: number, which: SequenceVersion): RegionDetails | undefined;
  /** `forward` shows genomic order; else the columns are reversed and complemented. */
  buildViewModel(forward: boolean): TranscriptViewModel;
}

/** Leaves everything but A, C, G and T as it is. */
export declare function complementBase(base: string): string;
