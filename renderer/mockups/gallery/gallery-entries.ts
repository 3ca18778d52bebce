import type { Type } from '@angular/core';
import { IdeogramHorizontalComponent } from '../../genome/ideogram/ideogram-horizontal';
import { HpoAutosuggest } from '../../submission/hpo/hpo-autosuggest';
import { PedigreeChartComponent } from '../submission/pedigree/pedigree-chart';
import { WorkspaceVariantsListComponent } from './workspace-variants-list/workspace-variants-list';

export interface GalleryEntry {
  label: string;
  key: string;
  /** A component that comes with the gallery, or the way to one that is fetched when it is first shown. */
  component: Type<unknown> | { load: () => Promise<Type<unknown>> };
  /** Constants: made anew at each drawing, they would reset what is shown. */
  inputs?: Record<string, unknown>;
}

export const GALLERY_ENTRIES: readonly GalleryEntry[] = [
  {
    label: 'Protein Viewer',
    key: 'protein-viewer',
    component: {
      load: async () => (await import('../../transcript-viewer/protein-viewer/protein-viewer')).ProteinViewerComponent,
    },
  },
  {
    label: 'Protein Viewer 2',
    key: 'protein-viewer-2',
    component: { load: async () => (await import('./protein-viewer-2')).ProteinViewer2 },
  },
  { label: 'Pedigree Chart', key: 'pedigree', component: PedigreeChartComponent },
  { label: 'HPO Autosuggest', key: 'hpo-autosuggest', component: HpoAutosuggest },
  {
    label: 'Ideogram Horizontal',
    key: 'ideogram-horizontal',
    component: IdeogramHorizontalComponent,
    inputs: {
      chromosomeName: 'chr1',
      highlightRegion: { start: 7_000_000, end: 8_000_000, label: 'CNV Region', type: 'loss' },
    },
  },
  { label: 'Workspace Variants List', key: 'workspace-variants-list', component: WorkspaceVariantsListComponent },
  {
    label: 'Transcript Mutation Effect Viewer',
    key: 'transcript-mutation-effect-viewer',
    component: {
      load: async () =>
        (await import('../../transcript-viewer/viewer/transcript-mutation-effect-viewer'))
          .TranscriptMutationEffectViewer,
    },
  },
  {
    label: 'Transcript Mutation Effect Viewer - Real Data',
    key: 'transcript-mutation-effect-viewer-real-data',
    component: {
      load: async () =>
        (await import('../../transcript-viewer/transcript-viewer-real-data')).TranscriptViewerRealDataComponent,
    },
  },
  {
    label: 'Gene Transcripts Chart',
    key: 'gene-transcripts-chart',
    component: {
      load: async () =>
        (await import('../variants/transcripts-chart/gene-transcripts-chart')).GeneTranscriptsChartComponent,
    },
  },
  {
    label: 'MaxEntScan Splice Strength Sequence',
    key: 'maxentscan-splice-strength-sequence',
    component: {
      load: async () =>
        (await import('../../tools/maxentscan-splice-strength-sequence')).MaxentscanSpliceStrengthSequenceComponent,
    },
  },
  {
    label: 'ClinVar Submission',
    key: 'clinvar-submission',
    component: {
      load: async () => (await import('../../tools/clinvar/clinvar-submission')).ClinvarSubmissionComponent,
    },
  },
  {
    label: 'User Profile Page',
    key: 'user-profile-page',
    component: {
      load: async () => (await import('./user-profile/user-profile-page')).UserProfilePageComponent,
    },
  },
  {
    label: 'App Kanban',
    key: 'app-kanban',
    component: {
      load: async () => (await import('./kanban/kanban')).KanbanComponent,
    },
  },
  {
    label: 'Workspace Report Design Mock',
    key: 'workspace-report-design-mock',
    component: {
      load: async () => (await import('./report-design/report-design-mock')).ReportDesignMockComponent,
    },
  },
  {
    label: 'Upload Sample Mockup',
    key: 'upload-sample-mockup',
    component: {
      load: async () =>
        (await import('../submission/sample-submission/upload-sample-mockup')).UploadSampleMockupComponent,
    },
  },
  {
    label: 'User Page Mockup',
    key: 'user-page-mockup',
    component: { load: async () => (await import('../samples/user-page-mockup')).UserPageMockupComponent },
  },
  {
    label: 'Query Builder Graphical Mockup',
    key: 'query-builder-graphical-mockup',
    component: {
      load: async () =>
        (await import('../submission/query-builder/query-builder-graphical-mockup'))
          .QueryBuilderGraphicalMockupComponent,
    },
  },
  {
    label: 'Table Variant Overlay Mockup',
    key: 'table-variant-overlay-mockup',
    component: {
      load: async () =>
        (await import('../variants/variant-overlay/table-variant-overlay-mockup')).TableVariantOverlayMockup,
    },
  },
  {
    label: 'Variants List VOI Mockup',
    key: 'variants-list-voi-mockup',
    component: {
      load: async () =>
        (await import('../variants/triage-board/variants-list-voi-mockup')).VariantsListVoiMockupComponent,
    },
  },
  {
    label: 'VCF Statistics Mockup',
    key: 'vcf-statistics-mockup',
    component: { load: async () => (await import('../samples/vcf-statistics-mockup')).default },
  },
  {
    label: 'Upload Samples Multi Mockup',
    key: 'upload-samples-multi-mockup',
    component: {
      load: async () =>
        (await import('../submission/case-submission/upload-samples-multi-mockup')).UploadSamplesMultiMockupComponent,
    },
  },
];
