/*
 * Shows a fixed page that describes the pretend workspace, with a list of files filled from one
 * array and the remaining text written in the template.
 */
import { Component } from '@angular/core';

@Component({
  selector: 'app-sandbox-readme-view',
  host: { class: 'panel mx-auto flex max-w-3xl flex-col gap-4 px-6 py-5 wrap-anywhere' },
  template: `
    <header class="border-b pb-3">
      <h2 class="text-title">Project Documentation Readme</h2>
      <p class="text-muted">Mirevo Somatic Cohort Study</p>
    </header>
    <p>
      This repository contains regional target sequencing files mapping high-risk pathogenic markers for Hereditary
      Breast and Ovarian Cancer Syndrome (HBOC).
    </p>
    <section>
      <h3 class="eyebrow mb-1.5">Workspace Contents</h3>
      <ul class="list-disc space-y-1 pl-5">
        @for (file of contents; track file.name) {
          <li><strong>{{ file.name }}</strong> {{ file.description }}</li>
        }
      </ul>
    </section>
    <p class="rounded-field bg-selected px-3 py-2">
      <strong>Mirevo Sandbox Alert:</strong> This workspace leverages interactive mocked datasets. Variant coordinate
      ranges and depth values are generated dynamically to preview file formats.
    </p>
  `,
})
export class ReadmeView {
  /**
   * The names are written out here, not taken from WORKSPACE_FILES, so a renamed file must be
   * changed in both places. The colon belongs to the name because the template prints name and
   * description with just a space between them. Names are also the tracking keys, so they must
   * differ.
   */
  protected readonly contents = [
    { name: 'germline_variants.vcf:', description: 'Mapped single-nucleotide variant calls near BRCA1 locus bounds.' },
    { name: 'somatic_calls.vcf:', description: 'Highlighted deep tumor variants with low allele fractions.' },
    { name: 'brca_region.bam:', description: 'Nucleotide sequence reads mapped using GRCh38 genomic parameters.' },
    { name: 'target_regions.bed:', description: 'Captures structural genomic coordinates and intervals.' },
  ];
}
