/*
 * Opens a BigBed file, finds the requested chromosome under the file's own spelling, and reads the
 * features of one region. The same features are returned twice: as rows with typed values for the
 * table, and as bare intervals for drawing. The header supplies both the column descriptions and
 * the chromosomes from which the genome build is detected.
 */
import { inject, Injectable } from '@angular/core';
import type { Feature } from '@gmod/bbi';
import { bedValue, bigBedFields } from '#shared/bed-fields';
import { chromosomeKey } from '#shared/chromosome-key';
import { buildByChromosomeOne } from '#shared/genome-build';
import type { BedFieldDescriptor, BigBedRow, GenomeBuild, RegionRequest } from '#shared/local-import';
import { BigFileOpener, featuresIn } from '../../genome/track-kit/big-file-opener';
import { BedApi } from '../imports/bed-api';

/** 0-based with the end excluded. */
export interface IntervalFeature {
  start: number;
  end: number;
  name: string;
}

export interface BigBedRegionRead {
  /** As the file spells it. */
  chromosome: string;
  fields: BedFieldDescriptor[];
  rows: BigBedRow[];
  features: IntervalFeature[];
  detectedGenomeBuild: GenomeBuild | null;
}

/** Reads one region of a BigBed file by range requests. */
@Injectable({ providedIn: 'root' })
export class BigBedReader {
  private readonly api = inject(BedApi);
  private readonly opener = inject(BigFileOpener);

  async readRegion(url: string, region: RegionRequest): Promise<BigBedRegionRead> {
    const file = await this.opener.bigBed(this.api.absoluteUrl(url));
    const { refsByNumber, autoSql, fieldCount } = await file.getHeader();
    const chromosomes = Object.values(refsByNumber);
    const wanted = chromosomeKey(region.chromosome);
    // Names are compared by key, so "chr17" can find "17". Without a match the requested name is
    // used as it is.
    const chromosome = chromosomes.find(({ name }) => chromosomeKey(name) === wanted)?.name ?? region.chromosome;
    const features = await featuresIn(file, chromosome, region.start, region.end);

    const fields = bigBedFields(autoSql, fieldCount);
    // An interval's name is the first of the tab-separated columns after the end, or empty if
    // there are none: "BRCA1\t0\t+" gives "BRCA1".
    return {
      chromosome,
      fields,
      rows: features.map((feature, index) => rowOf(fields, chromosome, feature, index + 1)),
      features: features.map(({ start, end, rest }) => ({ start, end, name: rest?.split('\t', 1)[0] ?? '' })),
      detectedGenomeBuild: buildByChromosomeOne(chromosomes) ?? null,
    };
  }
}

function rowOf(fields: BedFieldDescriptor[], chromosome: string, feature: Feature, rowNumber: number): BigBedRow {
  // Chromosome, start and end are stored apart from the rest, so they are put in front to line up
  // with the fields by position: "17", "5", "9", "BRCA1".
  const texts = [chromosome, `${feature.start}`, `${feature.end}`, ...(feature.rest?.split('\t') ?? [])];
  const values = fields.map(({ name, type }, at) => [name, bedValue(texts[at], type)]);
  // Counts from 1 within the region read, not within the file.
  return { ...Object.fromEntries(values), _row_number: rowNumber };
}
