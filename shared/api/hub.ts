// The hub: versioned tables of annotations. A version's full id is "owner/name:version".
import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { count, listOf, LONGEST_LIST, pageIndex, pageSize, replacing } from '#shared/api/fields';
import { AnnotationKeyType, DataLicenseType, UploadedFileState } from '#shared/enumerations';
import type { CellValue } from '#shared/table-database';

const PART = '[A-Za-z0-9][\\w.-]*';
const NAMING = 'Owner, name and version of a database consist of letters, digits, ".", "_" and "-".';

function named(pattern: string) {
  return v.pipe(v.string(), v.regex(new RegExp(`^${pattern}$`), NAMING));
}

/** The short name of an organisation follows an "@". */
export const hubOwner = named(`@?${PART}`);
export const hubPart = named(PART);
const databaseId = named(`@?${PART}/${PART}`);
const versionId = named(`@?${PART}/${PART}:${PART}`);

const hubColumn = v.object({
  name: v.string(),
  type: v.optional(v.string(), ''),
  description: v.optional(v.string(), ''),
});

export type HubColumn = v.InferOutput<typeof hubColumn>;

/** What can be edited. The rows, and with them the columns' names and types, stay as they were published. */
export const hubDescription = v.object({
  title: v.exactOptional(v.string()),
  species: v.exactOptional(v.string()),
  genome: v.exactOptional(v.string()),
  labels: v.exactOptional(listOf(v.string())),
  githubUrl: v.exactOptional(
    v.pipe(v.string(), v.regex(/^(https?:\/\/.+)?$/, 'The home URL begins with http:// or https://.')),
  ),
  descriptionText: v.exactOptional(v.string()),
  publiclyAvailable: v.exactOptional(v.boolean()),
  licenseAcceptRequired: v.exactOptional(v.boolean()),
  /** Empty for none. */
  licenseType: v.exactOptional(v.union([v.enum(DataLicenseType), v.literal('')])),
  licenseText: v.exactOptional(v.string()),
  columns: v.exactOptional(listOf(hubColumn, LONGEST_LIST)),
});

/** A version as lists show it. */
export interface HubDatabase {
  id: string;
  owner: string;
  name: string;
  version: string;
  title?: string;
  species?: string;
  genome?: string;
  labels?: string[];
  publiclyAvailable: boolean;
  status: UploadedFileState;
}

export interface HubDatabaseDetails {
  description: Omit<HubDatabase, 'id' | 'publiclyAvailable' | 'status'> & {
    type?: AnnotationKeyType;
    githubUrl?: string;
    columns: HubColumn[];
    licenseType?: DataLicenseType | '';
    licenseAcceptRequired?: boolean;
  };
  descriptionText?: string;
  publiclyAvailable: boolean;
  licenseText?: string;
  status: UploadedFileState;
  createdDate?: string;
  /** Of this database, the newest first. */
  versions: string[];
}

export type HubRow = Record<string, CellValue>;

const HUB = '/api-x/v1/hub';

export const findHubDatabase = endpoint('GET', `${HUB}/find`, {
  query: v.object({ id: versionId }),
  answer: answers<HubDatabaseDetails>(),
});

/** Active versions first, each group from the newest on. */
export const listHubVersions = endpoint('GET', `${HUB}/versions`, {
  query: v.object({ id: databaseId }),
  answer: answers<string[]>(),
});

export const listHubDatabasesOf = endpoint('GET', `${HUB}/owner/:owner`, {
  query: v.object({
    page: v.optional(pageIndex, 0),
    size: v.optional(pageSize, 10),
    /** Also those that are not active. */
    showAllTypes: v.optional(v.boolean(), false),
  }),
  answer: answers<HubDatabase[]>(),
});

/** A field that is absent constrains nothing. */
export const browseHub = endpoint('POST', `${HUB}/browse`, {
  body: v.object({
    /** A part of the name or of the title. */
    name: v.optional(v.string()),
    tags: v.optional(listOf(v.string()), []),
    type: v.optional(v.enum(AnnotationKeyType)),
    owner: v.optional(v.string()),
    species: v.optional(v.string()),
    genome: v.optional(v.string()),
    status: v.optional(v.enum(UploadedFileState)),
  }),
  answer: answers<HubDatabase[]>(),
});

/** Positions count from 0, and both ends belong to the region. Without any, the first rows. */
export const viewHubRows = endpoint('POST', `${HUB}/view`, {
  body: v.object({
    owner: hubOwner,
    name: hubPart,
    version: hubPart,
    seq: v.optional(v.string()),
    start: v.optional(count),
    end: v.optional(count),
  }),
  answer: answers<HubRow[]>(),
});

/** Changes only the fields that it gets, and of the columns only the descriptions. */
export const saveHubDatabase = endpoint('POST', `${HUB}/save`, {
  body: v.object({ id: versionId, ...replacing(hubDescription.entries) }),
  answer: answers<void>(),
});

/** Removes the rows and keeps the record. */
export const deleteHubDatabase = endpoint('DELETE', `${HUB}/delete`, {
  query: v.object({ id: versionId }),
  answer: answers<void>(),
});
