/*
 * Passes each choice on the update toast to the host, expecting no answer.
 */
import { contextBridge } from 'electron';
import { send } from './host-channels.ts';

contextBridge.exposeInMainWorld('mirevoUpdateToast', {
  skip: () => send('update-toast:skip'),
  later: () => send('update-toast:later'),
  installOnQuit: () => send('update-toast:install-on-quit'),
});
