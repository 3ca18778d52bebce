/*
 * Builds addresses on outside sites from the base addresses in the environment and a path
 * template.
 */
import { environment } from '../../frame/boot/environment';

export interface OutsideLink {
  label: string;
  href: string;
}

/** outside('ncbi')`/snp/rs${number}`. Whatever is put in is encoded, since it may come from anybody's file. */
export function outside(site: keyof typeof environment.outsideResources) {
  return (texts: TemplateStringsArray, ...values: (string | number)[]): string =>
    environment.outsideResources[site] + String.raw(texts, ...values.map(encodeURIComponent));
}

export const dbSnpAddress = (rs: string | number) => outside('ncbi')`/snp/rs${rs}`;

/**
 * The "%23%23" is already encoded: `outside` encodes only the inserted values and leaves the text
 * around them alone.
 */
export const litVarAddress = (rs: string | number) =>
  outside('ncbi')`/research/litvar2/docsum?variant=litvar@rs${rs}%23%23`;

export const pubmedAddress = (id: string | number) => outside('pubmed')`/${id}`;
