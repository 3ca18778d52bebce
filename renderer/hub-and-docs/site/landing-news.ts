/*
 * Holds the news of the landing page as data: dated entries whose text is a sequence of plain
 * strings and links. The addresses come from the environment or are paths within the site, so an
 * entry carries no markup of its own. Whoever renders an entry has to go through its parts in
 * order and tell strings from links, for which the landing page's component has a type check.
 */
import { environment } from '../../frame/boot/environment';

/**
 * A piece of an entry's text that can be clicked. It stands between plain strings, so the label
 * has to read as part of the sentence.
 */
export interface NewsLink {
  label: string;
  /**
   * Either a path within the site, such as /hub, or an address taken from the environment.
   */
  href: string;
  /** Where it opens: in this tab, in a new one, or in a new one with the mark of an outside link. */
  opens?: 'tab' | 'outside';
}

/**
 * The mark for things found elsewhere can be true or left out, but not false, so an ordinary entry
 * simply omits it.
 */
export interface NewsEntry {
  /**
   * Free text such as "July 2026", which is not parsed or sorted here. A new entry therefore has
   * to be put at the right place by hand, which is the top for the latest news.
   */
  date: string;
  title: string;
  /** It tells of something that this installation does not have. */
  isElsewhere?: true;
  /**
   * The parts are joined in order, and the spaces around a link belong to the neighbouring
   * strings. "Our ", the link "paper" and " is one of the ten" read as one sentence; without those
   * spaces the words would run together. A text without links is an array with one string.
   */
  text: (string | NewsLink)[];
}

/**
 * Read once, when the module loads, so the entries below keep the values that the environment had
 * at that moment. The two client addresses sit directly on the environment, while those that
 * belong to single announcements are grouped under news.
 */
const { news, cliRepositoryUrl, pythonClientUrl } = environment;

/** Of the public service, newest first. */
export const NEWS: NewsEntry[] = [
  {
    date: 'July 2026',
    title: 'Somatic classifier in beta',
    text: [
      'The variant pages classify somatic cancer variants after the ACGS/SVIG-UK framework. This is a beta version: tell us what you think of it. In this installation, you set all its criteria yourself.',
    ],
  },
  {
    date: 'June 2026',
    title: 'A poster at a European conference of genetics',
    text: [
      'We present our poster there. The date and the hour are among the details: ',
      { label: 'Presentation details', href: news.presentation, opens: 'outside' },
    ],
  },
  {
    date: 'April 2026',
    title: 'Among the ten most-cited papers',
    text: [
      'Our ',
      { label: 'paper', href: news.mostCitedPaper, opens: 'tab' },
      ' is one of the ten most-cited papers that its journal published in 2024.',
    ],
  },
  {
    date: 'September 2025',
    title: 'Publications for signed-in users',
    isElsewhere: true,
    text: [
      'The publications of a variant are shown only to those who are signed in, to keep scrapers from overloading the server. ',
      { label: 'Read more', href: news.publications, opens: 'outside' },
    ],
  },
  {
    date: 'January 2025',
    title: 'The hub opens',
    text: [
      { label: 'Mirevo Hub', href: '/hub' },
      ' is a place for annotation databases. What should it become? See the ',
      { label: 'RFC', href: news.hubDiscussion, opens: 'tab' },
      '.',
    ],
  },
  {
    date: 'November 2024',
    title: 'Many variants at once',
    text: ['Paste a list into the ', { label: 'multiple variant annotator', href: '/variant-multiple/hg38' }, '.'],
  },
  {
    date: 'October 2024',
    title: 'A new command-line client',
    isElsewhere: true,
    text: [
      { label: 'mirevo-cli', href: cliRepositoryUrl },
      ' annotates VCF files. It is in alpha, and we recommend it over the Python client for that task. Read more ',
      { label: 'here', href: '/about/vcf-file-annotation' },
      '.',
    ],
  },
  {
    date: 'June 2024',
    title: 'Verdicts of ClinGen experts',
    isElsewhere: true,
    text: [
      'Where the ClinGen Evidence Repository has a verdict, it is shown in place of the automatic one. The repository is ',
      { label: 'here', href: news.evidenceRepository },
      '.',
    ],
  },
  {
    date: 'May 2024',
    title: 'gnomAD 4.1 and a plugin for VEP',
    isElsewhere: true,
    text: [
      'gnomAD 4.1 is in use, and Ensembl VEP can ask Mirevo through a plugin, described ',
      { label: 'here', href: news.vepPlugin },
      '.',
    ],
  },
  {
    date: 'April 2024',
    title: 'gnomAD 4.0 and CADD 1.7',
    isElsewhere: true,
    text: ['Both are now used in the scoring.'],
  },
  {
    date: 'March 2024',
    title: 'Our paper is published',
    text: ['A journal of clinical genetics has published ', { label: 'our paper', href: news.paper }, '.'],
  },
  {
    date: 'February 2024',
    title: 'An introduction to the API',
    isElsewhere: true,
    text: [
      'An ',
      { label: 'article', href: news.article },
      ' shows how to use the REST API through the Python library.',
    ],
  },
  {
    date: 'January 2024',
    title: 'The Python client is open source',
    isElsewhere: true,
    text: [
      'Find it on ',
      { label: 'GitHub', href: news.pythonRepository },
      ', with its ',
      { label: 'documentation', href: news.pythonDocs },
      '.',
    ],
  },
  {
    date: 'November 2023',
    title: 'gnomAD 4 on the site',
    isElsewhere: true,
    text: [
      'Its data are shown, and not yet used by the ACMG algorithm. There is also an experimental ',
      { label: 'Mirevo Python Client', href: pythonClientUrl },
      '.',
    ],
  },
  {
    date: 'October 2023',
    title: 'AlphaMissense, CardioBoost and the API',
    isElsewhere: true,
    text: [
      'The scores of both predictors are on the page. The API for annotating variants is ready for production, with more than 500 variants per second for a whole genome. It needs an account and an API key.',
    ],
  },
  {
    date: 'September 2023',
    title: 'At a national congress of genetics',
    text: ['We presented Mirevo there.'],
  },
];
