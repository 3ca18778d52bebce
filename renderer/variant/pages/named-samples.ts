/*
 * Lists samples that share a name as links, so that the reader can choose one. The host passes the
 * samples in and hears of a click through `picked`, while the link itself leads to the sample. A
 * sample without `shared` is labelled as the reader's own; others show their owner and
 * organization, or the organization alone.
 */
import { Component, input, output } from '@angular/core';
import { RouterLink } from '@angular/router';
import { MOST_NAMESAKES, type NamedSample } from '#shared/api/variants';
import { AppDatePipe } from '../../frame/format/app-date-pipe';

/** Samples of one name, told apart by whose they are and when they came. */
@Component({
  selector: 'app-named-samples',
  imports: [AppDatePipe, RouterLink],
  template: `
    <p role="status" class="px-2 py-1 font-medium">Several samples have this name. Which one do you mean?</p>
    <ul>
      @for (sample of samples(); track sample.publicId) {
        <li>
          <a
            class="popup-item flex-wrap justify-between gap-x-4 gap-y-0"
            [routerLink]="['/sample2', sample.publicId]"
            (click)="picked.emit()"
          >
            <span class="min-w-0 wrap-anywhere">
              <span class="mr-1 font-medium text-primary">{{ sample.name }}</span>
              @if (!sample.shared) {
                your own
              } @else if (sample.shared.owner) {
                by {{ sample.shared.owner }}, shared with {{ sample.shared.organization }}
              } @else {
                of {{ sample.shared.organization }}
              }
            </span>
            <span class="text-muted">{{ sample.createdDate | appDate }}</span>
          </a>
        </li>
      }
    </ul>
    @if (samples().length === most) {
      <p class="px-2 py-1 text-muted">Only the first {{ most }} are listed.</p>
    }
  `,
})
export class NamedSamples {
  readonly samples = input.required<readonly NamedSample[]>();
  /**
   * Carries no value: a host learns that a choice was made, not which one.
   */
  readonly picked = output();

  /**
   * A list exactly as long as this limit is taken to be cut off and gets the closing note.
   */
  protected readonly most = MOST_NAMESAKES;
}
