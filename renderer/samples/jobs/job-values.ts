/*
 * Renders pairs of name and value as a table under a heading, or a line saying that there are
 * none.
 */
import { Component, input } from '@angular/core';

/** A table of names and values in a job's drawer. */
@Component({
  selector: 'app-job-values',
  host: { class: 'block' },
  template: `
    <h3 class="eyebrow mb-1">{{ heading() }}</h3>
    <table class="w-full text-left text-data">
      <tbody>
        @for (row of rows(); track row[0]) {
          <tr class="border-t align-top *:py-1.5">
            <th scope="row" class="w-1/3 pr-2 font-normal text-muted">{{ row[0] }}</th>
            <td>{{ row[1] }}</td>
          </tr>
        } @empty {
          <tr>
            <td class="text-muted">No {{ heading().toLowerCase() }} provided.</td>
          </tr>
        }
      </tbody>
    </table>
  `,
})
export class JobValues {
  /**
   * Also used in lower case for the empty table: "Output Paths" gives "No output paths provided."
   */
  readonly heading = input.required<string>();
  /**
   * The name at index 0 is the tracking key of its row, so names should not repeat within a table.
   */
  readonly rows = input.required<readonly (readonly [string, string])[]>();
}
