/*
 * Keeps four independent forms, each made of a signal with the values, a field tree with the rules
 * and an action that sends it. Submitting a form runs its action, which reads the signal, turns
 * the picked samples into ids, posts them and opens the details of what was created. A failed
 * request opens nothing, so the values stay for another try.
 */
import { Component, inject, signal } from '@angular/core';
import { applyEach, form, FormField, minLength, required } from '@angular/forms/signals';
import { firstValueFrom, type Observable } from 'rxjs';
import type { SampleSuggestion } from '#shared/sample';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { action } from '../../frame/loading/action';
import { Page } from '../../frame/widgets/page';
import { SampleCommandExecutorApiService } from '../../samples/sample-command-executor-api-service';
import { NameField } from '../fields/name-field';
import { injectLeaveFor } from '../leave-for';
import { nameRule } from '../name-rules';
import { AnalysisForm } from './analysis-form';
import { SelectSampleField } from './select-sample-field';

type Choice = SampleSuggestion | null;

/**
 * The declared type lets the signals below infer fields that can hold a sample later; a bare null
 * would allow null alone.
 */
const NO_CHOICE: Choice = null;
const FAILED = 'The analysis was not created.';
/** The server takes these from the samples. */
const LEFT_TO_SERVER = { target: '', projectName: '', sequencingId: '' };

/** Makes new analyses of samples that are here already. */
@Component({
  selector: 'app-page-create-analysis',
  imports: [AnalysisForm, FormField, NameField, Page, SelectSampleField],
  templateUrl: './page-create-analysis.component.html',
})
export class PageCreateAnalysisComponent {
  private readonly client = inject(SampleCommandExecutorApiService);
  private readonly leaveFor = injectLeaveFor();

  private readonly joined = signal({
    firstSample: NO_CHOICE,
    secondSample: NO_CHOICE,
    target: '',
    newName: '',
    removeSources: false,
  });
  /**
   * The action is called through a function because joinSamplesFormSubmit is a later field, not
   * yet set when this one is built.
   */
  protected readonly joinSamplesForm = form(
    this.joined,
    ({ firstSample, secondSample }) => {
      for (const sample of [firstSample, secondSample]) required(sample);
    },
    { submission: { action: () => this.joinSamplesFormSubmit.run() } },
  );

  private readonly trio = signal({
    newName: '',
    childSample: NO_CHOICE,
    motherSample: NO_CHOICE,
    fatherSample: NO_CHOICE,
  });
  protected readonly trioSamplesForm = form(
    this.trio,
    ({ newName, childSample, motherSample, fatherSample }) => {
      // An empty name passes this rule, so a trio can be sent without one.
      nameRule(newName, 'Trio');
      for (const sample of [childSample, motherSample, fatherSample]) required(sample);
    },
    { submission: { action: () => this.trioSamplesFormSubmit.run() } },
  );

  private readonly pair = signal({ newName: '', tumorSample: NO_CHOICE, normalSample: NO_CHOICE });
  protected readonly pairSamplesForm = form(
    this.pair,
    ({ newName, tumorSample, normalSample }) => {
      nameRule(newName, 'Pair');
      for (const sample of [tumorSample, normalSample]) required(sample);
    },
    { submission: { action: () => this.pairSamplesFormSubmit.run() } },
  );

  /**
   * Starts with two empty rows, the fewest the rules below accept.
   */
  private readonly joint = signal({
    collapse: false,
    name: 'Joint_',
    target: 'SUPER_EXOME',
    samples: [{ sample: NO_CHOICE }, { sample: NO_CHOICE }],
  });
  protected readonly jointSamplesForm = form(
    this.joint,
    ({ name, target, samples }) => {
      // Needed beside nameRule, which lets an empty text through.
      required(name);
      nameRule(name, 'Joint');
      required(target);
      minLength(samples, 2);
      // Applies to rows added later as well, so one empty row keeps the whole form invalid.
      applyEach(samples, ({ sample }) => required(sample));
    },
    { submission: { action: () => this.jointSamplesFormSubmit.run() } },
  );

  protected readonly joinSamplesFormSubmit = action(async () => {
    const { firstSample, secondSample, newName, target, removeSources } = this.joined();
    // The required rules refuse empty choices already; this check also narrows the types so that
    // the ids can be read.
    if (!firstSample || !secondSample) return;
    const ids = [firstSample.id, secondSample.id];
    await this.open(this.client.join({ ids, newName, target, removeSources }));
  }, 'The samples were not joined.');

  protected readonly trioSamplesFormSubmit = action(async () => {
    const { newName: name, childSample, motherSample, fatherSample } = this.trio();
    if (!childSample || !motherSample || !fatherSample) return;
    const members = { childId: childSample.id, motherId: motherSample.id, fatherId: fatherSample.id };
    await this.open(this.client.create({ ...members, ...LEFT_TO_SERVER, name, experimentType: 'TRIO' }));
  }, FAILED);

  protected readonly pairSamplesFormSubmit = action(async () => {
    const { newName: name, tumorSample, normalSample } = this.pair();
    if (!tumorSample || !normalSample) return;
    // The normal sample is the wild one: tumor 1 and normal 2 give modifiedId 1 and wildId 2.
    const members = { wildId: normalSample.id, modifiedId: tumorSample.id };
    await this.open(this.client.create({ ...members, ...LEFT_TO_SERVER, name, experimentType: 'PAIR' }));
  }, FAILED);

  protected readonly jointSamplesFormSubmit = action(async () => {
    const { collapse, name, target, samples } = this.joint();
    // A row without a sample adds nothing to the list, where a plain map would leave an undefined
    // id.
    const sampleIds = samples.flatMap(({ sample }) => sample?.id ?? []);
    const experimentType = collapse ? 'MULTI' : 'JOINT';
    // LEFT_TO_SERVER comes first because it holds an empty target, which the chosen one must
    // override.
    await this.open(this.client.create({ ...LEFT_TO_SERVER, sampleIds, name, target, experimentType }));
  }, FAILED);

  constructor() {
    const forms = [this.joinSamplesForm, this.trioSamplesForm, this.pairSamplesForm, this.jointSamplesForm];
    // One touched form is enough to ask, even when another one is being submitted.
    askBeforeLeaving(() => forms.some((form) => form().dirty()));
  }

  protected addSample(): void {
    this.joint.update((joint) => ({ ...joint, samples: [...joint.samples, { sample: NO_CHOICE }] }));
  }

  protected removeSample(index: number): void {
    // Copies the list without that row and keeps the other row objects, so each choice moves along
    // with its row. Index 0 of samples 1, 2, 3 leaves 2, 3.
    this.joint.update((joint) => ({ ...joint, samples: joint.samples.toSpliced(index, 1) }));
  }

  /**
   * Subscribes to the request and waits for its first value. A failure rejects here and passes to
   * the action that called, before any navigation.
   */
  private async open(created: Observable<{ id: number }>): Promise<void> {
    const { id } = await firstValueFrom(created);
    await this.leaveFor(['/sample', id, 'details']);
  }
}
