/*
 * Shows a sample's details as a two-column list, with a line of its own for the path. The rows are
 * computed from the `details` input by `detailRows`, and those that name a filter link to the list
 * of samples. Copying the path goes through the copy service, and a toast tells how it went.
 */
import { Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCopy } from '@ng-icons/lucide';
import { ToastrService } from 'ngx-toastr';
import type { SampleDetails } from '#shared/sample';
import { CopyService } from '../../frame/browser/copy-service';
import { Section } from '../../frame/widgets/section';
import { type DetailRow, detailRows } from './detail-rows';

/**
 * Rows are tracked by their label, so two rows must not share one. A row becomes a link only if it
 * has both a filter and a text: an empty sequencing ID keeps its line, but offers nothing to
 * click. The path's line is left out when there is no path.
 */
@Component({
  selector: 'app-details-panel',
  imports: [NgIcon, RouterLink, Section],
  viewProviders: [provideIcons({ lucideCopy })],
  template: `
    <app-section heading="Sample Details">
      <dl class="grid grid-cols-[auto_minmax(0,1fr)] gap-x-3 gap-y-1.5">
        @for (row of rows(); track row.label) {
          <dt class="text-label leading-5 text-muted">{{ row.label }}</dt>
          <dd class="min-h-5 text-right text-data wrap-anywhere" [title]="row.text">
            @if (row.filter && row.text) {
              <a routerLink="/samples" class="link-hover link link-primary" [queryParams]="filterOf(row)">{{
                row.text
              }}</a>
            } @else {
              {{ row.text }}
            }
          </dd>
        }
        @if (details().path; as path) {
          <div class="group col-span-2 grid grid-cols-subgrid items-center">
            <dt class="text-label text-muted">Path</dt>
            <dd class="flex items-center justify-end gap-1">
              <button
                type="button"
                class="icon-button opacity-0 group-hover:opacity-100 focus-visible:opacity-100"
                title="Copy path"
                (click)="copyPath(path)"
              >
                <ng-icon name="lucideCopy" size="14" />
              </button>
              <span class="truncate font-mono text-xs" [title]="path">{{ path }}</span>
            </dd>
          </div>
        }
      </dl>
    </app-section>
  `,
})
export class DetailsPanel {
  private readonly copyService = inject(CopyService);
  private readonly toastr = inject(ToastrService);

  readonly details = input.required<SampleDetails>();

  protected readonly rows = computed(() => detailRows(this.details()));
  /**
   * The computed key makes the filter's name the query parameter: filter "projectName" with text
   * "Rare" gives `{ projectName: 'Rare' }`, and so the address /samples?projectName=Rare.
   */
  protected readonly filterOf = ({ filter, text }: DetailRow) => (filter ? { [filter]: text } : null);

  protected async copyPath(path: string): Promise<void> {
    if (await this.copyService.copyToClipboard(path)) this.toastr.info('Path copied to clipboard');
    else this.toastr.error('The path could not be copied.');
  }
}
