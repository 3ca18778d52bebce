/*
 * Turns the callbacks of Google's code client into one promise, settled by whichever comes first;
 * the sign-in script must have run before.
 */
import type { GoogleDriveConfig } from '#shared/api/drive';

const FAILED = 'Google authorization failed.';

/** Opens Google's consent popup, and gives the authorisation code of the sign-in that `state` stands for. */
export async function askForCode({ clientId, scope }: GoogleDriveConfig, state: string): Promise<string> {
  const oauth2 = window.google?.accounts?.oauth2;
  if (!oauth2) throw new Error('Google sign-in library did not load.');
  return new Promise((resolve, reject) => {
    const client = oauth2.initCodeClient({
      client_id: clientId,
      scope,
      ux_mode: 'popup',
      state,
      callback: ({ code, error, error_description, state: returned }) => {
        // The error is tested first, so an answer with both an error and a code is refused.
        // Without a description it reads as cancelled.
        if (error || !code) reject(new Error(error_description || 'Google authorization was cancelled.'));
        else if (returned && returned !== state) reject(new Error(FAILED));
        else resolve(code);
      },
      error_callback: (report) => reject(new Error(report?.message || FAILED)),
    });
    client.requestCode();
  });
}
