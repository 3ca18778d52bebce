/*
 * Shows what is known of one gene that a copy-number variant overlaps: position and type, links to
 * outside databases, and its disease associations. Nearly all of it comes from the gene's summary,
 * which may be absent, so the parts fall back to 'N/A' or a sentence of their own. The links are
 * computed from the gene, while disease addresses are worked out for each identifier as the
 * template meets it.
 */
import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { OverlappedGene } from '#shared/cnv-record';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { outside, type OutsideLink } from '../links/outside-address';
import { NotInstalled } from '../not-installed';
import { getClassificationClass } from './overlap-colors';
import { positionText, titleCase } from './overlap-texts';

/** The opened row of an overlapped gene. */
@Component({
  selector: 'app-cnv-gene-details',
  imports: [ExternalLinkComponent, NotInstalled, RouterLink],
  host: { class: 'grid gap-x-6 gap-y-3 py-2 wrap-anywhere @3xl:grid-cols-3' },
  template: `
    @let summary = gene().geneSummaryLongCarrier;
    <div>
      <h4>Gene Details</h4>
      <dl class="grid grid-cols-[max-content_1fr] gap-x-3 *:[dt]:text-muted">
        <dt>Link</dt>
        <dd>
          @if (summary?.symbol; as symbol) {
            <a class="link link-primary link-hover" [routerLink]="['/gene', 'hg38', symbol]">{{ symbol }}</a>
          }
        </dd>
        <dt>Position (hg38)</dt>
        <dd>{{ positionText(gene()) }}</dd>
        <dt>Type</dt>
        <dd>{{ !summary ? 'N/A' : summary.proteinCoding ? 'Protein Coding' : 'Non-Protein Coding' }}</dd>
        @for (disease of [summary?.clingenHiDisease, summary?.clingenTsDisease]; track $index) {
          @if (disease) {
            <dt>ClinGen {{ $first ? 'HI' : 'TS' }}</dt>
            <dd>
              <app-external-link [href]="diseaseAddress(disease.id) ?? ''">{{ disease.name }}</app-external-link>
            </dd>
          }
        }
      </dl>
      <h4 class="mt-3">External Links</h4>
      <ul>
        @for (link of links(); track link.label) {
          <li><app-external-link [href]="link.href">{{ link.label }}</app-external-link></li>
        } @empty {
          <li class="text-faint">N/A (no symbol)</li>
        }
      </ul>
    </div>
    <div class="min-w-0 @3xl:col-span-2">
      <h4>Disease Associations</h4>
      @if (summary?.diseaseAssociations?.length) {
        <div class="panel max-h-60 overflow-auto">
          <table class="list-table dense wrap-normal">
            <thead>
              <tr>
                <th>Disease</th>
                <th>Classification</th>
                <th>Inheritance</th>
                <th>ID</th>
              </tr>
            </thead>
            <tbody>
              @for (entry of summary?.diseaseAssociations; track $index) {
                <tr>
                  <td class="max-w-64 truncate" [title]="entry.diseaseName || 'N/A'">
                    {{ entry.diseaseName || 'N/A' }}
                  </td>
                  <td>
                    <span class="tag" [class]="getClassificationClass(entry.classification)">{{
                      titleCase(entry.classification) || 'N/A'
                    }}</span>
                  </td>
                  <td>{{ entry.inheritanceMode || 'N/A' }}</td>
                  <td class="whitespace-nowrap">
                    @if (diseaseAddress(entry.diseaseId); as href) {
                      <app-external-link [href]="href">{{ entry.diseaseId }}</app-external-link>
                    } @else {
                      {{ entry.diseaseId || 'N/A' }}
                    }
                  </td>
                </tr>
              }
            </tbody>
          </table>
        </div>
      } @else if (missingDiseases(); as dataSet) {
        <app-not-installed [dataSet]="dataSet" />
      } @else {
        <p class="text-muted">
          {{ summary ? 'No known disease associations for this gene.' : 'No gene summary data available.' }}
        </p>
      }
    </div>
  `,
})
export class CnvGeneDetails {
  /**
   * Its position is shown even without a summary; symbol, type, links and diseases all need one.
   */
  readonly gene = input.required<OverlappedGene>();
  /**
   * Set when the data set behind the associations is not installed. It matters only for a gene
   * that has none, since associations at hand are shown first. When it is not set either, the text
   * tells a gene without known diseases from one without a summary.
   */
  readonly missingDiseases = input<{ note: string }>();

  /**
   * This field and the two after it make imported functions available to the template, which sees
   * only members of the class.
   */
  protected readonly getClassificationClass = getClassificationClass;
  protected readonly positionText = positionText;
  protected readonly titleCase = titleCase;

  /**
   * Three links for a gene with a symbol, four if its transcript is known too. The labels differ
   * from one another, as the template tracks the links by them.
   */
  protected readonly links = computed((): OutsideLink[] => {
    const { chr, start, end, geneSummaryLongCarrier } = this.gene();
    // The empty object stands in for an absent summary, so that both names become undefined and
    // the destructuring does not throw.
    const { symbol, maneSelectEnsemblId: transcript } = geneSummaryLongCarrier ?? {};
    // Two of the addresses search by symbol. Without one the whole list is empty, even the genome
    // browser link that needs only the position, and the template says so.
    if (!symbol) return [];
    // Start and end go into the browser address as the gene holds them, on hg38, the assembly that
    // the position above is labelled with. The spread of an empty array leaves no gap when there
    // is no transcript.
    return [
      { label: `GeneCards: ${symbol}`, href: outside('geneCards')`/cgi-bin/carddisp.pl?gene=${symbol}` },
      { label: `OMIM: ${symbol}`, href: outside('omim')`/search?search=${symbol}` },
      {
        label: 'UCSC Genome Browser',
        href: outside('ucsc')`/cgi-bin/hgTracks?db=hg38&position=${chr}:${start}-${end}`,
      },
      ...(transcript ? [{ label: `Ensembl: ${transcript}`, href: outside('ensembl')`/id/${transcript}` }] : []),
    ];
  });

  /**
   * Picks the site by the identifier's prefix, which must match in case and include the colon.
   * Other identifiers, and an absent one, give undefined: the table then shows the bare identifier
   * or 'N/A', and the ClinGen rows pass an empty address.
   */
  protected diseaseAddress(id: string | undefined): string | undefined {
    // OMIM's address takes the bare number: 'OMIM:604370' leads to '/entry/604370'.
    if (id?.startsWith('OMIM:')) return outside('omim')`/entry/${id.slice('OMIM:'.length)}`;
    // Monarch's address keeps the prefix, so it is cut off and written again as a fixed part:
    // 'MONDO:0011450' leads to '/disease/MONDO:0011450'.
    return id?.startsWith('MONDO:') ? outside('monarch')`/disease/MONDO:${id.slice('MONDO:'.length)}` : undefined;
  }
}
