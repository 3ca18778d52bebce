import { expect, it, vi } from 'vitest';
import { takeRequests } from '../../frame/api/api.fixture';
import { ToastService } from '../../frame/dialogs/toast-service';
import { mount, pageText } from '../../query/query.fixture';
import { answer, press, rendered } from '../../screen.fixture';
import { TabConnectedAccounts } from './tab-connected-accounts';

const GRANTS = '/api-x/v1/integrations/google/grants';

it('says that nothing is connected only when the server did', async () => {
  const open = vi.fn();
  mount(TabConnectedAccounts, {}, [{ provide: ToastService, useValue: { open } }]);
  await answer('GET', GRANTS, {}, 500);
  expect(pageText()).not.toContain('No connected accounts');
  press('Try again');
  await answer('GET', GRANTS, [{ grantId: 'g', createdAt: '2025-03-05T12:00:00Z' }]);

  press('Disconnect');
  press('Close');
  await rendered();
  expect(takeRequests()).toEqual([]);
  for (const status of [501, 204]) {
    press('Disconnect');
    press('Confirm');
    await answer('DELETE', `${GRANTS}/g`, null, status);
  }
  await answer('GET', GRANTS, []);
  expect(pageText()).toContain('No connected accounts');
  expect(open.mock.calls.map(([, { message }]) => message)).toEqual([
    'Failed to disconnect',
    'Google Drive disconnected',
  ]);
});
