/*
 * Gives the splash page two requests to the host and one one-way message.
 */
import { contextBridge } from 'electron';
import { request, send } from './host-channels.ts';

contextBridge.exposeInMainWorld('mirevoSplash', {
  openLogs: () => request('backend:open-logs'),
  copyDiagnostics: () => request('backend:copy-diagnostics'),
  quit: () => send('startup:quit'),
});
