import type { Account } from '#shared/account-record';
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
