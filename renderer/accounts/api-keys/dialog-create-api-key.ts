import { Component, input, output, signal } from '@angular/core';
import { form, FormField, FormRoot, maxLength } from '@angular/forms/signals';
import { LONGEST_KEY_NAME } from '#shared/api/api-keys';
import { DialogGeneralComponent } from '../../frame/dialogs/dialog-general';
import { Field } from '../../frame/widgets/field';

@Component({
  selector: 'app-dialog-create-api-key',
  imports: [DialogGeneralComponent, Field, FormField, FormRoot],
  template: `
    <app-dialog-general (exit)="closeValue.emit(undefined)">
      <h2 class="dialog-title mb-3 pr-6">{{ title() }}</h2>
      <form [formRoot]="form">
        <app-field label="Name (optional)" hint="Give your API key a memorable name">
          <input class="input" placeholder="Enter a name for this API key" autocomplete="off" [formField]="form.name" />
        </app-field>
        <div class="form-actions">
          <button type="button" class="btn btn-sm" (click)="closeValue.emit(undefined)">Cancel</button>
          <button class="btn btn-primary btn-sm" [disabled]="form().invalid()">Create API Key</button>
        </div>
      </form>
    </app-dialog-general>
  `,
})
export class DialogCreateApiKey {
  readonly title = input('Create API Key');
  readonly closeValue = output<{ name?: string } | undefined>();

  protected readonly form = form(signal({ name: '' }), (key) => maxLength(key.name, LONGEST_KEY_NAME), {
    submission: { action: async (key) => this.closeValue.emit({ name: key.name().value() || undefined }) },
  });
}
