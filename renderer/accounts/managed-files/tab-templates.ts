/*
 * Gathers what a signed-in user can do with report templates: download an example, try one out
 * without storing it, and manage the stored ones. The list of stored templates is the general one,
 * and this tab adds its own button to each row through an ng-template that receives the file. When
 * the user has come from a report, a link leads back there.
 */
import { HttpClient } from '@angular/common/http';
import { Component, computed, inject } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { ToastrService } from 'ngx-toastr';
import { causeText } from '../../frame/api/failure-text';
import { action } from '../../frame/loading/action';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Page } from '../../frame/widgets/page';
import { Section } from '../../frame/widgets/section';
import { injectSaveDownload } from '../../samples/uploaded-files/save-download';
import { NoSession } from '../settings/no-session';
import { FilledSampleButton } from './filled-sample-button';
import { ManagedFilesList } from './managed-files-list';
import { TemplateTestZone } from './template-test-zone';

/** The build puts it among the page's own files. */
const EXAMPLE = 'report-template.docx';

@Component({
  selector: 'app-settings-tab-templates',
  imports: [FilledSampleButton, ManagedFilesList, NoSession, Page, RouterLink, Section, TemplateTestZone],
  host: { class: 'flex flex-1 flex-col' },
  template: `
    @if (user()) {
      <app-page heading="Report Templates" subtitle="Manage templates used for generating reports.">
        @if (report(); as address) {
          <a actions class="btn btn-sm" [routerLink]="address">Back to the report</a>
        }
        <button
          actions
          type="button"
          class="link link-primary"
          [disabled]="saveExample.isRunning()"
          (click)="saveExample.run()"
        >
          Download an example template
        </button>
        <app-section
          heading="Test a Template"
          subtitle="Upload a template file to quickly test rendering against sample data. This file will not be saved."
        >
          <app-template-test-zone />
        </app-section>
        <app-section
          heading="Template Library"
          subtitle="Upload and manage reusable DOCX templates. Templates are grouped below by personal and organisation library."
        >
          <app-managed-files-list fileType="DOCX_TEMPLATE" [extraRowActionsTemplate]="filled" />
          <ng-template #filled let-file><app-filled-sample-button [template]="file" /></ng-template>
        </app-section>
      </app-page>
    } @else {
      <app-no-session pageName="Report Templates" />
    }
  `,
})
export class TabTemplates {
  private readonly router = inject(Router);
  private readonly http = inject(HttpClient);
  private readonly saveDownload = injectSaveDownload();
  private readonly toastr = inject(ToastrService);

  protected readonly user = inject(AppSignalStateService).user;
  /** Of a notebook that has led here: the desktop has no button to go back. */
  protected readonly report = computed(() => {
    // The navigation before the one that led here; it is missing when this tab was the first page
    // opened.
    const address = this.router.lastSuccessfulNavigation()?.previousNavigation?.finalUrl;
    // Yields the address itself for the link, or a falsy value that hides it. The whole address
    // has to end in "/report", so one with query parameters after that does not count.
    return address?.toString().endsWith('/report') && address;
  });
  /**
   * Fetched as a blob because Angular would otherwise try to parse the document as JSON. The one
   * constant serves as both the asset's name and the name of the saved file. A failure ends in a
   * toast, as this button has no room for a message.
   */
  protected readonly saveExample = action(() =>
    this.saveDownload(this.http.get(`/assets/${EXAMPLE}`, { responseType: 'blob' }), EXAMPLE).catch((cause) =>
      this.toastr.error(causeText(cause), 'The example template could not be saved'),
    ),
  );
}
