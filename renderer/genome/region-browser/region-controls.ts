import { afterRenderEffect, Component, type ElementRef, input, model, output, signal, viewChild } from '@angular/core';
import { InlineError } from '../../frame/loading/inline-error';
import { grouped, moved, readRegion, type Region, type Span, widthOf, zoomed } from './view-window';

/** Names the window, and changes it by a form and by buttons. */
@Component({
  selector: 'app-region-controls',
  imports: [InlineError],
  host: { class: 'flex flex-col gap-2' },
  template: `
    @let shown = region();
    <div class="flex min-h-7 flex-wrap items-center gap-x-2 gap-y-1">
      <span class="text-muted">Viewing:</span>
      @if (isEditing()) {
        <form class="contents" (submit)="$event.preventDefault(); submitRegion(field.value)">
          <input
            #field
            class="input w-60 max-sm:w-40 font-mono input-sm"
            placeholder="chr1:1000-2000"
            aria-label="Region"
            spellcheck="false"
            [attr.aria-invalid]="!!mistake()"
            [value]="typedRegion()"
            (keydown.escape)="$event.stopPropagation(); stopEditing()"
          />
          <button class="btn btn-primary btn-sm">OK</button>
          <button type="button" class="btn btn-sm" (click)="stopEditing()">Cancel</button>
        </form>
      } @else {
        <span class="font-medium wrap-anywhere">
          {{ shown.chr }} : {{ grouped(shown.start) }} - {{ grouped(shown.end) }}
          <span class="font-normal text-muted">({{ grouped(shown.end - shown.start) }} bp)</span>
        </span>
        <button #edit type="button" class="link text-xs link-primary link-hover" (click)="startEditing()">edit</button>
      }
      <!-- Always there, or its coming would move the drawing under the pointer. -->
      <span class="ml-auto w-36 text-right whitespace-nowrap text-muted">
        @if (cursor() !== undefined) {
          Cursor: {{ grouped(cursor() ?? 0) }}
        }
        &nbsp;
      </span>
    </div>
    <app-inline-error [text]="mistake()" />
    <div class="flex flex-wrap items-center gap-1">
      <button type="button" class="btn btn-square btn-sm" aria-label="Move left" (click)="scroll(-0.2)">&lt;</button>
      <button type="button" class="btn btn-square btn-sm" aria-label="Move right" (click)="scroll(0.2)">&gt;</button>
      <button type="button" class="btn btn-square btn-sm" aria-label="Zoom out" (click)="zoom(0.8)">-</button>
      <button type="button" class="btn btn-square btn-sm" aria-label="Zoom in" (click)="zoom(1.2)">+</button>
      <label class="ml-3 flex cursor-pointer items-center gap-2">
        <input
          #mane
          type="checkbox"
          role="switch"
          class="toggle toggle-primary toggle-sm"
          [checked]="onlyMane()"
          (change)="onlyMane.set(mane.checked)"
        />
        Only MANE transcripts
      </label>
    </div>
  `,
})
export class RegionControls {
  readonly region = input.required<Region>();
  readonly cursor = input<number>();
  readonly onlyMane = model.required<boolean>();
  readonly regionChange = output<Region>();

  private readonly field = viewChild<ElementRef<HTMLInputElement>>('field');
  private readonly editButton = viewChild<ElementRef<HTMLElement>>('edit');

  protected readonly isEditing = signal(false);
  protected readonly typedRegion = signal('');
  protected readonly mistake = signal('');
  protected readonly grouped = grouped;

  constructor() {
    // The form and the button that opens it replace each other, and hand the focus on.
    afterRenderEffect(() => {
      const field = this.field()?.nativeElement;
      if (this.typedRegion()) (field ?? this.editButton()?.nativeElement)?.focus();
      field?.select();
    });
  }

  protected startEditing(): void {
    const { chr, start, end } = this.region();
    this.typedRegion.set(`${chr}:${Math.max(0, Math.floor(start))}-${Math.ceil(end)}`);
    this.isEditing.set(true);
  }

  protected stopEditing(): void {
    this.isEditing.set(false);
    this.mistake.set('');
  }

  protected submitRegion(text: string): void {
    const region = readRegion(text);
    if (typeof region === 'string') return this.mistake.set(region);
    this.regionChange.emit(region);
    this.stopEditing();
  }

  protected scroll(fraction: number): void {
    this.show(moved(this.region(), widthOf(this.region()) * fraction));
  }

  protected zoom(factor: number): void {
    this.show(zoomed(this.region(), factor));
  }

  private show({ start, end }: Span): void {
    this.regionChange.emit({ chr: this.region().chr, start, end });
  }
}
