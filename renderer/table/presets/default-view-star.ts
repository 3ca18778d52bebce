/*
 * Turns a button into a toggle for the default view of one table type. Whether it is lit is not
 * stored here but derived from the shared user settings, so a click only calls the settings
 * service and the star follows from there.
 */
import { Component, computed, inject, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideStar } from '@ng-icons/lucide';
import type { SemanticDescriptor } from '#shared/table-database';
import { UserSettingsService } from './user-settings-service';

/** Makes a preset the default view of a table type, or takes that back. Tables already open stay as they are. */
@Component({
  selector: 'button[appDefaultViewStar]',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideStar })],
  host: {
    type: 'button',
    '[title]': 'isDefault() ? "Remove as default for this table type" : "Set as default for this table type"',
    '[attr.aria-pressed]': 'isDefault()',
    '(click)': 'toggleDefaultPreset()',
  },
  template: `
    <ng-icon name="lucideStar" size="14" [class]="isDefault() ? 'text-warning! *:fill-current' : ''" />
    <ng-content />
  `,
})
export class DefaultViewStar {
  private readonly userSettingsService = inject(UserSettingsService);

  readonly descriptor = input.required<SemanticDescriptor>();
  readonly fullName = input.required<string>();

  /**
   * Full names are compared, so equal short names in different namespaces stay apart. Until the
   * settings are loaded the service answers null and the star is unlit.
   */
  readonly isDefault = computed(
    () => this.userSettingsService.defaultViewPresetFor(this.descriptor()) === this.fullName(),
  );

  /**
   * Setting needs no clearing first: the service replaces the entry of the same table type, which
   * also turns off the star of the former default.
   */
  protected toggleDefaultPreset(): void {
    if (this.isDefault()) this.userSettingsService.clearDefaultViewPreset(this.descriptor());
    else this.userSettingsService.setDefaultViewPreset(this.descriptor(), this.fullName());
  }
}
