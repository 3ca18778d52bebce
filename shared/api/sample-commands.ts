import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { integer, listOf, shortText } from '#shared/api/fields';
import { SAMPLE_COMMAND_NAMES } from '#shared/sample-command';

/** Only the field that the command uses is read. */
export const executeSampleCommand = endpoint('POST', '/api-x/command', {
  body: v.object({
    name: v.picklist(SAMPLE_COMMAND_NAMES),
    sampleId: integer,
    organization: v.optional(v.string(), ''),
    comment: v.optional(v.string(), ''),
    labels: v.optional(listOf(shortText), []),
  }),
  answer: answers<void>(),
});
