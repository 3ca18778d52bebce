import { codingLength } from '../../backend/genes/transcript-model.ts';
import type { Row } from './output.ts';
import { readIdeogramTable, type Package } from './packages.ts';
import type { SourceModel } from './transcripts.ts';

const SHORT_KEYS: Record<string, string> = { _H: 'Helical', _E: 'Extracellular', _C: 'Cytoplasmic' };

/** Transcript, kind, start, end, name and accession. First models only: the others often carry their positions. */
export function proteinFeatureRows(ideogram: Package, firstModels: SourceModel[]): Row[] {
  const { comments, rows } = readIdeogramTable(ideogram, 'proteins');
  const keys = comments.join('\n').matchAll(/(?:keys:|;) ((?:PF)?\d+) = (.*?)(?=; [^;=]+ = |$)/gm);
  const domainNames = new Map(keys.map(([, key = '', name = '']) => [key, name]));
  const featuresOf = byTranscript(rows);

  return firstModels.flatMap((model) => {
    const features = [...new Set(featuresOf.get(model.name))].map((feature) => {
      const [key = '', start, length] = feature.split(';');
      return { ...describe(key, domainNames), start: Number(start), end: Number(start) + Number(length) };
    });
    const residues = Math.ceil(codingLength(model) / 3) - 1;
    if (features.some(({ end }) => end > residues)) return [];
    return features.map(({ kind, start, end, name, accession }) => [model.name, kind, start, end, name, accession]);
  });
}

/** A name that is only a number counts from the hundred above it: "8" under ACE2-201 is ACE2-208. */
function byTranscript(rows: string[][]): Map<string, string[]> {
  let [symbol, hundred] = ['', 0];
  return new Map(
    rows.map(([name = '', ...features]) => {
      const [, named, number] = /^(.+)-(\d+)$/.exec(name) ?? [];
      if (named) [symbol, hundred] = [named, Number(number) - (Number(number) % 100)];
      return [named ? name : `${symbol}-${hundred + Number(name)}`, features];
    }),
  );
}

function describe(key: string, domainNames: Map<string, string>): { kind: string; name: string; accession?: string } {
  if (key === 'S') return { kind: 'signal-peptide', name: 'Signal peptide' };
  if (key.startsWith('_')) {
    const name = SHORT_KEYS[key] ?? key.slice(1).replace(/ --- ?(Name=|Note=)?/g, ', ');
    return { kind: /helical|beta stranded/i.test(name) ? 'in-membrane' : 'beside-membrane', name };
  }
  const name = domainNames.get(key);
  if (name === undefined) throw new Error(`The protein feature "${key}" has no name.`);
  return { kind: 'domain', name, accession: key.startsWith('PF') ? key : `IPR${key.padStart(6, '0')}` };
}
