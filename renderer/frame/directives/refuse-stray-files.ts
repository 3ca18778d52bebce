import { Directive } from '@angular/core';

/** The browser would open a file that is dropped beside its zone in place of the page, and what was entered would be lost. */
@Directive({ host: { '(document:dragover)': 'refuse($event)', '(document:drop)': 'refuse($event)' } })
export class RefuseStrayFiles {
  protected refuse(event: DragEvent): void {
    if (event.defaultPrevented || !event.dataTransfer?.types.includes('Files')) return;
    event.preventDefault();
    event.dataTransfer.dropEffect = 'none';
  }
}
