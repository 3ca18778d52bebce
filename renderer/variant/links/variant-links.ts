/*
 * Collects the outside pages on which a variant can be looked up. Every possible link is first
 * written down with its condition, and those whose condition fails are dropped at the end, so the
 * order of the table is the order on the page.
 */
import { StandardAnnotationField as Field } from '#shared/standard-annotation-field';
import type { VariantDetails, VariantSearchResult } from '#shared/variant-record';
import { variantText } from '#shared/variant-text';
import { environment } from '../../frame/boot/environment';
import { annotatedText, isMitochondrial } from '../record-facts';
import { dbSnpAddress, litVarAddress, outside, type OutsideLink } from './outside-address';

/** The outside pages of a variant. One that has no place in hg38 gets none of those that are found by it. */
export function variantLinks(record: VariantSearchResult): OutsideLink[] {
  const { position, positionHg19 } = record;
  // Undefined without an hg38 position, which switches off the links that use it. Those by rs
  // number, COSMIC id or hg19 position do not depend on it.
  const place = position && variantText(position);
  const rs = annotatedText(record, Field.RsDbsnp);
  const cosmic = annotatedText(record, Field.IdCosmicGenomescreensmutant);
  const nonCoding = annotatedText(record, Field.IdCosmicNoncodingvariants);

  // A falsy address means no link. Labels are built regardless, so one may contain "undefined",
  // but it is dropped together with its address. The Mitomap change is inserted as one value and
  // therefore encoded whole: 100, A and G give "100A%3EG". The non-coding COSMIC id is offered
  // only if it differs from the first one.
  const offers: [label: string, href: string | false | undefined][] = [
    [
      'Mitomap',
      position?.chr === 'M' &&
        outside('mitomap')`/cgi-bin/search_allele?variant=${`${position.pos}${position.ref}>${position.alt}`}`,
    ],
    ['varsome variant', place && outside('varsome')`/variant/hg38/${place}`],
    ['franklin variant', environment.kwt && place && outside('franklin')`/clinical-db/variant/snp/${place}-hg38`],
    ['GnomAd 4', place && outside('gnomad')`/variant/${place}?dataset=gnomad_r4`],
    ['GnomAd 3', place && outside('gnomad')`/variant/${place}?dataset=gnomad_r3`],
    [
      'GnomAd 2 (hg19)',
      // It has no mitochondrion.
      positionHg19 &&
        !isMitochondrial(record) &&
        outside('gnomad')`/variant/${variantText(positionHg19)}?dataset=gnomad_r2_1`,
    ],
    [
      'Regeneron ME',
      position && outside('regeneron')`/me/variant/${position.chr}:${position.pos}:${position.ref}:${position.alt}`,
    ],
    ['Bravo', place && outside('bravo')`/freeze8/hg38/variant/snv/${place}`],
    ['LitVar', rs && litVarAddress(rs)],
    ['All of us', place && outside('allOfUs')`/variants/${place}`],
    [`dbSNP:rs${rs}`, rs && dbSnpAddress(rs)],
    ['oncoKB', getOncoKBLink(record.details)],
    [`COSMIC: ${cosmic}`, cosmic && outside('cosmic')`/cosmic/search?q=${cosmic}`],
    [`COSMIC-nc: ${nonCoding}`, nonCoding !== cosmic && nonCoding && outside('cosmic')`/cosmic/search?q=${nonCoding}`],
  ];
  return offers.flatMap(([label, href]) => (href ? { label, href } : []));
}

/**
 * Both the gene of the classification and the first effect are needed. An effect without a symbol
 * is accepted; only one that names a different gene is refused.
 */
function getOncoKBLink({ effects, classification }: VariantDetails = {}): string | undefined {
  const { geneSymbol, aaRef, aaAlt, proteinStart } = effects?.[0] ?? {};
  const gene = classification?.transcriptDetails?.geneName;
  // Where genes overlap, the first effect's change may be one of the other gene's protein.
  if (!gene || (geneSymbol && geneSymbol !== gene)) return undefined;
  // Only an exchange of one residue for one other has an address here: R, 97 and H give "R97H".
  // Longer or absent residues and a position of 0 give no link.
  if (aaRef?.length !== 1 || aaAlt?.length !== 1 || !proteinStart) return undefined;
  return outside('oncoKb')`/gene/${gene}/${aaRef}${proteinStart}${aaAlt}`;
}
