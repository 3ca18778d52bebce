/*
 * Queues sixty calls on one GenePanelBuilderService and answers them wave by wave, to show that
 * twenty at most are under way and that a failed call frees its place.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { provideTestApi, settle, takeRequests } from '../../frame/api/api.fixture';
import { GenePanelBuilderService } from './gene-panel-builder-service';

it('asks for the thousand genes of a panel in turn, also after a failure', async () => {
  TestBed.configureTestingModule({ providers: [provideTestApi()] });
  const client = TestBed.inject(GenePanelBuilderService);
  // Settled rather than all, as some calls are meant to reject. Two methods are mixed because they
  // share one queue.
  const answers = Promise.allSettled([
    ...Array.from({ length: 30 }, (_, index) => client.autosuggest(`GENE${index}`, true)),
    ...Array.from({ length: 30 }, (_, index) => client.getGeneGenes(index)),
  ]);
  const sent: number[] = [];
  for (let requests = takeRequests(); requests.length > 0; requests = takeRequests()) {
    sent.push(requests.length);
    // If a failure kept its place, the waves would shrink to 20, 19, 18 and 3.
    requests.forEach((request, index) =>
      index === 0 ? request.flush(null, { status: 503, statusText: 'Busy' }) : request.flush([]),
    );
    await settle();
  }
  expect(sent).toEqual([20, 20, 20]);
  // One failure in each of three waves leaves 57 of 60.
  expect((await answers).filter(({ status }) => status === 'fulfilled')).toHaveLength(57);
});
