/*
 * Offers two ways to a gene: the autocomplete and a list of symbols by first letter. The query
 * parameters steer it: a change runs follow, where q leads on to the gene's page and l sets the
 * letter. That signal feeds the resource that loads the symbols. The letter links change nothing
 * themselves but the address, so a click comes back through follow as well.
 */
import { Component, inject, signal } from '@angular/core';
import { rxResource, takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, type ParamMap, Router, RouterLink } from '@angular/router';
import { PageGeneService } from '../../frame/api/page-gene-service';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { keepingLast } from '../../frame/loading/keeping-last';
import { LoadState } from '../../frame/loading/load-state';
import { Page } from '../../frame/widgets/page';
import { Section } from '../../frame/widgets/section';
import { GeneAutocomplete } from './gene-autocomplete';

@Component({
  selector: 'app-page-gene-path',
  imports: [GeneAutocomplete, LoadState, Page, RouterLink, Section],
  template: `
    <app-page heading="Genes">
      <div>
        <p class="mb-1 font-medium">Type gene symbol and search</p>
        <app-gene-autocomplete class="max-w-md" (symbolSelected)="onGeneSelected($event)" />
      </div>
      <p>Or select gene from list below. Click the first symbol letter.</p>
      <app-section flush>
        <nav aria-label="First letter" class="tab-row grid h-auto grid-cols-13 *:h-9 sm:grid-cols-26">
          @for (one of letters; track one) {
            <a
              routerLink="/gene"
              class="justify-center px-0"
              [queryParams]="{ l: one }"
              [attr.aria-current]="one === letter() ? 'page' : null"
            >
              {{ one }}
            </a>
          }
        </nav>
        @if (symbols.hasValue()) {
          <ul class="columns-3 p-4 leading-6 wrap-anywhere" [class.stale]="symbols.isLoading()">
            @for (symbol of symbols.value(); track symbol) {
              <li><a class="link link-primary link-hover" [routerLink]="['/gene', 'hg38', symbol]">{{ symbol }}</a></li>
            }
          </ul>
        } @else {
          <app-load-state failed="The genes could not be loaded." [of]="symbols" />
        }
      </app-section>
    </app-page>
  `,
})
export class PageGenePathComponent {
  private readonly geneService = inject(PageGeneService);
  private readonly seo = inject(SeoTagsService);
  private readonly router = inject(Router);

  protected readonly letters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ'.split('');
  /**
   * Undefined until a letter is in the address; a resource whose params are undefined stays idle
   * and does not call its stream.
   */
  protected readonly letter = signal<string | undefined>(undefined);
  protected readonly symbols = keepingLast(
    rxResource({ params: this.letter, stream: ({ params }) => this.geneService.listGeneseByPrefix(params) }),
  );

  constructor() {
    // The map emits again when the parameters change within this page; a snapshot would miss the
    // clicks on letters.
    inject(ActivatedRoute)
      .queryParamMap.pipe(takeUntilDestroyed())
      .subscribe((params) => this.follow(params));
  }

  protected onGeneSelected(symbol: string, genome = 'hg38'): void {
    void this.router.navigate(['/gene', genome, symbol]);
  }

  private follow(params: ParamMap): void {
    this.seo.setTitle('Search gene');
    this.seo.setDescription('Find information about genes at Mirevo, the Gene and Variant Data Aggregator.');
    const [query, letter] = [params.get('q'), params.get('l')];
    // A query wins over a letter when both are given.
    if (query) {
      // An absent or empty g has to become undefined, because a default parameter does not replace
      // null: ?q=BRCA1&g= goes to /gene/hg38/BRCA1.
      this.onGeneSelected(query, params.get('g') || undefined);
    } else if (letter) {
      // Asked for on letter lists alone, not on the bare search page or on the way to a gene.
      this.seo.noindexFollow();
      this.letter.set(letter);
    }
  }
}
