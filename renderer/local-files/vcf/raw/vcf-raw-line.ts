import { Component, computed, input } from '@angular/core';
import type { Run } from './vcf-body-lines';

const RUNS_PER_STRETCH = 200;

/**
 * One coloured line. A cohort's lines hold millions of runs between them, so each stretch
 * stays plain text until it is scrolled into view or holds the current match.
 */
@Component({
  selector: 'app-vcf-raw-line',
  host: { class: 'flex px-3 whitespace-pre' },
  template: `
    @for (stretch of stretches(); track $index) {
      @defer (on viewport; when (eager() && $first) || stretch.matches.includes(currentMatch())) {
        <span>
          @for (run of stretch.runs; track $index) {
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
  readonly runs = input.required<readonly Run[]>();
  readonly currentMatch = input(-1);
  /** The line starts on screen, so it is coloured without waiting to be seen. */
  readonly eager = input(false);

  protected readonly stretches = computed(() =>
    Array.from({ length: Math.ceil(this.runs().length / RUNS_PER_STRETCH) }, (_, at) => {
      const runs = this.runs().slice(at * RUNS_PER_STRETCH, (at + 1) * RUNS_PER_STRETCH);
      return { runs, text: runs.map((run) => run.text).join(''), matches: runs.flatMap((run) => run.match ?? []) };
    }),
  );
}
