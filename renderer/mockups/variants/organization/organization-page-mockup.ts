/*
 * Shows an organisation's saved data beside a form that edits it, and imitates a save that takes
 * time. The form writes to a draft, and the preview shows a separate saved state, so typing does
 * not alter the preview. Submitting waits, checks the form again and copies the draft into the
 * saved state, then shows a banner for a while. Discarding goes the other way and fills the draft
 * from the saved state.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { form } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideMail, lucideUser } from '@ng-icons/lucide';
import type { Organization } from '#shared/api/organizations';
import { draftOf, organizationRules } from '../../../accounts/organizations/organization-draft';
import { OrganizationFields } from '../../../accounts/organizations/organization-fields';
import { OrganizationPreview } from '../../../accounts/organizations/organization-preview';
import { OwnPalette } from '../../parts/own-palette';
import { ownTheme, ThemeSwitch } from '../../parts/own-theme';

const ORGANIZATION: Organization = {
  id: 1042,
  publicId: 'ORG-CLINIC-9902',
  name: 'Northlake Children’s Hospital',
  shortName: 'NorthLCH',
  headEmail: 'head.admin@northlake.example.org',
  staff: ['genetics.lab@northlake.example.org', 'ward.office@northlake.example.org'],
};

const SAVING_MS = 1200;
const BANNER_MS = 4000;

/** The administration of an organisation, whose saving only takes its time. */
@Component({
  selector: 'app-organization-page-mockup',
  imports: [NgIcon, OrganizationFields, OrganizationPreview, OwnPalette, ThemeSwitch],
  viewProviders: [provideIcons({ lucideUser })],
  host: { class: '@container block' },
  template: `
    <div [appOwnPalette]="theme.palette()">
      <header class="sticky top-0 z-2 flex items-center gap-2 border-b bg-base-100 px-4 py-2">
        <ng-icon name="lucideUser" size="18" class="text-primary!" />
        <p class="grow text-section">Clinical System Admin</p>
        <app-theme-switch label="Toggle Dark Mode" [theme]="theme" />
      </header>
      <div class="mx-auto flex max-w-5xl flex-col gap-4 p-4 sm:p-6">
        <div>
          <h1 class="text-title">Organization Configuration</h1>
          <p class="text-muted">Manage public profile details and internal administrative staff.</p>
        </div>
        <div class="grid items-start gap-4 @2xl:grid-cols-[1fr_2fr]">
          <app-organization-preview [organization]="orgState()" />
          <app-organization-fields
            class="motion-safe:**:[[role=status]]:animate-pulse"
            [orgForm]="orgForm"
            [saveSuccess]="saveSuccess()"
            [staffIcon]="staffIcon"
          >
            <button type="button" class="btn" (click)="resetForm()">Discard Changes</button>
          </app-organization-fields>
        </div>
      </div>
    </div>
  `,
})
export class OrganizationPageMockup {
  private readonly screen = inject(DestroyRef);

  protected readonly theme = ownTheme();
  protected readonly staffIcon = lucideMail;
  protected readonly orgState = signal(ORGANIZATION);
  private readonly draft = signal(draftOf(ORGANIZATION));
  /**
   * The form edits the draft signal itself, so reading the draft gives the current input. The
   * draft has to be declared first, because fields are initialised in order.
   */
  protected readonly orgForm = form(this.draft, organizationRules, { submission: { action: () => this.save() } });
  protected readonly saveSuccess = signal(false);

  protected resetForm(): void {
    // Returns to what was last saved, not to the initial organisation. A name saved as "Renamed"
    // survives a later discard.
    this.orgForm().reset(draftOf(this.orgState()));
  }

  private async save(): Promise<void> {
    // Hides the banner of an earlier save while the new one is running.
    this.saveSuccess.set(false);
    await new Promise<void>((done) => this.after(SAVING_MS, done));
    // The form can be edited meanwhile.
    if (this.orgForm().invalid()) {
      // Touched fields show their errors, so the user can see why nothing was saved.
      this.orgForm().markAsTouched();
      return;
    }
    // Read after the wait, so edits made in the meantime are saved too.
    const { headEmail, staff, ...names } = this.draft();
    // Fields the draft does not have are kept from the saved organisation. An emptied address
    // becomes undefined, and the staff entries, objects in the form, become plain addresses again.
    this.orgState.update((held) => ({
      ...held,
      ...names,
      headEmail: headEmail || undefined,
      staff: staff.map(({ address }) => address),
    }));
    this.saveSuccess.set(true);
    // Not awaited, so the submission ends when the data is saved and not when the banner goes.
    this.after(BANNER_MS, () => this.saveSuccess.set(false));
  }

  private after(ms: number, run: () => void): void {
    const timer = setTimeout(run, ms);
    // A page closed during the wait stores nothing, because its timer is cleared and the save
    // never continues. Clearing a timer that has already run has no effect.
    this.screen.onDestroy(() => clearTimeout(timer));
  }
}
