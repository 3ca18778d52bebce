/*
 * Puts a `Draft` between a record signal, which stands for what is read from the server, and edits
 * as a form would make them. The tests interleave both with saves, and check the shown values as
 * well as `seen`, from which a server can tell whether somebody else came in between.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { signal } from '@angular/core';
import { expect, it } from 'vitest';
import { Draft } from './draft';

const list = { id: 1, name: 'Rare', comment: '', isPublic: true, labels: ['a'] };

function open() {
  const stored = signal(list);
  const draft = new Draft(
    stored,
    ({ name, comment, isPublic, labels }) => ({ name, comment, isPublic, labels }),
    () => stored().id,
  );
  const write = (change: Partial<typeof list>) => draft.value.update((fields) => ({ ...fields, ...change }));
  const read = (change: Partial<typeof list>) => stored.update((record) => ({ ...record, ...change }));
  return { draft, write, read };
}

it('lets what was left alone follow the record, and keeps what was typed', async () => {
  const { draft, write, read } = open();
  write({ name: 'Mine', labels: ['a', 'mine'] });
  read({ name: 'Theirs', isPublic: false, labels: ['a', 'theirs'] });
  expect(draft.value()).toEqual({ ...list, name: 'Mine', isPublic: false, labels: ['a', 'theirs', 'mine'] });
  write({ comment: 'Typed over what was read' });
  // Reading the same record again makes a new object, so the draft is worked out anew and must
  // still hold what was typed.
  read({});

  // Their name was never shown to the user.
  const sent = draft.body();
  expect(sent.seen).toEqual({ name: 'Rare', comment: '', isPublic: false, labels: ['a', 'theirs'] });
  const refusal = new HttpErrorResponse({ status: 409, error: { now: { name: 'Theirs' } } });
  await expect(draft.save(() => Promise.reject(refusal))).rejects.toBe(refusal);
  // After the refusal the user knows of the other name, so the next save names it as seen.
  expect(draft.body().seen.name).toBe('Theirs');

  // The record changes while the save is under way, and reading `value` makes the draft take that
  // in before the answer.
  await draft.save(async () => {
    read({ isPublic: true });
    draft.value();
  });
  expect(draft.body().seen).toEqual({ ...sent, isPublic: true, seen: undefined });
  // The saved name now counts as seen and no longer as typed, so it follows the record again.
  read({ name: 'Later', isPublic: false });
  expect(draft.value()).toMatchObject({ name: 'Later', isPublic: false });
});

it('takes nothing along from one record to the next', () => {
  const { draft, write, read } = open();
  write({ name: 'Mine' });
  read({ id: 2, name: 'Other' });
  expect([draft.value().name, draft.isChanged()]).toEqual(['Other', false]);
});

it.each([
  ['what was typed on while a text with a blank was stored', false],
  ['a correction after an answer that was lost', true],
])('clashes with nobody over %s', async (_, isLost) => {
  const { draft, write } = open();
  let stored = '';
  const save = (after?: () => void) =>
    draft.save(async ({ comment, seen }) => {
      const refusal = new HttpErrorResponse({ status: 409, error: { now: { comment: stored } } });
      // Plays the server: it refuses when the seen comment is not the stored one. `One ` is stored
      // as `One`, so the next save is refused at first, recognises its own text and is sent again.
      if (seen.comment !== stored) throw refusal;
      stored = comment.trim();
      after?.();
      if (after && isLost) throw new HttpErrorResponse({ status: 0 });
    });
  write({ comment: 'One ' });
  await save(() => write({ comment: 'One two' })).catch(() => undefined);
  await save();
  expect(stored).toBe('One two');

  // Matches nothing that this draft has sent, so the refusal must reach the caller.
  stored = 'Theirs';
  write({ comment: 'Three' });
  await expect(save()).rejects.toThrow();
});
