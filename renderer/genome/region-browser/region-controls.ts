/*
 * Shows the current window of the genome browser and turns typed text and button clicks into
 * requests for another one. It never changes the window itself: each request goes out through
 * regionChange, and the text shown follows only when the parent passes a new region back in.
 * Editing swaps the text for a form, whose input is read on submit; a text that cannot be read
 * leaves the form open with the reason below it.
 */
import { afterRenderEffect, Component, type ElementRef, input, model, output, signal, viewChild } from '@angular/core';
import { InlineError } from '../../frame/loading/inline-error';
import { grouped, moved, readTypedWindow, type Region, type Span, widthOf, zoomed } from './view-window';

/** The browser's head. It names the window, and changes it by a form and by buttons. */
@Component({
  selector: 'app-region-controls',
  imports: [InlineError],
  host: { class: 'block' },
  template: `
    @let shown = region();
    <div class="flex flex-wrap items-center gap-x-4 gap-y-1 text-xs">
      <div class="flex basis-full items-baseline gap-2 @4xl:contents">
        <h2 class="m-0! shrink-0 text-section">Genome Browser</h2>
        <!-- It takes only the room that is left, or its coming would move the drawing under the pointer. -->
        <span class="w-0 grow truncate text-right text-muted @4xl:order-1">
          @if (isLoading()) {
            Loading...
          }
          @if (cursor() !== undefined) {
            Cursor: {{ grouped(cursor() ?? 0) }}
          }
        </span>
      </div>
      <div class="flex min-h-6 flex-wrap items-center gap-x-1.5 gap-y-1">
        <span class="text-muted @max-xs:sr-only">Viewing:</span>
        @if (isEditing()) {
          <form class="contents" (submit)="$event.preventDefault(); submitRegion(field.value)">
            <input
              #field
              class="input w-44 font-mono input-xs"
              placeholder="chr1:1000-2000"
              aria-label="Region"
              spellcheck="false"
              [attr.aria-invalid]="!!mistake()"
              [value]="typedRegion()"
              (keydown.escape)="$event.stopPropagation(); stopEditing()"
            />
            <button class="btn btn-primary btn-xs">OK</button>
            <button type="button" class="btn btn-xs" (click)="stopEditing()">Cancel</button>
          </form>
        } @else {
          <span class="font-medium wrap-anywhere">
            {{ shown.chr }} : {{ grouped(shown.start) }} - {{ grouped(shown.end) }}
            <span class="font-normal text-muted">({{ grouped(shown.end - shown.start) }} bp)</span>
          </span>
          <button #edit type="button" class="link text-xs link-primary link-hover" (click)="startEditing()">
            edit
          </button>
        }
      </div>
      <div class="flex items-center gap-1 @xl:ml-auto @4xl:order-2">
        <button type="button" class="btn btn-square btn-xs" aria-label="Move left" (click)="scroll(-0.2)">&lt;</button>
        <button type="button" class="btn btn-square btn-xs" aria-label="Move right" (click)="scroll(0.2)">&gt;</button>
        <button type="button" class="btn btn-square btn-xs" aria-label="Zoom out" (click)="zoom(0.8)">-</button>
        <button type="button" class="btn btn-square btn-xs" aria-label="Zoom in" (click)="zoom(1.2)">+</button>
        <label class="ml-1 flex cursor-pointer items-center gap-1.5">
          <input
            #mane
            type="checkbox"
            role="switch"
            class="toggle toggle-primary toggle-xs"
            [checked]="onlyMane()"
            (change)="onlyMane.set(mane.checked)"
          />
          Only MANE transcripts
        </label>
      </div>
    </div>
    <app-inline-error class="mt-1" [text]="mistake()" />
  `,
})
export class RegionControls {
  readonly region = input.required<Region>();
  /**
   * Undefined hides the position, while 0 is still shown, because the template compares with
   * undefined.
   */
  readonly cursor = input<number>();
  readonly isLoading = input(false);
  readonly onlyMane = model.required<boolean>();
  readonly regionChange = output<Region>();

  private readonly field = viewChild<ElementRef<HTMLInputElement>>('field');
  private readonly editButton = viewChild<ElementRef<HTMLElement>>('edit');

  protected readonly isEditing = signal(false);
  /**
   * The text the form starts with; typing does not write back to it. It keeps its value after the
   * form closes, which the focus effect relies on.
   */
  protected readonly typedRegion = signal('');
  /**
   * Empty means no mistake. The same text marks the input as invalid and fills the error line.
   */
  protected readonly mistake = signal('');
  /**
   * A template reaches only members of its class, so the imported function is exposed here.
   */
  protected readonly grouped = grouped;

  constructor() {
    // The form and the button that opens it replace each other, and hand the focus on.
    afterRenderEffect(() => {
      const field = this.field()?.nativeElement;
      // The text is empty until the first edit, so the page does not lose its focus to this
      // component on load. Later the field takes the focus when the form opens, and the edit
      // button when it closes.
      if (this.typedRegion()) (field ?? this.editButton()?.nativeElement)?.focus();
      field?.select();
    });
  }

  protected startEditing(): void {
    const { chr, start, end } = this.region();
    // A window may have fractions or begin below 0. Rounding outward keeps all of it: 1000.4 to
    // 1999.2 becomes 1000-2000, and a start of -12.5 becomes 0.
    this.typedRegion.set(`${chr}:${Math.max(0, Math.floor(start))}-${Math.ceil(end)}`);
    this.isEditing.set(true);
  }

  protected stopEditing(): void {
    this.isEditing.set(false);
    this.mistake.set('');
  }

  protected submitRegion(text: string): void {
    const region = readTypedWindow(text);
    // A string is the reason why the text was not understood; anything else is the region.
    // Returning here keeps the form and the typed text.
    if (typeof region === 'string') return this.mistake.set(region);
    this.regionChange.emit(region);
    this.stopEditing();
  }

  protected scroll(fraction: number): void {
    // The sign gives the direction: for a window 1000 wide, -0.2 asks for a shift of -200.
    this.show(moved(this.region(), widthOf(this.region()) * fraction));
  }

  protected zoom(factor: number): void {
    this.show(zoomed(this.region(), factor));
  }

  private show({ start, end }: Span): void {
    // Only start and end are taken from the result, and the chromosome comes from the current
    // region. No limits are applied here.
    this.regionChange.emit({ chr: this.region().chr, start, end });
  }
}
