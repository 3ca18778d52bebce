/*
 * Checks that three pages tell a failed request from a missing thing. A 503 must offer another
 * try, and only the 404 that follows may bring the page's own sign of absence.
 */
import type { Type } from '@angular/core';
import { provideRouter, Router } from '@angular/router';
import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { PageUserPublicComponent } from '../../accounts/profile/page-user-public';
import { PageAboutSubpagesComponent } from '../../hub-and-docs/documents/page-about-subpages';
import { PageHubDatabaseComponent } from '../../hub-and-docs/hub/page-hub-database';
import { mount } from '../../query/query.fixture';
import { answer, press, textOf } from '../../screen.fixture';

const PAGES: [Type<unknown>, Record<string, string>, path: string, absent: string][] = [
  [PageUserPublicComponent, { publicId: 'ana' }, '/api-public/v1/user/ana', 'Profile Unavailable'],
  [PageHubDatabaseComponent, { owner: 'ana', name: 'a', version: '1' }, '/api-x/v1/hub/find', 'Database Not Found'],
  [PageAboutSubpagesComponent, { title: 'api' }, '/resources/md/about/api.md', '/not-found'],
];

it.each(PAGES)('only an answer makes %o say that there is no such thing', async (page, inputs, path, absent) => {
  vi.spyOn(console, 'error').mockReturnValue();
  // The wildcard route accepts every address, so a page that leaves for `/not-found` doesn't fail
  // for want of a route.
  mount(page, inputs, [provideRouter([{ path: '**', children: [] }])]);
  // The address is joined to the text because the about page is recognised by `/not-found`, which
  // is an address and not a heading.
  const shown = () => [...textOf('p, h1'), TestBed.inject(Router).url].join(' ');
  await answer('GET', path, null, 503);
  expect(shown()).toContain('could not be loaded');
  expect(shown()).not.toContain(absent);
  press('Try again');
  await answer('GET', path, null, 404);
  expect(shown()).toContain(absent);
});
