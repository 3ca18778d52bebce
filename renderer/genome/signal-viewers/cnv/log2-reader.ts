import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import type { BigWig, BigWigHeaderWithRefNames } from '@gmod/bbi';
import { firstValueFrom } from 'rxjs';
import { genomeByLengths } from '#shared/genome-by-lengths';
import type { GenomicRange } from '#shared/genome-records';
import { ApiService } from '../../../frame/api/api-service';
import { causeText } from '../../../frame/api/failure-text';
import { BigFileOpener, featuresIn } from '../../track-kit/big-file-opener';
import type { ComparedSample } from '../compared-samples';
import { formatCoordinate, spanOf } from './cnv-view';
import { LOG2_LIMIT, type Log2Segment } from './log2-segments';

const URL_RENEWAL_SECONDS = 60;
const UNREADABLE = 'The file could not be read. It may be cut short or damaged: copy or download it again.';
const NOT_ITS_OWN = 'The genes and the search are on GRCh38, and do not apply to it.';
const NO_RATIOS = 'No value in this file is below 0. It seems to hold copies, fractions or depths, not log2 ratios.';

export interface Log2Read {
  segments: readonly Log2Segment[];
  error?: string;
  warning?: string;
  /** Lines and colours that tell a gain from a loss would mislead. */
  isNoRatio?: boolean;
}

/** Reads the samples' copy ratios. A file stays open, with its header, for as long as its signed address lasts. */
@Injectable()
export class Log2Reader {
  private readonly api = inject(ApiService);
  private readonly opener = inject(BigFileOpener);
  private readonly openFiles = new WeakMap<ComparedSample, { bigwig: BigWig; expiresAt: number }>();

  /** Never rejects: a sample that cannot be read keeps the segments that it `held`. */
  async read(sample: ComparedSample, window: GenomicRange, held?: Log2Read): Promise<Log2Read> {
    let failure = `Failed to presign file for ${sample.name}`;
    try {
      let file = this.openFiles.get(sample);
      if (!file || file.expiresAt - Date.now() / 1000 < URL_RENEWAL_SECONDS) {
        const signed = await firstValueFrom(this.api.presignFile(sample.publicId, 'result', sample.fileLocation));
        failure = 'Failed to load BigWig data';
        file = { bigwig: await this.opener.bigWig(signed.url), expiresAt: signed.expiresAt };
        this.openFiles.set(sample, file);
      }
      failure = `Failed to fetch BigWig features for ${sample.name}`;
      const features = await featuresIn(file.bigwig, window.chr, window.start, window.end);
      console.debug(`Fetched ${features.length} features for ${sample.name} (${formatCoordinate(spanOf(window))})`);
      // A bin without a number says nothing. As 0 it would say that there are two copies. The log2 of no reads does.
      const segments = features.flatMap(({ start, end, score = NaN }) =>
        Number.isNaN(score) || score === Infinity
          ? []
          : { start, end, log2: score === -Infinity ? -LOG2_LIMIT : score },
      );
      return { segments, ...judged(await file.bigwig.getHeader()) };
    } catch (cause) {
      // The reader's own errors say nothing to users, and may quote the signed address, which opens the file to anyone.
      const reason = causeText(cause, UNREADABLE).replace(/https?:\S+/g, 'the file');
      console.error(failure, reason);
      return { segments: [], ...held, error: cause instanceof HttpErrorResponse ? reason : UNREADABLE };
    }
  }
}

function judged({ refsByNumber, totalSummary }: BigWigHeaderWithRefNames): Omit<Log2Read, 'segments'> {
  const { genomeBuild, otherGenome } = genomeByLengths(Object.values(refsByNumber)) ?? {};
  const isNoRatio = totalSummary.basesCovered > 0 && totalSummary.scoreMin >= 0;
  const warnings = [
    otherGenome && `This file is on another genome: ${otherGenome}. ${NOT_ITS_OWN}`,
    genomeBuild === 'hg19' && `This file is on GRCh37. ${NOT_ITS_OWN}`,
    isNoRatio && NO_RATIOS,
  ];
  return { isNoRatio, warning: warnings.filter(Boolean).join(' ') || undefined };
}
