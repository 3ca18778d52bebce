/*
 * Builds the picker over a list view, waits for its callback and turns the chosen documents into
 * the app's own file records. The picker module must be loaded before.
 */
import type { GoogleDriveConfig, PickedDriveFile } from '#shared/api/drive';
import type { PickerEvent } from './google-globals';

/** Shows Google's Picker. Cancelling it gives an empty list. */
export async function pickFiles(
  { pickerApiKey, appId }: GoogleDriveConfig,
  accessToken: string,
): Promise<PickedDriveFile[]> {
  const picker = window.google?.picker;
  if (!picker) throw new Error('Google Picker did not load.');
  const view = new picker.DocsView(picker.ViewId.DOCS)
    .setIncludeFolders(true)
    .setSelectFolderEnabled(false)
    .setMode(picker.DocsViewMode.LIST);
  return new Promise((resolve) =>
    new picker.PickerBuilder()
      .addView(view)
      .enableFeature(picker.Feature.MULTISELECT_ENABLED)
      .setOAuthToken(accessToken)
      .setDeveloperKey(pickerApiKey)
      .setAppId(appId)
      .setCallback((event) => {
        // Other events leave the promise pending, because the dialog is still open.
        if (event.action === picker.Action.PICKED) resolve(filesOf(event));
        else if (event.action === picker.Action.CANCEL) resolve([]);
      })
      .build()
      .setVisible(true),
  );
}

function filesOf({ docs = [] }: PickerEvent): PickedDriveFile[] {
  // A missing size stays undefined, where `Number(null)` would claim 0 bytes. The text `12`
  // becomes the number 12.
  return docs.map(({ id, name, sizeBytes, mimeType }) => ({
    fileId: id,
    name,
    sizeBytes: sizeBytes == null ? undefined : Number(sizeBytes),
    mimeType,
  }));
}
