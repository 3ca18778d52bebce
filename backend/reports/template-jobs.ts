import { readFile } from 'node:fs/promises';
import type { ReaderJob } from '../reader/reader-job.ts';
import { exampleReport } from './example-report.ts';
import { fill, openTemplate, renderReport } from './render-report.ts';

const tooMuch = 'The template is too much work. Make it smaller, and check its loops.';

/** Takes the path of a template, and refuses one from which no report could be made. */
export const checkTemplate: ReaderJob<string, void> = {
  name: 'check a template',
  tooMuch,
  async run(path) {
    // Some faults, such as a list within itself, show only when it is filled.
    fill(await openTemplate(await readFile(path)), exampleReport());
  },
};

export const fillTemplate: ReaderJob<{ path: string; data: object }, Uint8Array<ArrayBuffer>> = {
  name: 'fill a template',
  tooMuch,
  run: async ({ path, data }) => renderReport(await readFile(path), data),
};
