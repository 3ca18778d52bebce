/*
 * Drives router navigations and made-up `beforeunload` events against the leave guard, with
 * `confirm` replaced by a spy. Each test starts on the form at /frame/form, whose only reason to
 * ask is the shared `text` signal, so setting that signal is what makes the form count as changed.
 * Results are read from the address, from whether `beforeunload` was cancelled, and from the
 * number of questions so far.
 */
import { Location } from '@angular/common';
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router, RouterOutlet, withRouterConfig } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { askBeforeLeaving, LeaveGuard, mayLeaveScreen, WITHOUT_ASKING } from './leave-guard';

const text = signal('');
let harness: RouterTestingHarness;

@Component({ selector: 'app-form', template: '' })
class Form {
  constructor() {
    askBeforeLeaving(() => text() !== '');
  }
}
@Component({ imports: [RouterOutlet], template: '<router-outlet />' })
class Frame {}
@Component({ selector: 'app-other', template: '' })
class Other {}

/**
 * `dispatchEvent` returns false once a listener has called `preventDefault`, so true here means
 * that the page would be held back.
 */
const isHeldBack = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }));
const address = () => TestBed.inject(Location).path();

beforeEach(async () => {
  text.set('');
  // The guard stands on the parent route and on its child, so leaving the form can run it twice in
  // one navigation. The count of 1 below shows that both share one answer.
  const canDeactivate = [mayLeaveScreen];
  TestBed.configureTestingModule({
    providers: [
      provideRouter(
        [
          { path: 'other', component: Other, canDeactivate },
          {
            path: 'frame',
            component: Frame,
            canDeactivate,
            children: [{ path: 'form', component: Form, canDeactivate }],
          },
        ],
        withRouterConfig({ canceledNavigationResolution: 'computed' }),
      ),
    ],
  });
  harness = await RouterTestingHarness.create('/other');
  await harness.navigateByUrl('/frame/form');
});

it('asks once before a changed form is left, and again at the next one', async () => {
  const ask = vi.spyOn(window, 'confirm').mockReturnValue(false);
  const router = TestBed.inject(Router);
  text.set('typed');
  await router.navigateByUrl('/other');
  expect([address(), isHeldBack(), ask.mock.calls.length]).toEqual(['/frame/form', true, 1]);

  ask.mockReturnValue(true);
  await router.navigateByUrl('/other');
  expect([address(), isHeldBack(), ask.mock.calls.length]).toEqual(['/other', false, 2]);

  // The text is still "typed", so the new form has a reason to ask at once. Getting there asks
  // nothing, because the old form took its reason away when it was destroyed.
  await harness.navigateByUrl('/frame/form');
  expect([isHeldBack(), ask.mock.calls.length]).toEqual([true, 2]);
  await router.navigateByUrl('/other', WITHOUT_ASKING);
  expect([address(), ask.mock.calls.length]).toEqual(['/other', 2]);
});

it('lets the page go once, and asks again if it stays', () => {
  vi.useFakeTimers();
  text.set('typed');
  TestBed.inject(LeaveGuard).letGo();
  expect(isHeldBack()).toBe(false);
  vi.runAllTimers();
  expect(isHeldBack()).toBe(true);
  vi.useRealTimers();
});
