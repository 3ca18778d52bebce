/*
 * Sums a gene up in a grid of small tiles, with a line below for what is not installed. A plain
 * function turns the record and a threshold frequency into the full list of tiles. The component
 * then splits that list by isMissing: tiles with data go into the grid, and the captions of the
 * others into the line. A value that is merely unknown keeps its tile and shows a dash.
 */
import { Component, computed, input } from '@angular/core';
import type { GeneSearchResult } from '#shared/gene-page';
import { formatAf } from '../gene/gene-figures';
import { isEnsemblTranscriptId } from '../gene/transcript-source';
import { clinvarGroupedCount, clinvarTopPhenotype, inheritanceModes } from './gene-summary';

/**
 * The template tracks tiles by caption, so captions must differ.
 */
interface Tile {
  caption: string;
  value?: string;
  isCut?: boolean;
  /**
   * When this holds entries, they take the place of the value. When it is empty or absent, the
   * value or a dash is shown.
   */
  counts?: { text: string; colour: string }[];
  /** Keeps a value that is taken from a part of the data from being read as the whole truth. */
  caveat?: string | false;
  /** Its data is not installed: the tile could only hold a dash. */
  isMissing?: boolean;
}

/**
 * The members match the keys of the grouped counts, and the order is the one in which the counts
 * are read.
 */
const GROUPS = [
  { member: 'pathogenic', label: 'P:', colour: 'text-pathogenic' },
  { member: 'uncertain', label: 'U:', colour: 'text-uncertain' },
  { member: 'benign', label: 'B:', colour: 'text-benign' },
] as const;

function tilesOf(record: GeneSearchResult, thresholdFreq: number | undefined): Tile[] {
  const { gene, genCcData, transcripts = [] } = record;
  const grouped = clinvarGroupedCount(gene.clinvarGeneSummary);
  // A scope on the summary marks the counts as coming from a part of ClinVar, which adds the
  // caveat and decides how a missing frequency is explained.
  const isPartOfClinvar = !!gene.clinvarGeneSummary?.scope;
  // Both a MANE and an Ensembl transcript may carry the mark, so Ensembl ids are passed over to
  // reach the other one. If only Ensembl's is marked, the tile says N/A.
  const primaryTranscriptId = transcripts.find(({ id, maneSelect }) => maneSelect && !isEnsemblTranscriptId(id))?.id;
  // Inheritance counts as missing only when neither GenCC nor CGD is there. If one of them is
  // present but names no mode, the joined text is empty and the tile shows a dash. A threshold
  // frequency of 0 is a value too, hence the comparison with undefined.
  return [
    { caption: 'Location', value: `chr${gene.chr ?? ''}:${gene.start ?? ''}-${gene.end ?? ''}`, caveat: 'hg38' },
    { caption: 'MANE Transcript', value: primaryTranscriptId ?? 'N/A' },
    {
      caption: 'ClinVar Variants',
      counts:
        grouped &&
        GROUPS.flatMap(({ member, label, colour }) =>
          grouped[member] ? { text: label + grouped[member], colour } : [],
        ),
      caveat: isPartOfClinvar && 'of six types, in the installed part',
    },
    { caption: 'Top Phenotype', value: clinvarTopPhenotype(record), isCut: true },
    {
      caption: 'pLI (Probability of LoF Intolerance)',
      value: gene.geneGnomadData?.pli?.toFixed(2),
    },
    { caption: 'LOEUF Score', value: gene.geneGnomadData?.oe_lof_upper?.toFixed(2) },
    {
      caption: 'Max Path. AF',
      value: thresholdFreq === undefined ? undefined : formatAf(thresholdFreq),
      isMissing: thresholdFreq === undefined && isPartOfClinvar,
    },
    {
      caption: 'Inheritance',
      value: inheritanceModes(record).join(', '),
      isMissing: !genCcData && !gene.geneCgdData,
    },
  ];
}

@Component({
  selector: 'app-summary-tiles',
  host: { class: 'block' },
  template: `
    <dl class="grid grid-cols-2 gap-2">
      @for (tile of tiles(); track tile.caption) {
        <div class="panel min-w-0 px-3 py-2">
          <dt class="mb-0.5 text-label text-muted">{{ tile.caption }}</dt>
          <dd class="flex flex-wrap items-baseline gap-x-2 font-medium">
            @for (count of tile.counts; track $index) {
              <span [class]="count.colour">{{ count.text }}</span>
            } @empty {
              <span [class]="tile.isCut ? 'truncate' : 'wrap-anywhere'" [title]="tile.value ?? ''">{{
                tile.value || '—'
              }}</span>
            }
            @if (tile.caveat) {
              <small class="text-xs font-normal text-faint">{{ tile.caveat }}</small>
            }
          </dd>
        </div>
      }
    </dl>
    @if (missing()) {
      <p class="mt-2 text-xs text-muted">Not part of this installation: {{ missing() }}</p>
    }
  `,
})
export class SummaryTiles {
  readonly record = input.required<GeneSearchResult>();
  /**
   * Stays undefined until the parent has a frequency to give. On a partial ClinVar the tile is
   * then listed as not installed, otherwise it shows a dash.
   */
  readonly thresholdFreq = input<number>();

  private readonly all = computed(() => tilesOf(this.record(), this.thresholdFreq()));
  protected readonly tiles = computed(() => this.all().filter(({ isMissing }) => !isMissing));
  /**
   * Empty when nothing is missing, which also hides the line in the template.
   */
  protected readonly missing = computed(() =>
    this.all()
      .flatMap(({ caption, isMissing }) => (isMissing ? caption : []))
      .join(', '),
  );
}
