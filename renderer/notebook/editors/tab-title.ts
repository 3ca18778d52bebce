import { computed, inject, type Signal } from '@angular/core';
import { LayoutStore } from '../layout/layout-store';
import { EDITOR_TAB_DATA } from './editor-tab-data';

/** What an editor calls its tab: as the tab itself does, so that nobody takes one patient's file for another's. */
export function injectTabTitle(): Signal<string> {
  const tab = inject(EDITOR_TAB_DATA);
  const layout = inject(LayoutStore, { optional: true });
  return computed(() => layout?.tabTitles().get(tab.id) ?? tab.title);
}
