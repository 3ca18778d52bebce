/*
 * Turns requests for sample files into responses with their bytes, and gives out signed addresses
 * for the same files. A request names its file by id, by sample and location, or by a signed
 * address; each way resolves to a FilePart under the caller's own access and ends in serve, which
 * picks the bytes and sets the headers. presign and listDocuments sign addresses with the same
 * signer that serveSigned checks them with, so an address leads back to a file only while its
 * reader still has access.
 */
import { getFileContent, getFileIndex, getNamedFileContent } from '#shared/api/local-files';
import * as api from '#shared/api/sample-files';
import { BACKEND_BASE_PATH, GENOME_BUILD_HEADER, MISSING_READS_HEADER } from '#shared/backend-access';
import type { AccountStores } from '../account/account-stores.ts';
import type { Imports } from '../files/imports/imports.ts';
import type { Caller } from '../http/caller.ts';
import { attachment, fileResponse } from '../http/file-response.ts';
import { found, HttpError } from '../http/http-error.ts';
import { route, type Asked, type Route } from '../http/route.ts';
import { AddressSigner } from './address-signer.ts';
import { indexOf, partAt, type FilePart } from './file-locations.ts';
import { nameOf } from './file-places.ts';
import { BYTES, mediaTypeOf } from './file-types.ts';
import { flatRecords } from './folder-listing.ts';
import type { SampleFile } from './local-sample.ts';
import type { Samples } from './samples.ts';
import { intervalGenome, servedBytes } from './served-bytes.ts';

type ById = Asked<typeof getFileContent>;
type ByLocation = Asked<typeof api.getResultFile>;

/** The door has admitted this host as its own. */
const baseUrlOf = ({ headers }: Pick<ById, 'headers'>) => `http://${headers.host}${BACKEND_BASE_PATH}`;

interface ContentStores extends Pick<AccountStores, 'accounts' | 'apiKeys'> {
  samples: Samples;
  imports: Imports;
}

/** The bytes of the files that the user has opened, by their ids or locations: no request ever names a path. */
export function contentRoutes({ samples, imports, accounts, apiKeys }: ContentStores): Route[] {
  /** Linked and joined samples list files of samples that may have been shared only for a time. */
  const isReadable = (caller: Caller, { id }: SampleFile) => samples.findFile(caller, id) !== undefined;
  const signer = new AddressSigner();

  async function serve(caller: Caller | undefined, wanted: FilePart, range: string | undefined): Promise<Response> {
    // Path and name come from servedBytes and not from the wanted file, so the media type and the
    // download name below follow what is really sent.
    const { path, name, missingReads, ...served } = await servedBytes(caller, wanted, imports);
    // Readers ask for the start once, and then for many stretches.
    const isStart = wanted.part === 'content' && (range === undefined || range.startsWith('bytes=0-'));
    // A genome that servedBytes already gives is used as it is. Otherwise it is looked up only at
    // the start of the content: no range or "bytes=0-99" asks for it, "bytes=100-199" does not,
    // and an index never does.
    const genome = served.genome ?? (isStart ? await intervalGenome(caller, wanted.file, imports) : undefined);
    const mediaType = wanted.part === 'content' ? mediaTypeOf(name, wanted.file.fileType) : BYTES;
    const response = await fileResponse(path, mediaType, range);
    if (genome) response.headers.set(GENOME_BUILD_HEADER, genome);
    if (missingReads) response.headers.set(MISSING_READS_HEADER, missingReads);
    return attachment(response, name);
  }

  const serveById = (part: FilePart['part']) => (asked: ById) => {
    const { caller, params, headers } = asked;
    // The file is looked up on behalf of the caller, so an unknown id and a file that is not
    // shared with them get the same answer.
    const file = found(samples.findFile(caller, params.id), 'The file');
    const wanted = part === 'index' ? indexOf(file, samples.holding(caller, file.id)) : { file, part };
    return serve(caller, wanted, headers.range);
  };

  function located({ caller, params }: ByLocation): FilePart {
    // Access to the sample is checked here, and access to the file on the next line, because the
    // location may lead to a file that belongs to another sample.
    const wanted = partAt(samples.get(caller, params.sampleId), params.location);
    if (!isReadable(caller, wanted.file)) throw new HttpError(404, `"${nameOf(wanted.file)}" is no longer shared.`);
    return wanted;
  }

  const serveLocated = (asked: ByLocation) => serve(asked.caller, located(asked), asked.headers.range);

  // Resolves the location with the same checks as a download, so no address is made for what the
  // caller cannot read now. servedBytes is asked only for the name under which the bytes would go
  // out.
  async function presign(asked: ByLocation): Promise<api.SignedAddress> {
    const wanted = located(asked);
    const { name } = await servedBytes(asked.caller, wanted, imports);
    return signer.sign(asked.caller, baseUrlOf(asked), wanted, name);
  }

  async function listDocuments(asked: Asked<typeof api.listSampleDocuments>) {
    const { caller, query } = asked;
    const listed = await flatRecords(samples.get(caller, query.id));
    // Filtered before anything is signed, so that an unreadable file gets neither a row nor a
    // link.
    const readable = listed.filter(({ file }) => isReadable(caller, file));
    const files = readable.map(({ file, record: { name, length, modifiedDate, extension } }) => {
      const { url } = signer.sign(caller, baseUrlOf(asked), { file, part: 'content' }, nameOf(file));
      return { name, link: url, length, modifiedDate, extension };
    });
    return { files };
  }

  /** What the asker of the address may read by now. Removing a sample ends the addresses that were made before. */
  function serveSigned(asked: Asked<typeof api.getSignedFile, 'signature'>): Promise<Response> {
    // The signature is checked before the query and the id are used to find anything; the check
    // also yields the time at which the address was made.
    const madeAt = signer.check(asked);
    const { client, params, query, headers } = asked;
    // A desktop client has its user found through the API keys, others through the account that
    // the query names. There may be no caller, which then ends like a missing file below.
    const caller =
      client.source === 'DESKTOP' ? apiKeys.desktopUser(client) : accounts.findCaller(query.account, client);
    const sample = caller && samples.holding(caller, params.id);
    // With a deletion at 200, an address made at 100 is refused, while one made at 200 or 300
    // passes this step and still has to pass findFile.
    const isThere = sample && !(sample.deletedDate && sample.deletedDate > madeAt);
    const file = isThere ? samples.findFile(caller, params.id) : undefined;
    return serve(caller, { file: found(file, 'The file'), part: query.part }, headers.range);
  }

  return [
    route(getFileContent, 'signed-in', serveById('content')),
    route(getNamedFileContent, 'signed-in', serveById('content')),
    route(getFileIndex, 'signed-in', serveById('index')),
    route(api.getResultFile, 'signed-in', serveLocated),
    route(api.getInputFile, 'signed-in', serveLocated),
    route(api.getSampleFile, 'signed-in', serveLocated),
    route(api.presignResultFile, 'signed-in', presign),
    route(api.presignInputFile, 'signed-in', presign),
    route(api.listSampleDocuments, 'signed-in', listDocuments),
    route(api.getSignedFile, 'signature', serveSigned),
  ];
}
