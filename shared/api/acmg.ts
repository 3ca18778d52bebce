/*
 * Declares the requests for stored ACMG classifications and for those computed from a variant's
 * position and alleles. The first group reads, saves, deletes and restores records under one base
 * path, and its answers share one record type. The second group takes a variant with an optional
 * tree and version, and answers a classification or diagrams. A save carries criteria and a
 * verdict but no points or score, and undeclared members are dropped.
 */
import * as v from 'valibot';
import type { VariantClassification } from '#shared/acmg';
import { answers, answersBytes, endpoint } from '#shared/api/endpoint';
import { count, filledText, integer, listOf, replacing } from '#shared/api/fields';
import { AcmgStrength, ClassificationType, PathogenicityLevel } from '#shared/enumerations';
import type { SavedAcmgClassification } from '#shared/saved-classification';

const SAVED = '/api-x/my-acmg';
const PUBLIC = '/api-public/v1/acmg';

/**
 * An absent text becomes the empty one, while null is refused.
 */
const text = v.optional(v.string(), '');
/**
 * The id travels in the query here, but as a path segment for deleting and undeleting.
 */
const byId = v.object({ id: v.string() });
const saved = answers<SavedAcmgClassification>();

/** Newest first. */
export const listSavedClassifications = endpoint('GET', `${SAVED}/all`, {
  query: v.object({ query: text, includeDeleted: v.optional(v.boolean(), false) }),
  answer: answers<SavedAcmgClassification[]>(),
});

export const getSavedClassification = endpoint('GET', SAVED, { query: byId, answer: saved });

/** The id is the variant, as chr-pos-ref-alt. */
export const listClassificationsOfVariant = endpoint('GET', `${SAVED}/by-variant`, {
  query: byId,
  answer: answers<SavedAcmgClassification[]>(),
});

/**
 * The empty type is accepted because saved criteria may carry it. Only "PASS" with a known level
 * scores: a pathogenic rule at STRONG gives 4, and without a level 0.
 */
const assessment = v.object({
  rule: filledText,
  type: v.optional(v.picklist([...Object.values(ClassificationType), ''])),
  level: v.optional(v.enum(AcmgStrength)),
  comment: v.optional(v.string()),
});

/** With an id it replaces that record. */
export const saveClassification = endpoint('POST', SAVED, {
  body: v.object({
    id: v.optional(v.union([v.number(), v.string()])),
    ...replacing({
      chr: filledText,
      pos: count,
      ref: v.string(),
      alt: v.string(),
      variantId: text,
      sampleIds: v.optional(listOf(integer), []),
      phenotype: text,
      classificationResult: v.object({
        summary: text,
        details: v.optional(listOf(assessment), []),
        verdict: v.enum(PathogenicityLevel),
        transcriptDetails: v.optional(v.object({ geneName: text, inheritanceMode: text }), {}),
      }),
    }),
  }),
  answer: saved,
});

export const deleteClassification = endpoint('DELETE', `${SAVED}/:id`, { answer: saved });

export const undeleteClassification = endpoint('POST', `${SAVED}/:id/undelete`, { body: v.object({}), answer: saved });

export interface DiagramEntry {
  title: string;
  /** In the language of Mermaid. */
  diagram: string;
}

/**
 * Bare entries rather than a schema, so that they can be spread into the variant query and also
 * stand alone for the tree. No default is filled in, so an absent tree or version stays absent.
 */
const tree = { tree: v.optional(v.string()), version: v.optional(v.string()) };
/** In hg38. */
const variantInTree = v.object({ chr: v.string(), pos: integer, ref: v.string(), alt: v.string(), ...tree });
const diagrams = answers<{ diagrams: DiagramEntry[] }>();

export const getClassification = endpoint('GET', `${PUBLIC}/classifications`, {
  query: variantInTree,
  answer: answers<VariantClassification>(),
});

export const getDecisionPath = endpoint('GET', `${PUBLIC}/classifications/decision-path`, {
  query: variantInTree,
  answer: diagrams,
});

/**
 * Though the path says text, the handler returns a `Response` and the page receives a `Blob`.
 */
export const getDecisionPathText = endpoint('GET', `${PUBLIC}/classifications/decision-path/text`, {
  query: variantInTree,
  answer: answersBytes,
});

export const getDecisionTree = endpoint('GET', `${PUBLIC}/decision-tree`, { query: v.object(tree), answer: diagrams });
