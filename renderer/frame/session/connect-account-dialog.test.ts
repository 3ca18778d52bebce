/*
 * Checks the connect dialog against the session state: a user marked local leaves it open, one
 * without that mark closes it.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { provideTestApi } from '../api/api.fixture';
import { DialogService } from '../dialogs/dialog-service';
import { AppSignalStateService } from './app-signal-state-service';
import { ConnectAccountDialog } from './connect-account-dialog';

const dialog = () => document.querySelector('[role=dialog]');

it('closes itself once an account is connected, and at once when one already is', () => {
  TestBed.configureTestingModule({ providers: [provideTestApi()] });
  const open = () => void TestBed.inject(DialogService).open(ConnectAccountDialog);
  TestBed.inject(AppSignalStateService).setUser({ id: 1, local: true });
  const signIn = () => TestBed.inject(AppSignalStateService).setUser({ id: 7 });
  // A tick follows each step because the dialog closes itself in an effect. The third step opens
  // it again with user 7 still set, so it must be gone after that same tick.
  const shown = [open, signIn, open].map((step) => {
    step();
    TestBed.tick();
    return dialog() !== null;
  });
  expect(shown).toEqual([true, false, false]);
});
