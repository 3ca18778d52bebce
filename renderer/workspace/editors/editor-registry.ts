/*
 * Maps each kind of tab to a function that imports its editor on demand and resolves to the
 * component class, which the caller then renders. `loadEditor` looks up the kind and calls its
 * function. A module that has loaded once is kept by the module system, so a second tab of the
 * same kind does not fetch it again.
 */
import type { Type } from '@angular/core';
import type { EditorType } from '../../notebook/layout/editor-type';

/**
 * Gives the class, not an instance. The editors share no common type here, hence `unknown`.
 */
type EditorFactory = () => Promise<Type<unknown>>;

/**
 * The `import()` sits inside the function, so nothing is fetched until a tab needs it.
 */
const stubEditor: EditorFactory = async () => (await import('../viewers/workspace-stub-editor')).WorkspaceStubEditor;
/**
 * Three kinds (`files`, `qc` and `case`) share this module, so opening one of them loads the
 * module for the others as well.
 */
const embeddedPages = () => import('./embedded-page-editors');

/** An editor's code is loaded when the first tab of its kind is shown. */
const editorRegistry: Record<EditorType, EditorFactory> = {
  // The `Record` type makes a kind without an entry a compile error, so the lookup needs no
  // fallback. Keep each import path a literal string, since a bundler needs that to split the
  // code.
  overview: async () => (await import('../overview/workspace-overview-wrapper')).WorkspaceOverviewWrapper,
  report: async () => (await import('../report/workspace-report-page')).WorkspaceReportPage,
  history: async () => (await import('../history/workspace-history-page')).WorkspaceHistoryPage,
  table: async () => (await import('../../notebook/tables/workspace-dataframe-editor')).WorkspaceDataframeEditor,
  'variant-table': async () =>
    (await import('../../notebook/tables/workspace-variant-table-editor')).WorkspaceVariantTableEditor,
  vcf: async () => (await import('../../local-files/vcf/workspace-local-vcf-editor')).WorkspaceLocalVcfEditor,
  bed: async () => (await import('../../local-files/bed/workspace-local-bed-editor')).WorkspaceLocalBedEditor,
  image: async () => (await import('../viewers/workspace-image-viewer')).WorkspaceImageViewer,
  html: async () => (await import('../viewers/workspace-html-viewer')).WorkspaceHtmlViewer,
  text: async () => (await import('../viewers/workspace-text-viewer')).WorkspaceTextViewer,
  files: async () => (await embeddedPages()).WorkspaceFilesEditor,
  qc: async () => (await embeddedPages()).WorkspaceQcEditor,
  variant: async () => (await import('./workspace-variant-editor')).WorkspaceVariantEditor,
  cnv: async () => (await import('./workspace-cnv-editor')).WorkspaceCnvEditor,
  gene: async () => (await import('./workspace-gene-editor')).WorkspaceGeneEditor,
  igv: async () => (await import('../../genome/genome-browser/workspace-igv-editor')).WorkspaceIgvEditor,
  case: async () => (await embeddedPages()).WorkspaceCaseEditor,
  bigwig: async () => (await import('../../genome/signal-viewers/cnv/workspace-bigwig-viewer')).WorkspaceBigwigViewer,
  'sex-cov': async () =>
    (await import('../../genome/signal-viewers/sex-coverage/workspace-sex-cov-viewer')).WorkspaceSexCovViewer,
  'transcript-coverage': async () =>
    (await import('../../genome/coverage/workspace-transcript-coverage-viewer')).WorkspaceTranscriptCoverageViewer,
  unsupported: stubEditor,
};

export function loadEditor(editorType: EditorType): Promise<Type<unknown>> {
  // Rejects when the import fails. `EditorHost` logs that and offers to try again.
  return editorRegistry[editorType]();
}
