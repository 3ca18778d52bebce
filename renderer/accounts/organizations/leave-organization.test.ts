/*
 * Follows a member through leaving an organisation: the details are fetched, the question is
 * shown, and confirming either deletes the membership or leads to the settings. Requests are
 * answered by hand in the order in which the component sends them, so a changed order fails the
 * tests. Toasts are collected in an array instead of being shown.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { expect, it, vi } from 'vitest';
import { takeRequests } from '../../frame/api/api.fixture';
import { ToastService } from '../../frame/dialogs/toast-service';
import { mount } from '../../query/query.fixture';
import { answer, answeredRequest, press, rendered, textOf } from '../../screen.fixture';
import { LeaveOrganization } from './leave-organization';

const LAB = '/api-x/v1/organization/7';
const [ana, ben] = [
  { id: 1, name: 'Ana' },
  { id: 2, name: 'Ben' },
];

/**
 * Stops once the question is on the screen. The returned array is the live one, so it also
 * receives toasts that are opened later.
 */
async function askToLeave(people: object) {
  const toasts: string[] = [];
  const useValue: Pick<ToastService, 'open'> = { open: (_, { message }) => void toasts.push(message) };
  mount(LeaveOrganization, { organization: { id: 7, name: 'lab' } }, [
    provideRouter([{ path: '**', children: [] }]),
    { provide: ToastService, useValue },
  ]);
  press('Leave lab');
  await answer('GET', `${LAB}/details`, people);
  return { toasts, question: textOf('app-dialog-confirmation').join() };
}

it.each([
  ['staff', { head: ben, staff: [ana] }, null, 'Leave lab?'],
  ['a head', { head: ana, staff: [], nextHead: { id: 2, email: 'ben@x.org' } }, '2', 'ben@x.org becomes its head'],
])('%s leaves once they have read what follows, and learns of a refusal', async (_, people, nextHeadId, told) => {
  const { question, toasts } = await askToLeave(people);
  expect(question).toContain(told);
  press('Confirm');
  // The server may refuse even after the question. Its reason is shown behind the fixed sentence,
  // and the button works again for a second attempt.
  await answer('DELETE', `${LAB}/membership`, { detail: 'Eve would become the head.' }, 409);
  expect(textOf('[role=alert]')).toEqual(['You are still a member. Eve would become the head.']);

  press('Leave lab');
  await answer('GET', `${LAB}/details`, people);
  press('Confirm');
  const { params } = await answeredRequest('DELETE', `${LAB}/membership`, null, 204);
  // One toast in total shows that the refusal before opened none. The parameter is text, hence
  // '2', and null where nobody has to follow.
  expect([params.get('nextHeadId'), ...toasts]).toEqual([nextHeadId, 'You have left lab.']);
  // Leaving ends with the session being read again.
  await answer('GET', '/api-x/me', { id: 1, login: 'ana' });
});

it('leads a head whom nobody could follow to where they name somebody', async () => {
  const { question } = await askToLeave({ head: ana, staff: [] });
  expect(question).toContain('Make somebody else its head first.');
  press('Confirm');
  await rendered();
  await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/organization-edit?id=7'));
  // Nothing is left to answer, so confirming on this path did not ask to delete the membership.
  expect(takeRequests()).toEqual([]);
});
