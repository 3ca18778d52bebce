import * as v from 'valibot';
import { answersBytes, endpoint } from '#shared/api/endpoint';
import { keptAsSent } from '#shared/api/fields';

/** The managed DOCX template of this id, filled with the data. */
export const renderReportTemplate = endpoint('POST', '/api-x/v1/report-templates/:id/render', {
  body: v.object({ data: keptAsSent() }),
  answer: answersBytes,
});
