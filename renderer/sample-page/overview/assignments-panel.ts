/*
 * Lists the editors for a sample's two duties and, if there are any, its organizations. Both
 * editors share one list of people, which is fetched when the first of them opens rather than with
 * the page, and both show the same loading state and failure.
 */
import { Component, inject, signal } from '@angular/core';
import type { Assignee } from '#shared/sample';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { Section } from '../../frame/widgets/section';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { AssignmentEditor } from './assignment-editor';

@Component({
  selector: 'app-assignments-panel',
  imports: [AssignmentEditor, InlineError, Section],
  template: `
    <app-section heading="Assignments">
      <div class="flex flex-col gap-3">
        @for (fact of duties; track fact) {
          <app-assignment-editor
            [fact]="fact"
            [people]="organizationMembers()"
            [isLoadingPeople]="loadMembers.isRunning()"
            (opened)="loadMembers.run()"
          />
        }
        <app-inline-error [text]="loadMembers.failure()" />
        @if (store.organizations().length > 0) {
          <div>
            <h3 class="eyebrow mb-1.5">Organizations</h3>
            <ul class="flex flex-wrap gap-1">
              @for (organization of store.organizations(); track organization.id) {
                <li class="tag wrap-anywhere whitespace-normal">{{ organization.name }}</li>
              }
            </ul>
          </div>
        }
      </div>
    </app-section>
  `,
})
export class AssignmentsPanel {
  protected readonly store = inject(SamplePublicService);
  /**
   * As const keeps the literal types, which the editor's fact input requires; a plain string[]
   * would not compile.
   */
  protected readonly duties = ['assignment', 'reviewAssignment'] as const;
  protected readonly organizationMembers = signal<readonly Assignee[]>([]);

  protected readonly loadMembers = action(async () => {
    // Runs at each opening of an editor but fetches only while the list is empty: after a load of
    // 12 people the second editor reuses them. An empty or failed answer leaves the list empty, so
    // the next opening asks again.
    if (this.organizationMembers().length > 0) return;
    this.organizationMembers.set(await this.store.loadOrganizationMembers());
  }, 'The staff could not be loaded.');
}
