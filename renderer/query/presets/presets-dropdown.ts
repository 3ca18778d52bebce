/*
 * Shows a button that opens a menu of presets, grouped under headings, followed by two fixed
 * entries for saving and managing. The items come in through an input, `presetSections` groups
 * them, and each choice goes out as an event. The component keeps no selection, so the text on the
 * button changes only when the parent binds another one.
 */
import { CdkMenu, CdkMenuItem, CdkMenuTrigger } from '@angular/cdk/menu';
import { Component, computed, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideChevronDown,
  lucideClock,
  lucideHouse,
  lucideLayoutGrid,
  lucideSave,
  lucideSettings,
  lucideStar,
} from '@ng-icons/lucide';
import { ANCHORED_BELOW } from '../../frame/widgets/anchored-below';
import { demoPresets, type PresetItem, presetSections } from './preset-sections';

/** A menu of presets by name. It knows nothing of what they hold. */
@Component({
  selector: 'app-presets-dropdown',
  imports: [CdkMenu, CdkMenuItem, CdkMenuTrigger, NgIcon],
  viewProviders: [
    provideIcons({
      lucideChevronDown,
      lucideClock,
      lucideHouse,
      lucideLayoutGrid,
      lucideSave,
      lucideSettings,
      lucideStar,
    }),
  ],
  host: { class: 'flex min-w-0' },
  template: `
    <button
      type="button"
      class="btn max-w-52 min-w-0 shrink btn-ghost px-2 btn-sm"
      [cdkMenuTriggerFor]="menu"
      [cdkMenuPosition]="positions"
    >
      <ng-icon name="lucideLayoutGrid" size="14" class="text-muted!" />
      <span class="truncate">{{ buttonText() }}</span>
      <ng-icon name="lucideChevronDown" size="12" class="text-muted!" />
    </button>
    <ng-template #menu>
      <div cdkMenu class="popup w-64">
        @for (section of sections(); track section.title) {
          <div role="group" class="mb-1 border-b pb-1" [attr.aria-label]="section.title">
            <p class="eyebrow px-2 py-1">{{ section.title }}</p>
            @for (item of section.items; track item.id) {
              <button type="button" cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="presetSelected.emit(item)">
                <ng-icon size="14" class="text-muted!" [name]="section.icon" />
                <span class="truncate">{{ item.name }}</span>
              </button>
            }
          </div>
        }
        <button type="button" cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="saveSelected.emit()">
          <ng-icon name="lucideSave" size="14" class="text-muted!" />{{ saveText() }}
        </button>
        <button type="button" cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="manageSelected.emit()">
          <ng-icon name="lucideSettings" size="14" class="text-muted!" />Show all / manage
        </button>
      </div>
    </ng-template>
  `,
})
export class PresetsDropdownComponent {
  readonly buttonText = input('Switch View');
  readonly saveText = input('Save/Edit current view');
  /**
   * A parent that binds nothing gets the demo items, whose times count back from the moment the
   * component is created. Binding an empty list leaves just the two fixed entries.
   */
  readonly allPresets = input<readonly PresetItem[]>(demoPresets(Date.now()));
  /**
   * Carries the whole item, so the parent can look the preset up by `id` and need not rely on its
   * name.
   */
  readonly presetSelected = output<PresetItem>();
  readonly saveSelected = output();
  readonly manageSelected = output();

  /**
   * A template reads only members of its class, hence this copy of the imported constant.
   */
  protected readonly positions = ANCHORED_BELOW;
  /**
   * Recomputed when `allPresets` changes. The demo items give one default, four favourites and
   * four recent ones.
   */
  protected readonly sections = computed(() => {
    const { defaultPreset, favorites, recent } = presetSections(this.allPresets());
    // The titles also serve as track keys and group labels in the template, so they must stay
    // distinct.
    return [
      { title: 'Default', icon: 'lucideHouse', items: defaultPreset },
      { title: 'Favorites', icon: 'lucideStar', items: favorites },
      { title: 'Recently Used', icon: 'lucideClock', items: recent },
    ].filter(({ items }) => items.length > 0);
  });
}
