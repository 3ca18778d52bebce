import * as v from 'valibot';
import { answersBytes, endpoint, upload } from '#shared/api/endpoint';
import { keptAsSent } from '#shared/api/fields';

const TEMPLATES = '/api-x/v1/report-templates';

/** The managed DOCX template of this id, filled with the data. */
export const renderReportTemplate = endpoint('POST', `${TEMPLATES}/:id/render`, {
  body: v.object({ data: keptAsSent() }),
  answer: answersBytes,
});

/** A template that is not stored, filled with an example patient. */
export const renderSampleReport = endpoint('POST', `${TEMPLATES}/render-sample`, {
  body: upload('template'),
  maxBodyMegabytes: 50,
  answer: answersBytes,
});

export const renderSampleReportById = endpoint('GET', `${TEMPLATES}/render-sample/:id`, { answer: answersBytes });
