/*
 * Offers the lookups of the criterion catalog through injection, as plain functions without state
 * of their own.
 */
import { Injectable } from '@angular/core';
import { findByRule } from '#shared/acmg';
import { getAllCriteria, getCriteria, getCriterion } from './criterion-catalog';

@Injectable({ providedIn: 'root' })
export class CriterionCatalogService {
  readonly getCriteria = getCriteria;
  readonly getCriterion = getCriterion;
  readonly findByRule = findByRule;
  readonly getAllCriteria = getAllCriteria;
}
