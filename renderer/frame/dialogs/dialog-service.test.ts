/*
 * Opens small components through the dialog service, acts on the page as a user would, and checks
 * the promise's value and whether the frame is gone. The dialogs stand in the document's body and
 * not in a fixture, so each test has to end what it opens: a frame left over would be found by the
 * next test's selectors.
 */
import { Component, inject, InjectionToken, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { describe, expect, expectTypeOf, it } from 'vitest';
import { injectDialogRef } from './dialog-ref';
import { type DialogOptions, DialogService } from './dialog-service';

@Component({
  template: `<h2>Question</h2>
    <button id="answer" (click)="dialog.close(false)">{{ dialog.data }} {{ gene() }}</button>`,
})
class Question {
  readonly dialog = injectDialogRef<string, boolean>();
  readonly gene = input.required<string>();
}

/**
 * Nothing provides this token, so creating the component throws in the middle of `open`.
 */
@Component({ template: '' })
class NeedsRouteService {
  readonly service = inject(new InjectionToken('route service'));
}

function ask(options?: DialogOptions) {
  const result = TestBed.inject(DialogService).open(Question, 'Keep', { gene: 'BRCA1' }, options);
  // The tick fills in what is bound, such as the question's text and the optional close button.
  TestBed.tick();
  return result;
}

const frame = () => document.querySelector<HTMLElement>('app-dialog-host');
const click = (selector: string) => document.querySelector<HTMLElement>(selector)?.click();
/**
 * The box listens on the document. The event must be cancelable, because the box claims the key
 * through `preventDefault`.
 */
const escape = () => document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', cancelable: true }));

/**
 * A press inside the box followed by a click on the layer around it is what a browser reports when
 * a selection ends outside the box.
 */
function dragOutOfBox() {
  document.querySelector('h2')?.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
  click('app-dialog-host');
}

describe('DialogService', () => {
  it('shows data and inputs at once, and tells an answer of false from a dismissal', async () => {
    const result = ask();
    expect(frame()?.textContent).toContain('Keep BRCA1');
    click('#answer');
    expect(await result).toBe(false);
    expect(frame()).toBeNull();
  });

  it.each([
    ['Escape', {}, escape],
    ['the backdrop', { closeOnBackdrop: true }, () => click('app-dialog-host')],
    ['the close button', { showCloseButton: true }, () => click('[aria-label=Close]')],
  ])('is dismissed by %s', async (_, options, dismiss) => {
    const result = ask(options);
    dismiss();
    expect(await result).toBeUndefined();
    expect(frame()).toBeNull();
  });

  it.each([
    ['Escape when that is off', { closeOnEsc: false }, escape],
    ['the backdrop by default', {}, () => click('app-dialog-host')],
    ['a click inside the box', { closeOnBackdrop: true }, () => click('[role=dialog]')],
    ['a selection dragged out of the box', { closeOnBackdrop: true }, dragOutOfBox],
  ])('stays open on %s', async (_, options, act) => {
    const result = ask(options);
    act();
    // The answer shows that the dialog was still open: a promise settles once, so after a
    // dismissal the result would be undefined and not false.
    click('#answer');
    expect(await result).toBe(false);
  });

  it('takes the types of data, inputs and result from the component', () => {
    expectTypeOf(ask).returns.resolves.toEqualTypeOf<boolean | undefined>();
    // This function is checked for its types and not called. Each expected error fails the type
    // check if its line turns out to be valid.
    expectTypeOf((dialogs: DialogService) => [
      // @ts-expect-error: no data
      dialogs.open(Question),
      // @ts-expect-error: the wrong data
      dialogs.open(Question, 1),
      // @ts-expect-error: an input of the wrong type
      dialogs.open(Question, 'Keep', { gene: 1 }),
      // @ts-expect-error: no such input
      dialogs.open(Question, 'Keep', { gen: 'BRCA1' }),
    ]).toBeFunction();
  });

  it('closes every open dialog on one Escape', async () => {
    // Both boxes hear the same event, so the second gets it when the first has already prevented
    // its default.
    const results = [ask(), ask()];
    escape();
    expect(frame()).toBeNull();
    expect(await Promise.all(results)).toEqual([undefined, undefined]);
  });

  it('rejects and leaves no frame when the component cannot be made', async () => {
    // The component is created while the promise is being set up, so its error arrives as a
    // rejection and not as a throw from `open`.
    await expect(TestBed.inject(DialogService).open(NeedsRouteService)).rejects.toThrow('route service');
    expect(frame()).toBeNull();
  });
});
