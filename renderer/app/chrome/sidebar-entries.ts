/*
 * Holds the sidebar's links in display order and picks those that belong to the running build. The
 * list is constant, and filtering hands out the same entry objects each time.
 */
import {
  lucideDatabase,
  lucideFileUp,
  lucideFlaskConical,
  lucideHistory,
  lucideHouse,
  lucideList,
  lucideListChecks,
  lucideMapPin,
  lucideRows3,
  lucideSend,
  lucideUpload,
  lucideWrench,
  lucideDna,
} from '@ng-icons/lucide';

export interface SidebarEntry {
  label: string;
  target: string;
  /** The icon's SVG; without one the label's first letter stands in. */
  icon?: string;
  /**
   * Limits the entry to one build; left out, it shows in both.
   */
  build?: 'laboratory' | 'public';
  /**
   * 'struck' draws a line through the label and 'locked' adds a tag; the link works either way.
   */
  mark?: 'struck' | 'locked';
}

/**
 * Two entries lead to /samples, but they belong to different builds, so they do not appear
 * together.
 */
const ENTRIES: SidebarEntry[] = [
  { label: 'Main page', target: '/', icon: lucideHouse, build: 'laboratory' },
  { label: 'Samples', target: '/home', icon: lucideFlaskConical, build: 'laboratory' },
  { label: 'Samples 2', target: '/samples', icon: lucideFlaskConical, build: 'laboratory', mark: 'struck' },
  { label: 'Samples', target: '/samples', icon: lucideFlaskConical, build: 'public', mark: 'locked' },
  { label: 'Variants', target: '/my-variants', icon: lucideDna, build: 'laboratory' },
  { label: 'History', target: '/history', icon: lucideHistory },
  { label: 'Genes', target: '/gene' },
  { label: 'Annotate VCF', target: '/annotate-vcf', icon: lucideFileUp, build: 'laboratory' },
  { label: 'Annotate multiple', target: '/variant-multiple/hg38', icon: lucideRows3 },
  { label: 'Tools (Liftover, HGVS)', target: '/tools', icon: lucideWrench },
  { label: 'Variants by region', target: '/variants-by-region', icon: lucideMapPin, build: 'laboratory' },
  { label: 'Upload fastq', target: '/upload', icon: lucideUpload, build: 'laboratory' },
  { label: 'Variants Lists', target: '/variants-list', icon: lucideListChecks, build: 'laboratory' },
  { label: 'Genes Lists', target: '/genes-list', icon: lucideList, build: 'laboratory', mark: 'struck' },
  { label: 'Submit ClinVar', target: '/clinvar-submission', icon: lucideSend, build: 'laboratory' },
  { label: 'Annotations Hub', target: '/hub', icon: lucideDatabase, build: 'public' },
];

export function sidebarEntries(kwt: boolean): SidebarEntry[] {
  // Drops the other build's entries. With kwt true the 2 public ones go and 14 of 16 remain; with
  // false the 10 laboratory ones go and 6 remain.
  return ENTRIES.filter(({ build }) => build !== (kwt ? 'public' : 'laboratory'));
}
