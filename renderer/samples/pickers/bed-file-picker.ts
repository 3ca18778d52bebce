import { Component, computed, forwardRef, inject, input, linkedSignal, model } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideUpload } from '@ng-icons/lucide';
import { firstValueFrom, map } from 'rxjs';
import { SAMPLE_FACTS } from '#shared/api/sample-facts';
import type { ManagedFile } from '#shared/managed-file';
import { sniffBedFile } from '#shared/sniff-bed-file';
import { causeText } from '../../frame/api/failure-text';
import { DESKTOP_BRIDGE } from '../../frame/boot/runtime-tokens';
import { FileChooser } from '../../frame/directives/file-chooser';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { validateUploadFileName } from '../upload/upload-file-name';
import { UploadedFilesService } from '../uploaded-files-service';
import { shownName } from '../uploaded-files/managed-file-texts';
import { organizationName } from '../uploaded-files/organization-name';
import { Picker } from './picker';

/** The picker's value while its upload zone is open. It names no file, so a form must not send it. */
export const CUSTOM_BED_FILE = 'custom';

interface Entry {
  value: string;
  text: string;
}

function entryOf(file: ManagedFile, scopeLabel: string): Entry {
  return { value: file.id, text: `${shownName(file)} (${scopeLabel})` };
}

let pickerCount = 0;

/** Chooses the capture target among the BED files of one scope, or uploads a new one into it. */
@Component({
  selector: 'app-bed-file-picker',
  imports: [FileChooser, InlineError, NgIcon, RouterLink],
  providers: [{ provide: Picker, useExisting: forwardRef(() => BedFilePicker) }],
  viewProviders: [provideIcons({ lucideUpload })],
  host: { class: 'flex min-w-0 flex-col gap-1' },
  templateUrl: './bed-file-picker.component.html',
})
export class BedFilePicker extends Picker {
  private readonly client = inject(UploadedFilesService);
  private readonly session = inject(AppSignalStateService);

  /** None for the personal files. */
  readonly organizationId = input<number | null>();
  readonly label = input(SAMPLE_FACTS.targetManagedFileId.control);
  readonly helperText = input<string>();
  /** The chosen file as its sample has it: it may be deleted, or a colleague's, and is in no list then. */
  readonly present = input<{ id: string; name: string } | null>();
  /** A managed file's id, `CUSTOM_BED_FILE`, or empty for the whole genome. */
  readonly value = model('');

  protected readonly id = `bed-file-picker-${pickerCount++}`;
  /** The desktop has no tabs, and the system's browser is not let in. */
  protected readonly linkTarget = inject(DESKTOP_BRIDGE) ? undefined : '_blank';

  private readonly scopeId = computed(() => this.organizationId() ?? undefined);
  private readonly scopeLabel = computed(() => {
    const id = this.scopeId();
    return id === undefined ? 'Personal' : organizationName(this.session.user(), id);
  });
  protected readonly list = rxResource({
    params: () => ({ id: this.scopeId(), label: this.scopeLabel() }),
    stream: ({ params: { id, label } }) =>
      this.client.list(id, 'BED_TARGET').pipe(map((files) => files.map((file) => entryOf(file, label)))),
  });
  private readonly bedFiles = linkedSignal(() => (this.list.hasValue() ? this.list.value() : []));

  /** The chosen file keeps its name when the list is another scope's or cannot be loaded. */
  private readonly chosen = linkedSignal<Entry, Entry>({
    source: () => {
      const [value, present] = [this.value(), this.present()];
      const listed = this.bedFiles().find((entry) => entry.value === value);
      return listed ?? { value, text: present?.id === value ? present.name : '' };
    },
    computation: (now, last) => (!now.text && last?.value.value === now.value ? last.value : now),
  });

  protected readonly isUploadOpen = computed(() => this.value() === CUSTOM_BED_FILE);
  /** A value that is not in the list still shows: the form would send it. */
  protected readonly entries = computed(() => {
    const value = this.value();
    // Read also while the list has it, which is how its name is learnt.
    const { text } = this.chosen();
    const isListed = !value || this.isUploadOpen() || this.bedFiles().some((entry) => entry.value === value);
    return [
      { value: '', text: 'No filtering (Whole Genome)' },
      ...(isListed ? [] : [{ value, text: text || value }]),
      ...this.bedFiles(),
      { value: CUSTOM_BED_FILE, text: 'Upload new BED file...' },
    ];
  });

  protected readonly upload = action(
    async (file: File) => {
      const objection = validateUploadFileName(file.name) ?? (await sniffBedFile(file));
      if (objection) throw new Error(objection);
      const label = this.scopeLabel();
      const stored = await firstValueFrom(this.client.upload('BED_TARGET', file, this.scopeId()));
      this.bedFiles.update((entries) => [
        entryOf(stored, label),
        ...entries.filter(({ value }) => value !== stored.id),
      ]);
      this.value.set(stored.id);
    },
    (cause) => causeText(cause, 'Upload failed'),
  );

  override isFetching(): boolean {
    return this.upload.isRunning();
  }
}
