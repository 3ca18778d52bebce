/*
 * Drives `DriveImportService` from configuration to picked files, with the server's answers given
 * by hand and Google's scripts replaced by stubs on the window. Each request is answered in the
 * order in which the service makes it, so the sequence of `answer` and `endScript` calls is itself
 * part of what is checked. A script's `load` or `error` event is dispatched on its tag, which the
 * service must have added by then.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { all, answer, first, rendered } from '../../screen.fixture';
import { provideTestApi, takeRequests } from '../api/api.fixture';
import { DriveImportService } from '../api/drive-import-service';
import type { CodeClientOptions, PickerEvent } from './google-globals';

const GOOGLE = '/api-x/v1/integrations/google';
const CONFIG = { enabled: true, clientId: 'client', scope: 'drive.file', pickerApiKey: 'key', appId: 'app' };
const TOKEN = { grantId: 'g', pickerAccessToken: 'token' };
const SCRIPTS = 'script[src*=google]';

const drive = () => TestBed.inject(DriveImportService);
/** The answer, or the failure's message. */
const outcomeOf = (work: Promise<unknown>) => work.catch((failure: Error) => failure.message);

/**
 * The first wait lets the service get as far as adding its script tag, the second lets the code
 * that waited on the script go on.
 */
async function endScript(event: 'load' | 'error'): Promise<void> {
  await rendered();
  first(SCRIPTS).dispatchEvent(new Event(event));
  await rendered();
}

/**
 * `respond` plays the user in the popup: it runs at `requestCode` and settles the sign-in through
 * one of the callbacks in the options.
 */
function standInForConsent(respond: (options: CodeClientOptions) => void): void {
  const initCodeClient = (options: CodeClientOptions) => ({ requestCode: () => respond(options) });
  vi.stubGlobal('google', { accounts: { oauth2: { initCodeClient } } });
}

beforeEach(() => void TestBed.configureTestingModule({ providers: [provideTestApi()] }));
// The document outlives a test. A tag left behind and marked as loaded would make `loadScript`
// return at once in the next one, and there would be no new load to wait for.
afterEach(() => {
  vi.unstubAllGlobals();
  for (const script of all(SCRIPTS)) script.remove();
});

it('asks for the configuration until it has come, and loads nothing of Google where Drive is off', async () => {
  const isOffered = drive().isOffered();
  // A failed configuration counts as not offered but is not kept, so `connect` below asks for it
  // again.
  await answer('GET', `${GOOGLE}/config`, {}, 500);
  expect(await isOffered).toBe(false);
  const connecting = outcomeOf(drive().connect());
  await answer('GET', `${GOOGLE}/config`, { ...CONFIG, enabled: false });
  expect(await connecting).toBe('Google Drive import is not configured on this server.');
  // The answer that did come is kept, even though it says that Drive is off: this last question
  // sends no request.
  expect([await drive().isOffered(), takeRequests(), all(SCRIPTS)]).toEqual([false, [], []]);
});

it('uses the last remembered grant, and asks for consent once that is of no use', async () => {
  // The last grant in the list is the one used. Its slash must be encoded as `a%2Fb`, or it would
  // split the path in two.
  const grants = [{ grantId: 'old' }, { grantId: 'a/b' }];
  const remembered = drive().connect();
  await answer('GET', `${GOOGLE}/config`, CONFIG);
  await answer('GET', `${GOOGLE}/grants`, grants);
  await answer('POST', `${GOOGLE}/grants/a%2Fb/picker-token`, TOKEN);
  // A remembered grant needs no popup, hence no sign-in script.
  expect([await remembered, all(SCRIPTS)]).toEqual([TOKEN, []]);

  const respond = vi.fn<(options: CodeClientOptions) => void>((options) => options.callback({ code: 'code' }));
  standInForConsent(respond);
  const fresh = drive().connect(true);
  // No configuration is asked for here, as the first connection has already got it.
  await answer('GET', `${GOOGLE}/grants`, grants);
  // A refused grant leads on to the consent popup, not to the older grant in the list.
  await answer('POST', `${GOOGLE}/grants/a%2Fb/picker-token`, {}, 410);
  await endScript('load');
  await answer('POST', `${GOOGLE}/auth/start`, { state: 'ours' });
  expect(respond.mock.lastCall).toMatchObject([{ client_id: 'client', scope: 'drive.file', state: 'ours' }]);
  expect(await answer('POST', `${GOOGLE}/auth/exchange`, TOKEN)).toEqual({
    code: 'code',
    state: 'ours',
    remember: true,
  });
  expect(await fresh).toEqual(TOKEN);
});

// The rows are a state that is not ours, a popup error without a message, and an error that comes
// together with a code. In the last the error must win over the code.
it.each<[string, (options: CodeClientOptions) => void]>([
  ['Google authorization failed.', (options) => options.callback({ code: 'code', state: 'foreign' })],
  ['Google authorization failed.', (options) => options.error_callback({})],
  ['Google authorization was cancelled.', (options) => options.callback({ error: 'access_denied', code: 'code' })],
])('exchanges no code when the popup ends with "%s"', async (message, respond) => {
  standInForConsent(respond);
  const connecting = outcomeOf(drive().connect());
  await answer('GET', `${GOOGLE}/config`, CONFIG);
  // A list of grants that cannot be read does not end the sign-in; it goes on to consent as if
  // none were remembered.
  await answer('GET', `${GOOGLE}/grants`, {}, 500);
  await endScript('load');
  await answer('POST', `${GOOGLE}/auth/start`, { state: 'ours' });
  // An exchange would show up among the open requests, so the empty list proves that the code was
  // dropped.
  expect([await connecting, takeRequests()]).toEqual([message, []]);
});

it('loads a failed script anew, and gives the picked files, or none after a cancel', async () => {
  const failing = outcomeOf(drive().pick('token'));
  await answer('GET', `${GOOGLE}/config`, CONFIG);
  await endScript('error');
  expect([await failing, all(SCRIPTS)]).toEqual([expect.stringMatching(/^Failed to load https:/), []]);

  // View and builder alike: every call is noted and gives the same object back.
  const given = new Map<string | symbol, (event: PickerEvent) => void>();
  // `setAppId('app')` notes `setAppId` with `app` and returns the chain. `Map.set` returns the
  // map, which is truthy, so `&&` goes on to the chain.
  const chain: object = new Proxy({}, { get: (_, name) => (value: () => void) => given.set(name, value) && chain });
  // Must be a plain function, since an arrow function cannot be called with `new`. The object it
  // returns becomes the result of `new`.
  function Chained() {
    return chain;
  }
  const Action = { PICKED: 'picked', CANCEL: 'cancel' };
  vi.stubGlobal('gapi', { load: (_: string, { callback }: { callback: () => void }) => callback() });
  vi.stubGlobal('google', {
    picker: { DocsView: Chained, PickerBuilder: Chained, ViewId: {}, DocsViewMode: {}, Feature: {}, Action },
  });
  const picking = drive().pick('token');
  // The failed tag was removed, so this second try has added a fresh one that can still fire.
  await endScript('load');
  expect(Object.fromEntries(given)).toMatchObject({
    setOAuthToken: 'token',
    setDeveloperKey: 'key',
    setAppId: 'app',
    setVisible: true,
  });
  // An event that is neither a pick nor a cancel must leave the promise open for the pick that
  // follows.
  given.get('setCallback')?.({ action: 'loaded' });
  given.get('setCallback')?.({
    action: 'picked',
    docs: [
      { id: '1', name: 'a.bam', sizeBytes: '12' },
      { id: '2', name: 'b' },
    ],
  });
  expect(await picking).toEqual([
    { fileId: '1', name: 'a.bam', sizeBytes: 12 },
    { fileId: '2', name: 'b' },
  ]);

  // The script is loaded by now, so no event is needed. Waiting for the render is enough for the
  // new picker to put its own callback in `given`.
  const cancelled = drive().pick('token');
  await rendered();
  given.get('setCallback')?.({ action: 'cancel' });
  expect(await cancelled).toEqual([]);
});
