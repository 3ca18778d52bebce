/*
 * Declares two administrative actions: sending a test e-mail and generating a reset link for an
 * account.
 */
import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { integer } from '#shared/api/fields';

export interface AdminResetLinkResult {
  accountLogin: string;
  accountId: number;
  expiresAt: string;
  resetUrl: string;
}

/**
 * The outcome is part of the answer, so a caller must read `status` too: a request that succeeds
 * can still report "error".
 */
export interface TestEmailOutcome {
  status: 'success' | 'error';
  message: string;
}

const text = v.optional(v.string(), '');

export const sendTestEmail = endpoint('POST', '/api-x/v1/emails/test', {
  body: v.object({ subject: text, content: text, recipientEmail: text, recipientPublicId: text }),
  answer: answers<TestEmailOutcome>(),
});

export const generateResetLink = endpoint('POST', '/api-admin/account/generate-reset-link', {
  body: v.object({ accountId: integer }),
  answer: answers<AdminResetLinkResult>(),
});
