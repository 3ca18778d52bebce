/*
 * Builds one search subject from the inputs, either an rs number or a full place, and shows the
 * publications found for it. A change of subject starts a new request in the browser and sets the
 * page count back to 1. The first answer carries the ids of the hits along with the first entries,
 * so further pages are cut from that id list and only their entries are fetched. The object
 * identity of the subject ties these parts together: it triggers the reload, resets the page and
 * tells a late page from a current one.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { firstValueFrom } from 'rxjs';
import { injectIsBrowser } from '../../frame/boot/runtime-tokens';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { LoadState } from '../../frame/loading/load-state';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { litVarAddress, outside, pubmedAddress } from '../links/outside-address';
import { LitvarService, PUBLICATIONS_PER_PAGE } from './litvar-service';

/** The publications that mention a variant, found by its rs number or else by its place. */
@Component({
  selector: 'app-litvar',
  imports: [ExternalLinkComponent, InlineError, LoadState],
  host: { class: 'block space-y-2' },
  template: `
    <p class="text-muted">
      Below is the list of publications found by
      @if (subject(); as subject) {
        <app-external-link [href]="subject.href">LitVar</app-external-link> for {{ subject.name }}.
      }
    </p>
    @if (publications.hasValue()) {
      <ul class="space-y-2">
        @for (entry of publications.value().pubmeds; track $index) {
          <li>
            @if (entry.title) {
              <p>{{ entry.title }}</p>
              <p class="truncate text-xs text-muted">
                <app-external-link [href]="pubmedAddress(entry.id)">PMID{{ entry.id }}</app-external-link>
                | {{ entry.pubdate }} | {{ entry.medline_ta }} | {{ entry.authors }}
              </p>
            } @else {
              Not cached yet, visit
              <app-external-link [href]="pubmedAddress(entry.id)">PMID{{ entry.id }}</app-external-link>.
            }
            @if (entry.abstractText) {
              <details>
                <summary class="text-xs text-muted">Abstract</summary>
                {{ entry.abstractText }}
              </details>
            }
          </li>
        }
      </ul>
      @if (currentPage() < (publications.value().maxPage ?? 1)) {
        <app-inline-error [text]="loadMore.failure()" />
        <button type="button" class="btn btn-sm" [disabled]="loadMore.isRunning()" (click)="loadMore.run()">
          Load more (out of {{ publications.value().pmids?.length }} publications)
        </button>
      }
    } @else {
      <app-load-state
        [of]="publications"
        loading="Loading publications..."
        failed="The publications could not be loaded."
      />
    }
  `,
})
export class LitvarComponent {
  /** Without "rs". */
  readonly rs = input<string | number>();
  /**
   * These four count only when there is no rs number, and then all of them are needed. An empty
   * string or a position of 0 counts as not given.
   */
  readonly chr = input<string>();
  readonly pos = input<number>();
  readonly ref = input<string>();
  readonly alt = input<string>();

  private readonly litvarService = inject(LitvarService);
  /**
   * Outside the browser the resource gets no params and stays idle, so rendering on the server
   * sends no request.
   */
  private readonly isBrowser = injectIsBrowser();

  protected readonly pubmedAddress = pubmedAddress;
  /**
   * Name, address and request are made together, so the text, the link and the list are about the
   * same variant. An rs of 334 reads "rs334". Without it, 7, 100, A and G read "variant 7:100
   * A>G".
   */
  protected readonly subject = computed(() => {
    // Reading all five inputs up front makes each of them a dependency, so a change in any one
    // yields a new object.
    const [rs, chr, pos, ref, alt] = [this.rs(), this.chr(), this.pos(), this.ref(), this.alt()];
    if (rs) return { name: `rs${rs}`, href: litVarAddress(rs), find: () => this.litvarService.fetch2(rs) };
    if (!chr || !pos || !ref || !alt) return undefined;
    return {
      name: `variant ${chr}:${pos} ${ref}>${alt}`,
      href: outside('ncbi')`/research/litvar2/`,
      find: () => this.litvarService.fetchByVariant({ chr, pos, ref, alt }),
    };
  });
  /**
   * With undefined params the resource does not call its stream, so find is called only on a real
   * subject.
   */
  protected readonly publications = rxResource({
    params: () => (this.isBrowser ? this.subject() : undefined),
    stream: ({ params }) => params.find(),
  });
  /**
   * Counts the pages already shown, starting from 1, and falls back to 1 as soon as the subject is
   * a new object.
   */
  protected readonly currentPage = linkedSignal({ source: this.subject, computation: () => 1 });

  /**
   * Takes the subject, page and list before the request, so that the answer is joined to the state
   * it was asked for.
   */
  protected readonly loadMore = action(async () => {
    const [subject, page, shown] = [this.subject(), this.currentPage(), this.publications.value()];
    const size = shown?.size ?? PUBLICATIONS_PER_PAGE;
    // The page count starts from 1, so page * size is the index of the first id not yet shown.
    // With a size of 10 and page 1 this takes the ids at 10 to 19. A slice past the end is empty,
    // and the action then stops without a request.
    const ids = shown?.pmids?.slice(page * size, (page + 1) * size) ?? [];
    if (ids.length === 0) return;

    const { pubmeds = [] } = await firstValueFrom(this.litvarService.fetchPubmedsByIds(ids));
    // The inputs may have changed during the request. Without this check the old variant's entries
    // would be added to the new one's list.
    if (subject !== this.subject()) return;
    // The spread keeps pmids, size and maxPage, which the next run and the button's condition
    // still read.
    this.publications.set({ ...shown, pubmeds: [...(shown?.pubmeds ?? []), ...pubmeds] });
    // Counted only after the entries are in. A failed request leaves the page as it was, and the
    // next click asks for the same ids.
    this.currentPage.set(page + 1);
  }, 'No more publications could be loaded.');
}
