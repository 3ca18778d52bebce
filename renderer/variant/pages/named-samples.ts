import { Component, input, output } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { NamedSample } from '#shared/api/variants';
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
            class="popup-item flex-wrap justify-between gap-x-4"
            [routerLink]="['/sample2', sample.publicId]"
            (click)="picked.emit()"
          >
            <span class="min-w-0 wrap-anywhere">
              <span class="font-medium text-primary">{{ sample.name }}</span>
              @if (!sample.shared) {
                of your own
              } @else if (sample.shared.owner) {
                of {{ sample.shared.owner }}, shared with {{ sample.shared.organization }}
              } @else {
                of {{ sample.shared.organization }}
              }
            </span>
            <span class="text-muted">{{ sample.createdDate | appDate }}</span>
          </a>
        </li>
      }
    </ul>
    <a
      class="link m-2 inline-block link-primary"
      routerLink="/samples"
      [queryParams]="{ sampleName: samples()[0]?.name }"
      (click)="picked.emit()"
    >
      Find them in the list of samples
    </a>
  `,
})
export class NamedSamples {
  readonly samples = input.required<readonly NamedSample[]>();
  readonly picked = output();
}
