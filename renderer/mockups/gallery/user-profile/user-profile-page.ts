/*
 * Keeps the profile, institutions and API keys in signals that start from demo values, so a new
 * instance of the page starts over. Profile edits go into a draft bound to the form and reach the
 * user signal on saving. Two more signals record a step that awaits confirmation: the institution
 * being verified and whether deleting the account has begun. The confirming methods clear them
 * again.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCopy, lucideDna, lucideTrash2, lucideTriangleAlert } from '@ng-icons/lucide';
import { environment } from '../../../frame/boot/environment';
import { CopyService } from '../../../frame/browser/copy-service';
import { AppDatePipe } from '../../../frame/format/app-date-pipe';
import { Section } from '../../../frame/widgets/section';
import { OwnPalette } from '../../parts/own-palette';
import { ownTheme, ThemeSwitch } from '../../parts/own-theme';
import {
  accountInitials,
  type ApiKey,
  demoApiKeys,
  demoInstitutions,
  demoOrganizations,
  demoProfile,
  type Institution,
  MOST_API_KEYS,
  ROLES,
  toInstitution,
  withNewKey,
} from './account';
import { CodeDialog } from './code-dialog';

/** How the settings of an account could look. */
@Component({
  selector: 'app-user-profile-page',
  imports: [AppDatePipe, CodeDialog, FormField, NgIcon, OwnPalette, Section, ThemeSwitch],
  viewProviders: [provideIcons({ lucideCopy, lucideDna, lucideTrash2, lucideTriangleAlert })],
  host: { class: 'block' },
  templateUrl: './user-profile-page.component.html',
})
export class UserProfilePageComponent {
  private readonly copyService = inject(CopyService);

  protected readonly theme = ownTheme();
  protected readonly user = signal(demoProfile);
  protected readonly organizations = demoOrganizations;
  protected readonly institutions = signal(demoInstitutions);
  protected readonly apiKeys = signal(demoApiKeys);

  protected readonly isEditing = signal(false);
  /**
   * The form writes field changes straight into its model signal, so it gets this draft and not
   * the user signal, which keeps the old values until saving. It has to be declared before the
   * form that takes it.
   */
  private readonly tempUser = signal(demoProfile);
  protected readonly fields = form(this.tempUser);
  protected readonly verifyingInst = signal<Institution | undefined>(undefined);
  protected readonly deletingAccount = signal(false);

  protected readonly initials = computed(() => accountInitials(this.user()));
  protected readonly roles = ROLES;
  protected readonly mostApiKeys = MOST_API_KEYS;

  protected toggleEdit(): void {
    // Runs on opening and on closing alike: it loads the current profile on the way in and drops
    // unsaved edits on the way out.
    this.tempUser.set(this.user());
    this.isEditing.update((isEditing) => !isEditing);
  }

  protected saveProfile(): void {
    this.user.set(this.tempUser());
    this.isEditing.set(false);
    this.showToast('Profile updated successfully');
  }

  protected toggleNewsletter(): void {
    this.user.update((user) => ({ ...user, newsletter: !user.newsletter }));
    // Reads the signal after the update, so the message names the new state.
    this.showToast(this.user().newsletter ? 'Subscribed to newsletter' : 'Unsubscribed from newsletter');
  }

  protected addInstitution(name: string): void {
    if (!name) return;
    // The list and the pending step share this institution, and confirming finds it in the list by
    // its id.
    const institution = toInstitution(name);
    this.institutions.update((institutions) => [...institutions, institution]);
    this.verifyingInst.set(institution);
  }

  protected confirmVerification({ id }: Institution): void {
    this.institutions.update((institutions) =>
      institutions.map((institution) => (institution.id === id ? { ...institution, status: 'verified' } : institution)),
    );
    this.verifyingInst.set(undefined);
    this.showToast('Institution verified successfully');
  }

  protected generateApiKey(name: string): void {
    // At the limit the same array comes back, so the signal sees no change and notifies nobody.
    this.apiKeys.update((keys) => withNewKey(keys, name));
  }

  protected deleteApiKey(id: string): void {
    if (confirm('Are you sure you want to delete this API key? Applications using it will stop working.'))
      this.apiKeys.update((keys) => keys.filter((key) => key.id !== id));
  }

  protected async copyKey({ id, fullKey, justCreated }: ApiKey): Promise<void> {
    // A key that wasn't made here has no full text to offer, so its id is copied instead.
    if (await this.copyService.copyToClipboard(justCreated ? fullKey : id)) this.showToast('Copied to clipboard');
  }

  protected requestUpgrade(): void {
    // The subject has to be encoded for a link: its spaces become %20.
    open(`mailto:${environment.supportAddress}?subject=${encodeURIComponent('Plan Upgrade Request')}`, '_blank');
  }

  protected initiateDeleteAccount(): void {
    this.deletingAccount.set(true);
    console.log('Sending delete confirmation code...');
  }

  protected confirmDelete(): void {
    this.deletingAccount.set(false);
    alert('Account deletion confirmed. Redirecting...');
  }

  protected showToast(message: string): void {
    console.log(`Toast: ${message}`);
  }
}
