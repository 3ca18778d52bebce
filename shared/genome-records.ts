import type { GenomeVersion, LiftoverQueryKind } from '#shared/enumerations';

export interface GenomicVariant {
  chr: string;
  pos: number;
  ref: string;
  alt: string;
  genome?: GenomeVersion;
}

export interface GenomicRange {
  chr: string;
  start: number;
  end: number;
}

export interface ConvertedVariant extends GenomicVariant {
  /** A file that the asker has open calls it by that name. */
  inOpenFile?: boolean;
  /** Along which a gene's name was counted to it, like "NM_000546.6". */
  transcript?: string;
}

/** One per text that was sent. A first variant without a position stands for a text that could not be read. */
export interface ConversionResult {
  error?: string;
  variants?: (Partial<ConvertedVariant> & { errorMsg?: string })[];
  /** Only one of the variants is meant, most likely the first. Else the text stands for all, as an rs number does. */
  meansOne?: boolean;
  /** To be shown: what the answer takes for granted, or why there is none. Absent for a text in no known notation. */
  note?: string;
}

export interface Gene extends Partial<GenomicRange> {
  symbol: string;
  hgncId?: number;
  maneSelectRefSeqId?: string;
}

export interface GeneSuggestion {
  symbol: string;
  name?: string;
  hgncId?: number;
}

export interface GeneLookupResult extends GeneSuggestion {
  hgncId: number;
}

export interface LiftoverEntry {
  query: string;
  type: LiftoverQueryKind;
  ref?: string;
  alt?: string;
  source?: GenomicRange;
  target?: GenomicRange;
  /** To be shown: what the reading takes for granted, or why there is no answer. */
  note?: string;
}

export interface LiftoverResult {
  from: GenomeVersion;
  dest: GenomeVersion;
  entries: LiftoverEntry[];
}
