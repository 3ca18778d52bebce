/*
 * Looks up the carriers of one variant and, once the widget emits a second variant, those of the
 * pair. `vpc` feeds `position`, on which both the first request and `second` depend; the pair's
 * request needs both variants. Its result goes to the widget beside the first one, so a failed
 * pair lookup leaves the widget standing with a message below it.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { VariantPosition } from '#shared/variant-record';
import { variantText } from '#shared/variant-text';
import { ApiService } from '../../frame/api/api-service';
import { LoadState } from '../../frame/loading/load-state';
import { SamplesWidgetComponent } from './samples-widget';

/** Asks who carries the variant and, on request, who carries it together with a second one. */
@Component({
  selector: 'app-frequency-my-samples',
  imports: [LoadState, SamplesWidgetComponent],
  template: `
    @if (position(); as position) {
      @if (carriers.hasValue()) {
        <app-samples-widget
          [class.stale]="pair.isLoading()"
          [samples]="carriers.value()"
          [samplesTwoVariants]="pair.hasValue() ? pair.value() : undefined"
          [locus]="position.chr + ':' + position.pos"
          (secondVariantFilter)="second.set($event)"
          (clearFilter)="second.set(undefined)"
        />
        @if (pair.error()) {
          <app-load-state [of]="pair" failed="The samples with the second variant could not be loaded." />
        }
      } @else if (carriers.error()) {
        <app-load-state [of]="carriers" failed="The samples could not be loaded." />
      }
    } @else {
      <p class="text-faint">Not looked up: the variant has no known place in hg38.</p>
    }
  `,
})
export class FrequencyMySamplesComponent {
  readonly vpc = input<VariantPosition>();

  private readonly api = inject(ApiService);

  /** Another transcript brings a new record of the same variant, which must not end the filter. */
  protected readonly position = computed(this.vpc, {
    equal: (a, b) => (a && variantText(a)) === (b && variantText(b)),
  });
  /**
   * The template writes it, and each change of `position` sets it back to undefined, so a filter
   * never outlives the variant it was set for.
   */
  protected readonly second = linkedSignal<unknown, VariantPosition | undefined>({
    source: this.position,
    computation: () => undefined,
  });
  protected readonly carriers = rxResource({
    params: this.position,
    stream: ({ params }) => this.api.samplesByVariant(params),
  });
  protected readonly pair = rxResource({
    params: () => {
      const [vpc1, vpc2] = [this.position(), this.second()];
      // Undefined params keep the resource idle: nothing is asked until both variants are there,
      // and clearing the second one also drops the pair's value.
      return vpc1 && vpc2 && { vpc1, vpc2 };
    },
    stream: ({ params }) => this.api.samplesByTwoVariant(params),
  });
}
