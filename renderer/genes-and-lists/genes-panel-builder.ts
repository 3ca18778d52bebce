import { Component } from '@angular/core';
import { NotBuiltYet } from '../frame/widgets/not-built-yet';

@Component({
  selector: 'app-genes-panel-builder',
  imports: [NotBuiltYet],
  host: { class: 'block h-56 w-md max-w-full' },
  template: `<app-not-built-yet screenName="Gene panel builder" />`,
})
export class GenesPanelBuilder {}
