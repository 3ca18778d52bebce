/*
 * Backs the hub's entry page: it hands fixed texts and configured addresses to the template, sets
 * the page's title and description, and turns a search into a navigation. The search itself
 * happens elsewhere, since this class merely passes the typed name on to the browse page as a
 * query parameter.
 */
import { Component, inject, signal } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { environment } from '../../frame/boot/environment';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { Section } from '../../frame/widgets/section';

/**
 * The heading is for people, while the name is a separate identifier: gnomAD is shown, but
 * gnomad-genomes4 is the name.
 */
const FEATURED = [
  { heading: 'ClinVar', name: 'clinvar', text: 'A comprehensive database of clinically relevant variants. Evergreen.' },
  {
    heading: 'gnomAD',
    name: 'gnomad-genomes4',
    text: 'A large-scale population database for allele frequencies.',
  },
  { heading: 'SpliceAI', name: 'spliceai', text: 'State of the Art Splicing Effect Predictor' },
  { heading: 'dbSNP', name: 'dbsnp', text: 'A collection of single nucleotide polymorphisms (SNPs).' },
];

const REASONS = [
  { heading: 'Easy to find', text: 'A single place for all the databases you need.' },
  {
    heading: 'Easy to parse',
    text: 'A standardized format—no more dealing with custom TSV files with unusual headers.',
  },
  {
    heading: 'Easy to use',
    text: 'If your variants are in VCF format, annotation is as simple as running one command.',
  },
  {
    heading: 'Easy to keep evergreen',
    text: 'A new version of a database is available? Just pull the latest version and annotate again.',
  },
];

@Component({
  selector: 'app-page-hub',
  imports: [ExternalLinkComponent, RouterLink, Section],
  host: { class: 'mx-auto flex w-full max-w-5xl flex-col gap-4 p-4 sm:p-6' },
  templateUrl: './page-hub.component.html',
})
export class PageHubComponent {
  private readonly router = inject(Router);

  /**
   * Read when search() runs, so typing alone does not navigate.
   */
  protected readonly searchQuery = signal('');
  protected readonly featured = FEATURED;
  protected readonly reasons = REASONS;
  protected readonly repositoryUrl = environment.clientRepositoryUrl;
  protected readonly docs = environment.hubDocs;

  /**
   * The tags are set during construction, as they depend on no input.
   */
  constructor() {
    const seoTags = inject(SeoTagsService);
    seoTags.setTitle('Mirevo Hub - genetic variant databases repository');
    seoTags.setDescription(
      'Mirevo Hub is a repository of genetic variant databases. Browse, search, and contribute to the community. Annotate your variants with ease using ClinVar, CADD and more.',
    );
  }

  /**
   * Searching for "clinvar" leads to /hub/_browse?name=clinvar. The leading slash makes the path
   * absolute, so it does not depend on the current route.
   */
  protected search(): void {
    const name = this.searchQuery();
    // Empty or blank text goes nowhere. The promise of the navigation is dropped on purpose, as
    // nothing here waits for its end.
    if (name.trim()) void this.router.navigate(['/hub/_browse'], { queryParams: { name } });
  }
}
