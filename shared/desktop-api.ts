// What the host, the bridge scripts and the page say to each other. Declarations only.

export type BackendState = 'stopped' | 'starting' | 'ready' | 'error';

export interface BackendStatus {
  state: BackendState;
  apiBaseUrl: string;
  port?: number;
  pid?: number;
  message?: string;
}

export interface BackendLogEntry {
  sequence: number;
  timestamp: string;
  stream: 'stdout' | 'stderr';
  message: string;
}

/** When somebody last wrote something of a sample, by its name. */
export interface LastWord {
  name: string;
  date: string;
}

/** Files that may be another patient's by now: nothing is opened before the user has said so. */
export interface ChangedFiles {
  kind: 'file' | 'folder';
  path: string;
  names: string[];
  /** Of other files nothing is known but that they have changed. */
  haveCalls: boolean;
  /** Of the sample that "Same patient" continues. */
  last?: LastWord;
  /** Which version is asked about. */
  version: string;
}

/** Cancelled, failed (`error`), in doubt (`changed`), an opened file (`sourceId`; a table's has an `importId` too) or an opened folder. */
export interface LocalFileOpenResult {
  canceled: boolean;
  error?: string;
  /** The path after a failure, but a database id after a success. */
  fileLocation?: string;
  samplePublicId?: string;
  workspaceId?: string;
  importId?: string;
  statusUrl?: string;
  editorType?: string;
  sourceId?: string;
  format?: string;
  fileName?: string;
  path?: string;
  sampleName?: string;
  fileCount?: number;
  /** What could not be read in an opened folder, and is missing from the sample. */
  unreadEntries?: string[];
  /** An opened folder holds nothing to analyse: it may be the wrong one. */
  lacksGenomicFile?: boolean;
  changed?: ChangedFiles;
  /** The notebooks of other patients whose files have lain at this path: the file never opens beside theirs. */
  othersNotebooks?: string[];
}

export interface SaveFileFilter {
  name: string;
  extensions: string[];
}

export interface SaveFileRequest {
  suggestedName: string;
  /** A blob may be of any size: it is never in memory as a whole. */
  data: Blob | Uint8Array;
  filters: SaveFileFilter[];
}

export interface SaveFileResult {
  canceled: boolean;
  filePath?: string;
  error?: string;
}

/** An absent or empty directory means the platform's default. */
export interface UserSettingsOverrides {
  dataDir?: string;
  cacheDir?: string;
  tempDir?: string;
  logsDir?: string;
}

export interface DesktopUserSettings {
  overrides: UserSettingsOverrides;
  defaults: Required<UserSettingsOverrides>;
}

export type VcfSizeTier = 'MEDIUM' | 'LARGE' | 'HUGE';
export type VcfOpenStrategy = 'FULL_CACHE' | 'INDEXED_REGION' | 'PREVIEW_ONLY';

/** The user is asked each time for a tier that has no entry. */
export type VcfOpenStrategyPreferences = Partial<Record<VcfSizeTier, VcfOpenStrategy>>;

export interface RecentFileEntry {
  id: string;
  name: string;
  kind: 'file' | 'folder';
  path: string;
  size?: number;
  fileCount?: number;
  lastOpened: string;
}

export type Unsubscribe = () => void;

export interface DesktopBridge {
  readonly apiBaseUrl: string;
  getBackendStatus(): Promise<BackendStatus>;
  getBackendHeaders(): Promise<Record<string, string>>;
  getBackendLogs(): Promise<BackendLogEntry[]>;
  onBackendStatus(listener: (status: BackendStatus) => void): Unsubscribe;
  onBackendLog(listener: (entry: BackendLogEntry) => void): Unsubscribe;
  openBackendLogs(): Promise<void>;
  copyBackendDiagnostics(): Promise<void>;
  notifyRendererReady(): void;
  openLocalGenomicFile(): Promise<LocalFileOpenResult>;
  openLocalFolder(): Promise<LocalFileOpenResult>;
  onLocalGenomicFileOpened(listener: (result: LocalFileOpenResult) => void): Unsubscribe;
  saveFileToDisk(request: SaveFileRequest): Promise<SaveFileResult>;
  getUserSettings(): Promise<DesktopUserSettings>;
  saveUserSettings(overrides: UserSettingsOverrides): Promise<void>;
  restartApp(): void;
  getVcfOpenStrategyPreferences(): Promise<VcfOpenStrategyPreferences>;
  saveVcfOpenStrategyPreferences(preferences: VcfOpenStrategyPreferences): Promise<void>;
}

declare global {
  interface Window {
    mirevoDesktop?: DesktopBridge;
  }
}
