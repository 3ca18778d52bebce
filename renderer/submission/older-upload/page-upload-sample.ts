/*
 * Leads from the choice of an experiment and file type to the section that uploads the samples.
 * Both choices must be made before `section` is shown; it describes the fields for one sample or a
 * trio, and a pair gets a link to another screen instead. The two forms live here rather than in
 * the section, which is destroyed when the type changes. Nothing but the sign-in state decides
 * whether the page appears at all.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { form } from '@angular/forms/signals';
import { RouterLink } from '@angular/router';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Page } from '../../frame/widgets/page';
import { ScreenState } from '../../frame/widgets/screen-state';
import { SignInToSeeComponent } from '../../frame/widgets/sign-in-to-see';
import { hyphenatedNameRule } from '../name-rules';
import { type SectionFields, UploadSection } from './upload-section';
import { type UploadFiletype, UploadSelectType, type UploadType } from './upload-select-type';

/** The older way to bring in one sample or a trio. What is typed outlasts a change of the type. */
@Component({
  selector: 'app-page-upload-sample',
  imports: [Page, RouterLink, ScreenState, SignInToSeeComponent, UploadSection, UploadSelectType],
  template: `
    @if (!session.userCheckDone()) {
      <app-screen-state state="loading" heading="Loading..." />
    } @else if (!session.user()) {
      <app-sign-in-to-see pageName="Upload Sample" />
    } @else {
      <app-page heading="Upload Sample">
        @let type = selectedType();
        @let filetype = selectedFiletype();
        @if (!type || !filetype) {
          <app-upload-select-type
            (selectedTypeOutput)="selectedType.set($event)"
            (selectedFiletypeOutput)="selectedFiletype.set($event)"
          />
        } @else if (section(); as fields) {
          <app-upload-section [fields]="fields" [filetype]="filetype" (changeUploadType)="changeUploadType()" />
        } @else {
          <p>
            Upload the two samples one by one, then link them as a pair:
            <a class="link link-primary" routerLink="/create-analysis">Create analysis</a>
          </p>
          <button type="button" class="btn self-start" (click)="changeUploadType()">Change upload type</button>
        }
      </app-page>
    }
  `,
})
export class PageUploadSampleComponent {
  protected readonly session = inject(AppSignalStateService);

  /**
   * Undefined until chosen. As long as this or the file type is undefined, the template shows the
   * chooser.
   */
  protected readonly selectedType = signal<UploadType | undefined>(undefined);
  protected readonly selectedFiletype = signal<UploadFiletype | undefined>(undefined);

  /**
   * The project name is valid from the start. 'Sample_' alone is not, as the rule wants at least
   * one character after the underscore, so the user must complete it.
   */
  private readonly sampleFormSingle = form(
    signal({ projectName: 'Project_DefaultNameSingle', singleName: 'Sample_' }),
    ({ projectName, singleName }) => {
      hyphenatedNameRule(projectName, 'Project');
      hyphenatedNameRule(singleName, 'Sample');
    },
  );
  private readonly sampleFormTrio = form(
    signal({
      projectName: 'Project_DefaultNameTrio',
      childName: 'Sample_',
      motherName: 'Sample_',
      fatherName: 'Sample_',
    }),
    ({ projectName, childName, motherName, fatherName }) => {
      // The last argument begins the error messages; where it is left out they begin with 'Name'.
      hyphenatedNameRule(projectName, 'Project', 'Project Name');
      hyphenatedNameRule(childName, 'Sample', 'Child Name');
      hyphenatedNameRule(motherName, 'Sample');
      hyphenatedNameRule(fatherName, 'Sample');
    },
  );

  /**
   * Hands out the live form fields, not copies of their values, so typing in the section writes
   * straight into the forms above.
   */
  protected readonly section = computed((): SectionFields | undefined => {
    if (this.selectedType() === 'SINGLE') {
      const { projectName, singleName } = this.sampleFormSingle;
      return { heading: 'Single Analysis', projectName, members: [{ label: 'Sample Name', name: singleName }] };
    }
    // Reached with 'PAIR' or no choice. Undefined makes the template fall through to the advice on
    // pairs.
    if (this.selectedType() !== 'TRIO') return undefined;
    const { projectName, childName, motherName, fatherName } = this.sampleFormTrio;
    // The order matters: the section makes the samples in this order and reads child, mother and
    // father from their ids by position.
    const members = [
      { label: 'Child Name', name: childName },
      { label: 'Mother Name', name: motherName },
      { label: 'Father Name', name: fatherName },
    ];
    return { heading: 'Trio Analysis', projectName, members };
  });

  /**
   * Clears both choices. If the file type stayed, the new chooser would show nothing selected, yet
   * one click on an experiment type would already close it.
   */
  protected changeUploadType(): void {
    this.selectedType.set(undefined);
    this.selectedFiletype.set(undefined);
  }
}
