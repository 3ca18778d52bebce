/*
 * Renders a fixed help text, without inputs or state, on entering variants, changing bases and
 * exon boundaries, zooming and panning. Nothing ties the text to the controls it describes, so a
 * change to them has to be repeated here.
 */
import { Component } from '@angular/core';

/**
 * A custom element is inline by default, and without the `block` class the width limit on the host
 * would have no effect.
 */
@Component({
  selector: 'app-viewer-help',
  host: { class: 'panel block max-w-4xl px-4 py-3 text-muted' },
  template: `
    <p>
      This viewer allows you to visualize the effects of mutations on transcript sequences and structures. It is useful
      to visualize the impact of splice site modifications (exon loss or intron retention) or effect of single or
      multiple InDels.
    </p>
    <ul class="mt-2 list-disc pl-5">
      <li>
        <b>Apply Variant 1:</b> Enter variants in the format <code>chr-pos-ref-alt</code> (e.g.
        <code>chr1-123456-A-T</code>) to show their impact on the transcript. You can apply multiple variants.
      </li>
      <li><b>Apply Variant 2:</b> Click on the Alt Seq track to see option to modify the nucleotide.</li>
      <li>
        <b>Change exon/intron / boundaries:</b> Click on the Alt Seq track for "Structure Actions", or use the Splicing
        tab in the Variants / Splicing panel.
      </li>
      <li>
        <b>Zoom &amp; Pan:</b> Use the buttons or ctrl + mouse wheel to zoom in/out, and click-drag to pan across the
        sequence.
      </li>
    </ul>
  `,
})
export class ViewerHelp {}
