/*
 * Collects the details of a new variants list and hands them to the parent, which does the
 * creating. The fields write into a draft signal, validation rules run on that draft, and a submit
 * turns it into the event's payload. The parent reports its progress through the busy input, which
 * locks the button and lifts the question about leaving.
 */
import { Component, inject, input, output, signal } from '@angular/core';
import { apply, form, FormField, FormRoot, pattern, required } from '@angular/forms/signals';
import { type ListDetails, LIST_VERSION } from '#shared/api/list-fields';
import { environment } from '../../frame/boot/environment';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { Field } from '../../frame/widgets/field';
import { listNameRules } from './list-name-rules';

/**
 * Shared by two rules, so that an empty version and a malformed one give the same message.
 */
const VERSION_RULE = { message: 'Version must be of form X.Y.Z where X, Y, and Z are non-negative integers.' };

/**
 * The owner select holds plain strings: "user" for oneself, or "org:" and an id for an
 * organization. The submit code takes that prefix apart again, so the two must change together.
 */
@Component({
  selector: 'app-create-list-form',
  imports: [ExternalLinkComponent, Field, FormField, FormRoot],
  host: { class: 'block p-4' },
  template: `
    <h2 class="mb-3 text-section">Create New Variants List</h2>
    <form [formRoot]="form">
      <app-field label="List Name *" onceLeft>
        <input class="input" placeholder="e.g., my_variants_list" [formField]="form.name" />
      </app-field>
      <app-field label="Owner *">
        <select class="select" [formField]="form.owner">
          <option value="user">{{ user()?.login || 'You (id: ' + user()?.id + ')' }}</option>
          @for (organization of user()?.organizationsTyped; track organization.id) {
            <option [value]="'org:' + organization.id">&#64;{{ organization.name }}</option>
          }
        </select>
      </app-field>
      <app-field label="List Version (semantic versioning, f.ex. 1.0.0)*" onceLeft>
        <input class="input" placeholder="e.g., 0.0.1" [formField]="form.version" />
      </app-field>
      @if (form.version().invalid() && form.version().touched()) {
        <p class="mb-3 text-xs">
          <app-external-link [href]="semanticVersioning">Learn more about semantic versioning.</app-external-link>
        </p>
      }
      <app-field
        hint="Public lists can be viewed by anyone. Private lists are only visible to you and organization members."
      >
        <label class="flex items-center gap-2">
          <input type="checkbox" class="checkbox checkbox-sm" [formField]="form.publiclyAvailable" />
          Make this list public
        </label>
      </app-field>
      <div class="form-actions">
        <button class="btn btn-primary" [disabled]="form().invalid() || busy()">Create List</button>
      </div>
    </form>
  `,
})
export class CreateListForm {
  readonly busy = input(false);
  readonly createList = output<ListDetails>();

  protected readonly user = inject(AppSignalStateService).user;
  protected readonly semanticVersioning = environment.outsideResources.semanticVersioning;

  /**
   * The starting values count as untouched, so the question about leaving does not come up before
   * something is edited. The owner "user" must match the value of the first option.
   */
  private readonly draft = signal({ name: '', owner: 'user', version: '0.0.1', publiclyAvailable: false });
  /**
   * The action ends as soon as the event is sent and does not wait for the list to be created.
   * That is why the button depends on busy and not on the form's own submitting state.
   */
  protected readonly form = form(
    this.draft,
    ({ name, owner, version }) => {
      apply(name, listNameRules);
      required(owner, { message: 'Please select an owner.' });
      required(version, VERSION_RULE);
      pattern(version, LIST_VERSION, VERSION_RULE);
    },
    { submission: { action: async () => this.handleCreateList() } },
  );

  constructor() {
    // Once the parent is busy the input has been handed over, so going on to another page needs no
    // question even though the form is still dirty.
    askBeforeLeaving(() => this.form().dirty() && !this.busy());
  }

  private handleCreateList(): void {
    const { owner, ...details } = this.draft();
    // "org:12" gives 12. For "user" the id stays undefined, which marks the list as a personal
    // one.
    const ownerOrganizationId = owner.startsWith('org:') ? Number(owner.slice('org:'.length)) : undefined;
    // The user's id goes along in both cases, also when an organization is the owner. The owner
    // string itself is left out of the details.
    this.createList.emit({ ...details, ownerUserId: this.user()?.id, ownerOrganizationId });
  }
}
