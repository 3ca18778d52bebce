import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';

/** A parameter of a mailed link. The page passes on what its address has, and the service judges it. */
const linkText = v.optional(v.string(), '');
const newPassword = { password: v.string(), passwordConfirm: v.string() };

/** `username` is a login or an e-mail address. A refusal is `false`. */
export const login = endpoint('POST', '/api-x/login', {
  body: v.object({ username: v.pipe(v.string(), v.maxLength(254)), password: v.string() }),
  answer: answers<boolean>(),
});

/** Signs nobody in. */
export const signUp = endpoint('POST', '/api-x/signup', {
  body: v.object({
    email: v.string(),
    login: v.string(),
    password: v.string(),
    password_confirm: v.string(),
    newsletter: v.optional(v.boolean(), false),
    firstName: v.optional(v.pipe(v.string(), v.maxLength(200)), ''),
    lastName: v.optional(v.pipe(v.string(), v.maxLength(200)), ''),
  }),
  answer: answers<{ error: false } | { error: true; text: string }>(),
});

export const resendConfirmation = endpoint('POST', '/api-x/resend-mail-confirm', { answer: answers<void>() });

export const confirmEmail = endpoint('POST', '/api-x/confirm-email', {
  body: v.object({ id: linkText, hash: linkText }),
  answer: answers<void>(),
});

/** Succeeds whether the address has an account or not. */
export const forgotPassword = endpoint('POST', '/api-x/forgot-password', {
  body: v.object({ email: v.string() }),
  answer: answers<void>(),
});

export const setNewPassword = endpoint('POST', '/api-x/set-new-password', {
  body: v.object({ accountId: linkText, time: linkText, hash: linkText, ...newPassword }),
  answer: answers<void>(),
});

export const adminResetPassword = endpoint('POST', '/api-x/admin-reset-password', {
  body: v.object({ accountId: linkText, token: linkText, ...newPassword }),
  answer: answers<void>(),
});
