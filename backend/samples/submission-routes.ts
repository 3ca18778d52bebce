import type { IncomingHttpHeaders } from 'node:http';
import * as v from 'valibot';
import { UPLOAD_HEADER, type UploadNotice, uploadNotice } from '#shared/api/awaited-files';
import { uploadArtFile, uploadInputFile } from '#shared/api/sample-files';
import { createAnalysis, joinSamples, linkSamples } from '#shared/api/submission';
import { route, type Route } from '../http/route.ts';
import type { Attachments } from './attachments.ts';
import type { InputFiles } from './input-files.ts';
import type { Samples } from './samples.ts';
import type { Submissions } from './submissions.ts';

interface Stores {
  samples: Samples;
  submissions: Submissions;
  inputFiles: InputFiles;
  attachments: Attachments;
}

/** Without it a file is taken all the same, and missed by nobody when it breaks off. */
function noticeIn(headers: IncomingHttpHeaders): UploadNotice | undefined {
  const given = headers[UPLOAD_HEADER.toLowerCase()];
  const notice = v.safeParse(uploadNotice, Object.fromEntries(new URLSearchParams(String(given ?? ''))));
  return notice.success ? notice.output : undefined;
}

/** How patients come in. */
export function submissionRoutes({ samples, submissions, inputFiles, attachments }: Stores): Route[] {
  return [
    route(createAnalysis, 'signed-in', ({ caller, body }) => {
      const { id, publicId } = submissions.create(caller, body);
      return { id, publicId };
    }),
    route(linkSamples, 'signed-in', ({ caller, body }) => ({ id: submissions.link(caller, body).id })),
    route(joinSamples, 'signed-in', ({ caller, body }) => ({ id: submissions.join(caller, body).id })),

    {
      ...route(uploadInputFile, 'signed-in', ({ caller, headers, body }) => {
        const { file, analysisPublicId, force, deduplicate, target } = body;
        const upload = noticeIn(headers)?.upload;
        return inputFiles.add(caller, analysisPublicId, file, { force, deduplicate, target, upload });
      }),
      announced(caller, headers) {
        const notice = noticeIn(headers);
        return notice && inputFiles.expect(caller, notice);
      },
    },
    route(uploadArtFile, 'signed-in', ({ caller, params, body }) =>
      attachments.add(caller, samples.get(caller, params.sampleId), body.file),
    ),
  ];
}
