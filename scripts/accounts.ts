// `npm run accounts -- admin LOGIN` makes an account an administrator. A running service sees it at the next request.
import { errorMessage } from '#shared/error-message';
import { makeAdministrator } from '../backend/account/make-administrator.ts';
import { portalPaths } from './portal-paths.ts';

const [command, login, ...more] = process.argv.slice(2).filter((text) => !text.startsWith('--mirevo.'));

try {
  if (command !== 'admin' || !login || more.length > 0) {
    throw new Error('Usage: npm run accounts -- admin LOGIN [--mirevo.paths.data-dir=DIRECTORY]');
  }
  const account = await makeAdministrator(portalPaths(process.argv).dataDir, login);
  console.log(`${account.login} (${account.email}) is an administrator.`);
} catch (error) {
  console.error(errorMessage(error));
  process.exitCode = 1;
}
