import { Component, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideTrash2 } from '@ng-icons/lucide';
import type { DriveGrant } from '#shared/api/drive';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { ScreenState } from '../../frame/widgets/screen-state';
import { driveIcon } from './drive-icon';

@Component({
  selector: 'app-connected-accounts-list',
  imports: [AppDatePipe, NgIcon, ScreenState],
  viewProviders: [provideIcons({ driveIcon, lucideTrash2 })],
  template: `
    @if (grants().length) {
      <ul class="divide-y">
        @for (grant of grants(); track grant.grantId) {
          <li class="flex items-center gap-3 px-4 py-2">
            <ng-icon name="driveIcon" size="20" class="text-muted!" />
            <div class="min-w-0 grow">
              <p class="font-medium">Google Drive</p>
              <p class="text-xs text-muted">
                Connected: {{ grant.createdAt | appDate }}
                @if (grant.expiresAt) {
                  • Expires: {{ grant.expiresAt | appDate }}
                }
              </p>
            </div>
            <button
              type="button"
              class="icon-button hover:text-error"
              title="Disconnect"
              (click)="disconnect.emit(grant.grantId)"
            >
              <ng-icon name="lucideTrash2" size="16" />
            </button>
          </li>
        }
      </ul>
    } @else {
      <app-screen-state
        state="empty"
        icon="driveIcon"
        heading="No connected accounts"
        detail='Check "Remember this Google account" next time you import from Google Drive to see it here.'
      />
    }
  `,
})
export class ConnectedAccountsList {
  readonly grants = input.required<readonly DriveGrant[]>();
  readonly disconnect = output<string>();
}
