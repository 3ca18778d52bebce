/*
 * Lays out the observations of a snapshot as a table, one row a call, with a numbered allele list
 * below it where the snapshot has lineAlleles. A score appears under GQ only if its kind is
 * GENOTYPE_QUALITY, so that a score of another or unstated kind is not read as one. The alleles
 * count from 0, the way genotypes refer to them: with A, G, T and an alt of T the list reads 0 = A
 * (REF), 1 = G, 2 = T (this variant).
 */
import { Component, input } from '@angular/core';
import type { VariantSnapshot } from '#shared/workspace';
import { Mark } from '../../frame/genetics/mark';
import { vafPercent, zygosityText } from './call-texts';

/** Every sample's call of one variant, as the file writes it. */
@Component({
  selector: 'app-sample-calls',
  imports: [Mark],
  host: { class: 'block' },
  template: `
    <h3 class="eyebrow border-b pb-1">Calls</h3>
    <table class="text-left" aria-label="Calls">
      <thead class="text-muted">
        <tr class="*:pt-2 *:pr-6 *:text-label">
          <th>Sample</th>
          <th>Genotype</th>
          <th>Zygosity</th>
          <th class="text-right">VAF</th>
          <th class="text-right">GQ</th>
          <th class="text-right">DP</th>
        </tr>
      </thead>
      <tbody>
        @for (call of snapshot().observations; track $index) {
          <tr class="*:pr-6">
            <th scope="row" class="font-medium wrap-anywhere">
              {{ call.sampleName }}
              @if (call.sampleRole === 'PROBAND') {
                <span class="tag text-2xs text-muted">Proband</span>
              }
            </th>
            <td class="font-mono text-xs">
              <app-mark
                kind="genotype"
                absent="."
                [value]="call.zygosity ?? call.genotype"
                [text]="call.writtenGenotype ?? call.genotype"
              />
            </td>
            <td><app-mark [value]="zygosityText(call)" /></td>
            <td class="text-right"><app-mark [value]="vafPercent(call.vaf)" /></td>
            <td class="text-right">
              <app-mark [value]="call.qualityKind === 'GENOTYPE_QUALITY' ? call.qualityScore : null" />
            </td>
            <td class="text-right"><app-mark [value]="call.readDepth" /></td>
          </tr>
        }
      </tbody>
    </table>
    @if (snapshot().lineAlleles; as alleles) {
      <ul
        tabindex="0"
        class="mt-2 flex max-h-24 flex-wrap gap-x-4 overflow-y-auto text-xs wrap-anywhere text-muted"
        aria-label="Alleles"
      >
        @for (allele of alleles; track $index) {
          <li>
            <span class="font-mono text-base-content">{{ $index }} = {{ allele }}</span>
            {{ $first ? '(REF)' : allele === snapshot().alt ? '(this variant)' : '' }}
          </li>
        }
      </ul>
    }
  `,
})
export class SampleCalls {
  /**
   * Calls and alleles are tracked by position, so two calls with the same sample name do not clash
   * as keys.
   */
  readonly snapshot = input.required<VariantSnapshot>();

  /**
   * A template reaches only members of its class, hence the imported functions are held as fields.
   */
  protected readonly zygosityText = zygosityText;
  protected readonly vafPercent = vafPercent;
}
