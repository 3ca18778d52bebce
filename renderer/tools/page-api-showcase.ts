/*
 * Shows the public API at work on one variant: it requests the annotation, formats the JSON answer
 * and writes code examples for the same variant. The inputs feed `current`, from which the
 * request, the examples and the link are derived. The examples also need the public address of the
 * API, while the request goes to the base URL of the page itself.
 */
import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { throwError } from 'rxjs';
import { describeApi } from '#shared/api/tools';
import { annotateVariant } from '#shared/api/variants';
import { isRecord } from '#shared/json';
import { variantText } from '#shared/variant-text';
import { publicApiAddress } from '../frame/api/public-api-address';
import { environment } from '../frame/boot/environment';
import { API_BASE_URL } from '../frame/boot/runtime-tokens';
import { SeoTagsService } from '../frame/browser/seo-tags-service';
import { LoadState } from '../frame/loading/load-state';
import { CodeHighlightComponent } from '../frame/widgets/code-highlight';
import { ExternalLinkComponent } from '../frame/widgets/external-link';
import { Notice } from '../frame/widgets/notice';
import { Page } from '../frame/widgets/page';
import { RovingFocus } from '../frame/widgets/roving-focus';
import { ScreenState } from '../frame/widgets/screen-state';
import { Section } from '../frame/widgets/section';
import { apiExamples, requestParts } from './api-examples';

const TABS = [
  { id: 'bash', label: 'Bash / cURL', heading: 'Bash / cURL Example', example: 'curl', language: 'bash' },
  { id: 'python', label: 'Python (plain)', heading: 'Python Example', example: 'python', language: 'python' },
  { id: 'pymirevo', label: 'Python (pymirevo)', heading: 'pymirevo Example', example: 'pymirevo', language: 'python' },
] as const;

const withoutScheme = (address: string) => address.replace(/^\w+:\/\//, '');

@Component({
  selector: 'app-page-api-showcase',
  imports: [
    CodeHighlightComponent,
    ExternalLinkComponent,
    LoadState,
    Notice,
    Page,
    RouterLink,
    RovingFocus,
    ScreenState,
    Section,
  ],
  templateUrl: './page-api-showcase.component.html',
})
export class PageApiShowcaseComponent {
  private readonly http = inject(HttpClient);
  private readonly baseUrl = inject(API_BASE_URL);
  protected readonly apiAddress = publicApiAddress();

  readonly variant = input<string>();
  readonly genome = input<string>();

  /**
   * This is `false`, not a string, as long as the API address has no value.
   */
  protected readonly testerUrl = computed(
    () => this.apiAddress.hasValue() && this.apiAddress.value() + describeApi.path,
  );
  protected readonly testerText = (url: string) => withoutScheme(url).replace('index.html', '');
  /**
   * An entry without a URL gets an empty text.
   */
  protected readonly documentation = [
    { label: 'Complete API documentation:', url: environment.publicApiDocsUrl },
    { label: 'Interactive endpoint tester:', url: undefined },
    { label: 'Python client for pandas:', url: environment.pythonClientUrl },
    { label: 'Java CLI for VCF files:', url: environment.cliUrl },
    { label: 'All tools documented at:', url: environment.docsUrl },
  ].map((entry) => ({ ...entry, text: withoutScheme(entry.url ?? '') }));

  protected readonly tabs = TABS;
  protected readonly activeTab = signal<(typeof TABS)[number]>(TABS[0]);

  /** An address without a variant changes nothing. */
  protected readonly current = linkedSignal<
    { variant?: string; genome?: string },
    { variant: string; genome: string } | undefined
  >({
    source: () => ({ variant: this.variant(), genome: this.genome() }),
    // `last` is missing on the first run, so a page opened without a variant starts with
    // undefined. `1-5-A-C` without a genome becomes `{ variant: '1-5-A-C', genome: 'hg38' }`, and
    // a later address without a variant keeps that value. An empty genome counts as a missing one.
    computation: ({ variant, genome }, last) => (variant ? { variant, genome: genome || 'hg38' } : last?.value),
  });
  protected readonly examples = computed(() => {
    const { variant = '', genome = '' } = this.current() ?? {};
    return this.apiAddress.hasValue() && apiExamples(variant, genome, this.apiAddress.value());
  });
  /**
   * `chr17-43044295-G-A` on hg38 leads to `/variant/hg38/17-43044295-G-A`. A variant that cannot
   * be split into its parts leads back to this page.
   */
  protected readonly variantLink = computed(() => {
    const { variant = '', genome = '' } = this.current() ?? {};
    const parts = requestParts(variant);
    return parts ? ['/variant', genome, variantText(parts)] : ['/api-showcase'];
  });

  /**
   * While `current` is undefined nothing is requested. A new value cancels the running request and
   * drops the old answer, so that no response stands under another variant.
   */
  protected readonly answer = rxResource({
    params: this.current,
    stream: ({ params: { variant, genome } }) => {
      const parts = requestParts(variant);
      // A malformed variant fails through the stream, so it reaches `apiError` the same way as a
      // failed request, but without one being sent.
      if (!parts) return throwError(() => new Error('Invalid variant format. Expected format: chr1-342342-A-C'));
      return this.http.get<unknown>(this.baseUrl + annotateVariant.path, {
        params: { ...parts, genome, allGenes: true },
      });
    },
  });
  /**
   * An error that did not come from HTTP is shown with its own message. For a failed request the
   * message in the body counts if it is a string with content; a body such as null leads to the
   * fixed text. Without an error the result is undefined.
   */
  protected readonly apiError = computed(() => {
    const error = this.answer.error();
    if (!(error instanceof HttpErrorResponse)) return error?.message;
    const { message } = isRecord(error.error) ? error.error : {};
    return typeof message === 'string' && message ? message : 'API request failed';
  });
  /**
   * `hasValue` is asked first because reading the value of a failed resource throws.
   */
  protected readonly formattedResponse = computed(() =>
    this.answer.hasValue() ? JSON.stringify(this.answer.value(), null, 2) : '',
  );

  constructor() {
    const seo = inject(SeoTagsService);
    seo.setTitle('Mirevo API Showcase');
    seo.setDescription('Learn how to use Mirevo API with curl and Python examples for querying variants');
  }
}
