/*
 * Runs the history page on requests answered by hand. The helper open prepares a notebook, creates
 * the page and lets it render; a test then answers the pending request and compares the rendered
 * texts. The tests cover filtering, the switch between workspace and sample scopes, and a failed
 * load.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import {
  ACTOR,
  notebook,
  openNotebook,
  provideNotebook,
  screenOf,
  WORKSPACE_PATH,
} from '../../notebook/notebook.fixture';
import { answer, rendered } from '../../screen.fixture';
import { WorkspaceHistoryPage } from './workspace-history-page';

const HISTORY = `${WORKSPACE_PATH}/history`;
const date = '2026-03-05T10:00:00Z';

async function open() {
  provideNotebook();
  await openNotebook(notebook());
  const screen = screenOf(TestBed.createComponent(WorkspaceHistoryPage));
  await rendered();
  // Author, heading and rich text come back as one flat list in page order, so an entry adds one
  // string for each of these parts it has.
  const entries = () => screen.texts('app-discussion-entry :is(.font-semibold, p + p, .rich-text)');
  return { ...screen, entries };
}

describe('the history', () => {
  it('lists the events of the workspace, also two of one moment, and filters them', async () => {
    const screen = await open();
    await answer('GET', HISTORY, [
      { workspaceEventType: 'WORKSPACE_CREATED', workspaceId: 'W1' },
      { workspaceEventType: 'TIER_CHANGE', workspaceName: 'Trio', description: 'to 2', actor: ACTOR, date },
      { workspaceEventType: 'STATUS_CHANGE', actor: ACTOR, date },
    ]);
    expect(screen.entries()).toEqual([
      'System',
      '[W1] Workspace Created',
      'Dr Lis',
      '[Trio] Tier Change: to 2',
      'Dr Lis',
      'Status Change',
    ]);
    // The search ignores case and outer blanks. Both entries by Dr Lis match it; the tier change
    // then goes with the switch, which leaves 1 of 3.
    await screen.enter('[type=search]', ' dr LIS ');
    await screen.click('[role=switch]');
    expect(screen.entries()).toEqual(['Dr Lis', 'Status Change']);
    expect(screen.text()).toContain('Showing 1 of 3 entries');
  });

  it("reads the sample's feed, whose own events are never details", async () => {
    // The same feed answers two scopes. It also fixes the order of names: actor before user, the
    // public id for an empty display name, and System where nobody is named.
    const feed = [
      { type: 'workspace_detail', workspaceEventType: 'VARIANT_ADDED', actor: ACTOR, user: { displayName: 'Other' } },
      { type: 'sample_edit', comment: 'sex', user: { displayName: '', publicId: 'u2' } },
      { type: 'comment', comment: '**Urgent**' },
    ];
    const screen = await open();
    await screen.press('All workspaces');
    await answer('GET', '/api-events/events', feed);
    expect(screen.entries()).toEqual(['Dr Lis', 'Variant Added']);

    await screen.press('All sample');
    await answer('GET', '/api-events/events', feed);
    await screen.click('[role=switch]');
    expect(screen.entries()).toEqual(['u2', 'Sample Edit: sex', 'System', 'Urgent']);
  });

  it('does not pass a failure off as an empty history', async () => {
    const screen = await open();
    await answer('GET', HISTORY, { detail: 'Database is locked' }, 500);
    expect(screen.text()).toContain('Database is locked');
    expect(screen.text()).not.toContain('entries');
    await screen.press('Try again');
    // A null body counts as an empty list, so the counter appears again with zeros.
    await answer('GET', HISTORY, null);
    expect(screen.text()).toContain('Showing 0 of 0 entries');
  });
});
