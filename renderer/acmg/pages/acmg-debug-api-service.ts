/*
 * Asks the ACMG endpoints about a single variant or a decision tree. The variant methods pass
 * their arguments on as one tuple, from which a shared helper builds the query, with a default
 * tree and version.
 */
import { inject, Injectable } from '@angular/core';
import { switchMap } from 'rxjs';
import { getClassification, getDecisionPath, getDecisionPathText, getDecisionTree } from '#shared/api/acmg';
import { ApiHttp } from '../../frame/api/api-http';

export const DEBUG_TREE = 'oncogenicity';
export const DEBUG_VERSION = '2022';

export type DebugQuestion = [chr: string, pos: number, ref: string, alt: string, tree?: string, version?: string];

const treeQuery = (tree?: string, version?: string) => ({
  tree: tree || DEBUG_TREE,
  version: version || DEBUG_VERSION,
});

function requestOf([chr, pos, ref, alt, tree, version]: DebugQuestion) {
  // Cross-origin requests go out without cookies.
  return { query: { chr, pos, ref, alt, ...treeQuery(tree, version) }, withCredentials: false };
}

@Injectable({ providedIn: 'root' })
export class AcmgDebugApiService {
  private readonly http = inject(ApiHttp);

  classify(...question: DebugQuestion) {
    return this.http.call(getClassification, requestOf(question));
  }

  decisionPath(...question: DebugQuestion) {
    return this.http.call(getDecisionPath, requestOf(question));
  }

  /** Read as UTF-8, whatever the answer declares. */
  decisionPathText(...question: DebugQuestion) {
    // The body arrives as a blob whose text() gives a promise, which switchMap unwraps into the
    // stream.
    return this.http.call(getDecisionPathText, requestOf(question)).pipe(switchMap((bytes) => bytes.text()));
  }

  decisionTree(tree?: string, version?: string) {
    return this.http.call(getDecisionTree, { query: treeQuery(tree, version), withCredentials: false });
  }
}
