import { folderPath } from '#shared/api/outgoing';
import type { IgvFormat, IgvTrackConfig } from '../../notebook/tracks/igv-track';

const KINDS: { ending: string; format: IgvFormat; index?: string }[] = [
  { ending: 'bam', format: 'bam', index: '.bai' },
  { ending: 'vcf', format: 'vcf' },
  { ending: 'vcf.gz', format: 'vcf' },
  { ending: 'cram', format: 'cram', index: '.crai' },
  { ending: 'bed', format: 'bed' },
];

/** The tracks that a link names as "12/file/a.bam,12/file/b.vcf". Throws for another format, and for a path with "..". */
export function linkedTracks(paths: string, baseUrl: string): IgvTrackConfig[] {
  return paths.split(',').map((path) => buildTrack(folderPath(path), baseUrl));
}

/** Of one such path whose segments are percent-encoded. */
export function buildTrack(path: string, baseUrl: string): IgvTrackConfig {
  const kind = KINDS.find(({ ending }) => path.endsWith(ending));
  if (!kind) throw new Error('Unsupported format');
  const url = `${baseUrl}/api2/sample/${path}`;
  const name = decodeURIComponent(path.slice(path.lastIndexOf('/') + 1)).replace(/\?.*/s, '');
  return { url, ...(kind.index && { indexURL: url + kind.index }), format: kind.format, name };
}
