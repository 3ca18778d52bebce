/*
 * Asks the service for the data of a region or of a single position, with one endpoint per
 * request. The region methods pass their bounds through `wholeBases`, so callers may give
 * fractions, such as the edges of a view. The position methods send `pos` unchanged, together with
 * a genome version that is hg38 unless the caller names another. `sequence` builds on
 * `nucleotides` and adds a position to each letter.
 */
import { inject, Injectable } from '@angular/core';
import { map, type Observable } from 'rxjs';
import {
  getCbioportalPositionSummary,
  getClinvarPositionSummary,
  getCnvRegionData,
  getFrequencyPositionSummary,
  getKnownRegions,
  getOverlappingClinvarSv,
  getOverlappingTranscripts,
  getPathogenicRegions,
  getSamplesPositionSummary,
  getSeenVariants,
  getSequence,
} from '#shared/api/genome';
import type { GenomeVersion } from '#shared/enumerations';
import type { GenomicRange } from '#shared/genome-records';
import { ApiHttp } from '../../frame/api/api-http';

/**
 * Widens the range so that a base cut by either bound is included: 99.6 to 101.2 becomes 99 to
 * 102. Only the start is limited, to at least 0; the order of the bounds is up to the caller.
 */
function wholeBases(chr: string, start: number, end: number): GenomicRange {
  return { chr, start: Math.max(0, Math.floor(start)), end: Math.ceil(end) };
}

/** The client of our own service's region data. A failure reaches the caller: it never becomes an empty answer. */
@Injectable({ providedIn: 'root' })
export class EnsemblApiService {
  private readonly http = inject(ApiHttp);

  /** The first letter is the base at `start`, rounded down and at least 0. */
  nucleotides(chr: string, start: number, end: number): Observable<string> {
    return this.http.call(getSequence, { query: wholeBases(chr, start, end) }).pipe(map(({ sequence }) => sequence));
  }

  sequence(chr: string, start: number, end: number): Observable<{ text: string; pos: number }[]> {
    // `nucleotides` rounds the same arguments with the same function, so this is the start that is
    // sent. For a start of 99.6 the answer `AC` becomes A at 99 and C at 100; counting from
    // `start` itself would give fractions. The numbering relies on one character per base, without
    // gaps.
    const first = wholeBases(chr, start, end).start;
    return this.nucleotides(chr, start, end).pipe(
      map((bases) => Array.from(bases, (text, index) => ({ text, pos: first + index }))),
    );
  }

  overlappingRegions(
    chr: string,
    start: number,
    end: number,
    onlyManeAndCanonical: boolean,
    refseqOnly: boolean,
    dontReturnAaSequence: boolean,
  ) {
    // The flags enter the query under their parameter names, so renaming a parameter here changes
    // the query too.
    const query = { ...wholeBases(chr, start, end), onlyManeAndCanonical, refseqOnly, dontReturnAaSequence };
    return this.http.call(getOverlappingTranscripts, { query });
  }

  overlappingClinvarSv(chr: string, start: number, end: number) {
    return this.http.call(getOverlappingClinvarSv, { query: wholeBases(chr, start, end) });
  }

  pathogenicRegions(chr: string, start: number, end: number) {
    return this.http.call(getPathogenicRegions, { query: wholeBases(chr, start, end) });
  }

  knownRegions(chr: string, start: number, end: number) {
    return this.http.call(getKnownRegions, { query: wholeBases(chr, start, end) });
  }

  seenRegions(chr: string, start: number, end: number) {
    return this.http.call(getSeenVariants, { query: wholeBases(chr, start, end) });
  }

  cnvRegions(chr: string, start: number, end: number) {
    return this.http.call(getCnvRegionData, { query: wholeBases(chr, start, end) });
  }

  /**
   * `pos` is not rounded here, unlike the bounds of a region, so a fraction would be sent as it
   * is.
   */
  clinvarPositionSummary(chr: string, pos: number, genome: GenomeVersion = 'hg38') {
    return this.http.call(getClinvarPositionSummary, { query: { chr, pos, genome } });
  }

  cbioportalPositionSummary(chr: string, pos: number, genome: GenomeVersion = 'hg38') {
    return this.http.call(getCbioportalPositionSummary, { query: { chr, pos, genome } });
  }

  afPositionSummary(chr: string, pos: number, genome: GenomeVersion = 'hg38') {
    return this.http.call(getFrequencyPositionSummary, { query: { chr, pos, genome } });
  }

  samplesPositionSummary(chr: string, pos: number, genome: GenomeVersion = 'hg38') {
    return this.http.call(getSamplesPositionSummary, { query: { chr, pos, genome } });
  }
}
