/**
 * Splits the text id of a database version into its parts and joins them again; `versionId` undoes
 * `parseHubId`.
 */
export interface HubId {
  owner: string;
  name: string;
  version: string;
}

/** What the forms offer. Any other tag can be typed. */
export const hubTags = [
  'cancer',
  'allele frequency',
  'clinical relevance',
  'evolution',
  'functional studies',
  'genes',
  'literature',
  'non coding',
  'variant effect prediction',
];

/** Of "owner/name:version". */
export function parseHubId(text: string): HubId {
  // No part may be empty or hold a slash, a colon or white space: "a/b:1" parses, while "a/b" and
  // "a/b:1:2" throw.
  const [, owner, name, version] = /^([^/:\s]+)\/([^/:\s]+):([^/:\s]+)$/.exec(text) ?? [];
  if (!owner || !name || !version) throw new Error('Invalid format');
  return { owner, name, version };
}

export const databaseId = ({ owner, name }: Omit<HubId, 'version'>) => `${owner}/${name}`;
export const versionId = (id: HubId) => `${databaseId(id)}:${id.version}`;
