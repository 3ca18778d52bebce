/*
 * Shows a registry's entry page from fixed texts: figures, reasons, sample rows, an API example
 * and footer links. The constants are passed unchanged to the template through fields, and the
 * class fetches and computes nothing. The open state of the menu is the only thing it holds in a
 * signal. Icons are named by string in the data, so the names there must match those registered on
 * the component.
 */
import { Component, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideActivity,
  lucideBadgeCheck,
  lucideCircleCheck,
  lucideCircleQuestionMark,
  lucideDatabase,
  lucideDna,
  lucideGlobe,
  lucideMenu,
  lucidePlus,
  lucideRefreshCw,
  lucideSearch,
  lucideUsers,
  lucideWorkflow,
  lucideX,
} from '@ng-icons/lucide';
import { OwnPalette } from '../../parts/own-palette';
import { ToTop } from '../../parts/to-top';

/**
 * The figures are texts, as they carry signs such as `+` and `M`. Each `icon` must also stand in
 * `provideIcons` below, or there is no drawing for it.
 */
const STATS = [
  { label: 'Curated Variants', value: '2.4M+', icon: 'lucideDatabase' },
  { label: 'Clinical Contributors', value: '15,000+', icon: 'lucideUsers' },
  { label: 'Institutions', value: '850+', icon: 'lucideGlobe' },
  { label: 'Daily Queries', value: '140k', icon: 'lucideActivity' },
];

/**
 * These icons too are looked up by name, so a reason with a new icon needs an import and an entry
 * below.
 */
const REASONS = [
  {
    icon: 'lucideBadgeCheck',
    title: 'Verified Expert Consensus',
    text: 'Every submission undergoes a rigorous two-step verification process by certified geneticists before publication.',
  },
  {
    icon: 'lucideRefreshCw',
    title: 'Dynamic Recalculation',
    text: 'Variant pathogenicity scores are automatically recalculated as new evidence is added, keeping clinical data current.',
  },
  {
    icon: 'lucideWorkflow',
    title: 'Full ACMG Compatibility',
    text: 'Data is structured strictly according to ACMG/AMP standards, ensuring seamless integration with your diagnostic pipelines.',
  },
];

/**
 * `color` is set by hand for each row and must follow `classification`, as nothing derives one
 * from the other. `time` is a fixed text and does not age.
 */
const EVIDENCE_ROWS = [
  {
    gene: 'BRCA1',
    variant: 'c.5266dupC',
    condition: 'Hereditary breast cancer',
    classification: 'Pathogenic',
    color: 'text-pathogenic',
    submitter: 'Ostervall University Hospital',
    time: '12 mins ago',
  },
  {
    gene: 'CFTR',
    variant: 'c.1521_1523del',
    condition: 'Cystic Fibrosis',
    classification: 'Pathogenic',
    color: 'text-pathogenic',
    submitter: 'NIG Research',
    time: '45 mins ago',
  },
  {
    gene: 'MTHFR',
    variant: 'c.677C>T',
    condition: 'Homocystinuria',
    classification: 'Benign',
    color: 'text-benign',
    submitter: 'Corvane Clinical Laboratory',
    time: '1 hour ago',
  },
  {
    gene: 'SCN5A',
    variant: 'p.Val411Met',
    condition: 'Brugada Syndrome',
    classification: 'VUS',
    color: 'text-uncertain',
    submitter: 'Dr. T. Hallowick',
    time: '2 hours ago',
  },
];

const API_FEATURES = [
  'RESTful API & GraphQL endpoints',
  'Bulk upload for batch processing',
  'ClinVar sync support',
  'Secure, encrypted data transmission',
];

/**
 * One string with its line breaks and indents, which belong to the text on show. It is not parsed,
 * so a mistake in the JSON raises no error.
 */
const API_RESPONSE = `{
  "variant": "c.5946delT",
  "status": "reviewed",
  "evidence_score": 0.98,
  "classifications": [
    {
      "source": "Mirevo_Consensus",
      "verdict": "Pathogenic",
      "last_updated": "2024-02-14"
    }
  ]
}`;

/**
 * The links are labels only and hold no target.
 */
const FOOTER = [
  { heading: 'Registry', links: ['Search Variants', 'Submit Evidence', 'Bulk Downloads'] },
  { heading: 'Resources', links: ['Documentation', 'Classification Guidelines', 'API Access'] },
  { heading: 'Legal', links: ['Terms of Use', 'Privacy Policy', 'Data Licensing'] },
];

/** The public entry page of an evidence registry. Its links lead nowhere yet. */
@Component({
  selector: 'app-evidence-registry-landing-page',
  imports: [NgIcon, OwnPalette, ToTop],
  viewProviders: [
    provideIcons({
      lucideActivity,
      lucideBadgeCheck,
      lucideCircleCheck,
      lucideCircleQuestionMark,
      lucideDatabase,
      lucideDna,
      lucideGlobe,
      lucideMenu,
      lucidePlus,
      lucideRefreshCw,
      lucideSearch,
      lucideUsers,
      lucideWorkflow,
      lucideX,
    }),
  ],
  host: { class: 'block bg-base-100 *:transition-colors *:duration-300' },
  templateUrl: './evidence-registry-landing-page.component.html',
})
export class EvidenceRegistryLandingPageComponent {
  protected readonly isMenuOpen = signal(false);
  /**
   * Labels without targets, like those in the footer.
   */
  protected readonly menuLinks = ['Browse Data', 'API Docs', 'Guidelines'];
  protected readonly stats = STATS;
  protected readonly reasons = REASONS;
  protected readonly evidenceRows = EVIDENCE_ROWS;
  protected readonly apiFeatures = API_FEATURES;
  protected readonly apiResponse = API_RESPONSE;
  protected readonly footer = FOOTER;
}
