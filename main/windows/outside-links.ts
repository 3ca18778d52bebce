import { shell } from 'electron';
import { errorMessage } from '#shared/error-message';
import { errorDesktop } from '../host-log.ts';

/** Links come from comments, hub records and news. Any other scheme could open a file or run a program. */
const SAFE_SCHEMES = ['http:', 'https:', 'mailto:'];

export function openOutside(address: string): void {
  const url = URL.parse(address);
  if (!url || !SAFE_SCHEMES.includes(url.protocol)) {
    errorDesktop('link: refused', { url: address });
    return;
  }
  shell.openExternal(url.href).catch((error: unknown) => {
    errorDesktop('link: could not be opened', { url: address, reason: errorMessage(error) });
  });
}
