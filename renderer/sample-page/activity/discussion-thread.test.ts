/*
 * Drives the thread through its rendered screen: folding, what an entry shows, and the sending of
 * a comment. The last test plays the parent itself, and decides through a promise whether a
 * comment was stored.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import { screenOf } from '../../notebook/notebook.fixture';
import { rendered } from '../../screen.fixture';
import { type DiscussionEvent, newComment } from './discussion-event';
import { DiscussionThread } from './discussion-thread';

async function show(events: DiscussionEvent[]) {
  const fixture = TestBed.createComponent(DiscussionThread);
  fixture.componentRef.setInput('events', events);
  await rendered();
  return { ...screenOf(fixture), thread: fixture.componentInstance };
}

const comments = (count: number) => Array.from({ length: count }, (_, index) => newComment(`${index + 1}`));

describe('the activity thread', () => {
  it('folds from the tenth entry on, until it is unfolded', async () => {
    expect((await show(comments(9))).texts('.rich-text')).toHaveLength(9);
    const screen = await show(comments(10));
    // Ten entries are one more than the threshold of 9. The first 2 and the last 5 stay, and 10 -
    // 2 - 5 = 3 are folded away.
    expect(screen.texts('.rich-text, li > button').join()).toBe('1,2,3 hidden items • Show all activity,6,7,8,9,10');
    await screen.press('Expand hidden items');
    expect(screen.texts('.rich-text')).toHaveLength(10);
    // The focus must land on entry 3, the first that was hidden, because the pressed button is
    // gone.
    expect(screen.texts('li:focus .rich-text')).toEqual(['3']);
  });

  it('renders markdown but never HTML, and a status change without its content', async () => {
    const screen = await show([newComment('**PM2** <img src=x>'), { ...newComment('hidden'), type: 'status_change' }]);
    expect(screen.texts('.rich-text, strong')).toEqual(['PM2 <img src=x>', 'PM2']);
    expect(screen.text()).toContain('changed status from to');
    expect(screen.text()).not.toContain('hidden');
  });

  it('sends a comment once, and empties the box only when the parent has stored it', async () => {
    const screen = await show([]);
    const sent: string[] = [];
    const ids: string[] = [];
    // Left open at first, so that the second press falls into the time of sending. It must add
    // nothing to `sent`.
    let outcome = Promise.withResolvers<boolean>();
    screen.thread.commentAdded.subscribe((comment) => {
      sent.push(`${comment.type} ${comment.content}`);
      ids.push(comment.id);
      comment.waitUntil(outcome.promise);
    });
    await screen.enter('textarea', '  NOTE: segregates ');
    await screen.press('Comment');
    await screen.press('Comment');
    outcome.resolve(false);
    await rendered();
    // After a refusal the box keeps the text with its outer blanks, though the comment was sent
    // trimmed.
    expect([sent, screen.value('textarea')]).toEqual([['clinical_note NOTE: segregates'], '  NOTE: segregates ']);

    // The listener reads `outcome` at each comment, so the new promise must be in place before the
    // next press.
    outcome = Promise.withResolvers();
    outcome.resolve(true);
    await screen.press('Comment');
    expect(screen.value('textarea')).toBe('');
    await screen.enter('textarea', '  NOTE: segregates ');
    await screen.press('Comment');
    // The retry carries the id of the refused try. The third comment has the same text but follows
    // a stored one, so it needs an id of its own.
    expect([ids[1] === ids[0], ids[2] === ids[0]], 'the second try is known by its id').toEqual([true, false]);
  });
});
