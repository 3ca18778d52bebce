/*
 * Exposes the desktop API to the main window's page as `mirevoDesktop`. Host events pass through
 * replaying events, which can hold early ones for the first subscriber; the other calls are
 * requests or one-way messages made when the page asks.
 */
import { contextBridge } from 'electron';
import { backendBaseUrl } from '#shared/backend-access';
import type { BackendLogEntry, BackendStatus, DesktopBridge, LocalFileOpenResult } from '#shared/desktop-api';
import { API_BASE_URL_ARGUMENT, MAX_BACKEND_LOG_ENTRIES } from '#shared/desktop-channels';
import { listen, request, send } from './host-channels.ts';
import { replayingEvent } from './replaying-event.ts';
import { saveInPieces } from './save-in-pieces.ts';

/**
 * With capacity 0 an early status is pushed and shifted straight out again, so a page that
 * subscribes later has to ask with `getBackendStatus`.
 */
const statuses = replayingEvent<BackendStatus>(0);
const logLines = replayingEvent<BackendLogEntry>(MAX_BACKEND_LOG_ENTRIES);
/**
 * No length exceeds Infinity, so each file opened before the first subscriber waits for it.
 */
const openedFiles = replayingEvent<LocalFileOpenResult>(Infinity);

// Registered while this script loads, because a message that arrives before its channel has a
// listener is lost.
listen('backend:status', statuses.emit);
listen('backend:log', logLines.emit);
listen('local-files:opened-genomic', openedFiles.emit);

const baseUrlArgument = process.argv.find((argument) => argument.startsWith(API_BASE_URL_ARGUMENT));

// The `||` chain passes over an empty argument or variable as it does a missing one.
contextBridge.exposeInMainWorld('mirevoDesktop', {
  apiBaseUrl:
    baseUrlArgument?.slice(API_BASE_URL_ARGUMENT.length) || process.env.MIREVO_BACKEND_URL || backendBaseUrl(),
  getBackendStatus: () => request('backend:get-status'),
  getBackendHeaders: () => request('backend:get-headers'),
  getBackendLogs: () => request('backend:get-logs'),
  onBackendStatus: statuses.subscribe,
  onBackendLog: logLines.subscribe,
  openBackendLogs: () => request('backend:open-logs'),
  copyBackendDiagnostics: () => request('backend:copy-diagnostics'),
  notifyRendererReady: () => {
    send('renderer:ready');
    console.info('[desktop-preload] ready message sent');
  },
  openLocalGenomicFile: () => request('local-files:open-genomic'),
  openLocalFolder: () => request('local-files:open-folder'),
  onLocalGenomicFileOpened: openedFiles.subscribe,
  saveFileToDisk: saveInPieces,
  getUserSettings: () => request('settings:get'),
  saveUserSettings: (overrides) => request('settings:save', overrides),
  restartApp: () => void request('app:restart'),
  getVcfOpenStrategyPreferences: () => request('vcf-open-strategy:get'),
  saveVcfOpenStrategyPreferences: (preferences) => request('vcf-open-strategy:save', preferences),
} satisfies DesktopBridge);
