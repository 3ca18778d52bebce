// Runs an Electron application on this shell: node shell/launch.ts APPLICATION_FOLDER [ARGUMENTS...]
import '../backend/terminal-writer.ts';
import { registerHooks } from 'node:module';
import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { app, becomeReady, manifest } from './app.ts';

const standIn = new URL('./electron.ts', import.meta.url).href;
registerHooks({ resolve: (specifier, context, next) => next(specifier === 'electron' ? standIn : specifier, context) });

await import(pathToFileURL(resolve(app.getAppPath(), manifest.main)).href);
await becomeReady();
