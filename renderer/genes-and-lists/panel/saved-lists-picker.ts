/*
 * Shows a button that opens a popup of stored genes lists, and emits the one that is clicked.
 * `isOpen` drives it all: setting it starts the resource, the button is disabled and tells of the
 * loading meanwhile, and the popup appears when loading has ended, with the lists or with a
 * failure. Choosing a list, clicking outside or escaping sets it back, which also idles the
 * resource, so that the next opening loads again.
 */
import { CdkConnectedOverlay } from '@angular/cdk/overlay';
import { CdkTrapFocus } from '@angular/cdk/a11y';
import { Component, inject, input, output, resource, signal } from '@angular/core';
import { TopmostLayer } from '../../frame/directives/topmost-layer';
import { LoadState } from '../../frame/loading/load-state';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ANCHORED_BELOW } from '../../frame/widgets/anchored-below';
import { GenesListApi } from '../genes-lists/genes-list-api';

export interface SavedListOption {
  id: string;
  label: string;
  entriesCount: number;
}

/** Offers the genes lists of the user and of their organisations, read anew each time it opens. */
@Component({
  selector: 'app-saved-lists-picker',
  imports: [CdkConnectedOverlay, CdkTrapFocus, LoadState, TopmostLayer],
  template: `
    <button
      #opener
      type="button"
      class="btn btn-sm"
      [attr.aria-expanded]="isOpen()"
      [disabled]="disabled() || options.isLoading()"
      (click)="isOpen.set(!isOpen())"
    >
      {{ options.isLoading() ? 'Loading saved lists...' : 'Select saved gene list' }}
    </button>
    <ng-template
      cdkConnectedOverlay
      [cdkConnectedOverlayDisableClose]="true"
      [cdkConnectedOverlayOrigin]="opener"
      [cdkConnectedOverlayOpen]="isOpen() && !options.isLoading()"
      [cdkConnectedOverlayPositions]="positions"
      (overlayOutsideClick)="isOpen.set(false)"
    >
      <div
        role="dialog"
        aria-label="Saved gene lists"
        appTopmostLayer
        cdkTrapFocus
        cdkTrapFocusAutoCapture
        class="popup max-h-72 w-md max-w-[80vw] overflow-y-auto"
        (escaped)="isOpen.set(false)"
      >
        @if (options.hasValue()) {
          @for (option of options.value(); track option.id) {
            <button type="button" class="popup-item" (click)="isOpen.set(false); chosen.emit(option)">
              <span class="grow wrap-anywhere">{{ option.label }}</span>
              <span class="text-xs whitespace-nowrap text-muted"
                >{{ option.entriesCount }} {{ option.entriesCount === 1 ? 'gene' : 'genes' }}</span
              >
            </button>
          } @empty {
            <p role="status" class="px-2 py-1 text-muted">No saved gene lists yet.</p>
          }
        } @else {
          <app-load-state failed="The saved lists could not be loaded." [of]="options" />
        }
      </div>
    </ng-template>
  `,
})
export class SavedListsPicker {
  private readonly api = inject(GenesListApi);
  private readonly user = inject(AppSignalStateService).user;

  readonly disabled = input(false);
  readonly chosen = output<SavedListOption>();

  protected readonly positions = ANCHORED_BELOW;
  protected readonly isOpen = signal(false);
  /**
   * A resource stays idle while its params are `undefined`, but would run its loader for `false`.
   * Hence the `||`, without which the lists would be fetched while the popup is closed.
   */
  protected readonly options = resource({ params: () => this.isOpen() || undefined, loader: () => this.loadOptions() });

  /**
   * Angular does not track signals that a loader reads, so a change of user takes effect at the
   * next opening.
   */
  private async loadOptions(): Promise<SavedListOption[]> {
    const user = this.user();
    if (!user) return [];
    // One request for each owner: a user with two organisations causes three.
    const owners = [
      { ownerUserId: user.id },
      ...(user.organizationsTyped ?? []).map(({ id }) => ({ ownerOrganizationId: id })),
    ];
    // If one request fails, the whole load fails, and the popup shows the failure instead of a
    // list that silently lacks an owner's entries.
    const pages = await Promise.all(owners.map((owner) => this.api.listMyGenesLists(owner)));
    // Merged before sorting, so that the newest list comes first whoever owns it. Sorting in place
    // is harmless here, as `flatMap` has made a new array. The dates are compared as text.
    return pages
      .flatMap(({ content }) => content)
      .sort((a, b) => b.createdDate.localeCompare(a.createdDate))
      .map(({ id, namespace, name, entriesCount }) => ({ id, label: `${namespace}/${name}`, entriesCount }));
  }
}
