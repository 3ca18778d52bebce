/*
 * Shows the compared samples as a legend and lets the user pick more. The list works directly on
 * the ComparedSamples object that it is given: hovering or focusing a row sets the hovered id, a
 * click toggles the selection and the row's menu removes the sample. A click on the row while its
 * menu is open does not toggle. Adding takes another path: the picked samples are only emitted,
 * and it is up to the parent to put them into the object.
 */
import { CdkMenu, CdkMenuItem, CdkMenuTrigger } from '@angular/cdk/menu';
import { Component, inject, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideEllipsisVertical, lucidePlus } from '@ng-icons/lucide';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { Section } from '../../frame/widgets/section';
import type { ComparedSamples, AddedSample } from './compared-samples';

/**
 * The row shows one state at a time: loading hides an error, and an error hides a warning. A
 * sample without an entry shows none of them.
 */
export interface SampleLoad {
  isLoading?: boolean;
  error?: string;
  warning?: string;
}

/** The legend of a viewer, where its samples are added, selected and removed. */
@Component({
  selector: 'app-signal-sample-list',
  imports: [CdkMenu, CdkMenuItem, CdkMenuTrigger, NgIcon, Section],
  viewProviders: [provideIcons({ lucideEllipsisVertical, lucidePlus })],
  template: `
    <app-section heading="Samples" flush>
      <button actions type="button" class="btn btn-xs" (click)="onAddSample()"><ng-icon name="lucidePlus" />Add</button>
      <ul class="max-h-72 overflow-y-auto p-1.5">
        @for (sample of samples().all(); track sample.publicId) {
          @let isSelected = sample.publicId === samples().selectedId();
          @let load = loads().get(sample.publicId);
          <li
            class="flex items-start rounded-field"
            [class]="isSelected ? 'bg-selected' : sample.publicId === samples().hoveredId() ? 'bg-base-200' : ''"
            (mouseenter)="samples().hoveredId.set(sample.publicId)"
            (mouseleave)="samples().hoveredId.set(null)"
            (focusin)="samples().hoveredId.set(sample.publicId)"
            (focusout)="samples().hoveredId.set(null)"
          >
            <button
              type="button"
              class="flex min-w-0 flex-1 gap-2 rounded-field py-1.5 pl-2.5 text-left"
              [attr.aria-pressed]="isSelected"
              (click)="trigger.isOpen() ? null : samples().toggle(sample.publicId)"
            >
              <span class="mt-1.25 size-2.5 shrink-0 rounded-full" [style.background]="sample.color"></span>
              <span class="grid min-w-0 wrap-anywhere">
                <span class="truncate" [class.font-semibold]="isSelected" [title]="sample.name">{{ sample.name }}</span>
                <span class="truncate text-xs text-muted">{{ sample.project }}</span>
                @if (load?.isLoading) {
                  <span class="text-xs text-muted">Loading…</span>
                } @else if (load?.error) {
                  <span role="alert" class="text-xs text-error">{{ load?.error }}</span>
                } @else if (load?.warning) {
                  <span role="status" class="text-xs text-warning">{{ load?.warning }}</span>
                }
              </span>
            </button>
            <button
              #trigger="cdkMenuTriggerFor"
              type="button"
              class="icon-button m-1"
              [attr.aria-label]="'Menu of ' + sample.name"
              [cdkMenuTriggerFor]="menu"
            >
              <ng-icon name="lucideEllipsisVertical" />
            </button>
            <ng-template #menu>
              <div cdkMenu class="popup">
                <button cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="samples().remove(sample.publicId)">
                  Remove
                </button>
              </div>
            </ng-template>
          </li>
        } @empty {
          <li class="p-3 text-center text-muted">No samples loaded.<br />Click "Add" to select samples.</li>
        }
      </ul>
    </app-section>
  `,
})
export class SignalSampleList {
  private readonly dialogs = inject(DialogService);

  /**
   * Shared with whoever passes it in, and changed in place by the template, so hovering here is
   * seen by each reader of the same object.
   */
  readonly samples = input.required<ComparedSamples>();
  /** By public id. */
  readonly loads = input.required<ReadonlyMap<string, SampleLoad>>();
  /** The pipeline names a sample's file by the sample's name and this. */
  readonly fileEnding = input.required<string>();
  /**
   * Without colours, since ComparedSamples.add gives those by place. Samples that are already
   * listed may be among them; add skips these.
   */
  readonly chosen = output<AddedSample[]>();

  protected async onAddSample(): Promise<void> {
    // Imported on demand, so the dialog's code is loaded at the first click rather than with the
    // viewer.
    const { MultiSampleSelect } = await import('../../samples/multi-sample-select');
    const picks = await this.dialogs.open(MultiSampleSelect, undefined, {}, { closeOnBackdrop: true });
    // Covers both a dialog that gives no result and one that gives an empty list; the parent then
    // hears nothing.
    if (!picks?.length) return;
    // The location is put together rather than looked up: sample S1 with the ending .bw gives
    // S1.bw. The ending is read after the dialog has closed, so a change made meanwhile counts.
    this.chosen.emit(
      picks.map(({ publicId, sampleName, projectName }) => ({
        publicId,
        name: sampleName,
        project: projectName,
        fileLocation: sampleName + this.fileEnding(),
      })),
    );
  }
}
