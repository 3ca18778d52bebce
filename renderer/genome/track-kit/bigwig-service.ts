import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import { inject, Injectable, signal } from '@angular/core';
import { parseAutoSqlFieldNames } from '#shared/bed-fields';
import { causeText } from '../../frame/api/failure-text';
import { BigFileOpener, featuresIn } from './big-file-opener';
import { binSignalValues, type SignalPoint, signalPointsOf } from './signal-points';

/** As the file stores it: 0-based, with the end excluded. */
export interface BigBedRawFeature {
  start: number;
  end: number;
  /** The columns after the first three, with tabs between them. */
  rest?: string;
}

export interface BigBedHeaderInfo {
  extraFieldNames: string[];
  definedFieldCount: number;
}

const UNREADABLE = 'The file of this track could not be read.';
const BARE_HEADER: BigBedHeaderInfo = { extraFieldNames: [], definedFieldCount: 3 };
/** Long enough that panning does not ask again and again, short enough to notice a file that was just installed. */
const MISSING_FOR_MS = 60_000;

/** Reads windows of remote BigWig and BigBed files. A read never rejects: it is empty, and `problemOf` says why. */
@Injectable({ providedIn: 'root' })
export class BigwigService {
  private readonly opener = inject(BigFileOpener);
  private readonly headers = new Map<string, BigBedHeaderInfo>();
  private readonly missingUntil = new Map<string, number>();
  private readonly problems = signal<Readonly<Record<string, string | undefined>>>({});

  /** The sentence that a track shows in place of its marks, while the last read of its file has failed. Reactive. */
  problemOf(url: string): string | undefined {
    return this.problems()[url];
  }

  /** `scale` is in pixels per base, and chooses among the file's summaries. */
  async getValues(url: string, chr: string, start: number, end: number, scale = 1, maxBins = 2000) {
    const failure = `BigwigService: error fetching ${url} [${chr}:${start}-${end}]`;
    const points = await this.attempt(url, failure, async (): Promise<SignalPoint[]> => {
      const file = await this.opener.bigWig(url);
      // Callers count from 1: the value that ends at `start` is that of their first base.
      const features = await featuresIn(file, chr, start - 1, end, scale);
      return binSignalValues(signalPointsOf(features), maxBins, start, end);
    });
    return points ?? [];
  }

  async getBigBedFeatures(url: string, chr: string, start: number, end: number): Promise<BigBedRawFeature[]> {
    const failure = `BigwigService: error fetching BigBed ${url} [${chr}:${start}-${end}]`;
    const features = await this.attempt(url, failure, async () => {
      const file = await this.opener.bigBed(url);
      console.debug(`[BigwigService] getBigBedFeatures: chr=${chr} start=${start} end=${end} url=${url}`);
      const found = await featuresIn(file, chr, start - 1, end);
      console.debug(`[BigwigService] getBigBedFeatures: returned ${found.length} features`, found.slice(0, 3));
      if (found.length === 0) {
        const names = Object.values((await file.getHeader()).refsByNumber).map(({ name }) => name);
        console.debug('[BigwigService] getBigBedFeatures: available chroms in file:', names.slice(0, 10));
      }
      return found;
    });
    return features?.map((feature) => ({ start: feature.start, end: feature.end, rest: feature.rest })) ?? [];
  }

  async getBigBedHeaderInfo(url: string): Promise<BigBedHeaderInfo> {
    const known = this.headers.get(url);
    if (known) return known;
    const info = await this.attempt(url, `BigwigService: error fetching BigBed header ${url}`, async () => {
      const header = await (await this.opener.bigBed(url)).getHeader();
      const definedFieldCount = header.definedFieldCount || BARE_HEADER.definedFieldCount;
      return { definedFieldCount, extraFieldNames: parseAutoSqlFieldNames(header.autoSql).slice(definedFieldCount) };
    });
    if (info) this.headers.set(url, info);
    return info ?? BARE_HEADER;
  }

  private async attempt<Value>(url: string, failure: string, read: () => Promise<Value>): Promise<Value | undefined> {
    if (Date.now() < (this.missingUntil.get(url) ?? 0)) return undefined;
    try {
      const value = await read();
      this.noteProblem(url, undefined);
      return value;
    } catch (cause) {
      console.error(failure, cause);
      const isAnswer = cause instanceof HttpErrorResponse;
      if (isAnswer && cause.status === Number(HttpStatusCode.NotFound)) {
        this.missingUntil.set(url, Date.now() + MISSING_FOR_MS);
      }
      this.noteProblem(url, isAnswer ? causeText(cause, UNREADABLE) : UNREADABLE);
      return undefined;
    }
  }

  private noteProblem(url: string, problem: string | undefined): void {
    this.problems.update((known) => (known[url] === problem ? known : { ...known, [url]: problem }));
  }
}
