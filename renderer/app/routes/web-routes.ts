import type { Route, Routes } from '@angular/router';
import { FULLSCREEN } from '../../frame/boot/fullscreen';
import { workspaceRoute } from '../../workspace/shell/workspace-route';

function redirect(path: string, redirectTo: string): Route {
  return { path, redirectTo, pathMatch: 'full' };
}

/** The first match wins, so fixed segments stand before parameters. */
export const webRoutes: Routes = [
  { path: '', loadComponent: async () => (await import('../../hub-and-docs/site/page-landing')).PageLandingComponent },
  {
    path: 'variant/:genome/:query',
    loadComponent: async () => (await import('../../variant/page-variant')).PageVariantComponent,
  },
  {
    path: 'variant-multiple/:genome',
    loadComponent: async () => (await import('../../variant/pages/page-variant-multiple')).PageVariantMultipleComponent,
  },
  {
    path: 'variant',
    loadComponent: async () => (await import('../../genome/page-variant-path')).PageVariantPathComponent,
  },
  {
    path: 'gene/:genome/:query',
    loadComponent: async () => (await import('../../genes-and-lists/gene-page/page-gene')).PageGeneComponent,
  },
  {
    path: 'gene2/:genome/:query',
    loadComponent: async () => (await import('../../genes-and-lists/second-gene-page/page-gene')).PageGeneComponent,
  },
  {
    path: 'gene',
    loadComponent: async () => (await import('../../genes-and-lists/gene-search/page-gene-path')).PageGenePathComponent,
  },
  {
    path: 'position/:genome/:query',
    loadComponent: async () => (await import('../../genome/page-position')).PagePositionComponent,
  },
  {
    path: 'position',
    loadComponent: async () => (await import('../../variant/pages/page-position-path')).PagePositionPathComponent,
  },
  { path: 'error', loadComponent: async () => (await import('./page-error')).PageErrorComponent },
  {
    path: 'test',
    loadComponent: async () => (await import('../../mockups/gallery/test-bench/page-test')).PageTestComponent,
  },
  { path: 'test2', loadComponent: async () => (await import('../../mockups/gallery/page-test-2')).PageTest2 },
  { path: 'about', loadComponent: async () => (await import('../../hub-and-docs/site/page-about')).PageAboutComponent },
  { path: 'search', loadComponent: async () => (await import('../../variant/pages/page-search')).PageSearchComponent },
  {
    path: 'saved-sql-query',
    loadComponent: async () =>
      (await import('../../query/saved-queries/page-saved-sql-query')).PageSavedSqlQueryComponent,
  },
  {
    path: 'sample/:sampleId',
    loadComponent: async () =>
      (await import('../../sample-page/older-page/page-sample-description')).PageSampleDescriptionComponent,
    children: [
      {
        path: 'details',
        loadComponent: async () => (await import('../../sample-page/older-page/details')).DetailsComponent,
      },
      { path: 'files', loadComponent: async () => (await import('../../samples/older-tabs/files')).FilesComponent },
      {
        path: 'documents',
        loadComponent: async () => (await import('../../samples/older-tabs/documents')).DocumentsComponent,
      },
      {
        path: 'edit',
        loadComponent: async () => (await import('../../samples/older-tabs/edit-sample')).EditSampleComponent,
      },
      ...['quality-control', 'qc'].map((path) => ({
        path,
        loadComponent: async () =>
          (await import('../../sample-page/older-page/quality-control')).QualityControlComponent,
      })),
    ],
  },
  {
    path: 'sample2/:sampleId',
    loadComponent: async () => (await import('../../sample-page/page-sample-public')).PageSamplePublic,
    children: [
      {
        path: 'overview',
        loadComponent: async () => (await import('../../sample-page/overview/tab-overview')).TabOverview,
      },
      { path: 'files', loadComponent: async () => (await import('../../samples/files/tab-files')).TabFiles },
      { path: 'qc', loadComponent: async () => (await import('../../sample-page/qc/tab-qc')).TabQc },
      redirect('', 'overview'),
    ],
  },
  {
    path: 'sample2/:sampleId/edit',
    loadComponent: async () => (await import('../../submission/edit/page-sample-edit')).PageSampleEdit,
  },
  {
    path: 'home',
    loadComponent: async () => (await import('../../samples/my-samples/page-mysamples')).PageMysamplesComponent,
  },
  { path: 'samples', loadComponent: async () => (await import('../../samples/list/page-samples')).PageSamples },
  redirect('api', 'about/api'),
  {
    path: 'api-showcase',
    loadComponent: async () => (await import('../../tools/page-api-showcase')).PageApiShowcaseComponent,
  },
  {
    path: 'organization/:shortName',
    loadComponent: async () =>
      (await import('../../accounts/organizations/page-organization')).PageOrganizationComponent,
  },
  {
    path: 'organization-edit',
    loadComponent: async () =>
      (await import('../../accounts/organizations/page-organization-edit')).PageOrganizationEditComponent,
  },
  redirect('cnv', 'cnv/hg38/'),
  redirect('cnv/hg38', 'cnv/hg38/'),
  { path: 'hub', loadComponent: async () => (await import('../../hub-and-docs/hub/page-hub')).PageHubComponent },
  {
    path: 'hub/_browse',
    loadComponent: async () => (await import('../../hub-and-docs/hub/page-hub-browse')).PageHubBrowseComponent,
  },
  {
    path: 'hub/_edit',
    loadComponent: async () => (await import('../../hub-and-docs/hub/page-hub-edit')).PageHubEditComponent,
  },
  {
    path: 'hub/:owner',
    loadComponent: async () => (await import('../../hub-and-docs/hub/page-hub-owner')).PageHubOwnerComponent,
  },
  ...['hub/:owner/:name', 'hub/:owner/:name/:version'].map((path) => ({
    path,
    loadComponent: async () => (await import('../../hub-and-docs/hub/page-hub-database')).PageHubDatabaseComponent,
  })),
  {
    path: 'cnv/:genome/:range',
    loadComponent: async () => (await import('../../variant/cnv/page-cnv')).PageCnvComponent,
  },
  { path: 'igv', loadComponent: async () => (await import('../../genome/genome-browser/page-igv')).PageIgvComponent },
  {
    path: 'my-variants',
    loadComponent: async () => (await import('../../acmg/pages/page-my-acmg')).PageMyAcmgComponent,
  },
  ...['/_create', '/:namespace/_create', '/:namespace/:name', '/:namespace', ''].map((rest) => ({
    path: `variants-list${rest}`,
    loadComponent: async () =>
      (await import('../../genes-and-lists/variants-lists/page-variants-list')).PageVariantsListComponent,
  })),
  {
    path: 'acmg/show',
    loadComponent: async () => (await import('../../acmg/pages/page-my-acmg-show')).PageMyAcmgShowComponent,
  },
  {
    path: 'acmg/edit',
    loadComponent: async () => (await import('../../acmg/pages/page-my-acmg-edit')).PageMyAcmgEditComponent,
  },
  {
    path: 'acmg/debug',
    loadComponent: async () => (await import('../../acmg/pages/page-acmg-debug')).PageAcmgDebugComponent,
  },
  {
    path: 'about/:title',
    loadComponent: async () =>
      (await import('../../hub-and-docs/documents/page-about-subpages')).PageAboutSubpagesComponent,
  },
  {
    path: 'create-analysis',
    loadComponent: async () =>
      (await import('../../submission/create-analysis/page-create-analysis')).PageCreateAnalysisComponent,
  },
  {
    path: 'top-variants',
    loadComponent: async () => (await import('../../variant/pages/page-top-variants')).PageTopVariantsComponent,
  },
  {
    path: 'tools/liftover',
    loadComponent: async () => (await import('../../tools/page-liftover')).PageLiftoverComponent,
  },
  redirect('tools/dna-convert', 'tools/dna-translate-to-protein'),
  {
    path: 'user/:publicId',
    loadComponent: async () => (await import('../../accounts/profile/page-user-public')).PageUserPublicComponent,
  },
  ...Object.entries({
    'dna-translate-to-protein': 'translate',
    'reverse-dna-sequence': 'reverse',
    'dna-complement': 'complement',
    'reverse-complement-dna': 'reverseComplement',
  }).map(([name, toolMode]) => ({
    path: `tools/${name}`,
    data: { toolMode },
    loadComponent: async () => (await import('../../tools/page-dna-convert')).PageDnaConvertComponent,
  })),
  { path: 'tools', loadComponent: async () => (await import('../../tools/page-tools')).PageToolsComponent },
  { path: 'tools/hgvs', loadComponent: async () => (await import('../../tools/page-hgvs')).PageHgvsComponent },
  {
    path: 'tools/maxentscan',
    loadComponent: async () => (await import('../../tools/page-maxentscan')).PageMaxentscanComponent,
  },
  {
    path: 'tools/mutation-effect-viewer/:transcript',
    data: FULLSCREEN,
    loadComponent: async () =>
      (await import('../../transcript-viewer/page-mutation-effect-viewer')).PageMutationEffectViewer,
  },
  {
    path: 'upload',
    loadComponent: async () => (await import('../../submission/fastq-batch/page-upload')).PageUploadComponent,
  },
  {
    path: 'upload-sample',
    loadComponent: async () =>
      (await import('../../submission/older-upload/page-upload-sample')).PageUploadSampleComponent,
  },
  {
    path: 'upload-sample-2',
    loadComponent: async () => (await import('../../submission/page/page-upload-sample-2')).PageUploadSample2,
  },
  { path: 'login', loadComponent: async () => (await import('../../accounts/entry/page-login')).PageLoginComponent },
  { path: 'signup', loadComponent: async () => (await import('../../accounts/entry/page-signup')).PageSignupComponent },
  {
    path: 'forgot-password',
    loadComponent: async () => (await import('../../accounts/entry/page-forgot-password')).PageForgotPasswordComponent,
  },
  {
    path: 'device-authorize',
    loadComponent: async () =>
      (await import('../../accounts/entry/page-device-authorize')).PageDeviceAuthorizeComponent,
  },
  {
    path: 'annotate-vcf',
    loadComponent: async () => (await import('../../tools/page-annotate-vcf')).AnnotateVcfComponent,
  },
  {
    path: 'vbrowser',
    data: FULLSCREEN,
    loadComponent: async () => (await import('../../sample-page/variant-browser/page-vbrowser')).PageVbrowserComponent,
  },
  {
    path: 'vbrowser2',
    data: FULLSCREEN,
    loadComponent: async () => (await import('../../workspace/browser/page-vbrowser2')).PageVbrowser2,
  },
  {
    path: 'variants-by-region',
    data: FULLSCREEN,
    loadComponent: async () =>
      (await import('../../variant/by-region/page-variants-by-region')).PageVariantsByRegionComponent,
  },
  {
    path: 'clinvar-submission',
    loadComponent: async () => (await import('../../tools/clinvar/page-clinvar-submission')).PageClinvarSubmission,
  },
  {
    path: 'reset-password',
    loadComponent: async () => (await import('../../accounts/entry/page-reset-password')).PageResetPasswordComponent,
  },
  {
    path: 'admin-reset-password',
    loadComponent: async () =>
      (await import('../../accounts/entry/page-admin-reset-password')).PageAdminResetPasswordComponent,
  },
  {
    path: 'profile',
    loadComponent: async () => (await import('../../accounts/profile/page-profile')).PageProfileComponent,
  },
  redirect('user-settings', 'settings'),
  {
    path: 'settings',
    loadComponent: async () => (await import('../../accounts/settings/page-settings')).PageSettings,
    children: [
      {
        path: 'templates',
        loadComponent: async () => (await import('../../accounts/managed-files/tab-templates')).TabTemplates,
      },
      {
        path: 'targets',
        loadComponent: async () => (await import('../../accounts/managed-files/tab-targets')).TabTargets,
      },
      {
        path: 'profile',
        loadComponent: async () => (await import('../../accounts/profile-settings/tab-profile')).TabProfile,
      },
      {
        path: 'api-keys',
        loadComponent: async () => (await import('../../accounts/api-keys/tab-api-keys')).TabApiKeys,
      },
      {
        path: 'connected-accounts',
        loadComponent: async () =>
          (await import('../../accounts/connected-accounts/tab-connected-accounts')).TabConnectedAccounts,
      },
      {
        path: 'desktop',
        loadComponent: async () => (await import('../../accounts/settings/tab-desktop-settings')).TabDesktopSettings,
      },
    ],
  },
  {
    path: 'confirm-email',
    loadComponent: async () => (await import('../../accounts/entry/page-confirm-email')).PageConfirmEmailComponent,
  },
  {
    path: 'log',
    loadComponent: async () => (await import('../../accounts/administration/audit/page-log')).PageLogComponent,
  },
  {
    path: 'history',
    loadComponent: async () => (await import('../../accounts/history/page-history')).PageHistoryComponent,
  },
  {
    path: 'privacy-policy',
    loadComponent: async () => (await import('../../hub-and-docs/site/page-privacy-policy')).PagePrivacyPolicyComponent,
  },
  {
    path: 'admin/accounts',
    loadComponent: async () =>
      (await import('../../accounts/administration/lists/page-admin-accounts')).PageAdminAccountsComponent,
  },
  {
    path: 'admin/organizations',
    loadComponent: async () =>
      (await import('../../accounts/administration/lists/page-admin-organizations')).PageAdminOrganizationsComponent,
  },
  {
    path: 'admin/misc',
    loadComponent: async () => (await import('../../accounts/administration/tools/page-admin-misc')).PageAdminMisc,
  },
  {
    path: 'admin/jobs',
    loadComponent: async () =>
      (await import('../../samples/jobs/admin-job-orchestrator')).AdminJobOrchestratorComponent,
  },
  {
    path: 'admin/statistics',
    loadComponent: async () =>
      (await import('../../accounts/administration/statistics/page-admin-statistics')).PageAdminStatisticsComponent,
  },
  {
    path: 'audit-log',
    loadComponent: async () => (await import('../../accounts/administration/audit/page-audit-log')).PageAuditLog,
  },
  workspaceRoute,
  redirect('sample3/:sid', '/sample2/:sid'),
  {
    path: 'user-uploaded-files',
    loadComponent: async () =>
      (await import('../../samples/uploaded-files/page-user-uploaded-files')).PageUserUploadedFiles,
  },
  ...['genes-list', 'genes-list/:namespace', 'genes-list/:namespace/:name'].map((path) => ({
    path,
    loadComponent: async () => (await import('../../genes-and-lists/genes-lists/gene-lists-page')).GeneListsPageMockup,
  })),
  {
    path: 'contact',
    loadComponent: async () => (await import('../../hub-and-docs/site/page-contact')).PageContactComponent,
  },
  { path: '**', loadComponent: async () => (await import('./page-not-found')).PageNotFoundComponent },
];
