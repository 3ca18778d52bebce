import { Component, input, viewChild } from '@angular/core';
import { type FieldTree, FormField } from '@angular/forms/signals';
import { Field } from '../../frame/widgets/field';
import { FileUpload } from '../../samples/upload/file-upload';
import { NewSample } from '../new-sample';

/** One new sample: its name and its files. */
@Component({
  selector: 'app-sample-box',
  imports: [Field, FileUpload, FormField],
  host: { class: 'panel block min-w-0 p-4' },
  template: `
    <fieldset class="contents" [disabled]="isLocked() || sample.created()">
      <app-field [label]="label() + ' (must start with Sample_)'">
        <input class="input" placeholder="Type here" autocomplete="off" spellcheck="false" [formField]="name()" />
      </app-field>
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
  readonly sample = new NewSample(this.upload);
}
