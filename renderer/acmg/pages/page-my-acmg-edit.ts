import { Component, computed, DestroyRef, DOCUMENT, inject, input, linkedSignal, viewChild } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { disabled, form, FormField, FormRoot } from '@angular/forms/signals';
import { Router, RouterLink } from '@angular/router';
import { firstValueFrom, type Observable, of } from 'rxjs';
import type { Classification, CriterionAssessment } from '#shared/acmg';
import { PathogenicityLevel } from '#shared/enumerations';
import type { CuratedClassification } from '#shared/saved-classification';
import { variantText } from '#shared/variant-text';
import { APP_RUNTIME_PLATFORM } from '../../frame/boot/runtime-tokens';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { TextareaAutoresizeDirective } from '../../frame/directives/textarea-autoresize';
import { action } from '../../frame/loading/action';
import { Draft } from '../../frame/loading/draft';
import { LoadState } from '../../frame/loading/load-state';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { InlineError } from '../../frame/loading/inline-error';
import { Notice } from '../../frame/widgets/notice';
import { Page } from '../../frame/widgets/page';
import { Section } from '../../frame/widgets/section';
import { SelectSampleComponent } from '../../samples/select-sample';
import { assessmentOf, isJudgement, rescore, stateOf } from '../core/classification-state';
import { CurateVariantComponent } from '../widgets/curate-variant';
import { type ClassificationDraft, PageMyAcmgService } from './page-my-acmg-service';

@Component({
  selector: 'app-page-my-acmg-edit',
  imports: [
    CurateVariantComponent,
    FormField,
    FormRoot,
    InlineError,
    KeepFocus,
    LoadState,
    Notice,
    Page,
    RouterLink,
    Section,
    SelectSampleComponent,
    TextareaAutoresizeDirective,
  ],
  templateUrl: './page-my-acmg-edit.component.html',
})
export class PageMyAcmgEditComponent {
  private readonly pageMyAcmgService = inject(PageMyAcmgService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  private readonly document = inject(DOCUMENT);

  readonly query = input<string>();
  readonly id = input<string>();
  /** On for any text but the empty one, "false" included. */
  readonly requireCriteria = input(false, { transform: (value: unknown) => Boolean(value) });

  protected readonly session = inject(AppSignalStateService);
  /** A look at the sample must not cost what is not yet saved. The desktop has no second window to open. */
  protected readonly sampleLinkTarget = inject(APP_RUNTIME_PLATFORM) === 'web' ? '_blank' : undefined;
  protected readonly verdicts = Object.values(PathogenicityLevel);
  protected readonly inheritanceModes = [
    'AR',
    'AD',
    'BG',
    'Digenic',
    'Multigenic',
    'Methylation',
    'XL',
    'YL',
    'Maternal',
  ];

  private readonly samplePicker = viewChild(SelectSampleComponent);

  /** Has no value from the moment the address changes, so one variant's form is never saved under another's id. */
  protected readonly record = rxResource({
    params: () => ({ query: this.query(), id: this.id(), requireCriteria: this.requireCriteria() }),
    stream: ({ params: { query, id } }): Observable<ClassificationDraft | undefined> => {
      if (query) return this.pageMyAcmgService.search(query);
      return id ? this.pageMyAcmgService.fetchById(id) : of(undefined);
    },
  });

  protected readonly found = computed(() => (this.record.hasValue() ? this.record.value() : undefined));
  protected readonly variant = computed(() => {
    const record = this.found();
    return record?.chr ? variantText(record) : (this.query() ?? '');
  });

  private readonly draft = new Draft(
    () => valuesOf(this.found()),
    (values) => curatedOf(values, this.found()),
    this.found,
  );
  protected readonly values = this.draft.value;
  /** What the criteria area shows is what will be saved, also after it was hidden. */
  protected readonly classification = computed((): Classification => {
    const { criteria, ...totals } = this.values().state;
    return { ...totals, details: criteria };
  });

  protected readonly form = form(
    this.values,
    (fields) => disabled(fields.verdict, { when: () => this.requireCriteria() }),
    {
      submission: { action: () => this.onSubmit.run() },
    },
  );

  /** Until the curator sets a criterion or the verdict. The automatic classification alone is nobody's judgement. */
  protected readonly untouched = linkedSignal<unknown, { isAsked: boolean } | undefined>({
    source: this.found,
    computation: () => (this.query() ? { isAsked: false } : undefined),
  });

  protected readonly onSubmit = action(async () => {
    const record = this.found();
    if (!record || this.samplePicker()?.refusesUnusedText()) return;
    // A criterion's comment is reported when its field is left, and a tap on a button need not take the focus.
    const focused = this.document.activeElement;
    if (focused instanceof HTMLTextAreaElement) focused.blur();
    if (this.untouched()?.isAsked === false) return this.untouched.set({ isAsked: true });

    const id = this.id() || undefined;
    const saved = await this.draft.save((body) => {
      // Of several samples the form shows the first, and saving keeps only that one. A lookup replaces a whole record.
      const seen = this.query() ? undefined : { ...body.seen, sampleIds: record.sampleIds };
      return firstValueFrom(this.pageMyAcmgService.save({ ...body, id, seen }));
    });
    const isStillShown = !this.destroyRef.destroyed && this.found() === record;
    if (isStillShown) await this.router.navigate(['/acmg/show'], { queryParams: { id: saved.id } });
  }, 'The classification was not saved.');

  constructor() {
    askBeforeLeaving(() => this.record.hasValue() && this.draft.isUnsaved());
    inject(SeoTagsService).noindexNofollow();
  }

  protected changeLevel(rule: string, change: CriterionAssessment): void {
    const isJudged = isJudgement(change, assessmentOf(this.values().state.criteria, rule));
    this.values.update((values) => {
      const state = rescore(values.state, rule, change);
      return { ...values, state, verdict: isJudged ? state.verdict : values.verdict };
    });
    if (isJudged) this.untouched.set(undefined);
  }

  /** Of a double click, which would answer the question that its first click brings up. */
  protected ignoreSecondClick(event: MouseEvent): void {
    if (event.detail > 1) event.preventDefault();
  }

  /**
   * Enter after a phenotype or a sample's name would save a classification that has only begun, and held down on the
   * button it would answer the question as a double click does.
   */
  protected keepFromSubmitting(event: KeyboardEvent): void {
    const isHeldOnButton = event.repeat && event.target instanceof HTMLButtonElement;
    if (event.key === 'Enter' && (isHeldOnButton || event.target instanceof HTMLInputElement)) event.preventDefault();
  }
}

function valuesOf({ classificationResult, phenotype = '', sampleIds = [] }: Partial<ClassificationDraft> = {}) {
  const state = stateOf(classificationResult);
  return {
    state,
    verdict: state.verdict,
    comment: classificationResult?.summary ?? '',
    geneSymbol: state.transcriptDetails?.geneName ?? '',
    inheritanceMode: state.transcriptDetails?.inheritanceMode ?? '',
    phenotype,
    sampleIds: sampleIds.slice(0, 1),
    criteriaIncluded: state.criteria.length > 0,
  };
}

function curatedOf(values: ReturnType<typeof valuesOf>, record?: ClassificationDraft): CuratedClassification {
  const { state, verdict, comment, geneSymbol, inheritanceMode, phenotype, sampleIds, criteriaIncluded } = values;
  const { chr = '', pos = 0, ref = '', alt = '' } = record ?? {};
  return {
    variantId: '',
    chr,
    pos,
    ref,
    alt,
    sampleIds,
    phenotype,
    classificationResult: {
      summary: comment,
      details: (criteriaIncluded ? state.criteria : []).map((assessment) => ({
        ...assessment,
        type: assessment.type ?? '',
      })),
      verdict,
      transcriptDetails: { geneName: geneSymbol, inheritanceMode },
    },
  };
}
