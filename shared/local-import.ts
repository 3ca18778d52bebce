// What the local backend and the page say to each other about an imported file. Declarations only.
import type { VcfSizeTier } from '#shared/desktop-api';

/** What an import can do now. An absent flag is false, but only an explicit false withholds the full cache. */
export interface LocalImportCapabilities {
  interactiveReady?: boolean;
  previewReady?: boolean;
  annotationReady?: boolean;
  rawRangeReady?: boolean;
  cacheMaterializationAvailable?: boolean;
}

export interface LocalImportStatus {
  importId: string;
  /** Any other text is a working state. */
  state: 'READY' | 'FAILED' | 'INDEXED_READY' | 'INDEXING_FAILED' | 'PREVIEW_ONLY' | (string & {});
  rowsMaterialized: number;
  displayName?: string;
  /** Where a file that was opened in place lies on this computer. */
  path?: string;
  /** The source table database: "local-vcf:", "local-bed:" or "local-parquet:" and an id. */
  databaseId?: string;
  /** "bigbed" marks a source whose regions the page reads itself; other formats are only shown. */
  format?: string;
  /** What the backend is doing now; absent once it has stopped. */
  phase?: 'cache-materializing' | 'index-building' | (string & {});
  message?: string;
  warnings?: string[];
  plan?: string[];
  /** Every row of the file can be queried. */
  cacheReady?: boolean;
  /** Of the current phase, 0 to 100. */
  progressPercent?: number | null;
  estimatedVariantCount?: number | null;
  estimatedIntervalCount?: number | null;
  /** Only for a VCF too large to be cached unasked. */
  sizeTier?: VcfSizeTier;
  largeFileReason?: string;
  /** How rows are served while the cache is not complete. */
  accessMode?: 'INDEXED_REGION' | 'PREVIEW_ONLY';
  genomeBuild?: GenomeBuild;
  genomeBuildAssumed?: boolean;
  /** Who tells the build of a VCF whose header names none. The user's word can be changed. */
  genomeBuildSource?: 'USER' | 'ALLELES';
  /** In place of a build: what in the header shows that the file is neither hg38 nor hg19. */
  otherGenome?: string;
  /** The column schema applied to a BED file, and where it came from. */
  profile?: string;
  schemaSource?: string;
  indexStatus?: { state: 'building' | 'failed' | (string & {}); message?: string };
  capabilities?: LocalImportCapabilities;
  /** Where a BigBed's bytes are read by range: absolute, or relative to the API's base. */
  contentUrl?: string;
  /** ISO timestamps: the start of the running phase, and the time of this status. */
  startedAt?: string;
  updatedAt?: string;
}

export type GenomeBuild = 'hg38' | 'hg19';

/** 1-based with both ends included for a VCF; 0-based with the end excluded for a BED. */
export interface RegionRequest {
  chromosome: string;
  start: number;
  end: number;
  label?: string;
}

/** A region and the temporary database that holds its rows. */
export interface RegionScope extends RegionRequest {
  databaseId: string;
  rowsLoaded: number;
}

export interface BedFieldDescriptor {
  name: string;
  label: string;
  type: 'INTEGER' | 'FLOAT' | 'STRING';
  /** Null for a declaration without one; absent on a generated column. */
  description?: string | null;
  /** Among the first twelve columns. */
  standard: boolean;
}

/** Values by field name, with a 1-based `_row_number`. */
export type BigBedRow = Record<string, string | number | null>;

export interface HistogramBucket {
  label: string;
  count: number;
}

export interface VcfStats {
  /** The figures describe only the first `basedOnRows` rows. */
  partial: boolean;
  basedOnRows: number;
  totalVariants: number;
  snpCount: number;
  indelCount: number;
  tiTvRatio: number | null;
  multiallelicSites: number;
  sampleTiTv: { sample: string; tiTvRatio: number | null }[];
  chromosomes: { name: string; count: number }[];
  qualDistribution: HistogramBucket[];
  dpDistribution: HistogramBucket[];
}

export interface VcfHeader {
  /** The meta lines and the "#CHROM" line. */
  lines: string[];
  truncated: boolean;
}

export interface VcfRawBody {
  /** "RANGE" for the lines of a range, which the last three fields then name. */
  mode: 'RANGE' | (string & {});
  lines: string[];
  /** More lines exist than the limit allowed. */
  truncated: boolean;
  chromosome?: string;
  start?: number;
  end?: number;
}
