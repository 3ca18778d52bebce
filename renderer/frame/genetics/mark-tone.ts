// What a fact's value says at a glance. `styles/genetics.css` draws each kind and tone.
import { CONSEQUENCE_TERMS, IMPACTS } from '#shared/consequence-terms';
import { PERHAPS_ANOTHERS } from '#shared/gravest-first';

export type MarkKind =
  | 'gene'
  | 'locus'
  | 'hgvs'
  | 'genotype'
  | 'consequence'
  | 'impact'
  | 'frequency'
  | 'significance'
  | 'tier'
  | 'plain';

/** The signs with which files and screens say that there is no value. */
const ABSENT = new Set(['', '.', '-', '—', '?', 'N/A']);

const COMMON_FREQUENCY = 0.01;

/** The first pattern that is found names the tone, so the gravest item of a list decides. */
const TONES: Partial<Record<MarkKind, Record<string, RegExp>>> = {
  impact: { high: /high/i, moderate: /moderate/i, low: /low/i },
  significance: {
    pathogenic: /(?<!likely[ _])pathogenic(?!ity)/i,
    'likely-pathogenic': /pathogenic(?!ity)/i,
    conflicting: /conflicting/i,
    uncertain: /vus|uncertain/i,
    benign: /benign/i,
  },
  tier: { 1: /1/, 2: /2/, 3: /3/, 4: /4/ },
};

export function markTone(kind: MarkKind, value: string): string | undefined {
  if (ABSENT.has(value)) return 'absent';
  if (kind === 'significance' && value.toLowerCase().startsWith(PERHAPS_ANOTHERS)) return undefined;
  if (kind === 'genotype') return genotypeTone(value);
  if (kind === 'consequence') return consequenceTone(value);
  if (kind === 'frequency') return Number(value) >= COMMON_FREQUENCY ? 'common' : undefined;
  return Object.entries(TONES[kind] ?? {}).find(([, pattern]) => pattern.test(value))?.[0];
}

/** The impact of the gravest term. One that we don't know is neither stressed nor muted. */
function consequenceTone(terms: string): string | undefined {
  const named = new Set(terms.split(/\W+/));
  const gravest = CONSEQUENCE_TERMS.find(({ spellings }) => spellings.some((spelling) => named.has(spelling)));
  return gravest && IMPACTS[gravest.impact]?.toLowerCase();
}

/** Of a call such as "0|1", or of its name. Half a call proves neither a reference nor two copies. */
function genotypeTone(call: string): string | undefined {
  if (/^(het|ref\/alt)/i.test(call)) return 'het';
  if (/^(hom(?!.?ref)|hemi|alt\/alt)/i.test(call)) return 'hom';
  if (/^(ref|0([/|]0)*$)/i.test(call)) return 'ref';
  if (/^[0./|]+$/.test(call)) return 'no-call';
  if (!/^[\d./|]+$/.test(call)) return undefined;
  return new Set(call.split(/[/|]/)).size === 1 ? 'hom' : 'het';
}

/** The beginning of a text that only says where: the transcript of a change, the "chr" of a locus. */
export function markLead(kind: MarkKind, text: string): string {
  if (kind === 'hgvs') return /^[\w.()-]+:(?=[cgmnopr]\.)/.exec(text)?.[0] ?? '';
  return kind === 'locus' && text.startsWith('chr') ? 'chr' : '';
}
