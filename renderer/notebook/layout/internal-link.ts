/*
 * Gives a link a real href and decides on a plain click whether to open a workspace tab or
 * navigate. Both the href and the navigation come from the same computed segments, so they cannot
 * point to different screens.
 */
import { LocationStrategy } from '@angular/common';
import { computed, Directive, inject, input } from '@angular/core';
import { type Params, Router } from '@angular/router';
import { LayoutStore } from './layout-store';

/**
 * A link to a screen of the application: `<a [appInternalLink]="['/gene', 'hg38', symbol]">`.
 * In a workspace, a variant, gene or CNV opens as a tab, without the query parameters.
 */
@Directive({
  selector: 'a[appInternalLink]',
  host: { '[href]': 'href()', '(click)': 'follow($event)' },
})
export class InternalLink {
  readonly appInternalLink = input.required<readonly (string | null | undefined)[]>();
  readonly appInternalLinkQueryParams = input<Params>();

  private readonly router = inject(Router);
  private readonly locationStrategy = inject(LocationStrategy);
  private readonly layout = inject(LayoutStore, { optional: true });

  /**
   * Items may hold several segments, and empty ones vanish: '/variant', null, 'hg38/1-123-A-T'
   * becomes variant, hg38, 1-123-A-T.
   */
  private readonly segments = computed(() =>
    this.appInternalLink()
      .flatMap((item) => item?.split('/') ?? [])
      .filter(Boolean),
  );
  private readonly target = computed(() =>
    this.router.createUrlTree(['/', ...this.segments()], { queryParams: this.appInternalLinkQueryParams() }),
  );
  protected readonly href = computed(() =>
    this.locationStrategy.prepareExternalUrl(this.router.serializeUrl(this.target())),
  );

  protected follow(click: MouseEvent): void {
    // With a modifier key the browser acts on the href itself, for instance by opening a new
    // browser tab.
    if (click.ctrlKey || click.metaKey || click.shiftKey || click.altKey) return;
    click.preventDefault();

    // A tab needs all three segments; a link such as /gene/PAH has no id and falls through to the
    // router.
    const [kind, genome, id] = this.segments();
    if (this.layout && id && kind === 'variant') this.layout.openVariantTab(id, genome);
    else if (this.layout && id && kind === 'gene') this.layout.openGeneTab(id, genome);
    else if (this.layout && id && kind === 'cnv') this.layout.openCnvTab(id, genome);
    else void this.router.navigateByUrl(this.target());
  }
}
