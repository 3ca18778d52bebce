/*
 * Drives the directives through small host components and checks what comes out. `Table` gathers
 * the outputs of two directives in one array, so a single comparison settles their values, their
 * order and that nothing else fired. `Steps` swaps a button for an input, to see where the focus
 * lands. A tick has to come before a lookup in the document, and again after a signal changes.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { ClickOutsideDirective } from './click-outside';
import { ColumnResizeDirective } from './column-resize';
import { KeepFocus } from './keep-focus';

@Component({
  imports: [ClickOutsideDirective, ColumnResizeDirective],
  template: `<table (appClickOutside)="events.push('outside')">
    <thead>
      <tr>
        <th appColumnResize [resizable]="true" (resizing)="events.push($event)"></th>
      </tr>
    </thead>
  </table>`,
})
class Table {
  readonly events: unknown[] = [];
}

@Component({
  hostDirectives: [KeepFocus],
  template: `@if (isOpen()) {
      <input />
    } @else {
      <button type="button" (click)="isOpen.set(true)"></button>
    }`,
})
class Steps {
  readonly isOpen = signal(false);
}

function render() {
  const fixture = TestBed.createComponent(Table);
  TestBed.tick();
  const handle = document.querySelector<HTMLElement>('.resize-holder');
  return { fixture, handle, events: fixture.componentInstance.events };
}

/**
 * The button counts as held unless 0 is passed, as when it was let go outside the window.
 */
const move = (clientX: number, buttons = 1) =>
  document.dispatchEvent(new MouseEvent('mousemove', { clientX, buttons }));

it('resizes a column within its bounds, only while it is dragged and there', () => {
  const { fixture, handle, events } = render();
  move(70);
  handle?.dispatchEvent(new MouseEvent('mousedown'));
  // 1000 and -1000 come out as the bounds 600 and 50, while 80 passes unchanged.
  for (const x of [1000, -1000, 80]) move(x);
  move(90, 0);
  fixture.destroy();
  move(100);
  expect(events).toEqual([600, 50, 80]);
});

it('takes a click that removes its own target for one inside', () => {
  const { handle, events } = render();
  // The handle is gone before the click bubbles further, so the table no longer contains its
  // target.
  handle?.addEventListener('click', () => handle.remove());
  handle?.click();
  expect(events).toEqual([]);
  document.body.click();
  expect(events).toEqual(['outside']);
});

it('hands the focus on from a button that its own click removes, also when it was focused before', () => {
  TestBed.createComponent(Steps);
  TestBed.tick();
  const button = document.querySelector('button');
  button?.focus();
  // This press moves no focus, so `KeepFocus` must still remember the button when the click
  // removes it.
  button?.dispatchEvent(new Event('pointerdown', { bubbles: true }));
  button?.click();
  TestBed.tick();
  expect(document.activeElement?.tagName).toBe('INPUT');
});
