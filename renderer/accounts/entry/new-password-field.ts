/*
 * Supplies the rule for a new password and the input to type it into, for the pages that set one.
 * The two are joined by the page: it puts the rule into its form and hands the matching form field
 * to the component.
 */
import { Component, input, signal } from '@angular/core';
import { type FieldTree, FormField, schema, validate } from '@angular/forms/signals';
import { isPassword } from '#shared/credentials';
import { Field } from '../../frame/widgets/field';

export function passwordRule(
  message = 'At least 8 characters long, including at least one uppercase, one lowercase and one digit',
  longest?: number,
) {
  return schema<string>((password) =>
    validate(password, ({ value }) => {
      if (isPassword(value(), longest)) return undefined;
      // Checked again without a limit: if the password passes now, only its length was wrong.
      // "Ab1" padded to 31 characters therefore gets the message with "at most 30" added.
      return { kind: 'password', message: isPassword(value(), Infinity) ? `${message}, and at most 30` : message };
    }),
  );
}

/**
 * The toggle needs its type, since a button without one would submit the surrounding form.
 */
@Component({
  selector: 'app-new-password-field',
  imports: [Field, FormField],
  host: { class: 'relative block' },
  template: `
    <app-field [label]="label()">
      <input
        class="input"
        autocomplete="new-password"
        spellcheck="false"
        [type]="showPassword() ? 'text' : 'password'"
        [placeholder]="placeholder()"
        [formField]="password()"
      />
    </app-field>
    <button
      type="button"
      class="absolute top-0 right-0 px-1 text-xs leading-5 font-medium text-primary"
      (click)="showPassword.set(!showPassword())"
    >
      {{ showPassword() ? hideText() : showText() }}
    </button>
  `,
})
export class NewPasswordField {
  readonly password = input.required<FieldTree<string>>();
  readonly label = input('Password');
  readonly placeholder = input('');
  readonly showText = input('show');
  readonly hideText = input('hide');

  protected readonly showPassword = signal(false);
}
