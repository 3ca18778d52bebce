// What a user sees and does, anywhere in the document: menus and dialogs lie outside their component.
import { TestBed } from '@angular/core/testing';
import { expectRequest, settle } from './frame/api/api.fixture';

/** Lets the screen draw, the promises that it waits on run, and the screen draw again. */
export async function rendered(): Promise<void> {
  TestBed.tick();
  await settle();
  TestBed.tick();
}

/** Answers the one open request of this kind and hands it back. */
export async function answeredRequest(method: string, path: string, body: object | null, status = 200) {
  await rendered();
  const open = expectRequest(method, path);
  open.flush(body, { status, statusText: String(status) });
  await rendered();
  return open.request;
}

/** The same, for a test that only asks which body was sent. */
export async function answer(...reply: Parameters<typeof answeredRequest>): Promise<unknown> {
  return (await answeredRequest(...reply)).body;
}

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

/** The buttons with this text, tooltip or label. */
export function buttons(name: string): HTMLButtonElement[] {
  TestBed.tick();
  return [...document.querySelectorAll('button')].filter((one) =>
    [readable(one), one.title, one.getAttribute('aria-label')].includes(name),
  );
}

export function press(name: string, index = 0): void {
  const button = buttons(name)[index];
  if (!button) throw new Error(`There is no button "${name}".`);
  button.click();
}

export function type(label: string, text: string): void {
  const id = all('label[for]')
    .find((one) => readable(one) === label)
    ?.getAttribute('for');
  Object.assign(first(id ? `[id="${id}"]` : `[aria-label="${label}"]`), { value: text }).dispatchEvent(
    new Event('input'),
  );
}

export function rightClick(selector: string): void {
  first(selector).dispatchEvent(new MouseEvent('contextmenu', { bubbles: true }));
}

export function hitKey(selector: string, key: string, modifiers: KeyboardEventInit = {}): void {
  first(selector).dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true, ...modifiers }));
}
