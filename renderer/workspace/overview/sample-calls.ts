import { Component, input } from '@angular/core';
import type { VariantObservation } from '#shared/workspace';
import { Mark } from '../../frame/genetics/mark';
import { vafPercent } from './call-texts';
import { getZygosityLabel } from './variant-facts';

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
        @for (call of calls(); track $index) {
          <tr class="*:pr-6">
            <th scope="row" class="font-medium wrap-anywhere">
              {{ call.sampleName }}
              @if (call.sampleRole === 'PROBAND') {
                <span class="tag text-2xs text-muted">Proband</span>
              }
            </th>
            <td class="font-mono text-xs"><app-mark kind="genotype" absent="." [value]="call.genotype" /></td>
            <td><app-mark [value]="getZygosityLabel(call.zygosity)" /></td>
            <td class="text-right"><app-mark [value]="vafPercent(call.vaf)" /></td>
            <td class="text-right">
              <app-mark [value]="call.qualityKind === 'GENOTYPE_QUALITY' ? call.qualityScore : null" />
            </td>
            <td class="text-right"><app-mark [value]="call.readDepth" /></td>
          </tr>
        }
      </tbody>
    </table>
  `,
})
export class SampleCalls {
  readonly calls = input.required<readonly VariantObservation[]>();

  protected readonly getZygosityLabel = getZygosityLabel;
  protected readonly vafPercent = vafPercent;
}
