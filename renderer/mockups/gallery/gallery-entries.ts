/*
 * Lists what the gallery can show, in a fixed order, as plain data. An entry holds either a
 * component class, a function that fetches one, or the name of a template in the page. Classes
 * imported at the top are loaded together with this module, while those behind a load function are
 * requested only when it is called. The list itself creates no component: whoever reads it has to
 * tell the three forms apart, wait for the promise where there is one, and hand over the inputs.
 */
import type { Type } from '@angular/core';
import { IdeogramHorizontalComponent } from '../../genome/ideogram/ideogram-horizontal';
import { HpoAutosuggest } from '../../submission/hpo/hpo-autosuggest';
import { ProteinViewerComponent } from '../../transcript-viewer/protein-viewer/protein-viewer';
import { PedigreeChartComponent } from '../submission/pedigree/pedigree-chart';
import { WorkspaceVariantsListComponent } from './workspace-variants-list/workspace-variants-list';

/**
 * Only label, key and component are required. An entry without inputs leaves the component with
 * its own defaults, so a component with required inputs needs them given here or in a template in
 * the page.
 */
export interface GalleryEntry {
  label: string;
  /**
   * Unique across the list, and written by hand rather than derived from the label: "Pedigree
   * Chart" has "pedigree", and "Toggle File Browser Mockup" has "file-browser-mockup". Give a new
   * entry a key that no other has.
   */
  key: string;
  /**
   * A component that comes with the gallery, or the way to one that is fetched when it is first shown.
   * What needs more than inputs has a template of its own in the page, under this name.
   */
  component: Type<unknown> | { load: () => Promise<Type<unknown>> } | 'transcript' | 'discussion';
  /** Constants: made anew at each drawing, they would reset what is shown. */
  inputs?: Record<string, unknown>;
  /** It asks for the handle of the dialog around it. */
  isDialog?: true;
}

/**
 * The readonly type stops entries from being added or replaced through this name, but it does not
 * freeze the objects inside. Two entries may share a module: "Samples List Page" and "Samples List
 * Mockup 2" take different classes from the same one, which is evaluated once.
 */
export const GALLERY_ENTRIES: readonly GalleryEntry[] = [
  { label: 'Protein Viewer', key: 'protein-viewer', component: ProteinViewerComponent },
  { label: 'Protein Viewer 2', key: 'protein-viewer-2', component: 'transcript' },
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
    label: 'Variants Table',
    key: 'variants-table',
    component: { load: async () => (await import('../../workspace/browser/variants-table')).VariantsTableComponent },
  },
  {
    label: 'Layout VScode',
    key: 'layout-vscode',
    component: {
      // The import resolves to the whole module, from which the one class is picked. Calling load
      // again is cheap, since a module that has loaded is kept and gives the same class.
      load: async () => (await import('../variants/layout-vscode/layout-vscode')).LayoutVscodeComponent,
    },
  },
  {
    label: 'Samples List Page',
    key: 'samples-list-page',
    component: { load: async () => (await import('../samples/samples-list-page')).SamplesListPageComponent },
  },
  {
    label: 'Transcript Mutation Effect Viewer',
    key: 'transcript-mutation-effect-viewer',
    component: {
      // Keep the path a plain string literal. The bundler has to read it at build time to split
      // off the module, and TypeScript needs it to know the exports.
      load: async () =>
        (await import('../../transcript-viewer/viewer/transcript-mutation-effect-viewer'))
          .TranscriptMutationEffectViewer,
    },
  },
  {
    label: 'Transcript Mutation Effect Viewer - Real Data',
    key: 'transcript-mutation-effect-viewer-real-data',
    component: {
      // A module of its own, separate from the entry above, so opening one of the two does not by
      // itself request the other's entry module.
      load: async () =>
        (await import('../../transcript-viewer/transcript-viewer-real-data')).TranscriptViewerRealDataComponent,
    },
  },
  {
    label: 'Variants Table Filter',
    key: 'variants-table-filter',
    component: {
      // The inputs below are matched by name only. Their type is a record of unknown values, so
      // the compiler does not notice when the component renames an input or changes its type; this
      // entry has to be changed by hand with it.
      load: async () => (await import('../../query/column-filter/variants-table-filter')).VariantsTableFilterComponent,
    },
    inputs: { columnKey: 'af_key', columnDataType: 'float', columnName: 'af_name' },
  },
  {
    label: 'Select Sample Autosuggest',
    key: 'select-sample-autosuggest',
    component: {
      // One step up stays within the mockups folder, while two steps up, as in the entry above,
      // reach the renderer's other folders. Watch the depth when a component moves from one to the
      // other.
      load: async () => (await import('../samples/select-sample-autosuggest')).SelectSampleAutosuggestComponent,
    },
  },
  {
    label: 'Gene Transcripts Chart',
    key: 'gene-transcripts-chart',
    component: {
      // Nothing here catches a failed import. The promise rejects, and the error goes to the
      // caller of load.
      load: async () =>
        (await import('../variants/transcripts-chart/gene-transcripts-chart')).GeneTranscriptsChartComponent,
    },
  },
  {
    label: 'Sidebar Accordion',
    key: 'sidebar-accordion',
    component: {
      // The class comes from the example-usage module and not from the accordion's own, and it is
      // shown without inputs.
      load: async () =>
        (await import('../submission/accordion/sidebar-accordion-example-usage')).SidebarAccordionExampleUsageComponent,
    },
  },
  {
    label: 'MaxEntScan Splice Strength Sequence',
    key: 'maxentscan-splice-strength-sequence',
    component: {
      // The brackets around the await are needed. A property access binds tighter than await, so
      // without them the class would be looked up on the promise instead of on the module.
      load: async () =>
        (await import('../../tools/maxentscan-splice-strength-sequence')).MaxentscanSpliceStrengthSequenceComponent,
    },
  },
  {
    label: 'ACMG Verdict Visualization',
    key: 'acmg-verdict-visualization',
    component: {
      // What is handed over is the class, not an instance. Creating it, and destroying it again,
      // is up to the place where it is shown.
      load: async () =>
        (await import('../../acmg/widgets/acmg-verdict-visualization')).AcmgVerdictVisualizationComponent,
    },
  },
  {
    label: 'ClinVar Submission',
    key: 'clinvar-submission',
    component: {
      // Because the import sits inside an arrow function, building the list requests nothing.
      // Written as a bare import it would start as soon as this module is evaluated.
      load: async () => (await import('../../tools/clinvar/clinvar-submission')).ClinvarSubmissionComponent,
    },
  },
  {
    label: 'Notifications List (Page)',
    key: 'notifications-list',
    component: {
      // This is the list component itself. The dropdown in the next entry is reached through a
      // demo component in the gallery's own folder.
      load: async () => (await import('../../accounts/notifications/notifications-list')).NotificationsListComponent,
    },
  },
  {
    label: 'Notifications Dropdown (Header)',
    key: 'notifications-dropdown',
    component: { load: async () => (await import('./notifications-header-demo')).NotificationsHeaderDemo },
  },
  {
    label: 'Genome Wide Scatter Plot',
    key: 'genome-wide-scatter-plot',
    component: {
      load: async () =>
        (await import('../../genome/signal-viewers/genome-wide/genome-wide-scatter-plot'))
          .GenomeWideScatterPlotComponent,
    },
  },
  {
    label: 'User Profile Page',
    key: 'user-profile-page',
    component: {
      // Lying next to this module does not make a component part of the first load; only a static
      // import does. If a module that is loaded at the start imports this one statically, the
      // split is lost.
      load: async () => (await import('./user-profile/user-profile-page')).UserProfilePageComponent,
    },
  },
  {
    label: 'Evidence Registry Landing Page',
    key: 'evidence-registry-landing-page',
    component: {
      load: async () =>
        (await import('../submission/evidence-registry/evidence-registry-landing-page'))
          .EvidenceRegistryLandingPageComponent,
    },
  },
  {
    label: 'Layout Example',
    key: 'layout-example',
    component: {
      // Not to be confused with "Layout VScode" further up, which has a folder and a class of its
      // own.
      load: async () => (await import('../variants/layout-example/layout-example')).LayoutExampleComponent,
    },
  },
  {
    label: 'Workspace Manager',
    key: 'workspace-manager',
    component: {
      // The one entry with isDialog. The flag's type is true and not boolean, so other entries
      // leave it out instead of setting it to false. The sample id is a fixed one and is passed as
      // it stands.
      load: async () => (await import('../../notebook/manager/workspace-manager')).WorkspaceManagerComponent,
    },
    inputs: { samplePublicId: 'smp_0nw43h250ht98f' },
    isDialog: true,
  },
  { label: 'Discussion Thread', key: 'discussion-thread', component: 'discussion' },
  {
    label: 'App Kanban',
    key: 'app-kanban',
    component: {
      // The module path is relative to this file, so moving the list to another folder means
      // changing every import in it.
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
    label: 'Samples List Mockup 2',
    key: 'samples-list-mockup-2',
    component: { load: async () => (await import('../samples/samples-list-page')).SamplesListMockup2Component },
  },
  {
    label: 'Samples List Mockup 3',
    key: 'samples-list-mockup-3',
    component: { load: async () => (await import('../samples/samples-list-mockup-3')).SamplesListMockup3Component },
  },
  {
    label: 'Sample Page Mockup',
    key: 'sample-page-mockup',
    component: { load: async () => (await import('../samples/sample-page-mockup')).SamplePageMockupComponent },
  },
  {
    label: 'Organization Page Mockup',
    key: 'organization-page-mockup',
    component: {
      // The export's name must be given exactly as the module has it. Some classes end in
      // Component and some, like this one, do not, and the VCF statistics entry takes the default
      // export. A wrong name fails the type check.
      load: async () => (await import('../variants/organization/organization-page-mockup')).OrganizationPageMockup,
    },
  },
  {
    label: 'Variants Lists Presence Widget',
    key: 'variants-lists-presence-widget',
    component: {
      // The variant below is created once together with the list, so each showing gets the same
      // object. A component that changed it in place would change it for the next showing as well.
      load: async () =>
        (await import('../../genes-and-lists/list-presence/variants-lists-presence-widget'))
          .VariantsListsPresenceWidget,
    },
    inputs: { variant: { chr: '1', pos: 1_000_000, ref: 'A', alt: 'T', genome: 'hg38' } },
  },
  {
    label: 'Organization Page Public Mockup',
    key: 'organization-page-public-mockup',
    component: {
      // The public page is a separate class in a separate module, not the organization page with
      // an input set.
      load: async () =>
        (await import('../variants/organization/organization-page-public-mockup'))
          .OrganizationPagePublicMockupComponent,
    },
  },
  {
    label: 'User Page Mockup',
    key: 'user-page-mockup',
    component: { load: async () => (await import('../samples/user-page-mockup')).UserPageMockupComponent },
  },
  {
    label: 'Multiselect Mockup',
    key: 'multiselect-mockup',
    component: { load: async () => (await import('./multiselect/multiselect-mockup')).MultiselectMockup },
  },
  {
    label: 'Evidence Input Mockup',
    key: 'evidence-input-mockup',
    component: {
      load: async () =>
        (await import('../submission/evidence-input/evidence-input-mockup')).EvidenceInputMockupComponent,
    },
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
    label: 'Gene Details Mockup',
    key: 'gene-details-mockup',
    component: {
      load: async () => (await import('../variants/gene-details/gene-details-mockup')).GeneDetailsMockupComponent,
    },
  },
  {
    label: 'Mark Variant Mockup',
    key: 'mark-variant-mockup',
    component: {
      load: async () => (await import('../variants/mark-variant/mark-variant-mockup')).MarkVariantMockupComponent,
    },
  },
  {
    label: 'Presets Dropdown Mockup',
    key: 'presets-dropdown-mockup',
    component: {
      // The mockup lives in the gallery's folder; the entry after it, whose key lacks the
      // "-mockup" ending, takes the dropdown from the query folder. Both are listed, so keep the
      // ending when copying a key.
      load: async () => (await import('./presets-menu/presets-dropdown-mockup')).PresetsDropdownMockupComponent,
    },
  },
  {
    label: 'Presets Dropdown',
    key: 'presets-dropdown',
    component: { load: async () => (await import('../../query/presets/presets-dropdown')).PresetsDropdownComponent },
  },
  {
    label: 'Multi Sample Select Mockup',
    key: 'multi-sample-select-mockup',
    component: { load: async () => (await import('../samples/multi-sample-select-mockup')).MultiSampleSelectMockup },
  },
  {
    label: 'Gene Lists Page Mockup',
    key: 'gene-lists-page-mockup',
    component: {
      // The multi-sample select also appears twice, on either side of this entry: first from the
      // mockups' samples folder, then from the renderer's own.
      load: async () => (await import('../variants/gene-lists/gene-lists-page-static-mockup')).GeneListsPageMockup,
    },
  },
  {
    label: 'Multi Sample Select',
    key: 'multi-sample-select',
    component: { load: async () => (await import('../../samples/multi-sample-select')).MultiSampleSelect },
  },
  {
    label: 'CNV Visualisation BW',
    key: 'cnv-visualisation-bw',
    component: {
      load: async () => (await import('../../genome/signal-viewers/cnv/cnv-visualisation-bw')).CnvVisualisationBw,
    },
  },
  {
    label: 'Refine ACMG Mockup',
    key: 'refine-acmg-mockup',
    component: { load: async () => (await import('./acmg-refinement/refine-acmg-mockup')).RefineAcmgMockupComponent },
  },
  {
    label: 'ACMG Thermometer',
    key: 'acmg-thermometer',
    component: { load: async () => (await import('../../acmg/widgets/acmg-thermometer')).AcmgThermometerComponent },
  },
  {
    label: 'Job Orchestrator Mockup',
    key: 'job-orchestrator-mockup',
    component: {
      load: async () => (await import('../samples/job-orchestrator-mockup')).JobOrchestratorMockupComponent,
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
    label: 'Sex Graph Mockup',
    key: 'sex-graph-mockup',
    component: { load: async () => (await import('../samples/sex-graph-mockup')).SexGraphMockupComponent },
  },
  {
    label: 'Desktop Feel Mockup',
    key: 'desktop-feel-mockup',
    component: {
      // The compiler checks that the promise yields a class that can be constructed without known
      // arguments' types, as Type<unknown> asks. A module that exports only functions or plain
      // data cannot be listed this way.
      load: async () => (await import('../variants/desktop-feel/desktop-feel-mockup')).DesktopFeelMockupComponent,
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
    label: 'Console Mockup',
    key: 'console-mockup',
    component: { load: async () => (await import('../submission/console/console-mockup')).ConsoleMockup },
  },
  {
    label: 'VCF Statistics Mockup',
    key: 'vcf-statistics-mockup',
    component: { load: async () => (await import('../samples/vcf-statistics-mockup')).default },
  },
  {
    label: 'Toggle Sidebar Button Mockup',
    key: 'toggle-sidebar-button-mockup',
    component: {
      load: async () =>
        (await import('../variants/toggle-sidebar-button/toggle-sidebar-button-mockup')).ToggleSidebarButtonMockup,
    },
  },
  {
    label: 'Toggle File Browser Mockup',
    key: 'file-browser-mockup',
    component: { load: async () => (await import('../samples/file-browser-mockup')).FileBrowserMockupComponent },
  },
  {
    label: 'QC Mockup Page Mockup',
    key: 'qc-mockup-page-mockup',
    component: { load: async () => (await import('./qc-page/qc-page-mockup')).QcMockupPageMockupComponent },
  },
  {
    label: 'Dataframe mockup',
    key: 'dataframe-mockup',
    component: { load: async () => (await import('./dataframe/dataframe-mockup')).DataframeMockupComponent },
  },
  {
    label: 'Genes Panel Builder Mockup',
    key: 'genes-panel-builder-mockup',
    component: {
      load: async () =>
        (await import('../submission/gene-panel/genes-panel-builder-mockup')).GenesPanelBuilderMockupComponent,
    },
  },
  {
    label: 'Genes Coverage Mockup',
    key: 'genes-coverage-mockup',
    component: { load: async () => (await import('../samples/genes-coverage-mockup')).GenesCoverageMockup },
  },
  {
    label: 'Select Sample Mockup',
    key: 'select-sample-mockup',
    component: { load: async () => (await import('../samples/select-sample-mockup')).SelectSampleMockupComponent },
  },
  {
    label: 'Samples List Page Mockup',
    key: 'samples-list-page-mockup',
    component: {
      // Despite the like name, this is not the module behind "Samples List Page": that one lies in
      // the mockups' samples folder, this one below the gallery.
      load: async () => (await import('./samples-list-page/samples-list-page-mockup')).SamplesListPageMockupComponent,
    },
  },
  {
    label: 'Sample Page Repository Style Mockup',
    key: 'sample-page-repository-style-mockup',
    component: {
      // Neither the file nor the class carries the "mockup" that the key ends with, so search by
      // path to find it.
      load: async () => (await import('../samples/sample-page-repository-style')).SamplePageRepositoryStyleComponent,
    },
  },
  {
    label: 'Upload Samples Multi Mockup',
    key: 'upload-samples-multi-mockup',
    component: {
      // Separate from "Upload Sample Mockup", which has its own module in a neighbouring folder.
      load: async () =>
        (await import('../submission/case-submission/upload-samples-multi-mockup')).UploadSamplesMultiMockupComponent,
    },
  },
  {
    label: 'Sample Edit Mockup',
    key: 'sample-edit-mockup',
    component: { load: async () => (await import('../samples/sample-edit-mockup')).SampleEditMockupComponent },
  },
];
