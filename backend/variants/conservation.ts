import { errorMessage } from '#shared/error-message';
import type { GenomicVariant } from '#shared/genome-records';
import type { RecordDataSet } from '#shared/variant-record';
import type { BrowserData } from '../genes/browser-data/browser-data.ts';
import { asUnusable } from '../genes/browser-data/user-file.ts';
import { missingNote, USER_FILES } from '../genes/data-sets.ts';
import { trimmed } from '../genes/variant-alleles.ts';

export interface Conservation extends Omit<RecordDataSet, 'id'> {
  phyloP?: number;
}

/** At the first changed base, from the user's own track. A track that is of no use costs the page only this value. */
export async function conservationAt(variant: GenomicVariant, browserData: BrowserData): Promise<Conservation> {
  const name = USER_FILES.conservation.file;
  const { chr, pos } = trimmed(variant);
  try {
    const track = await browserData.find('conservation');
    if (!track) return { name, state: 'none', note: missingNote('conservation') };
    // Loaded with the first such track: at the start it would keep the window closed for longer.
    const { BigWig } = await import('@gmod/bbi');
    const [found] = await new BigWig({ path: track.path })
      .getFeatures(`chr${chr}`, pos - 1, pos)
      .then((features) => features.filter(({ start, end }) => start < pos && end >= pos))
      .catch((error: unknown) => Promise.reject(asUnusable(track.path, error)));
    const phyloP = found?.score === undefined ? undefined : Number(found.score.toFixed(3));
    return { name, state: 'full', note: `From your own file ${name}.`, phyloP };
  } catch (error) {
    return { name, state: 'none', note: errorMessage(error) };
  }
}
