/*
 * Draws the files it is given as a list with two levels of headings and reports a click to its
 * host. One computed value groups the files for the template, another works out a display name for
 * each, and the template looks that name up by the file object. It opens nothing itself: a click
 * emits the file and then asks to be closed.
 */
import { Component, computed, input, output } from '@angular/core';
import { nameApart } from '#shared/name-apart';
import type { SampleDetails } from '#shared/sample';
import { type ArtifactItem, fileNameFromLocation } from '../../notebook/layout/artifact-item';
import { fileTypeIcon, variantTypeLabel } from '../../notebook/layout/editor-icons';

/** The files of a workspace, by variant class and then by the tool that made them. */
@Component({
  selector: 'app-sidebar-explorer',
  host: { class: 'flex h-full flex-col bg-canvas' },
  template: `
    <div class="pane-bar items-center justify-between border-b pr-1.5 pl-3">
      <h2 class="eyebrow truncate">{{ headerTitle() }}</h2>
      <button type="button" class="icon-button text-base" title="Close" aria-label="Close" (click)="closed.emit()">
        ✕
      </button>
    </div>
    <div class="flex-1 overflow-y-auto p-1.5">
      @for (group of groups(); track group.type) {
        <h3 class="eyebrow px-1.5 pt-2 pb-1">{{ group.label }}</h3>
        @for (tool of group.toolGroups; track tool.tool) {
          @if (group.toolGroups.length > 1) {
            <h4 class="px-1.5 pt-1 text-xs wrap-anywhere text-muted">
              {{ tool.toolLabel }}
              @if (lackingFolders()?.[tool.toolLabel]; as lack) {
                <span class="tag text-error">{{ lack }}</span>
              }
            </h4>
          }
          @for (file of tool.artifacts; track $index) {
            <button
              type="button"
              class="flex w-full gap-2 rounded-field px-1.5 py-1 text-left hover:bg-base-300 aria-[current=true]:bg-selected aria-[current=true]:text-primary"
              [title]="file.path ?? nameOf(file)"
              [attr.aria-current]="file.sourceId === activeSourceId()"
              (click)="fileClicked.emit(file); closed.emit()"
            >
              <span class="glyph mt-0.75" aria-hidden="true">{{ fileTypeIcon(file.fileType) }}</span>
              <span class="min-w-0 wrap-anywhere">{{ nameOf(file) }}</span>
            </button>
          }
        }
      } @empty {
        <p class="grid h-full place-items-center p-3 text-center text-muted">No files available for this activity.</p>
      }
    </div>
  `,
})
export class SidebarExplorer {
  readonly files = input<readonly ArtifactItem[]>([]);
  /**
   * Looked up by a tool's label, not by its raw name, and shown only where the tool has a heading,
   * that is where its class has several tools.
   */
  readonly lackingFolders = input<SampleDetails['lackingFolders']>();
  readonly activeSourceId = input<string>();
  readonly headerTitle = input('Files');
  readonly fileClicked = output<ArtifactItem>();
  readonly closed = output();

  protected readonly fileTypeIcon = fileTypeIcon;
  /**
   * Map.groupBy keeps keys in order of first appearance, so the order of the files decides that of
   * classes and tools. A null class is turned into undefined, or files without a class could fall
   * into two groups with the same track key. A tool's label is taken from its first file.
   */
  protected readonly groups = computed(() =>
    [...Map.groupBy(this.files(), (file) => file.variantType ?? undefined)].map(([type, files]) => ({
      type: type ?? 'UNKNOWN',
      label: type ? variantTypeLabel(type) : 'Other Files',
      toolGroups: [...Map.groupBy(files, (file) => file.tool)].map(([tool, artifacts]) => ({
        tool,
        toolLabel: artifacts[0]?.toolLabel ?? tool,
        artifacts,
      })),
    })),
  );

  /**
   * Names are told apart across the whole list, not within a group. Empty strings fall through as
   * well as missing ones: the display name comes first, then the file name in the location, then
   * that in the source id.
   */
  private readonly names = computed(() => {
    const placed = this.files().map((file) => ({
      file,
      name: file.displayName || fileNameFromLocation(file.fileLocation || file.sourceId),
      path: file.path,
    }));
    return new Map(placed.map((one) => [one.file, nameApart(one, placed)]));
  });

  /**
   * The lookup goes by object identity, so a copy of a listed file gets an empty name.
   */
  protected nameOf(file: ArtifactItem): string {
    return this.names().get(file) ?? '';
  }
}
