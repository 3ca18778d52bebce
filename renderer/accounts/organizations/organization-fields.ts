/*
 * Draws the fields of an organisation and edits the list of staff rows. The form tree comes from
 * the owner, and adding or removing a row writes straight into its model, so the owner sees the
 * change without an event. Both also move the keyboard focus, which would otherwise be lost or
 * left behind.
 */
import { afterNextRender, Component, type ElementRef, inject, Injector, input, viewChild } from '@angular/core';
import { type FieldTree, FormField, FormRoot } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCheck, lucidePlus, lucideSave, lucideTrash2 } from '@ng-icons/lucide';
import { Field } from '../../frame/widgets/field';
import type { OrganizationDraft } from './organization-draft';

/** The form of an organisation, whose rules and saving are its owner's. Its content stands beside the save button. */
@Component({
  selector: 'app-organization-fields',
  imports: [Field, FormField, FormRoot, NgIcon],
  viewProviders: [provideIcons({ lucideCheck, lucidePlus, lucideSave, lucideTrash2 })],
  host: { class: 'block min-w-0' },
  templateUrl: './organization-fields.component.html',
})
export class OrganizationFields {
  private readonly injector = inject(Injector);
  private readonly addButton = viewChild.required<ElementRef<HTMLElement>>('addButton');

  readonly orgForm = input.required<FieldTree<OrganizationDraft>>();
  readonly saveSuccess = input.required<boolean>();
  readonly hints = input<{ shortName: string; headEmail: string; staff: string }>();
  /** The drawing before each address. */
  readonly staffIcon = input<string>();

  protected addStaff(): void {
    const { staff } = this.orgForm();
    // Builds a new array, as the signal needs a new value to tell its readers.
    staff().value.update((rows) => [...rows, { address: '' }]);
    // The new row's input exists only after the next drawing, so the focus waits for it. The
    // injector is passed because a click handler runs outside an injection context.
    afterNextRender(() => [...staff].at(-1)?.address().focusBoundControl(), { injector: this.injector });
  }

  protected removeStaff(position: number): void {
    this.orgForm()
      .staff()
      .value.update((rows) => rows.toSpliced(position, 1));
    // The button that was pressed disappears with its row, so the focus goes to one that stays,
    // without making the page jump.
    this.addButton().nativeElement.focus({ preventScroll: true });
  }
}
