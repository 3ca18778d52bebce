/*
 * Edits the folders in which the app keeps its files. The settings come through the bridge as
 * overrides and defaults: overrides fill the draft behind the form, defaults appear only as
 * placeholders. Saving lays the edited fields over the stored overrides and sends the result,
 * after which a restart is offered. The form is rendered only once the settings are there, so a
 * failed load cannot lead to a save.
 */
import { Component, computed, input, linkedSignal, resource, signal } from '@angular/core';
import { form, FormField, FormRoot, pattern } from '@angular/forms/signals';
import type { DesktopBridge, UserSettingsOverrides } from '#shared/desktop-api';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { LoadState } from '../../frame/loading/load-state';
import { Field } from '../../frame/widgets/field';
import { Notice } from '../../frame/widgets/notice';
import { Section } from '../../frame/widgets/section';

/**
 * The keys are used for the draft, the form, the defaults and the saved overrides alike, and "as
 * const" keeps them as literal types so that such lookups compile.
 */
const STORAGE_FIELDS = [
  { key: 'dataDir', label: 'Data', description: 'Downloaded annotation databases and indexes.' },
  {
    key: 'cacheDir',
    label: 'Cache',
    description: 'Rebuildable cache (VCF/BED indexes, API responses). Safe to clear.',
  },
  { key: 'tempDir', label: 'Temp', description: 'Scratch space for in-progress operations.' },
  { key: 'logsDir', label: 'Logs', description: 'Backend log files.' },
] as const;

/** Any other path, "~/data" too, would name a different folder for each place from which the app is started. */
const ABSOLUTE_PATH = /^(\/|\\\\|[A-Za-z]:[\\/])/;

@Component({
  selector: 'app-local-storage-panel',
  imports: [Field, FormField, FormRoot, InlineError, LoadState, Notice, Section],
  hostDirectives: [KeepFocus],
  template: `
    <app-section
      heading="Local storage"
      subtitle="Where this app stores its files. Leave a field blank to use the default shown as its placeholder. Requires restarting the app to take effect."
    >
      @if (stored.hasValue()) {
        <form [formRoot]="form">
          @for (field of storageFields; track field.key) {
            <app-field [label]="field.label" [hint]="field.description" [showErrors]="true">
              <input
                class="input font-mono"
                spellcheck="false"
                [placeholder]="stored.value().defaults[field.key]"
                [formField]="form[field.key]"
              />
            </app-field>
          }
          @if (changesDataDir()) {
            <app-notice tone="warning" role="status" class="mb-3" icon>
              Your notebooks, templates and accounts lie in the Data folder too, and are not moved. To keep using them,
              close the app and copy the old folder's content into the new one.
            </app-notice>
          }
          <div class="form-actions">
            <app-inline-error [text]="savePaths.failure()" />
            <button class="btn" [disabled]="form().invalid() || savePaths.isRunning()">Save</button>
            @if (pathsSaved()) {
              <button type="button" class="btn btn-primary" (click)="bridge().restartApp()">
                Restart app to apply
              </button>
            }
          </div>
        </form>
      } @else {
        <app-load-state failed="The folders could not be loaded." [of]="stored" />
      }
    </app-section>
  `,
})
export class LocalStoragePanel {
  readonly bridge = input.required<DesktopBridge>();

  protected readonly storageFields = STORAGE_FIELDS;
  protected readonly stored = resource({ loader: () => this.bridge().getUserSettings() });
  /**
   * Empty while loading and after a failed load, where value() would throw.
   */
  private readonly overrides = computed(() => (this.stored.hasValue() ? this.stored.value().overrides : {}));
  /**
   * The blanks come first so that the form has a field for each key, and the stored overrides then
   * replace them. A folder without an override stays blank and shows its default.
   */
  private readonly draft = linkedSignal(() => ({
    dataDir: '',
    cacheDir: '',
    tempDir: '',
    logsDir: '',
    ...this.overrides(),
  }));
  protected readonly form = form(
    this.draft,
    (paths) => {
      // An empty field passes the pattern, which is how a user returns to the default. "logs" is
      // refused, while "/logs" and "C:\logs" pass.
      for (const { key } of STORAGE_FIELDS) {
        pattern(paths[key], ABSOLUTE_PATH, { message: 'Give the whole path, without "~" or a leading dot.' });
      }
    },
    { submission: { action: () => this.savePaths.run() } },
  );
  /**
   * A missing override counts as blank, so an untouched field does not raise the warning about
   * files that are not moved.
   */
  protected readonly changesDataDir = computed(() => this.draft().dataDir !== (this.overrides().dataDir ?? ''));
  /**
   * Stays true once a save has worked, since the restart is still due even if a later save fails.
   */
  protected readonly pathsSaved = signal(false);

  protected readonly savePaths = action(async () => {
    // A copy, so that the loaded settings are not changed by a save that may fail.
    const paths: UserSettingsOverrides = { ...this.overrides() };
    // Only edited fields are taken over, so an untouched blank one is not written as an override.
    // With "/notebooks" and "/old" stored for data and cache, clearing the cache and typing
    // "/logs" sends "/notebooks", "" and "/logs", and no tempDir.
    for (const { key } of STORAGE_FIELDS) if (this.form[key]().dirty()) paths[key] = this.draft()[key];
    // A rejection leaves here, so the restart is not offered for folders that were not stored.
    await this.bridge().saveUserSettings(paths);
    this.pathsSaved.set(true);
  }, 'The folders were not saved.');
}
