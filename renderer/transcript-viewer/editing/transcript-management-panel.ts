/*
 * Shows two tabs, one with the applied variants and a form to add more, the other with the editor
 * of the region structure. Data comes in through inputs and each request goes out as an event; the
 * panel changes neither the variants nor the structure itself, so a click shows an effect only
 * once the host hands in new inputs. Its own state is the chosen tab. The form sends its text and
 * empties the field at once, and the text then reappears as a waiting row if the host lists it
 * there.
 */
import { Component, input, output, signal } from '@angular/core';
import { randomElementId } from '../../frame/widgets/random-element-id';
import { RovingFocus } from '../../frame/widgets/roving-focus';
import type { RegionType, StructureSegment } from '../mutation-effect-engine';
import type { AppliedMutation } from '../viewer/open-transcript';
import { type BoundaryChange, SpliceSiteBoundaryEditor } from './splice-site-boundary-editor';

/** The applied variants, and the structure that the protein is read from. Its host carries out what is asked here. */
@Component({
  selector: 'app-transcript-management-panel',
  imports: [RovingFocus, SpliceSiteBoundaryEditor],
  host: { class: 'panel flex min-h-0 flex-col' },
  template: `
    <header class="flex shrink-0 items-center border-b pr-1.5">
      <div appRovingFocus class="tab-row grow shadow-none" aria-label="Changes">
        @for (tab of tabs; track tab.id) {
          @let count = tab.id === 'variants' ? appliedMutations().length : splicingModifiedCount();
          <button
            type="button"
            role="tab"
            [attr.aria-selected]="tab.id === activeTab()"
            [tabIndex]="tab.id === activeTab() ? 0 : -1"
            (click)="activeTab.set(tab.id)"
          >
            {{ tab.title }}
            @if (count > 0) {
              <span class="badge badge-xs badge-neutral">{{ count }}</span>
            }
          </button>
        }
      </div>
      <button type="button" class="icon-button text-base" title="Close" aria-label="Close" (click)="closePanel.emit()">
        ×
      </button>
    </header>
    <div role="tabpanel" class="min-h-0 grow overflow-y-auto p-3">
      @if (activeTab() === 'variants') {
        <p class="text-xs text-muted">
          This is a list of variants that have been applied to the transcript. You can add new variants or remove
          existing ones.
        </p>
        <ul class="my-3 rounded-field border *:not-first:border-t">
          <!-- By place, so that the keyboard stays in the list when a variant goes. -->
          @for (variant of appliedMutations(); track $index) {
            <li class="flex items-start gap-1 p-1">
              <button
                type="button"
                class="min-w-0 grow rounded-field px-1.5 py-0.5 text-left font-mono text-xs wrap-anywhere hover:bg-base-300"
                title="Center view on this variant"
                (click)="selectVariant.emit(variant)"
              >
                {{ variant.original }}
                @if (variant.normalized !== variant.original) {
                  <span class="text-muted">({{ variant.normalized }})</span>
                }
                @if (variant.note) {
                  <span class="mt-0.5 block font-sans text-2xs text-muted">{{ variant.note }}</span>
                }
              </button>
              <button
                type="button"
                class="icon-button"
                title="Remove variant"
                [attr.aria-label]="'Remove variant ' + variant.original"
                (click)="removeVariant.emit(variant)"
              >
                ×
              </button>
            </li>
          }
          @for (text of variantsOnTheirWay(); track $index) {
            <li class="px-2.5 py-1.5 font-mono text-xs wrap-anywhere text-muted">{{ text }} …</li>
          }
          @if (appliedMutations().length + variantsOnTheirWay().length === 0) {
            <li class="p-3 text-center text-xs text-muted">No variants applied</li>
          }
        </ul>
        <form (submit)="$event.preventDefault(); applyVariantString.emit(text.value); text.value = ''">
          <label class="block text-label" [for]="fieldId">Add Variant</label>
          <div class="mt-1 flex gap-1.5">
            <input
              #text
              type="text"
              class="input min-w-0 grow font-mono input-sm"
              placeholder="chr-pos-ref-alt or HGVSc"
              autocomplete="off"
              spellcheck="false"
              [id]="fieldId"
            />
            <button type="submit" class="btn btn-sm btn-primary">Add</button>
          </div>
        </form>
      } @else {
        <app-splice-site-boundary-editor
          [wildRows]="wildStructureRows()"
          [mutatedRows]="mutatedStructureRows()"
          (toggleType)="toggleType.emit($event)"
          (split)="split.emit($event)"
          (remove)="remove.emit($event)"
          (boundaryChange)="boundaryChange.emit($event)"
          (rowFocused)="rowFocused.emit($event)"
        />
      }
    </div>
  `,
})
export class TranscriptManagementPanel {
  /** In the order in which they were applied. */
  readonly appliedMutations = input.required<readonly AppliedMutation[]>();
  /** Those that are still being read. */
  readonly variantsOnTheirWay = input<readonly string[]>([]);
  /**
   * The unedited structure, which the boundary editor gets beside the edited one. Both are
   * required, although they are read only while the Splicing tab is open.
   */
  readonly wildStructureRows = input.required<readonly StructureSegment[]>();
  readonly mutatedStructureRows = input.required<readonly StructureSegment[]>();
  /**
   * Feeds the badge on the Splicing tab; at 0 there is no badge. The badge of the other tab counts
   * applied variants and leaves out those still being read.
   */
  readonly splicingModifiedCount = input(0);

  /**
   * Carries the very object from `appliedMutations`. `TranscriptEditing.removeVariant` compares by
   * identity, so a copy would remove nothing.
   */
  readonly removeVariant = output<AppliedMutation>();
  readonly selectVariant = output<AppliedMutation>();
  /**
   * The text just as it stands in the field, neither trimmed nor checked, and possibly empty.
   * Whoever receives it has to deal with blanks.
   */
  readonly applyVariantString = output<string>();
  /**
   * The panel doesn't hide itself; it stays until the host takes it away.
   */
  readonly closePanel = output();
  /**
   * Names the type that the region should get, not merely that it should change, so handling the
   * same event twice gives the same type. The index is a place in the current structure: a split
   * or a merger shifts the regions behind it, so an index must not be kept across edits.
   */
  readonly toggleType = output<{ arrayIndex: number; newType: RegionType }>();
  readonly split = output<{ arrayIndex: number }>();
  /**
   * Asks to merge a region back. The engine accepts this only for a region that a split has
   * created, and refuses a loaded one.
   */
  readonly remove = output<{ arrayIndex: number }>();
  /**
   * The field decides how the value is counted: `genStart` and `genEnd` take genomic positions,
   * the other fields positions along the transcript.
   */
  readonly boundaryChange = output<BoundaryChange>();
  /**
   * Comes from the boundary editor, so it can fire only while the Splicing tab is open.
   */
  readonly rowFocused = output<number>();

  /**
   * Switching destroys the content of the tab that is left, so a variant that was typed but not
   * added is lost.
   */
  protected readonly activeTab = signal<'variants' | 'splicing'>('variants');
  /**
   * `as const` keeps each id a literal; as plain strings they could not be set on `activeTab`.
   */
  protected readonly tabs = [
    { id: 'variants', title: 'Variants' },
    { id: 'splicing', title: 'Splicing' },
  ] as const;
  /**
   * Ties the label to its input. It is made for each instance, so that two panels on one page
   * don't share an id.
   */
  protected readonly fieldId = randomElementId();
}
