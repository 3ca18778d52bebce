import { BACKEND_BASE_PATH, backendBaseUrl, DEFAULT_WEB_PORT } from '#shared/backend-access';

/** Not with the rest, which ends up in the page: there it is only a picture, made by `scripts/contact-picture.ts`. */
export const contactAddress = 'contact@mirevo.example';

export const environment = {
  /** The public address of the site, for canonical links. */
  baseUrl: 'http://localhost:4200',
  production: false,
  /** The portal asks the service that served it. */
  apiUrl: `${globalThis.location?.origin}${BACKEND_BASE_PATH}`,
  apiUrlOnServer: backendBaseUrl(DEFAULT_WEB_PORT),
  /** Turns on the in-house laboratory's extra sections and columns. */
  kwt: false,
  useS3: false,
  /** The laboratory's capture targets, which the upload of a sequencing run offers. */
  knownTargets: ['EXOME_CODING'],
  /** Unlocks the samples list; a deployment sets its own. */
  samplesPagePassword: 'helix',
  /** Where the demonstration of the account's settings asks for a larger plan. */
  supportAddress: 'support@mirevo.example',
  /** The web portal's name in texts, and the addresses that screens link to. One that begins with "/" is an own page. */
  portalDomain: 'mirevo.example',
  docsUrl: '/about/overview',
  /** Of a service that answers /cloud/api-public/v1/cnvs, which ours does not. Without one, no "API link" shows. */
  cnvApiUrl: '',
  publicApiDocsUrl: '/about/api',
  apiAccountDocsUrl: '/about/api-account',
  variantFormatsUrl: '/about/api-variant-tools',
  hubDocs: {
    start: '/about/hub-getting-started',
    create: '/about/hub-create',
    format: '/about/hub-format',
  },
  /** The maker's client programs, which are no part of this system. */
  clientRepositoryUrl: 'https://github.mirevo.example/client',
  clientReleasesUrl: 'https://github.mirevo.example/client/releases',
  pythonClientUrl: 'https://packages.mirevo.example/mirevo',
  cliUrl: 'https://packages.mirevo.example/mirevo-cli',
  cliRepositoryUrl: 'https://github.mirevo.example/mirevo-cli',
  /** What the news on the landing page link to. */
  news: {
    presentation: 'https://docs.mirevo.example/blog/conference',
    publications: 'https://docs.mirevo.example/blog/publications',
    mostCitedPaper: 'https://papers.mirevo.example/most-cited',
    paper: 'https://papers.mirevo.example/classification',
    article: 'https://papers.mirevo.example/rest-api',
    hubDiscussion: 'https://github.mirevo.example/hub/discussions/rfc',
    evidenceRepository: 'https://erepo.clinicalgenome.org',
    vepPlugin: 'https://docs.mirevo.example/vep-plugin',
    pythonRepository: 'https://github.mirevo.example/python-client',
    pythonDocs: 'https://docs.mirevo.example/python-client',
  },
  /** Who runs this installation, and under whose law. */
  operator: { name: 'the operator of this installation', country: "the operator's country" },
  releasesUrl: 'https://github.mirevo.example/releases',
  maxentscanSourceUrl: 'https://github.mirevo.example/maxentscan',
  makersLinkedInUrl: 'https://www.linkedin.com/company/mirevo',
  /** Loaded only where a server has Drive import set up, whose content policy must then admit them. */
  googleScripts: { identity: 'https://accounts.google.com/gsi/client', apiLoader: 'https://apis.google.com/js/api.js' },
  /** Only the test bench knows this service. The page's policy does not admit it. */
  ensemblRestUrl: 'https://rest.ensembl.org',
  /** The only hosts whose pictures markdown may show: none that could learn from it who is reading. */
  markdownImageHosts: ['localhost', globalThis.location?.hostname, 'mirevo.example', 'api.mirevo.example'],
  /** The hosts of all outside resources that screens link to. */
  outsideResources: {
    allOfUs: 'https://databrowser.researchallofus.org',
    alphaFold: 'https://alphafold.ebi.ac.uk',
    alphaMissense: 'https://alphamissense.hegelab.org',
    bioRxiv: 'https://www.biorxiv.org',
    bravo: 'https://bravo.sph.umich.edu',
    cadd: 'https://cadd.gs.washington.edu',
    cgd: 'https://research.nhgri.nih.gov',
    clinGen: 'https://search.clinicalgenome.org',
    clinGenSpecifications: 'https://cspec.genome.network',
    consensusPathDb: 'http://cpdb.molgen.mpg.de',
    cosmic: 'https://cancer.sanger.ac.uk',
    dbNsfp: 'https://www.dbnsfp.org',
    decipher: 'https://www.deciphergenomics.org',
    dgv: 'https://dgv.tcag.ca',
    ensembl: 'https://www.ensembl.org',
    franklin: 'https://franklin.genoox.com',
    genCc: 'https://search.thegencc.org',
    geneCards: 'https://www.genecards.org',
    gnomad: 'https://gnomad.broadinstitute.org',
    googleScholar: 'https://scholar.google.com',
    hgnc: 'https://www.genenames.org',
    maveDb: 'https://www.mavedb.org',
    mgi: 'https://www.informatics.jax.org',
    mitomap: 'https://www.mitomap.org',
    monarch: 'https://monarchinitiative.org',
    mutationTaster: 'https://www.genecascade.org',
    ncbi: 'https://www.ncbi.nlm.nih.gov',
    omim: 'https://www.omim.org',
    oncoKb: 'https://www.oncokb.org',
    promoterAi: 'https://github.com/Illumina/PromoterAI',
    pubmed: 'https://pubmed.ncbi.nlm.nih.gov',
    regeneron: 'https://rgc-research.regeneron.com',
    revel: 'https://sites.google.com/site/revelgenomics',
    semanticVersioning: 'https://semver.org',
    sevenZip: 'https://www.7-zip.org',
    sfari: 'https://gene.sfari.org',
    spliceAiLookup: 'https://spliceailookup.broadinstitute.org',
    ucsc: 'https://genome.ucsc.edu',
    uniprot: 'https://www.uniprot.org',
    varsome: 'https://varsome.com',
  },
  /** Shared with the API that checks request tokens. */
  requestTokenSeed: 0n,
};
