import { Component } from '@angular/core';

/** The head over the projected rows, one `<tbody appTriageRow>` each. */
@Component({
  selector: 'app-triage-table',
  host: { class: '@container block' },
  template: `
    <table class="list-table dense whitespace-nowrap">
      <thead class="sticky top-0 z-10">
        <tr class="h-8">
          <td class="w-8 bg-base-200 pl-2!"></td>
          <th>Gene</th>
          <th>Variant (HGVSc)</th>
          <th>Consequence / Zygosity</th>
          <th>ClinVar / ACMG</th>
          <th class="text-right">gnomAD AF</th>
          <th class="text-right">Score</th>
          <th class="w-0 text-center">Tier</th>
          <th class="w-0 text-center" aria-label="In report">Rep</th>
          <th class="w-0 text-center" aria-label="Actions">Act</th>
        </tr>
      </thead>
      <ng-content />
    </table>
  `,
})
export class TriageTable {}
