/*
 * Answers questions about the ACMG classification of a variant: the verdict, the path that led to
 * it as diagrams or plain text, and the tree by itself. The three routes about a variant pass the
 * query through `checked` before they ask for the sequence, so a malformed query ends with 400
 * first. The unchecked query goes along as the choice of tree and version, which the
 * classification refuses itself if it knows no such pair.
 */
import { getClassification, getDecisionPath, getDecisionPathText, getDecisionTree } from '#shared/api/acmg';
import { mainChromosome } from '#shared/genome-build';
import type { GenomicVariant } from '#shared/genome-records';
import type { BrowserData } from '../genes/browser-data/browser-data.ts';
import { HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import { classifyVariant } from './classify-variant.ts';
import { decisionPath, decisionSteps, decisionTree } from './decision-diagrams.ts';

export function classificationRoutes(browserData: BrowserData): Route[] {
  // Asked anew for each request, so an answer depends on whether the sequence is usable at that
  // moment.
  const sequence = () => browserData.sequenceIfUsable();
  return [
    route(getClassification, 'anyone', async ({ query }) => classifyVariant(checked(query), await sequence(), query)),
    route(getDecisionPath, 'anyone', async ({ query }) => ({
      diagrams: await decisionPath(checked(query), await sequence(), query),
    })),
    route(getDecisionPathText, 'anyone', async ({ query }) => {
      const steps = await decisionSteps(checked(query), await sequence(), query);
      return new Response(steps.join('\n'), { headers: { 'Content-Type': 'text/plain; charset=utf-8' } });
    }),
    route(getDecisionTree, 'anyone', ({ query }) => ({ diagrams: decisionTree(query) })),
  ];
}

/**
 * Builds a new variant from four fields, so the tree and version in the query do not travel with
 * it.
 */
function checked({ pos, ref, alt, ...asked }: GenomicVariant): GenomicVariant {
  const chr = mainChromosome(asked.chr);
  if (!chr) throw new HttpError(400, 'The chromosome must be 1 to 22, X, Y or M.');
  if (pos < 1) throw new HttpError(400, 'The position must be at least 1.');
  // Tests the two alleles joined: one of them may be empty, as in "CTT" to "", but not both.
  if (!/^[ACGTN]+$/i.test(ref + alt))
    throw new HttpError(400, 'Alleles are written with the letters A, C, G, T and N.');
  return { chr, pos, ref: ref.toUpperCase(), alt: alt.toUpperCase() };
}
