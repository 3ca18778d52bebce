/*
 * Passes all that is known of a variant to literatureLinks and turns the names and paths it
 * returns into full addresses. Any input may be absent, and with no links at all nothing is
 * rendered, not even the label.
 */
import { Component, computed, input } from '@angular/core';
import { environment } from '../../frame/boot/environment';
import { LinkList } from '../links/link-list';
import { literatureLinks } from './literature-links';

/**
 * Maps a link's name to its key in environment.outsideResources. The constant types let the
 * compiler check both lookups, so a name that literatureLinks can return needs an entry here.
 */
const SITES = { 'Google Scholar': 'googleScholar', PubMed: 'pubmed', LitVar: 'ncbi' } as const;

@Component({
  selector: 'app-variant-literature-links',
  imports: [LinkList],
  host: { class: 'block' },
  template: `
    @if (links().length > 0) {
      <app-link-list label="Quick search links:" [links]="links()" />
    }
  `,
})
export class VariantLiteratureLinksComponent {
  /**
   * Genomic place, protein change and HGVS names are separate ways to describe the variant, and
   * each is handed on as it is, undefined included.
   */
  readonly chr = input<string>();
  readonly pos = input<number>();
  readonly ref = input<string>();
  readonly alt = input<string>();
  readonly aaRef = input<string>();
  readonly aaAlt = input<string>();
  readonly aaPos = input<number>();
  readonly hgvsCoding = input<string>();
  readonly hgvsProtein = input<string>();
  /** Without "rs". */
  readonly rs = input<string | number>();

  /**
   * The base address from the environment is put directly before the path, with nothing added
   * between them.
   */
  protected readonly links = computed(() =>
    literatureLinks({
      chr: this.chr(),
      pos: this.pos(),
      ref: this.ref(),
      alt: this.alt(),
      aaRef: this.aaRef(),
      aaAlt: this.aaAlt(),
      aaPos: this.aaPos(),
      hgvsCoding: this.hgvsCoding(),
      hgvsProtein: this.hgvsProtein(),
      rs: this.rs(),
    }).map(({ name, path }) => ({ label: name, href: environment.outsideResources[SITES[name]] + path })),
  );
}
