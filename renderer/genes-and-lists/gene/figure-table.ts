/*
 * Draws a Figures object as a table that scrolls sideways when it is too wide. With two or more
 * rows, the first cell of each becomes a row header; a single row is plain data. An empty column
 * title gives a plain cell in place of a header, as above the row titles.
 */
import { Component, input } from '@angular/core';

/**
 * Cells are matched to columns by position alone, so a gap needs '' or undefined to hold its
 * place.
 */
export interface Figures {
  heading?: string;
  /** A "\n" breaks the line. */
  columns: string[];
  /** Each row begins with its title, unless there is only one. */
  rows: (string | number | undefined)[][];
}

@Component({
  selector: 'app-figure-table',
  host: { class: 'block' },
  template: `
    @if (of().heading) {
      <h3 class="mb-2 font-semibold">{{ of().heading }}</h3>
    }
    <div tabindex="0" class="overflow-x-auto rounded-field border">
      <table class="list-table dense">
        <thead>
          <tr>
            @for (column of of().columns; track $index) {
              @if (column) {
                <th scope="col" class="whitespace-pre">{{ column }}</th>
              } @else {
                <td></td>
              }
            }
          </tr>
        </thead>
        <tbody>
          @for (row of of().rows; track $index) {
            <tr>
              @for (cell of row; track $index) {
                @if ($first && of().rows.length > 1) {
                  <th scope="row" class="font-medium">{{ cell }}</th>
                } @else {
                  <td>{{ cell }}</td>
                }
              }
            </tr>
          }
        </tbody>
      </table>
    </div>
  `,
})
export class FigureTable {
  readonly of = input.required<Figures>();
}
