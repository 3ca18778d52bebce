/*
 * Puts many shared services and widgets on one page so that they can be tried with fixed data. The
 * fields hold that data, and the methods are small handlers that try one thing at a time, such as
 * a spreadsheet export, an upload, a toast, a dialog or taking focus away. They do not depend on
 * one another, apart from blur, which ends by calling blur2. State kept between calls includes the
 * chosen file, which onUpload needs, and the set of timers, which is cleared when the component
 * goes.
 */
import { Component, DestroyRef, DOCUMENT, inject, signal, ViewContainerRef, ViewEncapsulation } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronRight, lucideEllipsisVertical } from '@ng-icons/lucide';
import { NgSelectComponent } from '@ng-select/ng-select';
import { TippyDirective } from '@ngneat/helipopper';
import { firstValueFrom } from 'rxjs';
import { annotateUploadedVcf } from '#shared/api/tools';
import { ApiHttp } from '../../../frame/api/api-http';
import { REQUEST } from '../../../frame/api/ip-service';
import { downloadBlob } from '../../../frame/browser/download-blob';
import { SeoTagsService } from '../../../frame/browser/seo-tags-service';
import { DialogConfirmationComponent } from '../../../frame/dialogs/dialog-confirmation';
import { DialogGeneralComponent } from '../../../frame/dialogs/dialog-general';
import { DialogOpenerService } from '../../../frame/dialogs/dialog-opener-service';
import { DialogService } from '../../../frame/dialogs/dialog-service';
import { ToastService } from '../../../frame/dialogs/toast-service';
import { SnarkdownPipe } from '../../../frame/format/snarkdown-pipe';
import { HelpIconComponent } from '../../../frame/widgets/help-icon';
import { MarkdownBlock } from '../../../frame/widgets/markdown-block';
import { Section } from '../../../frame/widgets/section';
import { igvCommandAddress } from '../../../notebook/tracks/external-igv-service';
import { SavedSqlQueryBrowserComponent } from '../../../query/saved-queries/saved-sql-query-browser';
import { SelectSampleComponent } from '../../../samples/select-sample';
import { FileUpload } from '../../../samples/upload/file-upload';
import { AlleleBalanceChartComponent } from '../../../variant/frequencies/allele-balance-chart';
import { MockupStyles } from '../../parts/mockup-styles';
import { ToTop } from '../../parts/to-top';
import { AComponent, BComponent } from './dynamic-component-demo';
import { EnsemblRestService } from './ensembl-rest-service';
import { PathogenicityThermometerComponent } from './pathogenicity-thermometer';
import { SelectHpoComponent } from './select-hpo';
import { TestQuestionDialogComponent } from './test-question-dialog';
import { WidgetShowcase } from './widget-showcase';

/**
 * Evaluated once, when the module loads. The optional access keeps that from throwing where there
 * is no location, as on a server.
 */
const MARKDOWN = `
# Hello world

\`\`\`sh
echo "aaaa"
\`\`\`

- one
- two
- three

Example image:

![Alt text](${globalThis.location?.origin}/assets/logo/logo_1024.png 'a title')
`;

const PLACEHOLDER_TEXT =
  'Lorem ipsum dolor sit amet, consectetur adipiscing elit, sed do eiusmod tempor incididunt ut labore et dolore magna aliqua. Ut enim ad minim veniam, quis nostrud exercitation ullamco laboris nisi ut aliquip ex ea commodo consequat. Duis aute irure dolor in reprehenderit in voluptate velit esse cillum dolore eu fugiat nulla pariatur. Excepteur sint occaecat cupidatat non proident, sunt in culpa qui officia deserunt mollit anim id est laborum et dolorum fuga.';

const EXPORTED = [
  { id: 1, name: 'Ada', email: 'ada@example.org' },
  { id: 2, name: 'Bela', email: 'bela@example.org' },
  { id: 3, name: 'Chidi', email: 'chidi@example.org' },
];

interface ListItem {
  id: number;
  label: string;
}

/** Tries the shared services and widgets by hand. No link leads here. */
@Component({
  selector: 'app-page-test',
  imports: [
    AComponent,
    AlleleBalanceChartComponent,
    DialogGeneralComponent,
    FileUpload,
    FormsModule,
    HelpIconComponent,
    MarkdownBlock,
    MockupStyles,
    NgIcon,
    NgSelectComponent,
    PathogenicityThermometerComponent,
    RouterLink,
    SavedSqlQueryBrowserComponent,
    Section,
    SelectHpoComponent,
    SelectSampleComponent,
    SnarkdownPipe,
    TippyDirective,
    ToTop,
    WidgetShowcase,
  ],
  viewProviders: [provideIcons({ lucideChevronRight, lucideEllipsisVertical })],
  styleUrl: '../../../frame/widgets/ng-select.css',
  encapsulation: ViewEncapsulation.None,
  host: { class: 'flex flex-col gap-6 p-4' },
  templateUrl: './page-test.component.html',
})
export class PageTestComponent {
  private readonly http = inject(ApiHttp);
  private readonly toastService = inject(ToastService);
  private readonly dialogService = inject(DialogOpenerService);
  /**
   * This one is given a component and its data, the opener above a component and the view
   * container.
   */
  private readonly dialogService2 = inject(DialogService);
  private readonly container = inject(ViewContainerRef);
  private readonly document = inject(DOCUMENT);
  /** At hand for the developer tools. */
  protected readonly ensemblRestService = inject(EnsemblRestService);

  /**
   * Undefined where no request is provided, as inject then gives null.
   */
  protected readonly userIp = inject(REQUEST, { optional: true })?.socket?.remoteAddress;
  protected readonly body = this.document.body;
  protected readonly igvAddress = igvCommandAddress('goto', { locus: '1:11921' });
  /**
   * The class itself, not an instance: the kind of value AComponent takes as dynamicComponent.
   */
  protected readonly childType = BComponent;
  protected readonly markdown = MARKDOWN;
  protected readonly preformatted = '    raz dwa trzy\n\n';
  protected readonly placeholderText = PLACEHOLDER_TEXT;
  protected readonly md?: string;
  protected readonly alleleBalance = [0, 0, 0, 1, 7, 17, 35, 42, 40, 32, 7, 5, 1, 0, 0, 0, 0, 0, 0, 0];
  /**
   * The ids start at 0 and the labels at 1, so id 4 reads Value 5.
   */
  protected readonly list = [0, 1, 2, 3, 4].map((id): ListItem => ({ id, label: `Value ${id + 1}` }));

  protected readonly cars = ['Volvo', 'Saab', 'Opel', 'Audi'].map((name, index) => ({ id: index + 1, name }));
  protected readonly selectedCar = signal<number | null>(null);
  protected readonly companies = ['Northwind Genomics', 'Fjord Diagnostics', 'Helio Labs'];
  protected readonly selectedCompanies = signal<string[]>([]);

  protected readonly showDialog = signal(false);
  /**
   * While this is undefined, onUpload does nothing.
   */
  protected selectedFile?: File;
  /**
   * Kept so that destroying the component can cancel what blur has scheduled.
   */
  private readonly blurTimers = new Set<ReturnType<typeof setTimeout>>();

  constructor() {
    inject(SeoTagsService).status(402);
    // Ids of timers that have already fired are still in the set; clearing them has no effect.
    inject(DestroyRef).onDestroy(() => this.blurTimers.forEach(clearTimeout));
  }

  protected async click(): Promise<void> {
    // Imported at the click, so the library is not needed to show the page.
    const { default: writeXlsxFile } = await import('write-excel-file/universal');
    // Each row is a plain array, so the header and the data must list the columns in the same
    // order; the second row starts with 1 and Ada.
    const sheet = [['id', 'name', 'email'], ...EXPORTED.map(({ id, name, email }) => [id, name, email])];
    const workbook = await writeXlsxFile(sheet, { sheet: 'Sheet1' }).toBlob();
    // Wrapped again to give the file a generic type in place of the workbook's own.
    downloadBlob(this.document, new Blob([workbook], { type: 'application/octet-stream' }), 'ExportedData.xlsx');
  }

  protected async showDialog2(): Promise<void> {
    // The answer is awaited but not used, so either choice has the same effect here.
    await this.dialogService2.open(TestQuestionDialogComponent, { title: 'Na pewno usunąć?' });
  }

  protected async onUpload(): Promise<void> {
    if (!this.selectedFile) return;
    const request = this.http.call(annotateUploadedVcf, { body: { file: this.selectedFile }, withCredentials: false });
    // Waits for the first value alone; if the request fails, the await throws and no download
    // starts.
    downloadBlob(this.document, await firstValueFrom(request), 'modified_file.vcf');
  }

  protected blur2(element: HTMLElement): void {
    const { activeElement } = this.document;
    // contains() is also true for the element itself, so it loses focus too. The instanceof check
    // rules out null and gives a type that has blur().
    if (activeElement instanceof HTMLElement && element.contains(activeElement)) activeElement.blur();
  }

  /**
   * Takes focus away in three ways: from the element at once, from whatever in the body holds it,
   * and after a second from the element and up to three of its ancestors.
   */
  protected blur(element: HTMLElement): void {
    console.log(element);
    element.blur();
    let target: HTMLElement | null = element;
    for (let level = 0; level < 4 && target; level++, target = target.parentElement) {
      // A constant per round, because target has moved on by the time the callbacks run; without
      // it they would all act on the last target, which may be null.
      const blurred = target;
      const timer = setTimeout(() => {
        console.log('bl2');
        blurred.blur();
      }, 1000);
      this.blurTimers.add(timer);
    }
    // Passing the body reaches past the given element to any HTML element inside it that has
    // focus.
    this.blur2(this.body);
  }

  protected toast(): void {
    this.toastService.open(null, { message: 'msg', duration: 60_000 });
  }

  protected async dialog(): Promise<void> {
    await this.dialogService.openDialog(DialogConfirmationComponent, this.container);
  }

  protected throwError(): void {
    throw new Error('Method not implemented.');
  }

  protected sendEmail(): void {
    throw new Error('Method not implemented.');
  }

  protected copy(item: ListItem): void {
    console.log('copy', item);
  }

  protected duplicate(item: ListItem): void {
    console.log('duplicate', item);
  }
}
