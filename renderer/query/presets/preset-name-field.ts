/*
 * Supplies the validation rules for a preset's name and the field that edits it: a select for the
 * namespace and a text input for the short name. The parent owns the form, applies the rules to it
 * and passes its two field nodes in. The namespaces on offer come from the signed-in user.
 */
import { Component, computed, inject, input } from '@angular/core';
import { type FieldTree, FormField, maxLength, required, schema, validate } from '@angular/forms/signals';
import { isValidPresetName, MAX_PRESET_NAME_LENGTH } from '#shared/preset-name';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Field } from '../../frame/widgets/field';
import { randomElementId } from '../../frame/widgets/random-element-id';
import type { PresetNameMessages } from './preset-name';

/**
 * The messages are a parameter, so each dialog can word the same rules in its own way.
 */
export function presetNameRules(messages: PresetNameMessages) {
  return schema<{ namespace: string; name: string }>(({ namespace, name }) => {
    // `noNamespace` is optional. Without it this rule still makes the form invalid, but brings no
    // text of its own.
    required(namespace, { message: messages.noNamespace });
    required(name, { message: messages.required });
    maxLength(name, MAX_PRESET_NAME_LENGTH, { message: messages.tooLong });
    // An empty name passes here, so only the `required` message shows. A name that is too long can
    // fail both this rule and `maxLength`.
    validate(name, ({ value }) =>
      !value() || isValidPresetName(value()) ? null : { kind: 'pattern', message: messages.pattern },
    );
  });
}

/** The owner and the name of a preset, side by side. */
@Component({
  selector: 'app-preset-name-field',
  imports: [Field, FormField],
  host: { class: 'block' },
  template: `
    <app-field label="Name" [hint]="hint()" [showErrors]="showErrors()">
      <div class="flex items-center gap-2">
        <select class="select w-auto max-w-[45%] min-w-28" aria-label="Namespace" [formField]="namespace()">
          @let owner = namespace()().value();
          @if (!namespaces().includes(owner)) {
            <option hidden [value]="owner">{{ owner }}</option>
          }
          @for (offered of namespaces(); track offered) {
            <option [value]="offered">{{ offered }}</option>
          }
        </select>
        <span class="text-muted">/</span>
        <input
          cdkFocusInitial
          class="input min-w-0 flex-1"
          aria-label="Name"
          autocomplete="off"
          [attr.list]="listId"
          [placeholder]="placeholder()"
          [formField]="name()"
        />
        <datalist [id]="listId">
          @for (completion of completions(); track $index) {
            <option [value]="completion"></option>
          }
        </datalist>
      </div>
    </app-field>
  `,
})
export class PresetNameField {
  private readonly user = inject(AppSignalStateService).user;

  /**
   * If its value is not among the offered namespaces, the template adds a hidden option for it, so
   * the select keeps showing the present owner.
   */
  readonly namespace = input.required<FieldTree<string>>();
  readonly name = input.required<FieldTree<string>>();
  readonly placeholder = input('');
  readonly hint = input<string>();
  readonly showErrors = input(false);
  readonly completions = input<readonly string[]>([]);

  /**
   * Links the input to its datalist. A random id keeps several of these fields on one page apart.
   */
  protected readonly listId = randomElementId();
  protected readonly namespaces = computed(() => {
    const { login, organizations = [] } = this.user() ?? {};
    return [...(login ? [login] : []), ...organizations.map((name) => `@${name}`)];
  });
}
