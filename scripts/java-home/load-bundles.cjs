// The backend's bundles are plain modules, whatever their names end with. Worker threads run this too.
const { readFileSync } = require('node:fs');
const { registerHooks } = require('node:module');

registerHooks({
  load: (url, context, next) =>
    /\/resources\/backend\/[^/]+\.(jar|ts)$/.test(url)
      ? { format: 'module', source: readFileSync(new URL(url)), shortCircuit: true }
      : next(url, context),
});
