/*
 * Hands out the shared scoring and lookup functions through injection. It holds no state, and each
 * field is the plain function itself.
 */
import { Injectable } from '@angular/core';
import { countPoints, countProbability, findByRule, points, verdictPoints } from '#shared/acmg';
import { parseCriterium } from './criterion-catalog';

@Injectable({ providedIn: 'root' })
export class AcmgService {
  readonly points = points;
  readonly countPoints = countPoints;
  readonly verdictPoints = verdictPoints;
  readonly countProbability = countProbability;
  readonly getAcmgCriterium = findByRule;
  readonly parseCriterium = parseCriterium;
}
