/*
 * Demonstrates a component that renders another one passed in as a class and hands it a fixed set
 * of inputs, with a second component fit to be passed.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component, input, type Type } from '@angular/core';

/** Shows whichever component it is given, with inputs of its own choice. */
@Component({
  selector: 'app-a-component',
  imports: [NgComponentOutlet],
  template: `
    <p>a-component works!</p>
    , <ng-container *ngComponentOutlet="dynamicComponent(); inputs: myInputs" />
  `,
})
export class AComponent {
  readonly inputData = input.required<string>();
  readonly dynamicComponent = input.required<Type<unknown>>();

  /**
   * The key has to match an input of the component shown, as data does in BComponent.
   */
  protected readonly myInputs = { data: 'Hello, World!' };
}

@Component({
  selector: 'app-b-component',
  template: `
    <p>b-component works!</p>
    , my input is: {{ data() }} END of input <br />
  `,
})
export class BComponent {
  readonly data = input.required<string>();
}
