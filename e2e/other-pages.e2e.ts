/*
 * Serves an almost empty page from a second local port and lets it try to change the signed-in
 * user's data, by fetch and by a submitted form. The stores and the API then show that nothing
 * changed, and a last step tries to put the portal in a frame.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import { expect } from '@playwright/test';
import { getMe } from '#shared/api/account';
import { test } from './portal.fixture.ts';

const attempts = (userCode: string) => ({
  '/api-x/profile': { name: 'Mallory' },
  '/api-x/v1/device-authorize': { userCode, approve: true },
  '/api-x/v1/api-keys': { name: 'Stolen' },
  '/api-x/logout': {},
});

/** Runs in the page. A form of plain text sends "name=value", which can be made to read as JSON. */
function submitForm({ action, json }: { action: string; json: string }): void {
  const form = Object.assign(document.createElement('form'), { action, method: 'POST', enctype: 'text/plain' });
  // The input's value closes the string that its name leaves open. For {"name":"Stolen"} the body
  // becomes {"name":"Stolen","rest":"="}, which parses as JSON; for {} the comma is left out.
  const name = json.replace(/}$/, json === '{}' ? '"rest":"' : ',"rest":"');
  form.append(Object.assign(document.createElement('input'), { name, value: '"}' }));
  document.body.append(form);
  form.submit();
}

test('a page on another port of this computer can neither act for the user nor frame the portal', async ({
  page,
  portal,
}) => {
  const anna = portal.people.user('anna');
  const { apiKeys, deviceCodes } = portal.people.stores;
  const userCode = deviceCodes.issue("Mallory's laptop");
  await portal.signIn(anna);
  const server = createServer((_, response) => response.setHeader('Content-Type', 'text/html').end('<body>'));
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const address = server.address();
  // Cookies take no account of the port, so the host must be the portal's own for the browser to
  // send Anna's cookie along.
  const otherPage = `http://127.0.0.1:${typeof address === 'object' && address?.port}`;

  try {
    for (const [path, body] of Object.entries(attempts(userCode))) {
      const attempt = { action: portal.people.url(path), json: JSON.stringify(body) };
      await page.goto(otherPage);
      await page.evaluate(async ({ action, json }) => {
        // With no-cors and a string body the browser sends plain text without asking the server
        // first, so the request does arrive.
        await fetch(action, { method: 'POST', mode: 'no-cors', credentials: 'include', body: json });
      }, attempt);
      await page.evaluate(submitForm, attempt);
      await expect(page.getByText('does not answer requests from other pages')).toBeVisible();
    }
    expect(await anna.call(getMe)).toMatchObject({ name: 'anna' });
    expect(apiKeys.list(anna.id)).toEqual([]);
    expect(deviceCodes.find(userCode)).toEqual({ deviceName: "Mallory's laptop" });

    await page.goto(otherPage);
    await page.setContent(`<iframe src="${portal.origin}/"></iframe>`);
    // Entry 0 is the page itself and entry 1 the iframe, where Chromium shows its own error page
    // when framing is refused.
    expect(page.frames()[1]?.url()).toMatch(/^chrome-error:/);
  } finally {
    server.close().closeAllConnections();
  }
});
