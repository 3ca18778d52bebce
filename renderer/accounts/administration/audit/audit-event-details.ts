/*
 * Shows one audit event in a side panel that behaves like a small dialog for the keyboard. It
 * takes the focus when it appears, and gives it back before it tells its parent that it is closed.
 */
import { afterNextRender, Component, computed, DOCUMENT, ElementRef, inject, input, output } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { AuditEvent } from '#shared/audit-event';

/** Slides in over the right edge of the results. */
@Component({
  selector: 'app-audit-event-details',
  imports: [RouterLink],
  host: {
    class:
      'absolute inset-y-0 right-0 flex w-md max-w-full flex-col border-l bg-floating wrap-anywhere shadow-floating outline-none motion-safe:transition-transform starting:translate-x-full',
    role: 'complementary',
    'aria-label': 'Event details',
    tabindex: '-1',
    '(keydown.escape)': 'close()',
  },
  templateUrl: './audit-event-details.component.html',
})
export class AuditEventDetails {
  /**
   * Read while the panel is being built, before it takes the focus itself.
   */
  private readonly opener = inject(DOCUMENT).activeElement;

  readonly event = input.required<AuditEvent>();
  readonly closed = output();

  /**
   * Strings stay as they are and other values become JSON, so ['A'] reads ["A"]. Sorting by key
   * keeps the order steady between events.
   */
  protected readonly metadata = computed(() =>
    Object.entries(this.event().metadata ?? {})
      .map(([key, value]) => ({ key, text: typeof value === 'string' ? value : JSON.stringify(value) }))
      .sort((a, b) => (a.key < b.key ? -1 : 1)),
  );

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    afterNextRender(() => nativeElement.focus({ preventScroll: true }));
  }

  protected close(): void {
    if (this.opener instanceof HTMLElement) this.opener.focus({ preventScroll: true });
    this.closed.emit();
  }
}
