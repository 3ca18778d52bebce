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

/** How patients come in. */
export function submissionRoutes({ samples, submissions, inputFiles, attachments }: Stores): Route[] {
  return [
    route(createAnalysis, 'signed-in', ({ caller, body }) => {
      const { id, publicId } = submissions.create(caller, body);
      return { id, publicId };
    }),
    route(linkSamples, 'signed-in', ({ caller, body }) => ({ id: submissions.link(caller, body).id })),
    route(joinSamples, 'signed-in', ({ caller, body }) => ({ id: submissions.join(caller, body).id })),

    route(uploadInputFile, 'signed-in', ({ caller, body: { file, analysisPublicId, force, deduplicate, target } }) =>
      inputFiles.add(caller, analysisPublicId, file, { force, deduplicate, target }),
    ),
    route(uploadArtFile, 'signed-in', ({ caller, params, body }) =>
      attachments.add(caller, samples.get(caller, params.sampleId), body.file),
    ),
  ];
}
