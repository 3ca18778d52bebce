/*
 * Shows one saved classification, with links to edit it and a button that deletes or restores it.
 * The id input drives the resource, and the template draws the record once there is a value and a
 * load state until then. Deleting does not leave the page: the record that the server sends back
 * replaces the shown one, and its deletedDate then turns the button's text and its next action
 * round. Criteria changed in the embedded classifier do not come back to this record.
 */
import { Component, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import type { SavedAcmgClassification } from '#shared/saved-classification';
import { variantText } from '#shared/variant-text';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { SingleClicksDirective } from '../../frame/directives/single-clicks';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { action } from '../../frame/loading/action';
import { LoadState } from '../../frame/loading/load-state';
import { Page } from '../../frame/widgets/page';
import { Section } from '../../frame/widgets/section';
import { evaluatedText } from '../core/classification-state';
import { AcmgClassifierComponent } from '../widgets/acmg-classifier';
import { PageMyAcmgService } from './page-my-acmg-service';
import { injectReportingFailure } from '../../frame/loading/reporting-failure';

@Component({
  selector: 'app-page-my-acmg-show',
  imports: [AcmgClassifierComponent, AppDatePipe, LoadState, Page, RouterLink, Section, SingleClicksDirective],
  template: `
    @if (record.hasValue()) {
      @let saved = record.value();
      <app-page [heading]="'ACMG for ' + variantText(saved)">
        <p appSingleClicks class="-mt-3 wrap-anywhere text-muted">
          {{ saved.user.name }}, {{ saved.createdDate | appDate }} |
          <a class="link link-primary" routerLink="/acmg/edit" rel="nofollow" [queryParams]="{ id: saved.id }">edit</a>
          |
          <button type="button" class="link link-primary" (click)="toggleDeleted.run(saved)">
            {{ saved.deletedDate ? 'undelete' : 'delete' }}
          </button>
          |
          <a class="link link-primary" [routerLink]="['/variant/hg38', variantText(saved)]">variant details</a>
        </p>
        <app-section>
          <dl class="grid grid-cols-[auto_minmax(0,1fr)] gap-x-4 gap-y-2 wrap-anywhere">
            <dt class="text-muted">Comment:</dt>
            <dd class="whitespace-pre-line" [textContent]="saved.classificationResult.summary"></dd>
            <dt class="text-muted">Phenotype:</dt>
            <dd>{{ saved.phenotype }}</dd>
            @if (saved.deletedDate) {
              <dt class="text-error">Deleted date:</dt>
              <dd class="text-error">{{ saved.deletedDate | appDate }}</dd>
            }
            <dt class="text-muted">Samples:</dt>
            <dd>{{ saved.sampleIds.join(',') }}</dd>
          </dl>
        </app-section>
        <app-section>
          <p class="mb-2 text-muted">{{ evaluatedText(saved.classificationResult.details) }}</p>
          <app-acmg-classifier [classification]="saved.classificationResult" />
          <p class="mt-3 text-xs text-muted">Criteria that you change here are only tried out, and are not saved.</p>
        </app-section>
      </app-page>
    } @else {
      <app-load-state failed="The classification could not be loaded." [of]="record" />
    }
  `,
})
export class PageMyAcmgShowComponent {
  private readonly pageMyAcmgService = inject(PageMyAcmgService);
  private readonly reportingFailure = injectReportingFailure();

  readonly id = input<string>();

  /**
   * A template reaches only members of its class, so the imported functions are held as fields.
   */
  protected readonly variantText = variantText;
  protected readonly evaluatedText = evaluatedText;
  /**
   * An absent or empty id becomes undefined, which keeps the resource idle without a request. A
   * new id drops the answer still under way for the old one.
   */
  protected readonly record = rxResource({
    params: () => this.id() || undefined,
    stream: ({ params: id }) => this.pageMyAcmgService.fetchById(id),
  });

  /**
   * The direction comes from the record that was clicked, not from a flag of the page: with a
   * deletedDate it is restored, without one it is deleted. Each way has its own message for a
   * failure.
   */
  protected readonly toggleDeleted = action(async ({ id, deletedDate }: SavedAcmgClassification) => {
    const changed = await firstValueFrom(
      deletedDate
        ? this.reportingFailure('The classification was not restored.', this.pageMyAcmgService.undelete(id))
        : this.reportingFailure('The classification was not deleted.', this.pageMyAcmgService.delete(id)),
    );
    // Deleting may answer null, and then the shown record stays as it is. The address can also
    // change during the wait: if record 5 is deleted and the page has moved on to record 6, the
    // answer for 5 must not take its place. hasValue comes first because reading the value of a
    // failed resource throws.
    if (changed && this.record.hasValue() && this.record.value().id === id) this.record.set(changed);
  });

  constructor() {
    inject(SeoTagsService).noindexNofollow();
  }
}
