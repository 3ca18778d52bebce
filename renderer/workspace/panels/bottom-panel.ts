/*
 * Puts a tab bar over the content of one tab: the genome viewer, the imports or the console. Data
 * comes in through inputs and each wish of the user goes out as an event, so the panel itself
 * changes nothing. Only the active tab is in the page, which means that leaving the viewer's tab
 * destroys the viewer and coming back builds a new one.
 */
import { Component, computed, input, output } from '@angular/core';
import type { FileType } from '#shared/enumerations';
import type { LocalImportStatus } from '#shared/local-import';
import { IgvViewerComponent } from '../../genome/genome-browser/igv-viewer';
import type { BottomPanelTab } from '../../notebook/layout/layout-store';
import { toSeedTracks } from '../../notebook/tracks/seed-tracks';
import type { LocalImportLogEntry } from '../../notebook/view/import-log';
import { type PanelTab, PanelTabBar } from '../bars/panel-tab-bar';
import { ConsoleTab } from './console-tab';
import { ImportConsoleTab } from './import-console-tab';

/** The panel under the editors. Its host keeps the chosen tab, the height and whether it is shown. */
@Component({
  selector: 'app-variants-table-bottom-panel',
  imports: [ConsoleTab, IgvViewerComponent, ImportConsoleTab, PanelTabBar],
  host: { class: 'flex h-full min-h-0 flex-col bg-base-100' },
  template: `
    <app-panel-tab-bar
      [tabs]="tabs"
      [activeTabId]="activeTab()"
      [showMaximize]="true"
      (tabActivated)="activeTabChanged.emit($event)"
      (maximize)="maximize.emit()"
      (closePanel)="closePanel.emit()"
    />
    <div class="min-h-0 flex-1 overflow-auto" role="tabpanel">
      @switch (activeTab()) {
        @case ('IGV') {
          <!-- A viewer seeds once, so the next sample needs its own. -->
          @for (id of [sampleId()]; track id) {
            @defer (on immediate) {
              <app-igv-viewer [sampleId]="id" [seedTracks]="seedTracks()" />
            }
          }
        }
        @case ('IMPORT') {
          <app-import-console-bottom-tab
            [statuses]="localImportStatuses()"
            [logEntries]="localImportLogEntries()"
            [selectedImportId]="selectedLocalImportId()"
            (importSelected)="localImportSelected.emit($event)"
          />
        }
        @case ('CONSOLE') {
          <app-console-bottom-tab />
        }
      }
    </div>
  `,
})
export class BottomPanelComponent {
  /**
   * A plain string, so it may hold a value that matches no tab. The body is then empty.
   */
  readonly activeTab = input('IGV');
  /**
   * Together with the type, the name and the sample id, this makes up the seed tracks below.
   */
  readonly bam = input<string>();
  readonly bamFileType = input<FileType>();
  readonly bamDisplayName = input<string>();
  readonly sampleId = input<string>();
  readonly localImportStatuses = input<readonly LocalImportStatus[]>([]);
  readonly localImportLogEntries = input<readonly LocalImportLogEntry[]>([]);
  /**
   * May be left unset: the import tab then shows the first import.
   */
  readonly selectedLocalImportId = input<string>();
  readonly selectedVariant = input<string>();

  /**
   * Only a request: the tab changes once the host sets activeTab to the new value.
   */
  readonly activeTabChanged = output<BottomPanelTab>();
  readonly localImportSelected = output<string>();
  readonly maximize = output();
  readonly closePanel = output();

  /**
   * The ids have to match the cases of the template's switch, as a tab without a case would open
   * an empty body.
   */
  protected readonly tabs: readonly PanelTab<BottomPanelTab>[] = [
    { id: 'IGV', label: 'IGV Viewer' },
    { id: 'IMPORT', label: 'Imports' },
    { id: 'CONSOLE', label: 'Console' },
  ];
  /**
   * Follows its four inputs, but the template builds a new viewer only for another sample id. No
   * sample id means no tracks.
   */
  protected readonly seedTracks = computed(() =>
    toSeedTracks(this.sampleId(), this.bam(), this.bamFileType(), this.bamDisplayName()),
  );
}
