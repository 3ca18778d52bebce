/*
 * Renders the pager once per row of inputs and compares the labels of its enabled buttons, so a
 * button that is drawn but disabled counts as not offered.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { textOf } from '../../screen.fixture';
import { Pager } from './pager';

it.each([
  [{ page: 0, pageCount: 0 }, ''],
  [{ page: 0, pageCount: 2 }, '1 2 Next'],
  [{ page: 5, pageCount: 10 }, 'Previous 4 5 6 7 8 Next'],
  [{ page: 11, pageCount: 12 }, 'Previous 8 9 10 11 12'],
  [{ page: 1, hasNext: true }, 'Previous Next'],
  [{ page: 1, hasNext: true, disabled: true }, ''],
  [{ page: 3, pageCount: 7, layout: 'all' }, '1 2 3 4 5 6 7'],
])('offers from %j the steps "%s"', (inputs, offered) => {
  const { componentRef } = TestBed.createComponent(Pager);
  // Inputs that a row leaves out keep their defaults.
  for (const [name, value] of Object.entries(inputs)) componentRef.setInput(name, value);
  expect(textOf('button:enabled').join(' ')).toBe(offered);
});
