/*
 * Drives the picker through its rendered page and answers its requests by hand. Each sample causes
 * two requests, the analysis context and the folder listing, and the tests vary their content,
 * their order and their failures. Between them they fix which files are offered, how a choice is
 * kept and when a list is fetched again.
 */
import { expect, it, vi } from 'vitest';
import { takeRequests } from '../../frame/api/api.fixture';
import { DIALOG_REF } from '../../frame/dialogs/dialog-ref';
import { mount } from '../../query/query.fixture';
import { all, answer, press, rendered, textOf } from '../../screen.fixture';
import { TrackFilePickerComponent } from './track-file-picker';

const BROWSE = '/api-x/v1/analyses/files/browse';
const contextOf = (sample: string) => `/api-x/v1/sample/${sample}/analysis-context`;
/**
 * Without a location of its own the file is found under its name.
 */
const inFolder = (name: string, location = name) => ({ name, fileRef: { location } });
const offered = () => textOf('label > [title]');
const choose = (index: number) => all('button:has(app-sample-caption)')[index]?.click();

async function open(inputs = {}) {
  const close = vi.fn();
  mount(TrackFilePickerComponent, inputs, [{ provide: DIALOG_REF, useValue: { close } }]);
  const analysis = ['child', 'mother'].map((name) => ({ publicId: name, name }));
  // The sample list is answered first, so that the buttons `choose` clicks are there.
  for (const request of takeRequests('/list')) request.flush({ analysis });
  await rendered();
  return close;
}

it('offers each readable file once, never a table id, and keeps the choice across samples', async () => {
  // This id is not in the answered list, so the picker falls back to the id itself as the name.
  const close = await open({ initialSamplePublicId: 'unlisted' });
  expect(textOf('[aria-pressed=true] [title]')).toEqual(['unlisted']);
  await answer('GET', contextOf('unlisted'), {
    evidenceSources: [
      { fileType: 'BAM', fileRef: { location: '/1/content' } },
      { sourceId: '2', fileType: 'VCF', fileRef: { location: '/2/content', displayName: 'calls.vcf.gz' } },
    ],
    analysisRuns: [
      {
        id: 'run',
        artifacts: ['calls.vcf.gz', 'genome.vcf.gz', 'notes.txt'].map((displayName, index) => ({
          id: String(index + 2),
          fileType: 'VCF',
          file: { location: `local-vcf:${index + 2}`, displayName },
        })),
      },
    ],
  });
  const files = [
    inFolder('x.bw'),
    inFolder('a.BAM', '/1/content'),
    inFolder('a.bai'),
    inFolder('t.bed', 'local-bed:3'),
  ];
  await answer('GET', BROWSE, { files });
  // The folder names '/1/content' as a.BAM, and the file keeps its first place. The index a.bai
  // has no track type, and 'local-bed:3' is a table id, so neither is offered.
  expect(offered()).toEqual(['a.BAM', 'calls.vcf.gz', 'x.bw']);
  // The artifacts have the ids 2, 3 and 4. Number 2 is also an evidence source, and notes.txt has
  // no track ending, which leaves only genome.vcf.gz to report.
  expect(textOf('app-notice')).toEqual([expect.stringMatching(/^Too large .*: genome\.vcf\.gz\./)]);

  // The third box is x.bw of the first sample. The other sample has an x.bw at the same location,
  // and both must count, since the key contains the sample.
  all('[type=checkbox]')[2]?.click();
  choose(1);
  await answer('GET', contextOf('mother'), {});
  await answer('GET', BROWSE, { files: [inFolder('x.bw')] });
  all('[type=checkbox]')[0]?.click();
  press('Add 2 Files');
  expect(close.mock.lastCall).toMatchObject([[{ samplePublicId: 'unlisted' }, { samplePublicId: 'mother' }]]);
});

it("never shows one sample's late files under another's name", async () => {
  await open();
  choose(0);
  await answer('GET', BROWSE, { files: [inFolder('child.bam')] });
  choose(1);
  await answer('GET', BROWSE, { files: [inFolder('mother.bam')] });
  await answer('GET', contextOf('mother'), {});
  // The first sample's context comes last, when its list is no longer the active one, and must not
  // replace what is shown.
  await answer('GET', contextOf('child'), {});
  expect(offered()).toEqual(['mother.bam']);
});

it('takes a failure for no answer, and keeps no list that one has shortened', async () => {
  await open();
  choose(0);
  // With both sources failed there is nothing to show, so the error itself appears. Below, one
  // failure of two still gives a list, with a notice.
  await answer('GET', contextOf('child'), {}, 500);
  await answer('GET', BROWSE, {}, 500);
  expect(textOf('[role=alert] p')).toContain('The files could not be loaded.');

  press('Try again');
  await answer('GET', contextOf('child'), {}, 500);
  await answer('GET', BROWSE, { files: [inFolder('a.bam')] });
  expect([textOf('app-notice'), offered()]).toEqual([['Some of the files could not be listed.'], ['a.bam']]);

  choose(1);
  await rendered();
  // Clears the other sample's requests, so that the last count covers only the return to the
  // first.
  takeRequests();
  choose(0);
  await rendered();
  // Two requests mean that the incomplete list was not cached.
  expect(takeRequests()).toHaveLength(2);
});
