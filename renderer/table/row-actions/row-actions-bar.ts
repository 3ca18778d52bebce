/*
 * Derives from one row the identity texts to copy and the outside links to offer, and hands all
 * other wishes to the parent through outputs. Chips and link groups are computed from the inputs,
 * so a new row, column set or build renews them without further calls. Copying is the only state
 * kept here: one marked chip and the one timer that takes the mark away.
 */
import { CdkMenu, CdkMenuItem, CdkMenuTrigger } from '@angular/cdk/menu';
import type { ConnectedPosition } from '@angular/cdk/overlay';
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideArrowUpRight,
  lucideBookmarkPlus,
  lucideChartNoAxesGantt,
  lucideCheck,
  lucideChevronDown,
  lucideCopy,
  lucidePanelRight,
  lucideX,
} from '@ng-icons/lucide';
import { CopyService } from '../../frame/browser/copy-service';
import { Mark } from '../../frame/genetics/mark';
import type { RowValues } from '../../query/columns/cell-value';
import type { TableColumn } from '../../query/columns/table-column';
import { type IdentityChip, identityChips, linkGroups } from './row-facts';

const COPIED_MS = 1500;

@Component({
  selector: 'app-variants-table-row-actions-bar',
  imports: [CdkMenu, CdkMenuItem, CdkMenuTrigger, Mark, NgIcon],
  viewProviders: [
    provideIcons({
      lucideArrowUpRight,
      lucideBookmarkPlus,
      lucideChartNoAxesGantt,
      lucideCheck,
      lucideChevronDown,
      lucideCopy,
      lucidePanelRight,
      lucideX,
    }),
  ],
  templateUrl: './row-actions-bar.component.html',
  host: {
    role: 'toolbar',
    'aria-label': 'Row actions',
    class: 'sticky left-0 flex items-center gap-2 border-y border-primary/40 bg-base-200 px-2',
    '[style.width.px]': 'widthPx()',
    '[style.height.px]': 'heightPx()',
    // The window hears a key last, after any menu or dialog above the bar has had its chance.
    '(window:keydown.escape)': 'onEscape($event)',
  },
})
export class RowActionsBar {
  private readonly copyService = inject(CopyService);

  readonly row = input.required<RowValues>();
  /** Hidden ones too: their roles still count. */
  readonly columns = input.required<readonly TableColumn[]>();
  readonly genomeBuild = input('hg38');
  readonly isInWorkspace = input(false);
  readonly widthPx = input.required<number>();
  readonly heightPx = input(36);

  readonly addToWorkspaceClicked = output<HTMLElement>();
  readonly openIgvClicked = output();
  readonly showDetailsClicked = output();
  readonly closed = output();

  protected readonly chips = computed(() => identityChips(this.columns(), this.row()));
  protected readonly linkGroups = computed(() => linkGroups(this.columns(), this.row(), this.genomeBuild()));
  /**
   * Holds the chip object itself. A recomputation of the chips makes new objects, so a comparison
   * by reference then finds no marked one.
   */
  protected readonly copiedChip = signal<IdentityChip | null>(null);
  /**
   * Tried in order: 4 px below the trigger, or 4 px above it where there is no room below.
   */
  protected readonly menuPositions: ConnectedPosition[] = [
    { originX: 'start', originY: 'bottom', overlayX: 'start', overlayY: 'top', offsetY: 4 },
    { originX: 'start', originY: 'top', overlayX: 'start', overlayY: 'bottom', offsetY: -4 },
  ];
  private copiedTimer?: ReturnType<typeof setTimeout>;

  protected async copy(chip: IdentityChip): Promise<void> {
    const copied = await this.copyService.copyToClipboard(chip.text);
    // A refused copy also takes away the mark of an earlier one.
    this.copiedChip.set(copied ? chip : null);
    // Without this, a second copy after 1000 ms would lose its mark 500 ms later, when the first
    // timer ends.
    clearTimeout(this.copiedTimer);
    this.copiedTimer = setTimeout(() => this.copiedChip.set(null), COPIED_MS);
  }

  protected onEscape(event: Event): void {
    // A prevented default means that something else has used the key.
    if (!event.defaultPrevented) this.closed.emit();
  }
}
