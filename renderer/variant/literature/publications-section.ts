/*
 * Decides what a reader gets to see about publications, from the installed data and the sign-in.
 * Where the data set is missing or partial, it says so and still offers the search links, signed
 * in or not. Where it is complete, a confirmed user gets the links and, for a variant with a
 * position, the LitVar list; others get the notice to log in. The list is deferred until its
 * placeholder scrolls into view, so its request waits until then.
 */
import { Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { StandardAnnotationField } from '#shared/standard-annotation-field';
import type { VariantSearchResult } from '#shared/variant-record';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Notice } from '../../frame/widgets/notice';
import { missingData } from '../missing-data';
import { NotInstalled } from '../not-installed';
import { annotatedText } from '../record-facts';
import { LitvarComponent } from './litvar';
import { VariantLiteratureLinksComponent } from './variant-literature-links';

@Component({
  selector: 'app-publications-section',
  imports: [LitvarComponent, NotInstalled, Notice, RouterLink, VariantLiteratureLinksComponent],
  template: `
    @let position = variant().position;
    @let effect = variant().details?.effects?.[0];
    <h3>Publications</h3>
    @if (missing(); as dataSet) {
      <app-not-installed [dataSet]="dataSet" />
    }
    <!-- Signing in guards the service's list. Where it has none, that would get the reader nothing. -->
    @if (missing() || user()?.confirmed) {
      <app-variant-literature-links
        [chr]="position?.chr"
        [pos]="position?.pos"
        [ref]="position?.ref"
        [alt]="position?.alt"
        [aaRef]="effect?.aaRef"
        [aaAlt]="effect?.aaAlt"
        [aaPos]="effect?.proteinStart"
        [hgvsCoding]="effect?.hgvsCoding"
        [hgvsProtein]="effect?.hgvsProtein"
        [rs]="rs()"
      />
      @if (!missing() && position) {
        @defer (on viewport) {
          <h4>LitVar</h4>
          <app-litvar [chr]="position.chr" [pos]="position.pos" [ref]="position.ref" [alt]="position.alt" />
        } @placeholder {
          <p class="text-muted">Loading publications...</p>
        }
      } @else if (!missing()) {
        <p class="text-faint">I don't know publications associated with this variant yet.</p>
      }
    } @else {
      <app-notice tone="info" icon>
        You must be <a class="link link-primary" routerLink="/login">logged in</a> to view publications. This limit was
        set because tens of millions (!) of queries from AI bots are generated daily.
      </app-notice>
    }
  `,
})
export class PublicationsSectionComponent {
  readonly variant = input.required<VariantSearchResult>();

  /**
   * A signal, so the section changes over when the user signs in. The template asks for confirmed:
   * a user without it still gets the notice.
   */
  protected readonly user = inject(AppSignalStateService).user;
  /**
   * Also set when the data set is only partly installed, which is enough to leave out the list and
   * the sentence about unknown publications.
   */
  protected readonly missing = computed(() => missingData(this.variant(), 'publications'));
  /**
   * Goes to the search links only. The LitVar list is given the position instead and therefore
   * searches by place.
   */
  protected readonly rs = computed(() => annotatedText(this.variant(), StandardAnnotationField.RsDbsnp));
}
