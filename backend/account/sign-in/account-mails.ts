import type { Account } from '#shared/account-record';
import type { ApiKey } from '#shared/api/api-keys';
import type { Mail } from '../outbox.ts';

export function confirmationMail({ email, login }: Account, link: string): Mail {
  const paragraphs = [
    `Hello ${login},`,
    'Open this link to confirm your e-mail address:',
    link,
    'If you did not sign up for Mirevo, do not open it.',
  ];
  return { to: email, subject: 'Confirm your Mirevo account', text: paragraphs.join('\n\n') };
}

export function resetMail({ email, login }: Account, link: string): Mail {
  const paragraphs = [
    `Hello ${login},`,
    'Open this link within an hour to set a new password. It works once:',
    link,
    'If you did not ask for it, your password stays as it is.',
  ];
  return { to: email, subject: 'Reset your Mirevo password', text: paragraphs.join('\n\n') };
}

/** Who resets a password because somebody got in has to know that a key lets them in still. */
export function keysMail({ email, login }: Account, keys: ApiKey[], link: string): Mail {
  // A name may come from a device, and must not pass for a line of this mail.
  const names = keys.map(({ name, createdAt }) => {
    const text = name?.replace(/\s+/g, ' ').trim();
    return `- ${text ? `"${text}"` : 'Unnamed API key'}, created on ${createdAt.slice(0, 10)}`;
  });
  const paragraphs = [
    `Hello ${login},`,
    'Your Mirevo password was changed. These API keys and connected devices still work without it:',
    names.join('\n'),
    'Delete those that you do not know:',
    link,
  ];
  return { to: email, subject: 'Your Mirevo password was changed', text: paragraphs.join('\n\n') };
}
