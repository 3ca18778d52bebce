import { Injectable } from '@angular/core';
import { findByRule, getAllCriteria, getCriteria, getCriterion } from '#shared/acmg';

@Injectable({ providedIn: 'root' })
export class CriterionCatalogService {
  readonly getCriteria = getCriteria;
  readonly getCriterion = getCriterion;
  readonly findByRule = findByRule;
  readonly getAllCriteria = getAllCriteria;
}
