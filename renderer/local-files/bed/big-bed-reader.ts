import { inject, Injectable } from '@angular/core';
import type { Feature } from '@gmod/bbi';
import { bedValue, bigBedFields } from '#shared/bed-fields';
import { buildByChromosomeOne } from '#shared/genome-build';
import type { BedFieldDescriptor, BigBedRow, GenomeBuild, RegionRequest } from '#shared/local-import';
import { DESKTOP_BRIDGE } from '../../frame/boot/runtime-tokens';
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
  private readonly bridge = inject(DESKTOP_BRIDGE);

  async readRegion(url: string, region: RegionRequest): Promise<BigBedRegionRead> {
    const [{ BigBed }, { RemoteFile }] = await Promise.all([import('@gmod/bbi'), import('generic-filehandle2')]);
    // The file handle carries the headers: the library passes its own on to only some of its requests.
    const headers = await this.bridge?.getBackendHeaders();
    const file = new BigBed({ filehandle: new RemoteFile(this.api.absoluteUrl(url), { headers }) });

    const { refsByName, refsByNumber, autoSql, fieldCount } = await file.getHeader();
    const chromosome = nameInFile(region.chromosome, refsByName);
    const found: Feature[] = await file.getFeatures(chromosome, region.start, region.end);
    // The library also answers what ends where the region starts, and its blocks in the order of their arrival.
    const features = found
      .filter(({ start, end }) => end > region.start || start === region.start)
      .sort((a, b) => a.start - b.start);

    const fields = bigBedFields(autoSql, fieldCount);
    return {
      chromosome,
      fields,
      rows: features.map((feature, index) => rowOf(fields, chromosome, feature, index + 1)),
      features: features.map(({ start, end, rest }) => ({ start, end, name: rest?.split('\t', 1)[0] ?? '' })),
      detectedGenomeBuild: buildByChromosomeOne(Object.values(refsByNumber)) ?? null,
    };
  }
}

function nameInFile(name: string, refsByName: Record<string, number>): string {
  const otherSpelling = name.startsWith('chr') ? name.slice(3) : `chr${name}`;
  return [name, otherSpelling].find((spelling) => Object.hasOwn(refsByName, spelling)) ?? name;
}

function rowOf(fields: BedFieldDescriptor[], chromosome: string, feature: Feature, rowNumber: number): BigBedRow {
  const texts = [chromosome, `${feature.start}`, `${feature.end}`, ...(feature.rest?.split('\t') ?? [])];
  const values = fields.map(({ name, type }, at) => [name, bedValue(texts[at], type)]);
  return { ...Object.fromEntries(values), _row_number: rowNumber };
}
