/*
 * Checks what GlobalErrorHandler shows, swallows and throws again, with the toasts and the page
 * loader replaced by mocks.
 */
import { TestBed } from '@angular/core/testing';
import { ToastrService } from 'ngx-toastr';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { PageLoader } from '../browser/page-loader';
import { GlobalErrorHandler } from './global-error-handler';

/**
 * Silences console.error, which the handler calls for each error it takes up. Toast and reload are
 * new mocks each time, so no calls carry over between tests.
 */
function setUp() {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const [toast, reload] = [vi.fn(), vi.fn()];
  TestBed.configureTestingModule({
    providers: [
      GlobalErrorHandler,
      { provide: ToastrService, useValue: { error: toast } },
      { provide: PageLoader, useValue: { reload } },
    ],
  });
  return { handler: TestBed.inject(GlobalErrorHandler), toast, reload };
}

afterEach(() => vi.restoreAllMocks());

describe('GlobalErrorHandler', () => {
  it('shows an error once, although what it throws again comes back', () => {
    const { handler, toast } = setUp();
    expect(() => handler.handleError('no luck')).toThrow('no luck');
    // This call comes within the 100 ms for which a reported error is remembered. A string is
    // matched by its value, so it returns without a throw.
    handler.handleError('no luck');
    expect(toast).toHaveBeenCalledExactlyOnceWith(
      'Error: no luck',
      'Error',
      expect.objectContaining({ disableTimeOut: true }),
    );
  });

  it('keeps the errors of browser extensions from the user', () => {
    const { handler, toast } = setUp();
    // Only the stack gives the extension away. The handler returns before its throw, so no toThrow
    // is expected.
    handler.handleError(Object.assign(new Error('x'), { stack: 'at moz-extension://abc/content.js' }));
    expect(toast).not.toHaveBeenCalled();
  });

  it('offers a reload when a screen could not be loaded', () => {
    const { handler, reload } = setUp();
    vi.spyOn(globalThis, 'confirm').mockReturnValue(true);
    // Both the TypeError and the wording are needed for the reload question. The error is still
    // thrown after the reload.
    expect(() => handler.handleError(new TypeError('Failed to fetch dynamically imported module'))).toThrow();
    expect(reload).toHaveBeenCalled();
  });
});
