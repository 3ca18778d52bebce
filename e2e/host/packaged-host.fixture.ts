// The built host, told that it is packaged, with a release updater that needs no feed.
import { registerHooks } from 'node:module';
import { app } from 'electron';

const updater = new URL('../../main/updates/fake-updater.fixture.ts', import.meta.url).href;
const library = `import { FakeUpdater } from '${updater}'; export default { autoUpdater: new FakeUpdater() };`;
registerHooks({
  resolve: (specifier, context, next) =>
    next(specifier === 'electron-updater' ? `data:text/javascript,${encodeURIComponent(library)}` : specifier, context),
});
Object.assign(app, { isPackaged: true });
Object.assign(process, { resourcesPath: app.getAppPath() });

await import(new URL('../../dist/main/main.js', import.meta.url).href);
