/*
 * Builds the stores of a tab on first request, keeps them by tab id and hands them out as
 * providers for the tab's editor. Later requests for the same id get the same instances. There are
 * two maps with different lifetimes: `clearEditorStore` disposes a closed tab's stores, while the
 * tab's own injector stays until `clearAllEditorStores`, which also runs when the cache is
 * destroyed.
 */
import {
  type DestroyableInjector,
  inject,
  Injectable,
  Injector,
  type OnDestroy,
  type StaticProvider,
  type Type,
} from '@angular/core';
import { CoverageChoices } from '../../genome/coverage/coverage-choices';
import { BedStore } from '../../local-files/bed/bed-store';
import type { ImportSource } from '../../local-files/imports/import-follower';
import { LocalParquetStore } from '../../local-files/parquet/local-parquet-store';
import { VcfStore } from '../../local-files/vcf/vcf-store';
import { TAB_INJECTOR } from '../../notebook/editors/kept-in-tab';
import type { EditorTab } from '../../notebook/layout/editor-tab';
import type { EditorType } from '../../notebook/layout/editor-type';
import { WorkspaceStore } from '../../notebook/record/workspace-store';
import { DataStore } from '../../notebook/tables/data-store';
import { VariantStore } from '../../notebook/tables/variant-store';

/** A store that follows a local file's import, and deletes the import when it is disposed. */
interface ImportStore {
  initialize(source: ImportSource): void;
  dispose(): void;
}

/**
 * `dispose` is absent where there is nothing to release, as with `CoverageChoices`.
 */
interface EditorStores {
  providers: StaticProvider[];
  dispose?(): void;
}

/** The kinds of tab that have a `DataStore`, and what they have beside it. */
const TABLE_EDITORS: Partial<Record<EditorType, { variants?: true; importStore?: Type<ImportStore> }>> = {
  table: { importStore: LocalParquetStore },
  'variant-table': { variants: true },
  vcf: { variants: true, importStore: VcfStore },
  bed: { importStore: BedStore },
};

/** Keeps each tab's stores from its first showing until it closes, so queries and drafts survive a change of tab. */
@Injectable()
export class EditorStoreCache implements OnDestroy {
  /**
   * Parent of every injector made here, so the stores can inject whatever this cache can.
   */
  private readonly injector = inject(Injector);
  private readonly workspaceStore = inject(WorkspaceStore);
  private readonly byTabId = new Map<string, EditorStores>();
  /** These outlast their tabs: nobody is asked when one is closed. */
  private readonly injectors = new Map<string, DestroyableInjector>();

  ngOnDestroy(): void {
    this.clearAllEditorStores();
  }

  getOrCreateEditorStores(tab: EditorTab): StaticProvider[] {
    // The id alone decides: another descriptor under the same id gets the existing stores until
    // they are cleared.
    const stores = this.byTabId.get(tab.id) ?? this.create(tab);
    // A kind without stores is not recorded, so `create` runs again next time and again returns
    // undefined.
    if (stores) this.byTabId.set(tab.id, stores);
    // Every kind of tab gets `TAB_INJECTOR`, with or without stores.
    return [...(stores?.providers ?? []), { provide: TAB_INJECTOR, useValue: this.injectorOf(tab) }];
  }

  clearEditorStore(tabId: string): void {
    // An id without stores is passed over, so this can be called for any closed tab.
    this.byTabId.get(tabId)?.dispose?.();
    this.byTabId.delete(tabId);
  }

  clearAllEditorStores(): void {
    // Deleting the entry being visited is allowed while iterating a `Map`.
    for (const tabId of this.byTabId.keys()) this.clearEditorStore(tabId);
    for (const injector of this.injectors.values()) injector.destroy();
    this.injectors.clear();
  }

  private injectorOf({ id }: EditorTab): Injector {
    // Has no providers of its own, so lookups go on to the parent. A tab opened again under the
    // same id gets the same injector back.
    const injector = this.injectors.get(id) ?? Injector.create({ providers: [], parent: this.injector });
    this.injectors.set(id, injector);
    return injector;
  }

  private create(tab: EditorTab): EditorStores | undefined {
    if (tab.editorType === 'transcript-coverage') {
      return { providers: [{ provide: CoverageChoices, useValue: new CoverageChoices() }] };
    }
    const kind = TABLE_EDITORS[tab.editorType];
    if (!kind) return undefined;
    // For `vcf` the list becomes `DataStore`, `VariantStore`, `VcfStore`. One injector makes them
    // all, so a store that injects another gets this tab's instance.
    const types: Type<unknown>[] = [DataStore];
    if (kind.variants) types.push(VariantStore);
    if (kind.importStore) types.push(kind.importStore);
    const injector = Injector.create({ providers: types, parent: this.injector });

    const { sourceId = '', fileLocation = '', semanticDescriptor } = tab;
    const data = injector.get(DataStore);
    // Done before the providers are returned, so no editor meets a store that is not set up. A tab
    // without a sample of its own takes the workspace's.
    data.initialize({
      sampleId: tab.samplePublicId ?? this.workspaceStore.sampleId(),
      sourceId,
      fileLocation,
      semanticDescriptor,
    });
    // Undefined for `variant-table`, where the optional calls below then do nothing.
    const importStore = kind.importStore && injector.get(kind.importStore);
    const { title, localImportStatusUrl: statusUrl = null } = tab;
    importStore?.initialize({ sourceDatabaseId: fileLocation, statusUrl, title });

    // Hands out the finished instances. Passing the classes on would make the editor's injector
    // build a second set.
    return {
      providers: types.map((type) => ({ provide: type, useValue: injector.get(type) })),
      // The injector goes last, so the stores are disposed while the injector they came from is
      // still alive.
      dispose() {
        importStore?.dispose();
        data.dispose();
        injector.destroy();
      },
    };
  }
}
