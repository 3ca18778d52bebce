/*
 * Declares the requests that start acting as the user with a given public id, stop it, and read
 * its status.
 */
import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import type { ImpersonationStatus } from '#shared/signed-in-user';

/**
 * Answers nothing; the resulting state comes from `getImpersonationStatus`.
 */
export const startImpersonation = endpoint('POST', '/api-admin/impersonate', {
  body: v.object({ publicId: v.string() }),
  answer: answers<void>(),
});

/** Ends the sign-in altogether. */
export const stopImpersonation = endpoint('POST', '/api-admin/impersonate/exit', { answer: answers<void>() });

export const getImpersonationStatus = endpoint('GET', '/api-x/impersonation-status', {
  answer: answers<ImpersonationStatus>(),
});
