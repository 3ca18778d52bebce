// What a user sees and does, anywhere in the document: menus and dialogs lie outside their component.
import { TestBed } from '@angular/core/testing';

export function all(selector: string): HTMLElement[] {
  TestBed.tick();
  return [...document.querySelectorAll<HTMLElement>(selector)];
}

export function first(selector: string): HTMLElement {
  const [element] = all(selector);
  if (!element) throw new Error(`Nothing matches ${selector}.`);
  return element;
}

const readable = (element: HTMLElement) => element.textContent.replace(/\s+/g, ' ').trim();

export function textOf(selector: string): string[] {
  return all(selector).map(readable);
}

/** Clicks the first button with this text, tooltip or label. */
export function press(name: string): void {
  const button = all('button').find((one) => [readable(one), one.title, one.getAttribute('aria-label')].includes(name));
  if (!button) throw new Error(`There is no button "${name}".`);
  button.click();
}

export function type(label: string, text: string): void {
  Object.assign(first(`[aria-label="${label}"]`), { value: text }).dispatchEvent(new Event('input'));
}

export function rightClick(selector: string): void {
  first(selector).dispatchEvent(new MouseEvent('contextmenu', { bubbles: true }));
}

export function hitKey(selector: string, key: string, modifiers: KeyboardEventInit = {}): void {
  first(selector).dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true, ...modifiers }));
}
