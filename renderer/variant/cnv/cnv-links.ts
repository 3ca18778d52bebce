/*
 * Writes a CNV's place and type as text, as links to outside pages and as the address of an API
 * query. The type may be lacking, and each function deals with that in its own way.
 */
import type { CnvAnnotation } from '#shared/cnv-record';
import { environment } from '../../frame/boot/environment';
import { outside, type OutsideLink } from '../links/outside-address';

type CnvChange = NonNullable<CnvAnnotation['cnvChange']>;

/**
 * Without a type the trim takes off the leading space, which leaves "chr7:1000-2000".
 */
export const cnvText = ({ svType, chr, start, end }: CnvChange) => `${svType ?? ''} chr${chr}:${start}-${end}`.trim();

/** Franklin has no page for a range without a type. */
export function cnvLinks({ chr, start, end, svType }: CnvChange): OutsideLink[] {
  const dgv = { label: 'DGV', href: outside('dgv')`/gb2/gbrowse/dgv2_hg38/?name=${chr}:${start}-${end};search=Search` };
  if (!svType) return [dgv];
  const franklin = outside('franklin')`/clinical-db/variant/sv/chr${chr}-${start}-${end}-${svType}-hg38`;
  return [dgv, { label: 'Franklin', href: franklin }];
}

/**
 * Undefined when no API address is configured. A lacking type is sent as an empty `svType`, since
 * URLSearchParams would write undefined out as a word.
 */
export function apiAddress({ chr, start, end, svType }: CnvChange): string | undefined {
  if (!environment.cnvApiUrl) return undefined;
  const query = { chr, start: `${start}`, end: `${end}`, svType: svType ?? '', omitAcmg: 'False', genome: 'hg38' };
  return `${environment.cnvApiUrl}/cloud/api-public/v1/cnvs?${new URLSearchParams(query)}`;
}
