import { getNews, type DesktopNewsItem } from '#shared/api/installation';
import { route, type Route } from '../http/route.ts';

/** What is new in this release. It ships with the application: the start page asks nobody on the network. */
const NEWS: DesktopNewsItem[] = [
  {
    id: 'large-files',
    type: 'release',
    title: 'Files of any size',
    date: 'December 2026',
    description: 'VCF, BCF, BED, BigBed and Parquet files show their first rows at once and load while you work.',
  },
  {
    id: 'offline-annotation',
    type: 'feature',
    title: 'Annotation without a network',
    date: 'December 2026',
    description: 'Add gene names and known pathogenic ClinVar variants to an hg38 VCF with "Annotate".',
  },
];

export function newsRoutes(): Route[] {
  return [route(getNews, 'desktop', () => NEWS)];
}
