/*
 * Lists recent files and folders and reports which one the user wants to reopen or remove. The
 * entries come in from the parent and are turned into display rows; a click sends the original
 * entry back out. The list changes nothing itself, so a removed row disappears when the parent
 * passes new entries.
 */
import { Component, computed, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideFileText, lucideFolder } from '@ng-icons/lucide';
import type { RecentFileEntry } from '#shared/desktop-api';
import { formatBytes } from '#shared/format-bytes';
import { formatLastOpened } from './format-last-opened';

/**
 * The two buttons of a row are siblings, so a click on the cross does not also reopen the file.
 * The cross is hidden by opacity alone and can still take the focus, which then reveals it.
 */
@Component({
  selector: 'app-recent-file-list',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideFileText, lucideFolder })],
  host: { class: 'block' },
  template: `
    <ul class="panel p-1">
      @for (row of rows(); track row.entry.id) {
        <li class="group flex items-center rounded-field pr-1 hover:bg-base-200">
          <button
            type="button"
            class="flex min-w-0 flex-1 items-center gap-3 rounded-field px-2 py-1.5 text-left"
            [title]="row.entry.path"
            (click)="reopen.emit(row.entry)"
          >
            <ng-icon size="18" strokeWidth="1.5" class="text-muted!" [name]="row.icon" />
            <span class="min-w-0 flex-1">
              <span class="block truncate font-medium group-hover:text-primary">{{ row.entry.name }}</span>
              <span class="block truncate text-xs text-muted">{{ row.entry.path }}</span>
            </span>
            <span class="text-xs whitespace-nowrap text-muted">{{ row.size }}</span>
            <span class="min-w-16 text-right text-xs whitespace-nowrap text-muted">{{ row.lastOpened }}</span>
          </button>
          <button
            type="button"
            class="icon-button opacity-0 group-focus-within:opacity-100 group-hover:opacity-100"
            aria-label="Remove from recent"
            (click)="remove.emit(row.entry)"
          >
            ✕
          </button>
        </li>
      } @empty {
        <li class="px-4 py-6 text-center text-muted">No recently accessed files.</li>
      }
    </ul>
  `,
})
export class RecentFileList {
  readonly entries = input.required<readonly RecentFileEntry[]>();
  readonly reopen = output<RecentFileEntry>();
  readonly remove = output<RecentFileEntry>();

  /**
   * A folder is measured by its number of files and a file by its bytes, and a missing number
   * counts as zero. The age is worked out when the entries change and stands until then. The entry
   * is kept in the row because the outputs send it on unchanged.
   */
  protected readonly rows = computed(() =>
    this.entries().map((entry) => ({
      entry,
      icon: entry.kind === 'folder' ? 'lucideFolder' : 'lucideFileText',
      size: entry.kind === 'folder' ? `${entry.fileCount ?? 0} files` : formatBytes(entry.size ?? 0),
      lastOpened: formatLastOpened(entry.lastOpened),
    })),
  );
}
