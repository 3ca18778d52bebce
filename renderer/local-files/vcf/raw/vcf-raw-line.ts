/*
 * Draws one data line as coloured runs, with the search matches marked. The line is cut into
 * stretches, and a stretch's runs are worked out when its deferred block is drawn, which spares
 * long lines most of that work at first. Match numbers go on from firstMatch, so they can be
 * compared with a current match counted over the whole body.
 */
import { Component, computed, input } from '@angular/core';
import { holdsMatch, parseBodyLine, PLAIN_LAYOUT } from './vcf-body-lines';

/** One coloured line. Its further stretches stay plain text until they are scrolled into view or hold the current match. */
@Component({
  selector: 'app-vcf-raw-line',
  host: { class: 'flex px-3 whitespace-pre' },
  template: `
    @for (stretch of stretches(); track $index) {
      @defer (on viewport; when $first || holdsMatch(stretch, currentMatch())) {
        <span>
          @for (run of stretch.runs(); track $index) {
            @if (run.match === undefined) {
              <span [class]="run.look" [attr.title]="run.tooltip">{{ run.text }}</span>
            } @else {
              <mark
                class="scroll-mx-16 scroll-my-10 rounded-xs"
                [class]="
                  run.match === currentMatch() ? 'bg-primary text-primary-content' : 'bg-warning/30 text-inherit'
                "
                [attr.aria-current]="run.match === currentMatch() || null"
                [attr.title]="run.tooltip"
                >{{ run.text }}</mark
              >
            }
          }
        </span>
      } @placeholder {
        <span class="text-muted">{{ stretch.text }}</span>
      }
    }
  `,
})
export class VcfRawLine {
  readonly line = input.required<string>();
  readonly layout = input(PLAIN_LAYOUT);
  readonly query = input('');
  /**
   * The number of matches on the lines above, as the body view counts them.
   */
  readonly firstMatch = input(0);
  readonly currentMatch = input(-1);

  protected readonly holdsMatch = holdsMatch;
  /**
   * The inner computed puts off each stretch's runs until the template reads them, and then keeps
   * them. The current match is not read here, so stepping between matches does not parse the line
   * again.
   */
  protected readonly stretches = computed(() =>
    parseBodyLine(this.line(), this.layout(), this.query(), this.firstMatch()).map((stretch) => ({
      ...stretch,
      runs: computed(() => stretch.runs()),
    })),
  );
}
