import { Component, computed, inject, input, model, output } from '@angular/core';
import { MAX_PRESET_NAME_LENGTH } from '#shared/preset-name';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { randomElementId } from '../../frame/widgets/random-element-id';

/** The owner and the name of a preset, side by side. */
@Component({
  selector: 'app-preset-name-field',
  host: { class: 'flex items-center gap-2' },
  template: `
    <select
      #owner
      class="select w-auto max-w-[45%] min-w-28"
      aria-label="Namespace"
      (change)="namespace.set(owner.value)"
    >
      @if (!namespaces().includes(namespace())) {
        <option hidden selected [value]="namespace()">{{ namespace() }}</option>
      }
      @for (offered of namespaces(); track offered) {
        <option [value]="offered" [selected]="offered === namespace()">{{ offered }}</option>
      }
    </select>
    <span class="text-muted">/</span>
    <input
      #box
      cdkFocusInitial
      class="input min-w-0 flex-1"
      aria-label="Name"
      autocomplete="off"
      [attr.list]="listId"
      [maxLength]="maxLength"
      [placeholder]="placeholder()"
      [value]="name()"
      (input)="name.set(box.value)"
      (blur)="nameLeft.emit()"
    />
    <datalist [id]="listId">
      @for (completion of completions(); track $index) {
        <option [value]="completion"></option>
      }
    </datalist>
  `,
})
export class PresetNameField {
  private readonly user = inject(AppSignalStateService).user;

  readonly namespace = model.required<string>();
  readonly name = model.required<string>();
  readonly placeholder = input('');
  readonly completions = input<readonly string[]>([]);
  readonly nameLeft = output();

  protected readonly maxLength = MAX_PRESET_NAME_LENGTH;
  protected readonly listId = randomElementId();
  protected readonly namespaces = computed(() => {
    const { login, organizations = [] } = this.user() ?? {};
    return [...(login ? [login] : []), ...organizations.map((name) => `@${name}`)];
  });
}
