/*
 * Runs a ClinVar submission in two steps, entry and review, and keeps its state in signals. The
 * address inputs fill formValues once at the start; the form edits that same signal, and validity,
 * summary and last base are computed from it. Uploading builds a request from these values, sends
 * it through the service and turns the outcome into a button state and a message. A second signal,
 * sentValues, holds what counts as saved, and the difference between the two decides whether
 * leaving asks first.
 */
import { Component, computed, inject, input, type OnInit, signal } from '@angular/core';
import { disabled, form, FormField } from '@angular/forms/signals';
import { firstValueFrom } from 'rxjs';
import { isSame } from '#shared/merged';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { Field } from '../../frame/widgets/field';
import { Notice } from '../../frame/widgets/notice';
import { Section } from '../../frame/widgets/section';
import {
  CHROMOSOMES,
  formFor,
  isFormValid,
  lastBase,
  failedRequestText,
  outcomeText,
  quickSubmission,
  submissionSummary,
  type VariantMode,
} from './clinvar-form';
import { ClinvarSubmissionService } from './clinvar-submission-service';

/**
 * The keys are also the type of submissionStatus, so a new state needs its text and look here.
 */
const BUTTONS = {
  idle: { text: 'Upload to ClinVar', look: 'btn-primary' },
  submitting: { text: 'Submitting...', look: 'btn-primary' },
  success: { text: '✓ Submission Successful', look: 'btn-success' },
  error: { text: '⚠ Submission Failed', look: 'btn-error' },
};

@Component({
  selector: 'app-clinvar-submission',
  imports: [Field, FormField, Notice, Section],
  templateUrl: './clinvar-submission.component.html',
})
export class ClinvarSubmissionComponent implements OnInit {
  private readonly service = inject(ClinvarSubmissionService);

  /** Read once, at the start. */
  readonly chr = input<string>();
  readonly pos = input<string>();
  readonly ref = input<string>();
  readonly alt = input<string>();
  readonly gene = input<string>();

  protected readonly steps = ['Data Entry', 'Review & Submit'];
  protected readonly chromosomes = CHROMOSOMES;
  protected readonly significances = [
    'Pathogenic',
    'Likely pathogenic',
    'Uncertain significance',
    'Likely benign',
    'Benign',
  ];

  protected readonly currentStep = signal(0);
  protected readonly variantMode = signal<VariantMode>('coords');
  /** Leaves this page only with the submission, and is stored nowhere. */
  protected readonly apiKey = signal('');
  protected readonly isDryRun = signal(false);
  protected readonly useTestEnv = signal(false);
  protected readonly submissionStatus = signal<keyof typeof BUTTONS>('idle');
  protected readonly submissionMessage = signal('');

  /**
   * Set in ngOnInit from the address alone; editing the alleles later does not change it. It both
   * disables the field and tells quickSubmission to derive the stop.
   */
  private readonly isStopDisabled = signal(false);
  /**
   * Must stand above sentValues and form, whose initialisers read it.
   */
  protected readonly formValues = signal(formFor({}));
  /** By ClinVar, or as the form began. */
  private readonly sentValues = signal(this.formValues());
  protected readonly form = form(this.formValues, ({ chromosomeCoordinates }) =>
    disabled(chromosomeCoordinates.stop, { when: () => this.isStopDisabled() }),
  );

  protected readonly isFormValid = computed(() => isFormValid(this.formValues(), this.variantMode()));
  protected readonly submissionSummary = computed(() => submissionSummary(this.formValues(), this.variantMode()));
  protected readonly lastBase = computed(() => lastBase(this.formValues().chromosomeCoordinates));
  protected readonly submitButton = computed(() => BUTTONS[this.submissionStatus()]);

  constructor() {
    // The comparison runs when the guard asks, so it sees the values of that moment.
    askBeforeLeaving(() => !isSame(this.formValues(), this.sentValues()));
  }

  ngOnInit(): void {
    // Inputs have no values yet in the constructor, hence this hook. An absent one is undefined
    // and takes the default in formFor.
    const [ref, alt] = [this.ref(), this.alt()];
    this.formValues.set(formFor({ chr: this.chr(), pos: this.pos(), ref, alt, gene: this.gene() }));
    // Taken after the prefill, so that values from the address do not count as unsaved edits.
    this.sentValues.set(this.formValues());
    this.isStopDisabled.set(Boolean(ref && alt));
  }

  protected move(steps: 1 | -1): void {
    // Keeps the step between 0 and 1: going on from 1 gives 2, which is cut back to 1.
    this.currentStep.update((step) => Math.min(Math.max(step + steps, 0), this.steps.length - 1));
  }

  protected async submitToClinVar(): Promise<void> {
    const apiKey = this.apiKey();
    if (!apiKey) return alert('API Key is required for submission.');
    // Stops a second click from sending the same submission twice while the first is under way.
    if (this.submissionStatus() === 'submitting') return;
    this.submissionStatus.set('submitting');
    this.submissionMessage.set('');
    const sending = { apiKey, dryRun: this.isDryRun(), testEndpoint: this.useTestEnv() };
    // Held for the time after the await. If the user edits the form meanwhile, sentValues gets
    // what was really sent, and the newer edits still count as unsaved.
    const values = this.formValues();
    const request = quickSubmission(values, this.variantMode(), this.isStopDisabled(), sending);
    try {
      const answer = await firstValueFrom(this.service.submitGermline(request));
      this.submissionMessage.set(outcomeText(answer));
      this.submissionStatus.set(answer.success === false ? 'error' : 'success');
      // A dry run does not mark the values as sent, so leaving still asks.
      if (answer.success !== false && !sending.dryRun) this.sentValues.set(values);
    } catch (error) {
      this.submissionMessage.set(failedRequestText(error));
      this.submissionStatus.set('error');
    }
  }
}
