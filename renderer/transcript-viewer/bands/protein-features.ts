/*
 * Turns the loaded UniProt annotation into the features that are drawn: filters them by type,
 * places them on the columns of the reference residues and counts the rows they need. These steps
 * are computed from the annotation, the residues and the hidden types, so toggling a type is
 * enough to place the rest anew.
 */
import { computed, inject, Injectable, signal } from '@angular/core';
import { rowCount } from '../../genome/region-browser/pack-features';
import { toggled } from '../../query/toggled';
import { TranscriptView } from '../viewer/transcript-view';
import { AnnotationData } from './annotation-data';
import { placeFeatures } from './feature-placement';

/** The features of the shown protein, without those of the types that the user hides. */
@Injectable()
export class ProteinFeatures {
  private readonly view = inject(TranscriptView);
  private readonly data = inject(AnnotationData);

  /** In lower case. The first ones cover most of a protein. */
  private readonly hiddenTypes = signal<readonly string[]>(['splice variant', 'chain', 'helix', 'strand']);
  private readonly annotation = computed(() => this.data.uniprot.value()?.annotation);
  private readonly all = computed(() => this.annotation()?.features ?? []);

  /** Undefined while that is being loaded. */
  readonly isKnown = computed(() => this.data.uniprot.value() && this.annotation() !== undefined);
  readonly title = computed(() => {
    const names = [this.annotation()?.recommendedName, this.annotation()?.primaryAccession];
    return names.filter(Boolean).join(' · ') || 'UniProt';
  });
  /**
   * Taken from all features and not from the shown ones, so that a hidden type stays in the list
   * and can be switched on again.
   */
  readonly types = computed(() => [...new Set(this.all().flatMap(({ type }) => type || []))].sort());
  readonly placed = computed(() => {
    const shown = this.all().filter(({ type = '' }) => this.isTypeVisible(type));
    return placeFeatures(shown, this.view.referenceResidues());
  });
  readonly rowCount = computed(() => rowCount(this.placed()));

  /**
   * The hidden types are held in lower case, so "Chain" and "CHAIN" both count as hidden at first.
   */
  isTypeVisible(type: string): boolean {
    return !this.hiddenTypes().includes(type.toLowerCase());
  }

  toggleType(type: string): void {
    this.hiddenTypes.update((types) => toggled(types, type.toLowerCase()));
  }
}
