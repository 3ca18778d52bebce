/*
 * Holds the state of one submission in signals and two signal forms, so that views can come and go
 * while the entries stay. Control runs from choose, which fixes the data type and opens the form,
 * through show, which changes the step, to reset, which empties the case and returns to the
 * selection. An instance has to be created in the injection context of a component or directive,
 * because its fields inject the host element and the injector.
 */
import { afterNextRender, computed, ElementRef, inject, Injector, signal } from '@angular/core';
import { form, type SchemaPath } from '@angular/forms/signals';
import type { SampleSexType } from '#shared/enumerations';
import type { SampleDataType, TransferRow } from '../../../samples/upload/file-rows';
import { DEFAULT_PROJECT, optionalNameRule } from '../../../submission/name-rules';

type Step = 'selection' | 'form' | 'uploading' | 'success';

interface CaseFacts {
  sampleId: string;
  externalId: string;
  sex: SampleSexType;
  dateOfBirth: string;
  ethnicity: string;
  consanguinity: 'yes' | 'no' | 'unknown';
  source: string;
  description: string;
  hpoTerms: string;
}

const NOTHING_YET: CaseFacts = {
  sampleId: '',
  externalId: '',
  sex: 'unknown',
  dateOfBirth: '',
  ethnicity: '',
  consanguinity: 'unknown',
  source: '',
  description: '',
  hpoTerms: '',
};

/** What was entered on a submission screen. It outlives the form's view: the way back to the selection keeps it. */
export class SubmissionDraft {
  private readonly screen = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  readonly step = signal<Step>('selection');
  readonly dataType = signal<SampleDataType>('vcf');
  readonly areReads = computed(() => this.dataType() === 'fastq');

  readonly projectName = form(signal(''), (name) => optionalNameRule(name, 'Project'));
  /**
   * An empty name falls back to the default project, so projectName can stay blank and still be
   * valid.
   */
  readonly finalProjectName = computed(() => this.projectName().value() || DEFAULT_PROJECT);
  readonly targetRegion = signal('');
  readonly targetFileName = signal('');

  /**
   * Has no initial value here because its rule arrives as a constructor argument.
   */
  readonly facts;
  readonly files = signal<readonly TransferRow[]>([]);
  readonly documents = signal<readonly TransferRow[]>([]);
  readonly labels = signal<readonly string[]>([]);
  readonly typedLabel = signal('');
  readonly labelError = signal('');

  constructor(sampleNameRule: (path: SchemaPath<string>) => void) {
    this.facts = form(signal(NOTHING_YET), ({ sampleId }) => sampleNameRule(sampleId));
  }

  /**
   * Reads facts, which the constructor assigns after this line has run. That works because a
   * computed first runs when it is read.
   */
  readonly isCaseValid = computed(() => {
    const name = this.facts.sampleId();
    return name.value() !== '' && name.valid() && this.projectName().valid();
  });

  /** The next step can be much shorter, and would end above the window. */
  show(step: Step): void {
    this.step.set(step);
    // Scrolling waits for the render, when the new step has its real height. The injector is
    // passed because callers such as click handlers run outside an injection context.
    afterNextRender(() => this.screen.scrollIntoView({ block: 'nearest' }), { injector: this.injector });
  }

  choose(dataType: SampleDataType): void {
    this.dataType.set(dataType);
    this.show('form');
  }

  /** The target region and a label that is only typed stay for the next case. */
  reset(): void {
    // Resetting the form, instead of just setting its value, also clears its touched and dirty
    // state.
    this.facts().reset(NOTHING_YET);
    this.projectName().reset('');
    for (const list of [this.files, this.documents]) list.set([]);
    this.labels.set([]);
    this.show('selection');
  }
}
