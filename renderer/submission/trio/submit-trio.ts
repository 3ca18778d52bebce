/*
 * Gathers three members and submits them as one trio. A submit first refuses empty samples, then
 * turns each member into a sample id, creating and uploading where needed, then links the ids, and
 * last saves the labels. The steps are not undone on failure. Instead each `TrioMember` remembers
 * how far it got, so that another attempt continues from there.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { form } from '@angular/forms/signals';
import { Router } from '@angular/router';
import { firstValueFrom, type Observable } from 'rxjs';
import { noFileText } from '#shared/no-file-text';
import { ApiService } from '../../frame/api/api-service';
import { causeText } from '../../frame/api/failure-text';
import { action } from '../../frame/loading/action';
import { Section } from '../../frame/widgets/section';
import { BedFilePicker } from '../../samples/pickers/bed-file-picker';
import { SampleCommandExecutorApiService } from '../../samples/sample-command-executor-api-service';
import { injectFaultOfFiles } from '../../samples/upload/fault-of-files';
import { LabelsField } from '../fields/labels-field';
import { NameField } from '../fields/name-field';
import { inWords, optionalNameRule, repeatedNames } from '../name-rules';
import { ProjectFields } from '../page/project-fields';
import { Submission } from '../page/submission';
import { SubmissionChoices } from '../page/submission-choices';
import { SubmissionForm } from '../page/submission-form';
import { SubmissionResult } from '../page/submission-result';
import { TrioMember, type UnfinishedSample } from './trio-member';
import { TrioMemberCard } from './trio-member-card';

/**
 * Follows the upload's own error message. Doing what it says makes `isPickedUp` true, and the next
 * submit then sends files to the sample already created.
 */
const PICK_UP = '— the sample was created; switch this role to "Select Existing" and pick it up, then resubmit.';

/** The answer, or an error that says what did not happen and why. */
async function answered<Answer>(request: Observable<Answer>, failed: string): Promise<Answer> {
  try {
    // The `await` is needed here: a bare returned promise would reject outside this `try`, and the
    // message would lose its "Trio submission failed: " part.
    return await firstValueFrom(request);
  } catch (cause) {
    throw new Error(`${failed}: ${causeText(cause)}`, { cause });
  }
}

/** A child and its parents, each a new sample or one that exists, linked into one analysis. */
@Component({
  selector: 'app-submit-trio',
  imports: [
    BedFilePicker,
    LabelsField,
    NameField,
    ProjectFields,
    Section,
    SubmissionForm,
    SubmissionResult,
    TrioMemberCard,
  ],
  templateUrl: './submit-trio.component.html',
})
export class SubmitTrio {
  private readonly api = inject(ApiService);
  private readonly commands = inject(SampleCommandExecutorApiService);
  private readonly router = inject(Router);
  private readonly faultOfFiles = injectFaultOfFiles();
  protected readonly submission = inject(Submission);
  protected readonly choices = inject(SubmissionChoices);

  /**
   * `TrioMember` calls `inject` while it is built, so the members have to be created in field
   * initializers or the constructor.
   */
  private readonly child = new TrioMember('child');
  private readonly mother = new TrioMember('mother');
  private readonly father = new TrioMember('father');
  protected readonly trioMembers = [this.child, this.mother, this.father];
  protected readonly trio = form(signal({ name: '' }), ({ name }) => optionalNameRule(name, 'Trio'));
  protected readonly trioLabels = signal<readonly string[]>([]);
  protected readonly isTrioFormValid = computed(
    () => this.submission.run().valid() && this.trio().valid() && this.trioMembers.every((member) => member.isValid()),
  );

  protected readonly missing = computed(() => {
    const invalid = this.trioMembers.filter((member) => !member.isValid());
    const misnamed = invalid.filter((member) => member.isMisnamed());
    // A member falls into one group only. With child and mother lacking files and the father
    // misnamed, the text starts "Child (Proband), Mother: add a file" and goes on with "Father:
    // its name must". An empty group joins to '' and is filtered out below.
    const [incomplete, named] = [invalid.filter((member) => !misnamed.includes(member)), misnamed].map((members) =>
      members.map(({ label }) => label).join(', '),
    );
    return [
      incomplete && `${incomplete}: add a file and a sample name, or select an existing sample.`,
      named && `${named}: its name must ${inWords('Sample')}`,
    ]
      .filter(Boolean)
      .join(' ');
  });

  protected readonly repeatedNames = computed(() =>
    repeatedNames(this.trioMembers.map((member) => member.sampleName())),
  );

  private readonly createdTrioId = signal<number | undefined>(undefined);
  /** When the trio was made. */
  protected readonly trioDriveImportsRunning = signal(0);

  protected readonly submit = action(async () => {
    // All three are checked before the first sample is created, so a refused father leaves no new
    // child or mother behind.
    for (const member of this.trioMembers) await this.refuseEmpty(member);
    // The awaits in this literal run in order, child, mother, father. If the mother's upload
    // fails, the child is already marked as existing and is reused next time.
    const link = {
      experimentType: 'TRIO' as const,
      childId: await this.sampleIdOf(this.child),
      motherId: await this.sampleIdOf(this.mother),
      fatherId: await this.sampleIdOf(this.father),
      target: '',
      name: this.trio.name().value(),
      projectName: this.submission.finalProjectName(),
      sequencingId: this.submission.run.sequencingId().value(),
    };
    const { id } = await answered(this.commands.create(link), 'Trio submission failed');
    this.createdTrioId.set(id);
    // From here on the trio exists, so troubles are collected as lines instead of ending the
    // submit.
    const problems = this.trioMembers.flatMap(({ label, fault }) => (fault() ? `${label}: ${fault()}` : []));
    const labels = [...this.trioLabels()];
    if (labels.length > 0) {
      await firstValueFrom(this.api.patchAnalysis(id, { labels })).catch((cause: unknown) =>
        problems.push(`Trio created, but labels could not be saved: ${causeText(cause)}`),
      );
    }
    const copies = this.trioMembers.map(({ source }) => source.runningDriveImports());
    this.trioDriveImportsRunning.set(copies.reduce((sum, count) => sum + count, 0));
    this.submission.viewState.set('success');
    // Thrown only after the id and the success view are set, so the problems are reported without
    // hiding that the trio was made.
    if (problems.length > 0) throw new Error(problems.join('\n'));
  }, causeText);

  constructor() {
    // Covers only the trio's own name and labels; each member registers its entries itself.
    this.submission.askBeforeLeaving(() => [this.trio().value(), this.trioLabels()]);
  }

  protected navigateToTrio(): void {
    void this.router.navigate(['/sample', this.createdTrioId(), 'details']);
  }

  /** Before anything is made: the trio would look as if this person's data were in it. */
  private async refuseEmpty(member: TrioMember): Promise<void> {
    const picked = member.selectionType() === 'existing' ? member.existingSample() : null;
    // A picked-up sample may be empty, because its files are sent later in this same submit.
    if (!picked?.isEmpty || member.isPickedUp()) return;
    // Its file may have been sent since, as the refusal asks.
    const { samples } = await answered(this.api.samplesSuggest(picked.name), `${member.label} could not be checked`);
    // If the search no longer returns the sample, the earlier record stands, and the sample is
    // refused as empty.
    const current = samples.find(({ id }) => id === picked.id) ?? picked;
    if (current.isEmpty) throw new Error(`${member.label}: ${noFileText(picked.name)}`);
    member.existingSample.set(current);
  }

  /** A new sample that is complete counts as an existing one from then on: another attempt must not make it again. */
  private async sampleIdOf(member: TrioMember): Promise<number> {
    const existing = member.existingSample();
    // A picked-up sample is selected as existing too, but its files are incomplete, so it goes on
    // to the upload.
    if (member.selectionType() === 'existing' && existing && !member.isPickedUp()) return existing.id;

    const { id, publicId, request } = await this.sampleToFill(member);
    const sent = await member.source.uploadAll(publicId);
    if (!sent.ok) throw new Error(`${member.label}: ${sent.errorMessage} ${PICK_UP}`);
    const fault = await this.faultOfFiles(publicId);

    // Has to be cleared, or the sample selected below would count as picked up and be uploaded
    // again on the next attempt.
    member.unfinished.set(undefined);
    member.existingSample.set({ id, name: request.analysisName, project: this.submission.finalProjectName() });
    member.selectionType.set('existing');
    // Set after `existingSample`, because a change of that signal resets `fault` to ''.
    member.fault.set(fault);
    return id;
  }

  /** The one whose files broke off, if the user has picked it up or asks for the very same again. Otherwise a new one. */
  private async sampleToFill(member: TrioMember): Promise<UnfinishedSample> {
    const request = {
      ...this.submission.sharedFacts(),
      analysisName: member.name().sampleId,
      sampleSexType: member.sex(),
      labels: [...member.labels()],
    };
    const unfinished = member.unfinished();
    // Comparing as JSON works because both requests come from the literal above, with the same key
    // order. A changed name or label makes a new sample, unless the old one was picked up.
    if (unfinished && (member.isPickedUp() || JSON.stringify(unfinished.request) === JSON.stringify(request))) {
      return unfinished;
    }
    const creation = this.api.createAnalysis(request);
    const created = { ...(await answered(creation, `Failed to create the ${member.label} sample`)), request };
    // Stored before any upload starts, so a broken upload still leaves the id to continue with.
    member.unfinished.set(created);
    return created;
  }
}
