import { computed, inject, Injectable, resource, ViewContainerRef } from '@angular/core';
import { DriveImportService } from '../../frame/api/drive-import-service';
import { DialogConfirmationComponent } from '../../frame/dialogs/dialog-confirmation';
import { DialogOpenerService } from '../../frame/dialogs/dialog-opener-service';
import { ToastService } from '../../frame/dialogs/toast-service';
import { reloadAfresh } from '../../frame/loading/reload-afresh';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';

/** The user's remembered Google accounts, provided by the screen that shows them. */
@Injectable()
export class ConnectedAccountsStore {
  private readonly drive = inject(DriveImportService);
  private readonly dialogs = inject(DialogOpenerService);
  private readonly toasts = inject(ToastService);
  private readonly user = inject(AppSignalStateService).user;
  private readonly view = inject(ViewContainerRef);

  readonly grants = resource({
    params: computed(() => this.user()?.id),
    loader: async () => (await this.drive.listGrants()) ?? [],
  });

  async disconnect(grantId: string): Promise<void> {
    const isConfirmed = await this.dialogs.openDialog(DialogConfirmationComponent, this.view, {
      title: 'Disconnect Google Drive',
      message:
        "This revokes Mirevo's access to the files it can currently read from this Google account. You can reconnect any time you import from Google Drive again.",
    });
    if (!isConfirmed) return;
    try {
      await this.drive.disconnect(grantId);
      reloadAfresh(this.grants);
      this.toasts.open(this.view, { message: 'Google Drive disconnected', duration: 3000 });
    } catch {
      this.toasts.open(this.view, { message: 'Failed to disconnect', duration: 5000 });
    }
  }
}
