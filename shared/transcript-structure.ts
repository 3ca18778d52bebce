// A transcript as the transcript viewer and the protein viewer draw it.

/** In bases along the transcript, introns included, from its 5' end. Both ends are included. */
export interface TranscriptPiece {
  id: string;
  ntStart: number;
  ntEnd: number;
}

/** Positions in bases and in residues count from 1. */
export interface ProteinViewerData {
  name: string;
  /** Without the stop. */
  aaLength: number;
  ntLength: number;
  /** Empty, like the other sequence, unless it was asked for. */
  aminoAcidSequence: string;
  transcriptSequence: string;
  /** In transcript order. */
  exons: TranscriptPiece[];
  cdsStartNt: number;
  cdsEndNt: number;
  /** Exonic bases only. */
  utr5Length: number;
  utr3Length: number;
  /** In residues. */
  domains: (ProteinStretch & { id: string; description: string })[];
  regionsOfInterest: ProteinStretch[];
  /** Scores from 0 to 1. */
  conservation: { position: number; score: number }[];
  graphData: { position: number; value: number }[];
  pathogenicity: { id: string; ntPos: number; category: 'P' | 'LP' | 'VUS' | 'LB' | 'B'; description: string }[];
  frequencies: { id: string; ntStart: number; ntEnd: number; frequency: number; source: string }[];
}

export interface ProteinStretch {
  name: string;
  start: number;
  end: number;
  /** A CSS colour. */
  color: string;
}

export interface TranscriptStructure extends ProteinViewerData {
  transcriptId: string;
  /** The gene's symbol. */
  featureName: string;
  chr: string;
  strand: 1 | -1;
  transcriptStart: number;
  transcriptEnd: number;
  /** These four tile the transcript. Unlike `exons` they count from 0, and their ids are what a screen writes over them. */
  utr5: TranscriptPiece[];
  cdss: TranscriptPiece[];
  introns: TranscriptPiece[];
  utr3: TranscriptPiece[];
}

/** In residues, which count from 1. A feature of one residue may have only a `position`. */
export interface UniprotFeature {
  type?: string;
  description?: string;
  id?: string;
  beginPosition?: number;
  endPosition?: number;
  position?: number;
}

export interface UniprotAnnotation {
  recommendedName?: string;
  primaryAccession?: string;
  features?: UniprotFeature[];
}
