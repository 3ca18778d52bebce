/*
 * Clicks a real link in a small host component and reports three things: its href, the router's
 * address afterwards, and whether the browser was left to act. Passing a layout object stands for
 * being inside a workspace; leaving it out makes the directive's optional LayoutStore null.
 */
import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { expect, it, vi } from 'vitest';
import { first, rendered } from '../../screen.fixture';
import { InternalLink } from './internal-link';
import { LayoutStore } from './layout-store';

@Component({
  imports: [InternalLink],
  template: `<a [appInternalLink]="target()" [appInternalLinkQueryParams]="{ mode: 'cancer' }">link</a>`,
})
class Host {
  readonly target = input.required<(string | null)[]>();
}

async function clicked(target: (string | null)[], layout?: object, keys: MouseEventInit = {}) {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', children: [] }]),
      layout ? { provide: LayoutStore, useValue: layout } : [],
    ],
  });
  TestBed.createComponent(Host).componentRef.setInput('target', target);
  let leftToBrowser = false;
  // The click bubbles to the document after the link's own handler has run, so defaultPrevented
  // tells whether the directive took it. Preventing it here then keeps the test page from
  // following the href.
  const afterLink = (click: Event) => {
    leftToBrowser = !click.defaultPrevented;
    click.preventDefault();
  };
  document.addEventListener('click', afterLink, { once: true });
  first('a').dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, ...keys }));
  await rendered();
  return { href: first('a').getAttribute('href'), address: TestBed.inject(Router).url, leftToBrowser };
}

it('navigates outside a workspace, past empty items', async () => {
  const address = '/variant/hg38/1-123-A-T?mode=cancer';
  expect(await clicked(['/variant', null, '', 'hg38/1-123-A-T'])).toEqual({
    href: address,
    address,
    leftToBrowser: false,
  });
});

it.each([
  ['variant', 'openVariantTab'],
  ['gene', 'openGeneTab'],
  ['cnv', 'openCnvTab'],
])('opens a %s as a tab of the workspace', async (kind, operation) => {
  const open = vi.fn();
  // The address stays at "/" because opening a tab replaces the navigation.
  expect(await clicked([`/${kind}`, 'hg19', 'subject'], { [operation]: open })).toMatchObject({ address: '/' });
  // The link puts the genome before the subject, while the store's methods take the subject first.
  expect(open).toHaveBeenCalledExactlyOnceWith('subject', 'hg19');
});

it('leaves the workspace for any other screen', async () => {
  // The layout is an empty object, so calling a tab method on it would throw.
  expect(await clicked(['/login'], {})).toMatchObject({ address: '/login?mode=cancer' });
});

it('leaves a click with a modifier key to the browser', async () => {
  expect(await clicked(['/gene/hg38/PAH'], {}, { ctrlKey: true })).toMatchObject({ address: '/', leftToBrowser: true });
});
