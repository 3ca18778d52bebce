/*
 * Shows the library of BED files to a signed-in user, and a notice naming the page to anyone else.
 * It holds no files itself: it sets up ManagedFilesList with the file type, the accepted formats
 * and a content check, which each section runs before it uploads a file.
 */
import { Component, inject } from '@angular/core';
import { sniffBedFile } from '#shared/sniff-bed-file';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Page } from '../../frame/widgets/page';
import { Section } from '../../frame/widgets/section';
import { NoSession } from '../settings/no-session';
import { ManagedFilesList } from './managed-files-list';

@Component({
  selector: 'app-settings-tab-targets',
  imports: [ManagedFilesList, NoSession, Page, Section],
  host: { class: 'flex flex-1 flex-col' },
  template: `
    @if (user()) {
      <app-page
        heading="Target Regions"
        subtitle="Manage BED files used to restrict analyses to specific genomic regions."
      >
        <app-section
          heading="Target Region Library"
          subtitle="Upload and manage reusable BED files. Files are grouped below by personal and organisation library."
        >
          <app-managed-files-list
            fileType="BED_TARGET"
            accept=".bed,text/tab-separated-values,text/plain"
            [clientValidator]="sniffBedFile"
          />
        </app-section>
      </app-page>
    } @else {
      <app-no-session pageName="Target Regions" />
    }
  `,
})
export class TabTargets {
  /**
   * The session's own signal, so signing in or out swaps the page without a reload.
   */
  protected readonly user = inject(AppSignalStateService).user;
  /**
   * Held as a field because the template cannot reach an imported function. It is passed on
   * uncalled, as the validator.
   */
  protected readonly sniffBedFile = sniffBedFile;
}
