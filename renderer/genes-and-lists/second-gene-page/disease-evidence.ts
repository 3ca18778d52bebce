import { Component, input } from '@angular/core';
import type { GeneSearchResult } from '#shared/gene-page';
import { Section } from '../../frame/widgets/section';
import { geneAddresses } from '../gene/gene-addresses';

const BADGE_COLOURS = new Map([
  ['DEFINITIVE', 'text-success'],
  ['STRONG', 'text-success'],
  ['MODERATE', 'text-primary'],
  ['SUPPORTIVE', 'text-primary'],
  ['LIMITED', 'text-warning'],
]);

/** What ties a gene to diseases: GenCC, the Clinical Genomic Database and model organisms. */
@Component({
  selector: 'app-disease-evidence',
  imports: [Section],
  host: { class: 'flex min-w-0 flex-col gap-4 wrap-anywhere' },
  templateUrl: './disease-evidence.component.html',
})
export class DiseaseEvidence {
  readonly record = input.required<GeneSearchResult>();

  protected readonly geneAddresses = geneAddresses;

  protected getClassificationBadge(code: string): string {
    return BADGE_COLOURS.get(code) ?? 'text-muted';
  }

  protected tagsOf(text: string | undefined): string[] {
    return text ? text.split('|') : [];
  }
}
