/*
 * Lets the user choose a command for samples and fill in the one input that it needs, then emits
 * it. The chosen action decides which input the template shows, whether organizations are
 * requested and whether the form may be submitted. After emitting, the box empties itself for the
 * next command; sending and reporting on progress are up to the host, which tells through `busy`
 * that a command is still running.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { form, FormField } from '@angular/forms/signals';
import { SAMPLE_COMMAND_NAMES, type SampleCommandName } from '#shared/sample-command';
import { InlineError } from '../../frame/loading/inline-error';
import { AnalysesOf } from '../analyses-of';
import type { BulkCommand } from '../sample-command-executor-api-service';
import { LabelsSelect } from '../labels-select';
import { OrganizationApiService } from './organization-api-service';

/**
 * An action that is not listed here needs no further input, so it can be submitted as soon as it
 * is chosen.
 */
const INPUTS: Partial<Record<SampleCommandName | '', 'organization' | 'comment' | 'labels'>> = {
  ORGANIZATION_ADD: 'organization',
  ORGANIZATION_REMOVE: 'organization',
  SAMPLE_REMOVE: 'comment',
  SAMPLE_RESTORE: 'comment',
  SAMPLE_ADD_LABELS: 'labels',
};

/**
 * Serves both as the first state and as the one after a submit. The empty action matches the
 * hidden option, so the select appears blank.
 */
const EMPTY: { action: SampleCommandName | ''; organization: string; comment: string } = {
  action: '',
  organization: '',
  comment: '',
};

/** Picks one command and what it needs. Its host sends it. */
@Component({
  selector: 'app-sample-command-box',
  imports: [AnalysesOf, FormField, InlineError, LabelsSelect],
  template: `
    <form class="flex max-w-md flex-col gap-3" (submit)="$event.preventDefault(); submit()">
      <label class="flex flex-col gap-1">
        <span class="font-medium">Select action</span>
        <select class="select w-full" [formField]="commandForm.action">
          <option value="" hidden></option>
          @for (action of actions; track action) {
            <option [value]="action">{{ action }}</option>
          }
        </select>
      </label>
      @switch (shownInput()) {
        @case ('organization') {
          <label class="flex flex-col gap-1">
            <span class="font-medium">Select organization</span>
            <select class="select w-full" [formField]="commandForm.organization">
              <option value="" hidden></option>
              @for (id of organizations.hasValue() ? organizations.value() : []; track id) {
                <option [value]="id">{{ id }}</option>
              }
            </select>
          </label>
          @if (organizations.error()) {
            <app-inline-error text="Your organizations could not be loaded." />
          } @else if (organizations.hasValue() && organizations.value().length === 0) {
            <p class="text-muted">You are not a member of any organization.</p>
          }
        }
        @case ('labels') {
          <app-labels-select placeholder="Select labels" [(value)]="labels" />
        }
        @case ('comment') {
          <label class="flex flex-col gap-1">
            <span class="font-medium">Comment</span>
            <textarea class="textarea w-full" [formField]="commandForm.comment"></textarea>
          </label>
          @if (commandForm.action().value() === 'SAMPLE_REMOVE') {
            <app-analyses-of [sampleIds]="sampleIds()" />
          }
        }
      }
      <button type="submit" class="btn self-start btn-primary" [disabled]="!canSubmit()">Submit</button>
    </form>
  `,
})
export class SampleCommandBox {
  /** While the last command is under way. */
  readonly busy = input(false);
  /** Of those that are meant. */
  readonly sampleIds = input<Iterable<number>>([]);
  readonly command = output<BulkCommand>();

  private readonly organizationApiService = inject(OrganizationApiService);
  private readonly entered = signal(EMPTY);

  protected readonly actions = SAMPLE_COMMAND_NAMES;
  protected readonly commandForm = form(this.entered);
  /**
   * Kept beside the form's model, since the labels select is bound to this signal directly. A
   * reset therefore has to clear both.
   */
  protected readonly labels = signal<readonly string[]>([]);
  protected readonly shownInput = computed(() => INPUTS[this.entered().action]);
  protected readonly organizations = rxResource({
    // An undefined parameter keeps the resource idle, so the organizations are not requested until
    // an action needs them. Going from ORGANIZATION_ADD to ORGANIZATION_REMOVE leaves the
    // parameter at true and does not load again.
    params: () => this.shownInput() === 'organization' || undefined,
    stream: () => this.organizationApiService.ids(),
  });
  /**
   * Only the organization is compulsory: ORGANIZATION_ADD waits for one, whereas SAMPLE_REMOVE
   * passes with an empty comment and SAMPLE_ADD_LABELS with no labels.
   */
  protected readonly canSubmit = computed(() => {
    const { action, organization } = this.entered();
    return !this.busy() && action !== '' && (this.shownInput() !== 'organization' || organization !== '');
  });

  protected submit(): void {
    const { action, organization, comment } = this.entered();
    if (!action || !this.canSubmit()) return;
    // Without the comment and the labels, which may tell of a patient.
    console.log('action to be run', action);
    // The command has the same four fields for any action, with untouched ones as empty text or an
    // empty list. The labels are copied, so the receiver holds an array of its own.
    this.command.emit({ name: action, organization, comment, labels: [...this.labels()] });
    // Emptying the action also makes `canSubmit` false, so a second submit sends nothing until an
    // action is chosen again.
    this.entered.set(EMPTY);
    this.labels.set([]);
  }
}
