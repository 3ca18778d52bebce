/*
 * Binds the file endpoints to the stores that do the work, for signed-in callers. A handler that
 * lists files or attachments first gets the sample in the caller's name and passes the sample on.
 * Those that remove, settle or give up an input file pass the caller instead, and InputFiles does
 * the lookup. No state is kept here.
 */
import * as awaited from '#shared/api/awaited-files';
import * as api from '#shared/api/sample-files';
import { attachment, fileResponse } from '../http/file-response.ts';
import { HttpError } from '../http/http-error.ts';
import { route, type Asked, type Route } from '../http/route.ts';
import type { Attachments } from './attachments.ts';
import type { AwaitedFiles } from './awaited-files.ts';
import { BYTES } from './file-types.ts';
import { flatListing, folderListing } from './folder-listing.ts';
import type { InputFiles } from './input-files.ts';
import type { Samples } from './samples.ts';

interface Stores {
  samples: Samples;
  inputFiles: InputFiles;
  awaitedFiles: AwaitedFiles;
  attachments: Attachments;
}

/** Which files a sample has. */
export function fileRoutes({ samples, inputFiles, awaitedFiles, attachments }: Stores): Route[] {
  // Serves two endpoints, so both must carry the sample's id in their query.
  const listFiles = ({ caller, query }: Asked<typeof api.listAnalysisFiles>) =>
    flatListing(samples.get(caller, query.id));

  return [
    route(api.listAnalysisFiles, 'signed-in', listFiles),
    route(api.listSampleFiles, 'signed-in', listFiles),
    route(api.browseResultFiles, 'signed-in', ({ caller, query }) =>
      folderListing(samples.get(caller, query.id), query.path),
    ),
    route(api.removeInputFile, 'signed-in', ({ caller, params }) => inputFiles.remove(caller, params.rawId)),
    route(api.listAnalysesWith, 'signed-in', ({ caller, params }) => inputFiles.analysesWith(caller, params.rawId)),

    route(awaited.listAwaitedFiles, 'signed-in', ({ caller, query }) => awaitedFiles.of(samples.get(caller, query.id))),
    route(awaited.settleUpload, 'signed-in', async ({ caller, body }) => {
      // This answer can take some 20 seconds, as settle waits for a transfer that is still
      // running. The refusal is kept with the file if it turns out to be lost.
      return { hasArrived: await inputFiles.settle(caller, body, body.refusal) };
    }),
    route(awaited.forgetAwaitedFile, 'signed-in', ({ caller, query }) => inputFiles.giveUp(caller, query)),

    route(api.listArtFiles, 'signed-in', ({ caller, params }) => attachments.of(samples.get(caller, params.sampleId))),
    route(api.downloadArtFile, 'signed-in', async ({ caller, params: { sampleId, name } }) =>
      attachment(await fileResponse(attachments.pathOf(samples.get(caller, sampleId), name), BYTES), name),
    ),

    // Such a link is promised for seven days and to other people, which an address of this computer cannot keep.
    route(api.generateFastqLink, 'signed-in', ({ caller, params }) => {
      // The sample is looked up for its error alone: a caller who may not have it should learn
      // that before hearing of the 501.
      samples.get(caller, params.sampleId);
      throw new HttpError(501, 'Download links need a Mirevo server.');
    }),
  ];
}
