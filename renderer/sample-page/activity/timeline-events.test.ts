/*
 * Checks the order, type and text of the entries made from a sample's events.
 */
import { expect, it } from 'vitest';
import { timelineEvents } from './timeline-events';

it('turns events into entries that all say something, oldest first', () => {
  // 12:00 at +02:00 is 10:00 UTC, and so comes before 11:00 UTC. The task without a date counts as
  // now and goes last.
  const entries = timelineEvents([
    { type: 'task', date: '', comment: '**Done**', user: { displayName: 'Lis' } },
    { type: 'protocol_update', date: '2020-03-01T12:00:00+02:00', comment: 'changed the kit' },
    { type: 'status_change', date: '2020-03-01T11:00:00Z' },
    { type: 'sample_edit', date: '2020-03-01T11:00:00Z', comment: '' },
    { type: 'workspace_coarse', workspaceEventType: 'WORKSPACE_CREATED', date: '2021-01-01', comment: '' },
  ]);
  expect(entries).toMatchObject([
    { type: 'protocol_update', metadata: { action: 'changed the kit' } },
    { type: 'system_event', content: 'status change', author: { name: 'System' } },
    { type: 'system_event', content: '' },
    { type: 'system_event', content: 'Workspace Created' },
    { type: 'comment', content: '**Done**', author: { name: 'Lis' } },
  ]);
});
