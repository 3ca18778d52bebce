/*
 * Shows the name field and upload widget of one sample and ties them to a `NewSample`, which
 * creates the record and sends the files. The section around it calls `sample.submit`; once the
 * record exists, the name is locked and the widget gets its own submit button.
 */
import { Component, input, viewChild } from '@angular/core';
import type { FieldTree } from '@angular/forms/signals';
import { FileUpload } from '../../samples/upload/file-upload';
import { NameField } from '../fields/name-field';
import { NewSample } from '../new-sample';

/** One new sample: its name and its files. */
@Component({
  selector: 'app-sample-box',
  imports: [FileUpload, NameField],
  host: { class: 'panel block min-w-0 p-4' },
  template: `
    <fieldset class="contents" [disabled]="isLocked() || sample.created()">
      <app-name-field [label]="label() + ' (must start with Sample_)'" placeholder="Type here" [field]="name()" />
    </fieldset>
    <app-file-upload
      uploadType="SAMPLE_INPUT"
      [title]="filesTitle()"
      [multiple]="multiple()"
      [showSubmitButton]="sample.created() !== undefined"
    />
  `,
})
export class SampleBox {
  readonly name = input.required<FieldTree<string>>();
  readonly label = input.required<string>();
  readonly filesTitle = input.required<string>();
  readonly multiple = input.required<boolean>();
  /** While samples are being sent, their names cannot change. */
  readonly isLocked = input.required<boolean>();

  readonly upload = viewChild.required(FileUpload);
  /**
   * Takes the signal itself, since the widget does not exist yet while fields are initialised.
   * `upload` must stay declared above.
   */
  readonly sample = new NewSample(this.upload);
}
