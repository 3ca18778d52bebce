/*
 * Keeps a list of open section positions and renders headers and bodies from it. The sections are
 * templates that the caller marks with the directive. A click on a header goes through `toggle`, a
 * call from outside through `show`, and a bound `openPanel` that names a section replaces the
 * list. All of them end in the one `open` signal, which holds indexes and not ids.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  contentChildren,
  Directive,
  inject,
  input,
  linkedSignal,
  TemplateRef,
  untracked,
} from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronRight } from '@ng-icons/lucide';

/**
 * Must sit on a template, since `TemplateRef` cannot be injected elsewhere.
 */
@Directive({ selector: '[appAccordionItem]' })
export class AccordionItemDirective {
  readonly template = inject(TemplateRef);
  readonly title = input.required<string>();
  readonly icon = input('');
  readonly panelId = input('');
}

/** Collapsible sections that share the height of a side panel. A section's content exists only while it is open. */
@Component({
  selector: 'app-accordion',
  imports: [NgIcon, NgTemplateOutlet],
  viewProviders: [provideIcons({ lucideChevronRight })],
  host: { class: 'flex h-full min-h-0 max-w-full flex-col', '[style.width.px]': 'width()' },
  template: `
    @for (panel of panels(); track panel) {
      @let isOpen = open().includes($index);
      <button
        type="button"
        class="group flex shrink-0 items-center gap-1.5 bg-base-200 px-2 text-left hover:bg-base-300"
        [class.border-b]="isOpen || !$last"
        [class.text-primary]="isOpen"
        [style.height.px]="headerHeight()"
        [attr.aria-expanded]="isOpen"
        (click)="toggle($index)"
      >
        <ng-icon name="lucideChevronRight" size="14" class="transition-transform" [class.rotate-90]="isOpen" />
        @if (panel.icon()) {
          <span class="glyph" aria-hidden="true">{{ panel.icon() }}</span>
        }
        <span class="flex-1 truncate text-2xs font-semibold tracking-wide uppercase">{{ panel.title() }}</span>
        @if (showBadges()) {
          <span class="invisible size-4 rounded-full bg-base-100 text-center text-2xs group-hover:visible">{{
            $index + 1
          }}</span>
        }
      </button>
      @if (isOpen) {
        <div
          role="region"
          class="min-h-0 flex-1 overflow-y-auto"
          [class.border-b]="!$last"
          [attr.aria-label]="panel.title()"
        >
          <ng-container [ngTemplateOutlet]="panel.template" />
        </div>
      }
    }
  `,
})
export class AccordionComponent {
  readonly width = input(300);
  readonly height = input(400);
  readonly headerHeight = input(35);
  readonly showBadges = input(false);
  readonly initiallyOpen = input<readonly number[]>([0]);
  readonly openPanel = input<string | null>();
  readonly mode = input<'single' | 'multiple'>('multiple');

  protected readonly panels = contentChildren(AccordionItemDirective);

  /**
   * A new object each time, so it never equals the last one: when `openPanel` or the panels
   * change, `open` is computed anew even if the position is the same number.
   */
  private readonly requested = computed(() => ({ position: this.positionOf(this.openPanel()) }));

  protected readonly open = linkedSignal<{ position: number }, readonly number[]>({
    source: this.requested,
    // Position 1 gives [1], whatever was open before. With -1, for no name or an unknown one, the
    // previous list stays. Only the first run turns to `initiallyOpen`, cut to one entry in single
    // mode and read untracked, so that later changes to it open nothing.
    computation: ({ position }, previous) => {
      if (position >= 0) return [position];
      return (
        previous?.value ?? untracked(() => this.initiallyOpen().slice(0, this.mode() === 'single' ? 1 : undefined))
      );
    },
  });

  /** Opens a section alone, also the one that `openPanel` already names. */
  show(panelId: string): void {
    // An unknown id leaves the sections as they are.
    const position = this.positionOf(panelId);
    if (position >= 0) this.open.set([position]);
  }

  protected toggle(position: number): void {
    // In multiple mode with [0, 2] open, a click on 2 leaves [0] and a click on 1 gives [0, 2, 1].
    // In single mode a click on 1 gives [1], and a second one leaves nothing open.
    const others = this.mode() === 'single' ? [] : this.open().filter((other) => other !== position);
    this.open.set(this.open().includes(position) ? others : [...others, position]);
  }

  /**
   * Gives -1 when no section matches. An empty id is turned away first, because sections without a
   * `panelId` carry the empty string and would match it.
   */
  private positionOf(panelId: string | null | undefined): number {
    return panelId ? this.panels().findIndex((panel) => panel.panelId() === panelId) : -1;
  }
}
