// Every channel between the host and its pages, with what travels on it.
import type {
  BackendLogEntry,
  BackendStatus,
  DesktopUserSettings,
  LocalFileOpenResult,
  SaveFileRequest,
  UserSettingsOverrides,
  VcfOpenStrategyPreferences,
} from '#shared/desktop-api';

/** What a page asks and the host answers. */
export interface RequestChannels {
  'backend:get-status': () => BackendStatus;
  'backend:get-headers': () => Record<string, string>;
  'backend:get-logs': () => BackendLogEntry[];
  'backend:open-logs': () => void;
  'backend:copy-diagnostics': () => void;
  'local-files:open-genomic': () => LocalFileOpenResult;
  'local-files:open-folder': () => LocalFileOpenResult;
  /** Asks the user where. Answers with the id of the save that has begun, or null when cancelled. */
  'files:save-to-disk': (proposal: Omit<SaveFileRequest, 'data'>) => string | null;
  'files:save-piece': (saveId: string, deflated: Uint8Array) => void;
  /** Answers with the file's path. */
  'files:save-finish': (saveId: string) => string;
  'files:save-abandon': (saveId: string) => void;
  'settings:get': () => DesktopUserSettings;
  'settings:save': (overrides: UserSettingsOverrides) => void;
  'vcf-open-strategy:get': () => VcfOpenStrategyPreferences;
  'vcf-open-strategy:save': (preferences: VcfOpenStrategyPreferences) => void;
  'app:restart': () => void;
}

export type RequestChannel = keyof RequestChannels;
export type RequestPayload<Channel extends RequestChannel> = Parameters<RequestChannels[Channel]>;
export type RequestResult<Channel extends RequestChannel> = ReturnType<RequestChannels[Channel]>;

/** A failure travels inside the answer, because a shell may add words of its own to a rejection. */
export type Answer<Value> = { ok: true; value: Value } | { ok: false; message: string };

/** What a page tells the host. None carries a payload. */
export type PageMessage =
  | 'renderer:ready'
  | 'startup:quit'
  | 'update-toast:skip'
  | 'update-toast:later'
  | 'update-toast:install-on-quit';

/** What the host tells the main window. */
export interface HostMessages {
  'backend:status': BackendStatus;
  'backend:log': BackendLogEntry;
  'local-files:opened-genomic': LocalFileOpenResult;
}

export const API_BASE_URL_ARGUMENT = '--mirevo-api-base-url=';
export const MAX_BACKEND_LOG_ENTRIES = 500;
