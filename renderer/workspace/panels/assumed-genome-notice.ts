import { Component } from '@angular/core';
import { Notice } from '../../frame/widgets/notice';

/** Above what is told of a place whose file names no genome. */
@Component({
  selector: 'app-assumed-genome-notice',
  imports: [Notice],
  host: { class: 'block' },
  template: `
    <app-notice tone="warning" icon>
      The file does not say which genome it is on: this holds only if it is GRCh38. You can choose the genome in the
      file's tab.
    </app-notice>
  `,
})
export class AssumedGenomeNotice {}
