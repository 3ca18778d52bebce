/*
 * Wraps one signal-form input in `Field` and reads what assistive technology is told:
 * `aria-invalid`, and the paragraphs that `aria-describedby` points to.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { form, FormField, minLength, pattern } from '@angular/forms/signals';
import { expect, it } from 'vitest';
import { first, textOf, type } from '../../screen.fixture';
import { Field } from './field';

@Component({
  imports: [Field, FormField],
  template: `<app-field label="Login" hint="Others see it."><input [formField]="form.login" /></app-field>`,
})
class SignUp {
  /**
   * The value "1" is too short and not a letter, so it breaks both rules. They share one message,
   * which must still appear only once.
   */
  readonly form = form(signal({ login: '1' }), ({ login }) => {
    minLength(login, 4, { message: 'Four letters.' });
    pattern(login, /^[a-z]+$/, { message: 'Four letters.' });
  });
}

it('ties label, hint and errors to its control, and finds fault only once the user has been there', () => {
  TestBed.createComponent(SignUp);
  const told = () => [
    first('input').getAttribute('aria-invalid'),
    ...textOf(`#${first('input').getAttribute('aria-describedby')} p`),
  ];
  expect(told()).toEqual(['false', 'Others see it.']);
  // Leaving the control marks it as touched, which brings out the error that was there from the
  // start.
  first('input').dispatchEvent(new Event('blur'));
  expect(told()).toEqual(['true', 'Four letters.', 'Others see it.']);
  type('Login', 'anna');
  expect(told()).toEqual(['false', 'Others see it.']);
});
