import { NgComponentOutlet } from '@angular/common';
import { Component, inject, Injector, input, resource } from '@angular/core';
import { ScreenState } from '../../frame/widgets/screen-state';
import { EDITOR_TAB_DATA } from '../../notebook/editors/editor-tab-data';
import type { EditorTab } from '../../notebook/layout/editor-tab';
import { loadEditor } from './editor-registry';
import { EditorStoreCache } from './editor-store-cache';

/**
 * Shows the editor of a tab. An open tab keeps its descriptor, so another descriptor means another editor
 * even under the same id: the overview of the next workspace must not inherit the drafts of the last.
 */
@Component({
  selector: 'app-editor-host',
  imports: [NgComponentOutlet, ScreenState],
  // In a pane too small for any editor, scrolling keeps every control within reach.
  host: {
    class: 'relative grid min-h-0 flex-1 grid-cols-[minmax(22rem,1fr)] grid-rows-[minmax(16rem,1fr)] overflow-auto',
  },
  template: `
    @if (editor.hasValue()) {
      <ng-container *ngComponentOutlet="editor.value().component; injector: editor.value().injector" />
    } @else if (editor.error()) {
      <app-screen-state state="failed" heading="This tab could not be opened">
        <button type="button" class="btn btn-sm" (click)="editor.reload()">Try again</button>
      </app-screen-state>
    } @else {
      <!-- Most editors are there within a frame; the delay keeps the spinner from blinking. -->
      <app-screen-state class="transition-opacity delay-150 starting:opacity-0" state="loading" heading="Loading…" />
    }
  `,
})
export class EditorHost {
  private readonly stores = inject(EditorStoreCache);
  private readonly injector = inject(Injector);

  readonly tab = input.required<EditorTab>();

  protected readonly editor = resource({
    params: this.tab,
    loader: async ({ params: tab }) => {
      try {
        // The stores come first: made after the wait, they could outlive a tab that was closed meanwhile.
        const injector = this.createEditorInjector(tab);
        return { injector, component: await loadEditor(tab.editorType) };
      } catch (error) {
        console.error('Failed to load editor component for tab', tab.id, error);
        throw error;
      }
    },
  });

  private createEditorInjector(tab: EditorTab): Injector {
    const providers = [{ provide: EDITOR_TAB_DATA, useValue: tab }, ...this.stores.getOrCreateEditorStores(tab)];
    return Injector.create({ providers, parent: this.injector });
  }
}
