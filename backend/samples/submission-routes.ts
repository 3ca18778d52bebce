/*
 * Turns requests into new samples and into files added to existing ones. The three routes that
 * make a sample go through `once`, which derives a public id from caller and attempt, so that a
 * repeated request gets the sample already made. The making itself is left to the stores handed
 * in. For an input file the same header is parsed in two places: `announced` tells the store what
 * to expect, and the handler passes on the upload it names.
 */
import { hash, randomBytes } from 'node:crypto';
import type { IncomingHttpHeaders } from 'node:http';
import * as v from 'valibot';
import { UPLOAD_HEADER, type UploadNotice, uploadNotice } from '#shared/api/awaited-files';
import type { Endpoint } from '#shared/api/endpoint';
import { uploadArtFile, uploadInputFile } from '#shared/api/sample-files';
import { createAnalysis, joinSamples, linkSamples } from '#shared/api/submission';
import { type Asked, route, type Route } from '../http/route.ts';
import type { Attachments } from './attachments.ts';
import type { InputFiles } from './input-files.ts';
import type { LocalSample } from './local-sample.ts';
import type { Samples } from './samples.ts';
import type { Submissions } from './submissions.ts';

interface Stores {
  samples: Samples;
  submissions: Submissions;
  inputFiles: InputFiles;
  attachments: Attachments;
}

type Sender = Pick<Asked<Endpoint>, 'caller' | 'attempt'>;

/** Without it a file is taken all the same, and missed by nobody when it breaks off. */
function noticeIn(headers: IncomingHttpHeaders): UploadNotice | undefined {
  // Node lower-cases the names of incoming headers, so the constant has to be lower-cased for the
  // lookup. A missing header is parsed as an empty query, and the schema decides on that as on any
  // other.
  const given = headers[UPLOAD_HEADER.toLowerCase()];
  const notice = v.safeParse(uploadNotice, Object.fromEntries(new URLSearchParams(String(given ?? ''))));
  return notice.success ? notice.output : undefined;
}

/** How patients come in. */
export function submissionRoutes({ samples, submissions, inputFiles, attachments }: Stores): Route[] {
  /** The sample's public id comes from the attempt, and tells whether it has been made. One removed since stays so. */
  function once({ caller, attempt }: Sender, make: (publicId: string) => LocalSample) {
    const idOf = (mark: string) => `sample-${mark.slice(0, 16)}`;
    const newId = idOf(randomBytes(8).toString('hex'));
    // The caller's id is hashed along with the attempt, so two callers who send the same attempt
    // get different ids. Without an attempt the id is random, and every request makes a sample.
    const attemptId = attempt ? idOf(hash('sha256', JSON.stringify([caller.id, attempt]))) : newId;
    const known = samples.find(caller, attemptId);
    // A removed sample still occupies the attempt's id, so its successor is made under the random
    // one.
    const { id, publicId } = known && !known.deletedDate ? known : make(known ? newId : attemptId);
    return { id, publicId };
  }

  return [
    route(createAnalysis, 'signed-in', (asked) =>
      once(asked, (id) => submissions.create(asked.caller, asked.body, id)),
    ),
    route(linkSamples, 'signed-in', (asked) => once(asked, (id) => submissions.link(asked.caller, asked.body, id))),
    route(joinSamples, 'signed-in', (asked) => once(asked, (id) => submissions.join(asked.caller, asked.body, id))),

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
