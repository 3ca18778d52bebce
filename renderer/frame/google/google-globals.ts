// What we use of the objects that Google's scripts put on the window. Each is missing until its script has run.

export interface CodeClientOptions {
  client_id: string;
  scope: string;
  ux_mode: 'popup';
  /**
   * Sent along with the request, so that `askForCode` can compare it with the state in the answer.
   */
  state: string;
  /**
   * Every member is optional: a refusal may come without a code, so look at `error` and `code`
   * before using either.
   */
  callback(answer: { code?: string; state?: string; error?: string; error_description?: string }): void;
  error_callback(report?: { message?: string }): void;
}

export interface PickerEvent {
  /**
   * To be compared with `picker.Action`. Other actions can come before the user has picked or
   * cancelled.
   */
  action: string;
  /**
   * Missing when nothing was picked. The size may be text, which `filesOf` turns into a number.
   */
  docs?: { id: string; name: string; mimeType?: string; sizeBytes?: number | string }[];
}

interface DocsView {
  setIncludeFolders(isIncluded: boolean): DocsView;
  setSelectFolderEnabled(isEnabled: boolean): DocsView;
  setMode(mode: string): DocsView;
}

interface PickerBuilder {
  addView(view: DocsView): PickerBuilder;
  enableFeature(feature: string): PickerBuilder;
  setOAuthToken(token: string): PickerBuilder;
  setDeveloperKey(key: string): PickerBuilder;
  setAppId(id: string): PickerBuilder;
  setCallback(callback: (event: PickerEvent) => void): PickerBuilder;
  build(): { setVisible(isVisible: boolean): void };
}

declare global {
  interface Window {
    gapi?: { load(module: string, options: { callback(): void; onerror(): void }): void };
    /**
     * `accounts` and `picker` come from different scripts, so one being there says nothing of the
     * other.
     */
    google?: {
      accounts?: { oauth2?: { initCodeClient(options: CodeClientOptions): { requestCode(): void } } };
      picker?: {
        DocsView: new (viewId: string) => DocsView;
        PickerBuilder: new () => PickerBuilder;
        ViewId: { DOCS: string };
        DocsViewMode: { LIST: string };
        Feature: { MULTISELECT_ENABLED: string };
        Action: { PICKED: string; CANCEL: string };
      };
    };
  }
}
