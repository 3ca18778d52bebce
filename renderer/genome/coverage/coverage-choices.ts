import { Injectable, signal } from '@angular/core';
import { type CoverageFilter, type CoverageSort, USUAL_THRESHOLD } from './coverage-rows';

/** What the user has set in one coverage view. A tab keeps it while "IGV" brings another tab forward. */
@Injectable()
export class CoverageChoices {
  readonly threshold = signal(USUAL_THRESHOLD);
  readonly filter = signal<CoverageFilter>({ panel: null, text: '', operator: '>=', cdsPercent: null });
  readonly sort = signal<CoverageSort | null>(null);
  readonly expandedGenes = signal<ReadonlySet<string>>(new Set());
}
