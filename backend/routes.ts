/*
 * Builds the one list of routes from the functions of each area, handing each the stores or just
 * the parts it works with. Where one area needs something of another, it gets a function from here
 * instead of importing it: the managed files can have a template checked by the reports, and the
 * audit can ask the samples for names. Of the handlers, only the health check is written here. The
 * last group goes through `queries` before it joins the list. Templates show the path:
 * `managedFileRoutes` has them checked by a reader job, and `reportRoutes` later fills them from
 * the same `managedFiles` through the same readers.
 */
import { getHealth } from '#shared/api/installation';
import { apiKeyRoutes } from './account/keys/api-key-routes.ts';
import { desktopConnectRoutes, deviceApprovalRoutes } from './account/keys/device-routes.ts';
import { organizationRoutes } from './account/organizations/organization-routes.ts';
import { passwordResetRoutes } from './account/sign-in/password-reset-routes.ts';
import { profileRoutes } from './account/profile-routes.ts';
import { signInRoutes } from './account/sign-in/sign-in-routes.ts';
import { signUpRoutes } from './account/sign-in/sign-up-routes.ts';
import { visitRoutes } from './account/usage/visit-routes.ts';
import { classificationRoutes } from './acmg/classification-routes.ts';
import { savedClassificationRoutes } from './acmg/saved-classification-routes.ts';
import { auditRoutes } from './administration/audit-routes.ts';
import { impersonationRoutes } from './administration/impersonation-routes.ts';
import { listRoutes } from './administration/list-routes.ts';
import { toolRoutes } from './administration/tool-routes.ts';
import { usageRoutes } from './administration/usage-routes.ts';
import { documentRoutes } from './documents/document-routes.ts';
import { driveRoutes } from './drive/drive-routes.ts';
import { annotationRoutes } from './files/annotations/annotation-routes.ts';
import { bigBedRoutes } from './files/bed/big-bed-routes.ts';
import { importRoutes } from './files/imports/import-routes.ts';
import { searchOpenFiles } from './files/imports/search-open-files.ts';
import { variantsOfOpenTable } from './files/imports/table-variants.ts';
import { vcfRoutes } from './files/vcf/vcf-routes.ts';
import { browserDataRoutes } from './genes/browser-data/browser-data-routes.ts';
import { geneRoutes } from './genes/gene-routes.ts';
import { conversionRoutes } from './genes/notations/conversion-routes.ts';
import { termRoutes } from './genes/terms/term-routes.ts';
import { describeTerm } from './genes/terms/term-suggestions.ts';
import { regionRoutes } from './genome/region-routes.ts';
import { transcriptRoutes } from './genome/transcript-routes.ts';
import { newsRoutes } from './home/news.ts';
import { recentFileRoutes } from './home/recent-file-routes.ts';
import { queries, route, type Route } from './http/route.ts';
import { hubRoutes } from './hub/hub-routes.ts';
import { commandRoutes } from './jobs/command-routes.ts';
import { jobRoutes } from './jobs/job-routes.ts';
import { genesListRoutes } from './lists/genes-list-routes.ts';
import { penetranceRoutes } from './lists/penetrance-routes.ts';
import { variantsListRoutes } from './lists/variants-list-routes.ts';
import { openRoutes } from './local-files/open-routes.ts';
import { managedFileRoutes } from './managed-files/managed-file-routes.ts';
import { placeRoutes } from './places/place-routes.ts';
import { findPlace } from './places/places.ts';
import { presetRoutes } from './presets/preset-routes.ts';
import { reportRoutes } from './reports/report-routes.ts';
import { checkTemplate } from './reports/template-jobs.ts';
import { contentRoutes } from './samples/content-routes.ts';
import { detailRoutes } from './samples/detail-routes.ts';
import { fileRoutes } from './samples/file-routes.ts';
import { qcRoutes } from './samples/qc/qc-routes.ts';
import { populationRoutes } from './samples/population-routes.ts';
import { sampleRoutes } from './samples/sample-routes.ts';
import { submissionRoutes } from './samples/submission-routes.ts';
import { suggestionRoutes } from './samples/suggestion-routes.ts';
import type { Stores } from './stores.ts';
import { tableRoutes } from './tables/table-routes.ts';
import { sequenceToolRoutes } from './tools/sequence-tool-routes.ts';
import { carrierRoutes } from './variants/carrier-routes.ts';
import { cnvRoutes } from './variants/cnv-routes.ts';
import { variantBrowserRoutes } from './variants/browser/variant-browser-routes.ts';
import { publicationRoutes } from './variants/publication-routes.ts';
import { variantRoutes } from './variants/variant-routes.ts';
import { workspaceRoutes } from './workspaces/workspace-routes.ts';

/** Every request that the service answers, the same behind both doors. */
export function allRoutes(stores: Stores): Route[] {
  // These are shared objects, not copies. The routes that import files, and those that read VCFs,
  // tables, samples and variants, get the same `imports`, so that they agree on which files are
  // open. Giving one group an object of its own would split that view.
  const { samples, sampleLinks, recentFiles, managedFiles, browserData, engine, imports } = stores;
  // Ties the lookup to the browser data, so that the sample details and the workspaces can
  // describe a term by its id alone. Nothing is looked up until one of them calls it.
  const describeStoredTerm = (id: string) => describeTerm(id, browserData);
  // The functions that make routes run once, while this list is built, and an error in one of them
  // leaves no list at all. What depends on the caller therefore cannot be worked out here and is
  // passed as a function, such as the check of a template or the names of samples. A new route
  // that is open to anyone must also be named in the list of rights.test.ts, where the health
  // check already stands.
  return [
    route(getHealth, 'anyone', async () => {
      // `UP` is answered only after the engine has run a query, one that needs no table. If the
      // query fails, the handler fails with it, so a service without its engine does not report
      // itself as healthy. No other store is asked.
      await engine.query('SELECT 1');
      return { status: 'UP' as const };
    }),

    ...signUpRoutes(stores),
    ...signInRoutes(stores),
    ...passwordResetRoutes(stores),
    ...profileRoutes(stores),
    ...apiKeyRoutes(stores),
    ...deviceApprovalRoutes(stores),
    ...desktopConnectRoutes(stores),
    ...organizationRoutes(stores.organizations),
    ...visitRoutes(stores.visits, stores.accounts),

    ...toolRoutes(stores),
    ...impersonationRoutes(stores),
    ...listRoutes(stores),
    ...auditRoutes(stores, (caller, ids) => stores.samples.namesOf(caller, ids)),
    ...usageRoutes(stores),

    ...newsRoutes(),
    ...recentFileRoutes(recentFiles),
    ...openRoutes(stores),
    ...contentRoutes(stores),
    ...fileRoutes(stores),
    ...sampleRoutes(samples, sampleLinks, imports),
    ...detailRoutes(stores, describeStoredTerm, findPlace),
    ...submissionRoutes(stores),
    ...qcRoutes(samples, imports),
    ...jobRoutes(stores),
    ...commandRoutes(stores),
    ...populationRoutes(samples, stores.population, imports),
    ...suggestionRoutes(samples, imports),
    ...workspaceRoutes(stores, describeStoredTerm, stores.genomes),
    ...presetRoutes(stores.filterPresets, stores.viewPresets, stores.userSettings),
    ...managedFileRoutes(managedFiles, (path, caller) => stores.readers.run(checkTemplate, path, caller)),
    ...reportRoutes(managedFiles, stores.readers),
    ...driveRoutes(),
    ...placeRoutes(),
    ...documentRoutes({ portalAddress: stores.portalAddress, dataSets: () => browserData.dataSets() }),

    ...classificationRoutes(browserData),
    ...savedClassificationRoutes(stores.savedClassifications, browserData),

    ...geneRoutes(),
    ...genesListRoutes(stores.genesLists),
    ...variantsListRoutes(stores.variantsLists),
    ...penetranceRoutes(stores.penetranceEvidences),
    ...termRoutes(browserData),
    ...browserDataRoutes(browserData),
    ...publicationRoutes(),
    ...sequenceToolRoutes(stores.clinvarSubmissions, browserData),
    ...importRoutes(imports),
    ...vcfRoutes(imports),
    ...bigBedRoutes(imports),
    ...annotationRoutes(imports, stores),

    ...queries([
      ...hubRoutes(stores.hub),
      ...variantRoutes(stores),
      ...carrierRoutes(imports, samples, browserData),
      ...cnvRoutes(imports, samples),
      ...conversionRoutes(browserData, {
        // The conversions get two functions instead of `imports`, so they reach open files only by
        // naming a caller. `readableBy` is asked anew at each call, because the caller is known
        // only then and the open files may have changed since the list was built. The remaining
        // arguments pass through as they are, so a change to those of `searchOpenFiles` needs none
        // here.
        search: (caller, ...asked) => searchOpenFiles(imports.readableBy(caller), ...asked),
        // The caller goes no further than `readableBy`. Passing `imports` itself would still look
        // like a working lookup, but one that no longer depends on who asks.
        variantsOfTable: (caller, ...asked) => variantsOfOpenTable(imports.readableBy(caller), ...asked),
      }),
      ...regionRoutes(browserData, imports, samples),
      ...transcriptRoutes(browserData, imports),
      ...variantBrowserRoutes(samples, imports, engine),
      ...tableRoutes(engine, (caller, databaseId) => imports.table(caller, databaseId)),
    ]),
  ];
}
