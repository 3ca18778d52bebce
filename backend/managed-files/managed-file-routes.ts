import { ManagedFileType } from '#shared/enumerations';
import { LOCAL_USER as caller } from '../account/local-user.ts';
import { attachment, fileResponse } from '../http/file-response.ts';
import { HttpError } from '../http/http-error.ts';
import { MEGABYTE } from '../http/request-body.ts';
import { route, type ApiRequest, type Route } from '../http/route.ts';
import { object, oneOf, optional, satisfying } from '../http/shape.ts';
import { DOCX_MEDIA_TYPE, type ManagedFiles } from './managed-files.ts';

const BASE = '/api-x/v1/managed-files';

const type = oneOf(Object.values(ManagedFileType));
const form = satisfying((value) => value instanceof FormData, 'an upload');
const upload = object({ file: satisfying((value) => value instanceof File, 'a file'), fileType: type });

export function managedFileRoutes(files: ManagedFiles, checkTemplate: (bytes: Uint8Array) => unknown): Route[] {
  async function store({ query, body }: ApiRequest) {
    checkPersonal(query);
    const { file, fileType } = upload(Object.fromEntries(form(body)));
    if (fileType === 'DOCX_TEMPLATE') checkTemplate(await file.bytes());
    return files.add(caller, file.name, fileType, file.stream());
  }

  return [
    route('GET', BASE, ({ query }) => {
      checkPersonal(query);
      return files.list(caller, optional(type)(query.get('fileType'), 'fileType'));
    }),
    route('POST', BASE, store, { maxBodyBytes: 50 * MEGABYTE }),
    route('GET', `${BASE}/:id/download`, async ({ params }) => {
      const { file, path } = files.get(caller, params.id);
      const mediaType = file.fileType === 'DOCX_TEMPLATE' ? DOCX_MEDIA_TYPE : 'application/octet-stream';
      return attachment(await fileResponse(path, mediaType), file.originalFilename ?? file.id);
    }),
    route('DELETE', `${BASE}/:id`, ({ params }) => files.delete(caller, params.id)),
  ];
}

function checkPersonal(query: URLSearchParams): void {
  if (query.has('organizationId')) throw new HttpError(403, 'You are not a member of this organisation.');
}
