/*
 * Shows mock variants and opens one panel for the row that was chosen. Opening stores the row,
 * resets the panel's state and places it by the row's rectangle; closing hides it first and clears
 * the content after the fade. One timer serves each closing, so opening, closing again and
 * destroying the component cancel it. Focus moves into the panel on opening and back to the row's
 * button on closing.
 */
import { PercentPipe } from '@angular/common';
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideCheck,
  lucideDna,
  lucideFileText,
  lucideFolderPlus,
  lucideMaximize2,
  lucideMessageSquare,
  lucideMinimize2,
  lucidePlus,
  lucideScale,
  lucideX,
} from '@ng-icons/lucide';
import { Mark } from '../../../frame/genetics/mark';
import { RovingFocus } from '../../../frame/widgets/roving-focus';
import { ScreenState } from '../../../frame/widgets/screen-state';
import { ToTop } from '../../parts/to-top';
import { generateMockData, getSignificanceBadgeClass, type OverlayMockVariant } from './overlay-variants';
import { FULL_SCREEN, type Placement, placePanel } from './panel-placement';

const FADE_MS = 300;

/** A table whose rows open a panel that stays tied to the row. */
@Component({
  selector: 'app-table-variant-overlay-mockup',
  imports: [Mark, NgIcon, PercentPipe, RovingFocus, ScreenState, ToTop],
  viewProviders: [
    provideIcons({
      lucideCheck,
      lucideDna,
      lucideFileText,
      lucideFolderPlus,
      lucideMaximize2,
      lucideMessageSquare,
      lucideMinimize2,
      lucidePlus,
      lucideScale,
      lucideX,
    }),
  ],
  host: { class: 'block', '(document:keydown.escape)': 'onEscape()' },
  templateUrl: './table-variant-overlay-mockup.component.html',
})
export class TableVariantOverlayMockup {
  private readonly injector = inject(Injector);
  private readonly panel = viewChild.required<ElementRef<HTMLElement>>('panel');
  private readonly drawerContent = viewChild<ElementRef<HTMLElement>>('drawerContent');

  /**
   * Drawn once for each component, so the random rows stay the same while it lives.
   */
  protected readonly variants = signal(generateMockData());
  protected readonly selectedVariant = signal<OverlayMockVariant | null>(null);
  protected readonly isOverlayOpen = signal(false);
  protected readonly isFullscreen = signal(false);
  protected readonly activeTab = signal<'notes' | 'details'>('notes');
  private readonly inlinePopoverStyle = signal<Placement | null>(null);
  /**
   * The inline placement is kept during full screen, so leaving it brings the panel back without
   * measuring again.
   */
  protected readonly popoverStyle = computed(() => (this.isFullscreen() ? FULL_SCREEN : this.inlinePopoverStyle()));
  protected readonly getSignificanceBadgeClass = getSignificanceBadgeClass;

  private row?: HTMLElement;
  private fading?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.fading));
  }

  protected openVariant(variant: OverlayMockVariant, row: HTMLElement): void {
    // Without this, a row opened within 300 ms of a closing would lose its content when the old
    // timer fires.
    clearTimeout(this.fading);
    this.row = row;
    this.selectedVariant.set(variant);
    this.isFullscreen.set(false);
    this.activeTab.set('notes');
    this.inlinePopoverStyle.set(placePanel(row.getBoundingClientRect(), innerHeight));
    this.isOverlayOpen.set(true);
    // The content element may not be drawn yet. If it is still there from another row, it starts
    // at the top again.
    this.drawerContent()?.nativeElement.scrollTo({ top: 0 });
    this.focusNext(this.panel().nativeElement);
  }

  protected onEscape(): void {
    // The listener is on the whole document, so without this test Escape would pull the focus to
    // the last row even with the panel closed.
    if (this.isOverlayOpen()) this.closeOverlay();
  }

  /** The content stays to be seen while the panel fades. */
  protected closeOverlay(): void {
    this.isOverlayOpen.set(false);
    clearTimeout(this.fading);
    // Full screen also ends only after the fade, or the panel would jump to its inline place while
    // still visible.
    this.fading = setTimeout(() => {
      this.selectedVariant.set(null);
      this.isFullscreen.set(false);
    }, FADE_MS);
    this.focusNext(this.row?.querySelector('button'));
  }

  /** What is covered or faded is inert until the next drawing. */
  private focusNext(element?: HTMLElement | null): void {
    // This runs from event handlers, outside an injection context, so the injector has to be
    // passed. Focusing must not scroll the page away from the row.
    afterNextRender(() => element?.focus({ preventScroll: true }), { injector: this.injector });
  }
}
