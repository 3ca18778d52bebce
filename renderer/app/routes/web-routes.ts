/*
 * Maps the addresses of the web application to pages. The router walks `webRoutes` from the top,
 * compares whole path segments and takes the first route that, with its children, uses up the
 * entire address; a route that leaves segments over is passed by, and the search goes on below it.
 * Pages come through `loadComponent` functions, so their modules are not imported along with this
 * list. Some addresses only lead to another one through `redirect`. A `title` is what `PageTitles`
 * puts in the browser tab, so "Gene" becomes "Gene | Mirevo".
 */
import type { Route, Routes } from '@angular/router';
import { FULLSCREEN } from '../../frame/boot/fullscreen';
import { workspaceRoute } from '../../workspace/shell/workspace-route';

/**
 * Sends one exact address to another. A target without a leading slash replaces just the segments
 * matched at its own level, so `redirect('', 'overview')` below `sample2/7` leads to
 * `sample2/7/overview`; a target with a leading slash starts from the root. A parameter such as
 * `:sid` is carried over by its name, so a target may use only names that `path` has too.
 */
function redirect(path: string, redirectTo: string): Route {
  // Without `full` a path matches as a prefix: `cnv` would also catch `/cnv/hg19/1`, before the
  // route with `:genome` and `:range` is reached. For an empty path the router refuses a redirect
  // that sets no `pathMatch`.
  return { path, redirectTo, pathMatch: 'full' };
}

/** The first match wins, so fixed segments stand before parameters. */
export const webRoutes: Routes = [
  {
    path: '',
    title: 'Mirevo',
    // The empty path is a prefix of every address, but this route has no children to take the
    // rest, so it matches the bare root alone. The function picks the named export itself, because
    // the router unwraps only a default export.
    loadComponent: async () => (await import('../../hub-and-docs/site/page-landing')).PageLandingComponent,
  },
  {
    path: 'variant/:genome/:query',
    title: 'Variant',
    // `/variant/hg38/x` gives `genome` "hg38" and `query` "x". With one value missing,
    // `/variant/hg38` fits neither this route nor the bare `variant` below. A slash inside the
    // query has to be encoded, or it starts a further segment and the route no longer matches.
    loadComponent: async () => (await import('../../variant/page-variant')).PageVariantComponent,
  },
  {
    path: 'variant-multiple/:genome',
    title: 'Variants',
    loadComponent: async () => (await import('../../variant/pages/page-variant-multiple')).PageVariantMultipleComponent,
  },
  {
    path: 'variant',
    title: 'Search variant',
    loadComponent: async () => (await import('../../genome/page-variant-path')).PageVariantPathComponent,
  },
  {
    path: 'gene/:genome/:query',
    title: 'Gene',
    loadComponent: async () => (await import('../../genes-and-lists/gene-page/page-gene')).PageGeneComponent,
  },
  {
    path: 'gene2/:genome/:query',
    title: 'Gene',
    // Both gene modules export a class called `PageGeneComponent`, so the folder in the import
    // alone decides which page `gene` and `gene2` open.
    loadComponent: async () => (await import('../../genes-and-lists/second-gene-page/page-gene')).PageGeneComponent,
  },
  {
    path: 'gene',
    title: 'Search gene',
    loadComponent: async () => (await import('../../genes-and-lists/gene-search/page-gene-path')).PageGenePathComponent,
  },
  {
    path: 'position/:genome/:query',
    title: 'Region',
    loadComponent: async () => (await import('../../genome/page-position')).PagePositionComponent,
  },
  {
    path: 'position',
    title: 'Search region',
    loadComponent: async () => (await import('../../variant/pages/page-position-path')).PagePositionPathComponent,
  },
  { path: 'error', title: 'Error', loadComponent: async () => (await import('./page-error')).PageErrorComponent },
  {
    path: 'test',
    title: 'Test bench',
    loadComponent: async () => (await import('../../mockups/gallery/test-bench/page-test')).PageTestComponent,
  },
  {
    path: 'test2',
    title: 'Designs',
    loadComponent: async () => (await import('../../mockups/gallery/page-test-2')).PageTest2,
  },
  {
    path: 'about',
    title: 'About',
    loadComponent: async () => (await import('../../hub-and-docs/site/page-about')).PageAboutComponent,
  },
  {
    path: 'search',
    title: 'Search',
    loadComponent: async () => (await import('../../variant/pages/page-search')).PageSearchComponent,
  },
  {
    path: 'saved-sql-query',
    title: 'Saved queries',
    loadComponent: async () =>
      (await import('../../query/saved-queries/page-saved-sql-query')).PageSavedSqlQueryComponent,
  },
  {
    path: 'sample/:sampleId',
    // Neither this route nor its children have a `title`, so `PageTitles.name` finds none and
    // leaves the tab's title as it was. There is no child for the empty path: `/sample/7` opens
    // the page with no child in it.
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
        // `/sample/7/quality-control` and `/sample/7/qc` open the same component.
        loadComponent: async () =>
          (await import('../../sample-page/older-page/quality-control')).QualityControlComponent,
      })),
    ],
  },
  {
    path: 'sample2/:sampleId',
    // Here the empty child path does redirect, so `/sample2/7` goes on to its overview. No child
    // is called `edit`, so `/sample2/7/edit` finds no match below this route and the search moves
    // on to the next one. A wildcard or an `edit` child added here would take that address away
    // from the edit page.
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
    // A sibling of the route above and not its child, so the edit page takes the place of the
    // sample page and is not shown inside it.
    loadComponent: async () => (await import('../../submission/edit/page-sample-edit')).PageSampleEdit,
  },
  {
    path: 'home',
    title: 'My samples',
    // `/home` opens the visitor's samples; the landing page is at the empty path.
    loadComponent: async () => (await import('../../samples/my-samples/page-mysamples')).PageMysamplesComponent,
  },
  {
    path: 'samples',
    title: 'Samples',
    loadComponent: async () => (await import('../../samples/list/page-samples')).PageSamples,
  },
  redirect('api', 'about/api'),
  {
    path: 'api-showcase',
    title: 'API showcase',
    loadComponent: async () => (await import('../../tools/page-api-showcase')).PageApiShowcaseComponent,
  },
  {
    path: 'organization/:shortName',
    title: 'Organization',
    loadComponent: async () =>
      (await import('../../accounts/organizations/page-organization')).PageOrganizationComponent,
  },
  {
    path: 'organization-edit',
    title: 'Edit organization',
    loadComponent: async () =>
      (await import('../../accounts/organizations/page-organization-edit')).PageOrganizationEditComponent,
  },
  redirect('cnv', 'cnv/hg38/'),
  redirect('cnv/hg38', 'cnv/hg38/'),
  {
    path: 'hub',
    title: 'Hub',
    loadComponent: async () => (await import('../../hub-and-docs/hub/page-hub')).PageHubComponent,
  },
  {
    path: 'hub/_browse',
    title: 'Hub databases',
    // This route and `hub/_edit` must stay above `hub/:owner`. Below it, `/hub/_browse` would open
    // the owner page with `owner` set to "_browse".
    loadComponent: async () => (await import('../../hub-and-docs/hub/page-hub-browse')).PageHubBrowseComponent,
  },
  {
    path: 'hub/_edit',
    title: 'Edit hub database',
    loadComponent: async () => (await import('../../hub-and-docs/hub/page-hub-edit')).PageHubEditComponent,
  },
  {
    path: 'hub/:owner',
    title: 'Hub databases',
    // Takes addresses of exactly two segments. `/hub/ana/a` leaves "a" over, and so goes on to the
    // database routes that follow.
    loadComponent: async () => (await import('../../hub-and-docs/hub/page-hub-owner')).PageHubOwnerComponent,
  },
  ...['hub/:owner/:name', 'hub/:owner/:name/:version'].map((path) => ({
    path,
    title: 'Hub database',
    // One page with or without a version: `/hub/ana/a` has no `version` parameter, `/hub/ana/a/1`
    // has "1". The two are separate route objects, so under the router's default reuse rule a move
    // from one form to the other makes the page anew, while a change of parameters within one form
    // keeps it and only hands it new values.
    loadComponent: async () => (await import('../../hub-and-docs/hub/page-hub-database')).PageHubDatabaseComponent,
  })),
  {
    path: 'cnv/:genome/:range',
    title: 'CNV',
    // `/cnv` and `/cnv/hg38` are redirected to `cnv/hg38/`. The slash at the end of that target
    // adds a third, empty segment, which is what lets this route match with `genome` "hg38" and an
    // empty `range`. So the page has to cope with an empty range.
    loadComponent: async () => (await import('../../variant/cnv/page-cnv')).PageCnvComponent,
  },
  {
    path: 'igv',
    title: 'Genome browser',
    loadComponent: async () => (await import('../../genome/genome-browser/page-igv')).PageIgvComponent,
  },
  {
    path: 'my-variants',
    title: 'My variants',
    loadComponent: async () => (await import('../../acmg/pages/page-my-acmg')).PageMyAcmgComponent,
  },
  ...['/_create', '/:namespace/_create', '/:namespace/:name', '/:namespace', ''].map((rest) => ({
    path: `variants-list${rest}`,
    title: 'Variants lists',
    // The order of the endings matters. `/variants-list/_create` must be tried before
    // `/:namespace`, and `/variants-list/ana/_create` before `/:namespace/:name`, or "_create"
    // would be read as a namespace or as a list's name. All five endings open the same page, which
    // has to tell them apart by the address.
    loadComponent: async () =>
      (await import('../../genes-and-lists/variants-lists/page-variants-list')).PageVariantsListComponent,
  })),
  {
    path: 'acmg/show',
    title: 'ACMG classification',
    loadComponent: async () => (await import('../../acmg/pages/page-my-acmg-show')).PageMyAcmgShowComponent,
  },
  {
    path: 'acmg/edit',
    title: 'Edit ACMG classification',
    loadComponent: async () => (await import('../../acmg/pages/page-my-acmg-edit')).PageMyAcmgEditComponent,
  },
  {
    path: 'acmg/debug',
    title: 'ACMG decisions',
    loadComponent: async () => (await import('../../acmg/pages/page-acmg-debug')).PageAcmgDebugComponent,
  },
  {
    path: 'about/:title',
    title: 'Documentation',
    // `/api` is redirected to `/about/api` and so ends here with the parameter `title` set to
    // "api". That parameter is part of the address and has nothing to do with the route's own
    // `title`, which is the same for all these documents.
    loadComponent: async () =>
      (await import('../../hub-and-docs/documents/page-about-subpages')).PageAboutSubpagesComponent,
  },
  {
    path: 'create-analysis',
    title: 'New analysis',
    loadComponent: async () =>
      (await import('../../submission/create-analysis/page-create-analysis')).PageCreateAnalysisComponent,
  },
  {
    path: 'top-variants',
    title: 'Top variants',
    loadComponent: async () => (await import('../../variant/pages/page-top-variants')).PageTopVariantsComponent,
  },
  {
    path: 'tools/liftover',
    title: 'Liftover',
    loadComponent: async () => (await import('../../tools/page-liftover')).PageLiftoverComponent,
  },
  redirect('tools/dna-convert', 'tools/dna-translate-to-protein'),
  {
    path: 'user/:publicId',
    title: 'User',
    // The parameter has the name of the input `publicId` with which `unanswered-pages.test.ts`
    // mounts this page.
    loadComponent: async () => (await import('../../accounts/profile/page-user-public')).PageUserPublicComponent,
  },
  ...Object.entries({
    'dna-translate-to-protein': 'translate',
    'reverse-dna-sequence': 'reverse',
    'dna-complement': 'complement',
    'reverse-complement-dna': 'reverseComplement',
  }).map(([name, toolMode]) => ({
    path: `tools/${name}`,
    title: 'DNA tools',
    data: { toolMode },
    // Four addresses share one page and differ only in `data`: `/tools/dna-complement` carries the
    // `toolMode` "complement". The key is the last segment of the address, the value is the mode.
    // `tools/dna-convert` is redirected to the first of them, so renaming that key means changing
    // the redirect too.
    loadComponent: async () => (await import('../../tools/page-dna-convert')).PageDnaConvertComponent,
  })),
  {
    path: 'tools',
    title: 'Tools',
    // This route stands before `tools/hgvs` without catching it: for `/tools/hgvs` it leaves
    // "hgvs" over, has no children to take it, and is passed by. Given children, it would need its
    // place in the order checked again.
    loadComponent: async () => (await import('../../tools/page-tools')).PageToolsComponent,
  },
  {
    path: 'tools/hgvs',
    title: 'HGVS',
    loadComponent: async () => (await import('../../tools/page-hgvs')).PageHgvsComponent,
  },
  {
    path: 'tools/maxentscan',
    title: 'Splice site strength',
    loadComponent: async () => (await import('../../tools/page-maxentscan')).PageMaxentscanComponent,
  },
  {
    path: 'tools/mutation-effect-viewer/:transcript',
    title: 'Mutation effect viewer',
    data: FULLSCREEN,
    // `FULLSCREEN` is the whole `data` object here, as on three routes further down. A route that
    // needs a value of its own besides has to spread both into a new object and leave the shared
    // one unchanged.
    loadComponent: async () =>
      (await import('../../transcript-viewer/page-mutation-effect-viewer')).PageMutationEffectViewer,
  },
  {
    path: 'upload',
    title: 'Upload samples',
    loadComponent: async () => (await import('../../submission/fastq-batch/page-upload')).PageUploadComponent,
  },
  {
    path: 'upload-sample',
    title: 'Upload sample',
    // `upload`, `upload-sample` and `upload-sample-2` open three different pages. Their order is
    // free, since segments are compared whole and none of them is a prefix of another in the
    // router's sense.
    loadComponent: async () =>
      (await import('../../submission/older-upload/page-upload-sample')).PageUploadSampleComponent,
  },
  {
    path: 'upload-sample-2',
    title: 'New case',
    loadComponent: async () => (await import('../../submission/page/page-upload-sample-2')).PageUploadSample2,
  },
  {
    path: 'login',
    title: 'Sign in',
    loadComponent: async () => (await import('../../accounts/entry/page-login')).PageLoginComponent,
  },
  {
    path: 'signup',
    title: 'Sign up',
    loadComponent: async () => (await import('../../accounts/entry/page-signup')).PageSignupComponent,
  },
  {
    path: 'forgot-password',
    title: 'Forgotten password',
    loadComponent: async () => (await import('../../accounts/entry/page-forgot-password')).PageForgotPasswordComponent,
  },
  {
    path: 'device-authorize',
    title: 'Connect a desktop',
    loadComponent: async () =>
      (await import('../../accounts/entry/page-device-authorize')).PageDeviceAuthorizeComponent,
  },
  {
    path: 'annotate-vcf',
    title: 'Annotate a VCF',
    loadComponent: async () => (await import('../../tools/page-annotate-vcf')).AnnotateVcfComponent,
  },
  {
    path: 'vbrowser',
    title: 'Variants browser',
    data: FULLSCREEN,
    loadComponent: async () => (await import('../../sample-page/variant-browser/page-vbrowser')).PageVbrowserComponent,
  },
  {
    path: 'vbrowser2',
    title: 'Variants browser',
    data: FULLSCREEN,
    // `vbrowser` and `vbrowser2` have the same title and data, but load separate components, so a
    // change to one page doesn't reach the other.
    loadComponent: async () => (await import('../../workspace/browser/page-vbrowser2')).PageVbrowser2,
  },
  {
    path: 'variants-by-region',
    title: 'Variants by region',
    data: FULLSCREEN,
    loadComponent: async () =>
      (await import('../../variant/by-region/page-variants-by-region')).PageVariantsByRegionComponent,
  },
  {
    path: 'clinvar-submission',
    title: 'ClinVar submission',
    loadComponent: async () => (await import('../../tools/clinvar/page-clinvar-submission')).PageClinvarSubmission,
  },
  {
    path: 'reset-password',
    title: 'New password',
    loadComponent: async () => (await import('../../accounts/entry/page-reset-password')).PageResetPasswordComponent,
  },
  {
    path: 'admin-reset-password',
    title: 'New password',
    loadComponent: async () =>
      (await import('../../accounts/entry/page-admin-reset-password')).PageAdminResetPasswordComponent,
  },
  {
    path: 'profile',
    title: 'Profile',
    loadComponent: async () => (await import('../../accounts/profile/page-profile')).PageProfileComponent,
  },
  redirect('user-settings', 'settings'),
  {
    path: 'settings',
    title: 'Settings',
    // The tabs have no titles of their own, so the tab of the browser keeps "Settings" on all of
    // them. `/settings` alone matches with no child active. `/user-settings` is redirected here,
    // but only as an exact address: `/user-settings/profile` is not.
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
    title: 'Confirm e-mail address',
    loadComponent: async () => (await import('../../accounts/entry/page-confirm-email')).PageConfirmEmailComponent,
  },
  {
    path: 'log',
    title: 'Log',
    loadComponent: async () => (await import('../../accounts/administration/audit/page-log')).PageLogComponent,
  },
  {
    path: 'history',
    title: 'History',
    loadComponent: async () => (await import('../../accounts/history/page-history')).PageHistoryComponent,
  },
  {
    path: 'privacy-policy',
    title: 'Privacy policy',
    loadComponent: async () => (await import('../../hub-and-docs/site/page-privacy-policy')).PagePrivacyPolicyComponent,
  },
  {
    path: 'admin/accounts',
    title: 'Accounts',
    // `admin` is no route of its own, only the first segment of several paths. Something that all
    // administration pages should share, such as a guard, would have to be put on each of them or
    // on a new parent.
    loadComponent: async () =>
      (await import('../../accounts/administration/lists/page-admin-accounts')).PageAdminAccountsComponent,
  },
  {
    path: 'admin/organizations',
    title: 'Organizations',
    loadComponent: async () =>
      (await import('../../accounts/administration/lists/page-admin-organizations')).PageAdminOrganizationsComponent,
  },
  {
    path: 'admin/misc',
    title: 'Administration',
    loadComponent: async () => (await import('../../accounts/administration/tools/page-admin-misc')).PageAdminMisc,
  },
  {
    path: 'admin/jobs',
    title: 'Jobs',
    loadComponent: async () =>
      (await import('../../samples/jobs/admin-job-orchestrator')).AdminJobOrchestratorComponent,
  },
  {
    path: 'admin/statistics',
    title: 'Statistics',
    loadComponent: async () =>
      (await import('../../accounts/administration/statistics/page-admin-statistics')).PageAdminStatisticsComponent,
  },
  {
    path: 'audit-log',
    title: 'Audit log',
    loadComponent: async () => (await import('../../accounts/administration/audit/page-audit-log')).PageAuditLog,
  },
  workspaceRoute,
  redirect('sample3/:sid', '/sample2/:sid'),
  {
    path: 'user-uploaded-files',
    title: 'Uploaded files',
    loadComponent: async () =>
      (await import('../../samples/uploaded-files/page-user-uploaded-files')).PageUserUploadedFiles,
  },
  ...['genes-list', 'genes-list/:namespace', 'genes-list/:namespace/:name'].map((path) => ({
    path,
    title: 'Genes lists',
    // The shortest path can stand first because it has no children: `/genes-list/ana/x` leaves
    // segments over in the first two routes and matches the third. The component is called a
    // mockup, yet it is what these addresses load.
    loadComponent: async () => (await import('../../genes-and-lists/genes-lists/gene-lists-page')).GeneListsPageMockup,
  })),
  {
    path: 'contact',
    title: 'Contact',
    loadComponent: async () => (await import('../../hub-and-docs/site/page-contact')).PageContactComponent,
  },
  {
    path: '**',
    title: 'Page not found',
    // Matches whatever is left, so it must stay last: a route placed after it would never be
    // reached. The address stays as the visitor typed it, because this is a page and not a
    // redirect.
    loadComponent: async () => (await import('./page-not-found')).PageNotFoundComponent,
  },
];
