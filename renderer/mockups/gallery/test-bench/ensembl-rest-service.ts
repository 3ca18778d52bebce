import { HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { environment } from '../../../frame/boot/environment';

/** The public service of Ensembl. No screen calls it, and the page's policy does not admit it. */
@Injectable({ providedIn: 'root' })
export class EnsemblRestService {
  private readonly http = inject(HttpClient);
  private readonly baseUrl = environment.ensemblRestUrl;

  /** Other identifiers and notations of a variant, given as an rs number, an HGVS name or the like. */
  variantRecorder(variant: string): Observable<unknown> {
    return this.http.get(`${this.baseUrl}/variant_recoder/homo_sapiens/${encodeURIComponent(variant)}`, {
      headers: { 'Content-type': 'application/json' },
    });
  }
}
