/*
 * Opens the workspace manager as a dialog and waits for the dialog service's result.
 */
import type { InputsOf } from '../../frame/dialogs/dialog-ref';
import type { DialogService } from '../../frame/dialogs/dialog-service';
import type { WorkspaceManagerComponent } from './workspace-manager';

/** Does nothing without a public id: the sample has not loaded. */
export async function openWorkspaceManager(
  dialogs: DialogService,
  inputs: InputsOf<WorkspaceManagerComponent>,
): Promise<void> {
  if (!inputs.samplePublicId) return;
  // Loaded on first use, so the dialog's code stays out of the initial bundle. The import at the
  // top is type-only and vanishes at build time.
  const { WorkspaceManagerComponent } = await import('./workspace-manager');
  const options = { closeOnBackdrop: true, showCloseButton: true, closeOnEsc: true };
  await dialogs.open(WorkspaceManagerComponent, undefined, inputs, options);
}
