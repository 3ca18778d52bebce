// What was sent to a sample and has not arrived. A sample is named by its number or by its public id.
import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { filledText } from '#shared/api/fields';

/** Which file is coming to which sample. The same `upload` again is the same file, sent once more. */
export const uploadNotice = v.object({ id: filledText, name: filledText, upload: filledText });
export type UploadNotice = v.InferOutput<typeof uploadNotice>;

/** Of an upload: its notice, as a query. The form tells such things only behind the file, and not if that breaks off. */
export const UPLOAD_HEADER = 'X-Mirevo-Upload';

/** What was sent to a sample and is not among its files. */
export interface AwaitedFile {
  /** Of a family's member with its folder: "mother Mum/calls.vcf". */
  name: string;
  /** It was sent to a sample that this one links, and belongs there. */
  isMembers: boolean;
  /** Otherwise it is lost, and must be sent again. */
  isOnItsWay: boolean;
  /** Why it was refused, unless it broke off. */
  refusal?: string;
}

const AWAITED = '/api-x/v1/awaited-files';

export const listAwaitedFiles = endpoint('GET', AWAITED, {
  query: v.object({ id: filledText }),
  answer: answers<AwaitedFile[]>(),
});

/**
 * For a sender whose upload failed: it may have arrived all the same. If not, it counts as lost. A gateway may have
 * refused it before the service heard of it.
 */
export const settleUpload = endpoint('POST', AWAITED, {
  body: v.object({ ...uploadNotice.entries, refusal: v.optional(v.pipe(v.string(), v.maxLength(1000))) }),
  answer: answers<{ hasArrived: boolean }>(),
});

/** For a lost file that nobody will send again. */
export const forgetAwaitedFile = endpoint('DELETE', AWAITED, {
  query: v.object({ id: filledText, name: filledText }),
  answer: answers<void>(),
});
