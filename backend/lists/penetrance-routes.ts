/*
 * Serves the penetrance endpoints, all of them for signed-in callers. Every route first resolves
 * the gene in its path and only then turns to the stored evidences, so a gene that is not found
 * ends the request before anything is read or written.
 */
import {
  createPenetranceEvidence,
  deletePenetranceEvidence,
  listPenetranceEvidences,
  updatePenetranceEvidence,
} from '#shared/api/penetrance';
import { findHgncGene } from '../genes/gene-lookup.ts';
import { route, type Route } from '../http/route.ts';
import type { PenetranceEvidences } from './penetrance-evidences.ts';

/**
 * Turns the path's text into the number the store works with: '4284' is looked up as 'HGNC:4284',
 * and the number is taken from the gene found.
 */
const geneOf = async ({ hgncId }: { hgncId: string }) => (await findHgncGene(`HGNC:${hgncId}`)).hgncId;

export function penetranceRoutes(evidences: PenetranceEvidences): Route[] {
  return [
    route(listPenetranceEvidences, 'signed-in', async ({ caller, params }) =>
      evidences.list(caller, await geneOf(params)),
    ),
    route(createPenetranceEvidence, 'signed-in', async ({ caller, params, body, once }) => {
      // The gene is awaited before `once`, so the step passed to it is just the insert.
      const gene = await geneOf(params);
      return once(() => evidences.add(caller, gene, body));
    }),
    route(updatePenetranceEvidence, 'signed-in', async ({ caller, params, body }) =>
      evidences.replace(caller, await geneOf(params), params.evidenceId, body),
    ),
    route(deletePenetranceEvidence, 'signed-in', async ({ caller, params }) =>
      evidences.delete(caller, await geneOf(params), params.evidenceId),
    ),
  ];
}
