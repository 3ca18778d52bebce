/*
 * Translates a batch of variant descriptions to genomic positions with one request, and turns the
 * answers into table rows. Setting `lines` starts the request, and each row joins a line with the
 * result at the same index, so the answers have to come in the order of the lines.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { map } from 'rxjs';
import type { ConversionResult } from '#shared/genome-records';
import { otherReadingsNote } from '#shared/other-readings';
import { variantText } from '#shared/variant-text';
import { ApiService } from '../frame/api/api-service';
import { SeoTagsService } from '../frame/browser/seo-tags-service';
import { InlineError } from '../frame/loading/inline-error';
import { Notice } from '../frame/widgets/notice';
import { Page } from '../frame/widgets/page';
import { Section } from '../frame/widgets/section';
import { BatchForm } from './batch-form';
import { withConversionFailure } from './conversion-failure';

const EXAMPLES = [
  'Substitution: NM_000492.3:c.983T>A',
  'Deletion: NM_000492.3:c.156_158delATT',
  'Insertion: NM_000492.3:c.218dupT',
  'Duplication: NM_000492.3:c.1345_1346dupGA',
  'Inversion: NM_000492.3:c.1029_1035inv',
  'LRG variant: LRG_301t1:c.2430del',
  'NC variant: NC_000016.10:g.68829788del',
  'Protein, gene name: AGT:p.Met259Ser',
  'Substitution, gene name: ATP7B:c.3207C>A',
  'Protein: NM_001384479.1:p.Met259Arg',
];

/**
 * The first variant gives the position, and further ones can only show up in the note. A missing
 * result, an empty list or a variant without `chr` gives no position; the row still keeps its
 * query.
 */
function rowOf(query: string, result: ConversionResult | undefined) {
  const { variants = [], note } = result ?? {};
  const [variant] = variants;
  const position = variant?.chr && variantText(variant);
  // Notes stand beside a position only. A failed result can carry the same text in `note` and
  // `errorMsg`, which would otherwise be shown twice.
  const notes = position ? [otherReadingsNote({ variants }), note].filter(Boolean).join(' ') : '';
  return { query, position, error: variant?.errorMsg, notes };
}

@Component({
  selector: 'app-page-hgvs',
  imports: [BatchForm, InlineError, Notice, Page, RouterLink, Section],
  templateUrl: './page-hgvs.component.html',
})
export class PageHgvsComponent {
  private readonly api = inject(ApiService);

  protected readonly examples = EXAMPLES;
  protected readonly lines = signal<string[] | undefined>(undefined);
  protected readonly answer = rxResource({
    params: this.lines,
    // Going over the lines, not the results, gives each line a row even when fewer results come
    // back.
    stream: ({ params: lines }) =>
      this.api.hgvsMultiple(lines).pipe(
        map((results) => lines.map((line, index) => rowOf(line, results[index]))),
        withConversionFailure(),
      ),
  });
  /**
   * Reading the value of a failed resource throws, so a failure gives undefined here.
   */
  protected readonly rows = computed(() => (this.answer.hasValue() ? this.answer.value() : undefined));

  constructor() {
    const seo = inject(SeoTagsService);
    seo.setTitle('HGVS translator to genomic coordinates | Mirevo');
    seo.setDescription('Convert HGVS string to hg38 genomic coordinates in batch.');
  }
}
