/*
 * Lays out one section per library, with a single search field above them all. The sections appear
 * only after the session's user check is done, so they are built with the libraries of a known
 * session. File type, accepted formats, validator and extra row actions are handed on unchanged to
 * each section, which loads and changes its own files.
 */
import { Component, computed, inject, input, signal, type TemplateRef } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideSearch } from '@ng-icons/lucide';
import type { ManagedFileType } from '#shared/enumerations';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ScreenState } from '../../frame/widgets/screen-state';
import { type ContentCheck, DOCX_FILES, NamespaceSection, type RowContext } from './namespace-section';

/** The managed files of one kind: the user's own, then those of each of their organisations. */
@Component({
  selector: 'app-managed-files-list',
  imports: [NamespaceSection, NgIcon, ScreenState],
  viewProviders: [provideIcons({ lucideSearch })],
  host: { class: 'flex flex-col gap-4' },
  template: `
    @if (session.userCheckDone()) {
      <label class="input w-full sm:max-w-xs">
        <ng-icon name="lucideSearch" size="16" class="text-muted!" />
        <input
          #search
          type="search"
          placeholder="Search files…"
          aria-label="Search files"
          (input)="searchTerm.set(search.value)"
        />
      </label>
      @for (namespace of namespaces(); track namespace.id) {
        <app-managed-files-namespace-section
          [label]="namespace.name"
          [organizationId]="namespace.id"
          [fileType]="fileType()"
          [extraRowActionsTemplate]="extraRowActionsTemplate()"
          [accept]="accept()"
          [clientValidator]="clientValidator()"
          [searchTerm]="searchTerm()"
        />
      }
    } @else {
      <app-screen-state state="loading" heading="Loading..." />
    }
  `,
})
export class ManagedFilesList {
  protected readonly session = inject(AppSignalStateService);

  readonly fileType = input.required<ManagedFileType>();
  /**
   * Rendered by the sections for their rows, with the file as the template's implicit variable.
   */
  readonly extraRowActionsTemplate = input<TemplateRef<RowContext>>();
  readonly accept = input(DOCX_FILES);
  readonly clientValidator = input<ContentCheck>();

  /**
   * One term for all sections, so typing filters every library at once.
   */
  protected readonly searchTerm = signal('');
  /**
   * An undefined id stands for the personal library and reaches the section as its organizationId.
   * The template tracks sections by this id, so a recomputed list keeps the existing section of a
   * library, along with its loaded files and running uploads.
   */
  protected readonly namespaces = computed(() => [
    { id: undefined, name: 'My personal files' },
    ...(this.session.user()?.organizationsTyped ?? []),
  ]);
}
