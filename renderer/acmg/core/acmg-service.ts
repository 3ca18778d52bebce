import { Injectable } from '@angular/core';
import { countPoints, countProbability, getAcmgCriterium, parseCriterium, points, verdictPoints } from '#shared/acmg';

@Injectable({ providedIn: 'root' })
export class AcmgService {
  readonly points = points;
  readonly countPoints = countPoints;
  readonly verdictPoints = verdictPoints;
  readonly countProbability = countProbability;
  readonly getAcmgCriterium = getAcmgCriterium;
  readonly parseCriterium = parseCriterium;
}
