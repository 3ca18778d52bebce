/*
 * Frames the desktop mockup and gives its parts one shared Sandbox. Provided on this component,
 * the Sandbox lives and dies with it, and two mockups on a page would not share state. The file
 * picker and the region view inject the same instance, so what one of them changes there the
 * others can see.
 */
import { Component, inject } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideArrowLeft, lucideFolder, lucideRefreshCw } from '@ng-icons/lucide';
import { AlignmentView } from './alignment-view';
import { FilePicker } from './file-picker';
import { FileTypeBadge } from './file-type-badge';
import { ReadmeView } from './readme-view';
import { RegionView } from './region-view';
import { Sandbox } from './sandbox';
import { WORKSPACE_FILES } from './sandbox-files';
import { StartPage } from './start-page';
import { VcfView } from './vcf-view';

/** How the desktop application could look: a start page, a folder of files with their views, and a terminal. */
@Component({
  selector: 'app-desktop-feel-mockup',
  imports: [AlignmentView, FilePicker, FileTypeBadge, NgIcon, ReadmeView, RegionView, StartPage, VcfView],
  viewProviders: [provideIcons({ lucideArrowLeft, lucideFolder, lucideRefreshCw })],
  providers: [Sandbox],
  host: { class: 'panel flex h-[max(40rem,90vh)] flex-col overflow-hidden' },
  templateUrl: './desktop-feel-mockup.component.html',
})
export class DesktopFeelMockupComponent {
  protected readonly sandbox = inject(Sandbox);
  protected readonly files = WORKSPACE_FILES;
  /**
   * Whole class names are written out, as Tailwind finds classes by scanning the source for
   * complete names.
   */
  protected readonly logColors = { info: 'text-info', success: 'text-success', warning: 'text-warning' };
}
