/*
 * Opens the confirmation dialog from a small component, presses one of its buttons, and checks the
 * answer and that the element has left the body. The last case destroys the opener instead.
 */
import { Component, inject, ViewContainerRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import { DialogConfirmationComponent } from './dialog-confirmation';
import { DialogOpenerService } from './dialog-opener-service';

@Component({ template: '' })
class Opener {
  readonly answer = inject(DialogOpenerService).openDialog(DialogConfirmationComponent, inject(ViewContainerRef), {
    title: 'Delete?',
  });
}

/**
 * The service moves the element out of its opener, directly under the body.
 */
const dialog = () => document.querySelector('body > app-dialog-confirmation');

describe('DialogOpenerService', () => {
  it.each([
    ['Confirm', true],
    ['Close', undefined],
    ['✕', undefined],
  ])('answers %s with %s', async (label, answer) => {
    const opener = TestBed.createComponent(Opener);
    // Renders the title and the buttons' frame before they are looked for.
    TestBed.tick();
    expect(dialog()?.textContent).toContain('Delete?');
    [...document.querySelectorAll('button')].find((button) => button.textContent.trim() === label)?.click();
    expect(await opener.componentInstance.answer).toBe(answer);
    expect(dialog()).toBeNull();
  });

  it('takes the dialog away with its opener', () => {
    TestBed.createComponent(Opener).destroy();
    expect(dialog()).toBeNull();
  });
});
