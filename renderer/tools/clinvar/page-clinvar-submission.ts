/*
 * Passes the address values on unparsed. The form reads them when it is created, so changing them
 * later on the same instance does not refill it.
 */
import { Component, input } from '@angular/core';
import { ClinvarSubmissionComponent } from './clinvar-submission';

/** Hands the variant of the address to the form. */
@Component({
  selector: 'app-page-clinvar-submission',
  imports: [ClinvarSubmissionComponent],
  template: ` <app-clinvar-submission [chr]="chr()" [pos]="pos()" [ref]="ref()" [alt]="alt()" [gene]="gene()" /> `,
})
export class PageClinvarSubmission {
  readonly chr = input<string>();
  readonly pos = input<string>();
  readonly ref = input<string>();
  readonly alt = input<string>();
  readonly gene = input<string>();
}
