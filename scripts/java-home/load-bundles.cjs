// The backend's bundles are plain scripts, whatever their names end with. Worker threads run this too.
const { enableCompileCache } = require('node:module');
const { join } = require('node:path');

require.extensions['.ts'] = require.extensions['.js'];
// Not in the system's folder for temporary files, where others could put code for us to run.
enableCompileCache(join(__dirname, 'compiled'));
