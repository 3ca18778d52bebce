// What is changed in the genome by a name that counts along a transcript.
import { HttpError } from '../../http/http-error.ts';
import { BUILT_IN } from '../data-sets.ts';
import { findGene } from '../gene-lookup.ts';
import { countedBases } from '../transcript-model.ts';
import {
  isOutsideId,
  isTranscriptName,
  transcriptNamed,
  transcriptsOfReports,
  type Transcript,
} from '../transcripts.ts';
import { onStrand } from './coding-name.ts';
import { changeAt, isProteinName, type Alleles, type BaseChange, type Edit, type Named } from './read-notation.ts';
import { placeOfPosition, type Numbering } from './transcript-position.ts';

/** What to do about a name that only annotated files have. */
export const FOUND_IN_FILES = 'Such a name is found while an annotated VCF that has it is open.';

/**
 * One way to count a name's numbers. countingsOf makes it, and changeAlong takes it together with
 * the same name. Without an outsideId, the text named a gene and the transcript was chosen for it.
 */
export interface Counting {
  transcript: Transcript;
  /** In capitals, where the name has one too: equal to it in that very version, else what is counted along in its place. */
  outsideId?: string;
}

/** Such numbers begin at the transcript's first base, and that is what versions differ in. */
const countsFromFirstBase = ({ change }: Named) => change.startsWith('n.');

/**
 * True for "NR_003051.4:n.72A>G", but not for "RMRP n.71A>G", which names no version, nor for a
 * name with "c.".
 */
export const countsInOneVersion = (name: Named) => countsFromFirstBase(name) && /\.\d+$/.test(name.sequence);

/** Along what the name can count: after a gene's alone several transcripts, the gene's first one first. */
export async function countingsOf(name: Named): Promise<Counting[]> {
  const { sequence } = name;
  if (isProteinName(name)) {
    throw new HttpError(501, `A change of the protein does not tell the one of the DNA. ${FOUND_IN_FILES}`);
  }
  if (!sequence) throw new HttpError(404, 'Name the gene or the transcript too, as in "PAH c.1222C>T".');
  const found = await transcriptNamed(sequence);
  if (found?.match === 'stand-in') {
    throw new HttpError(
      501,
      `${sequence} is a former name, whose numbers can be others than those of ${found.transcript.name}. Name the gene or an NM_ number in its place.`,
    );
  }
  if (found) {
    // An id without its version can be found too, but does not say which version was meant.
    // "NM_000277" therefore gets the outsideId "NM_000277.3", which differs from what was typed,
    // while "ENST00000553106.6" keeps its own.
    const isExact = found.match === 'exact' && /\.\d+$/.test(sequence);
    return [{ transcript: found.transcript, outsideId: (isExact ? sequence : found.transcript.name).toUpperCase() }];
  }
  if (isOutsideId(sequence)) throw unknownTranscript(sequence);
  // What looks like a transcript's name may still be a gene's, so the gene is looked up first.
  // Only when that fails does the error speak of a transcript; for other texts the lookup's own
  // error goes on.
  const gene = await findGene(sequence).catch((error: unknown) => {
    throw isTranscriptName(sequence) ? unknownTranscript(sequence) : error;
  });
  const transcripts = await transcriptsOfReports(gene);
  if (transcripts.length === 0)
    throw new HttpError(501, `No transcript of ${gene.symbol} is installed. ${BUILT_IN.transcripts.note}`);
  return transcripts.map((transcript) => ({ transcript }));
}

/** In hg38. */
export function changeAlong({ transcript, outsideId }: Counting, name: Named): Alleles | Edit {
  const { sequence, change, placed } = name;
  // With "n.", nothing but the very version named will do. "NR_003051.3" against NR_003051.4 ends
  // here, and so does a gene's name, which has no outsideId. With "c." the count goes on along the
  // other version.
  if (countsFromFirstBase(name) && outsideId !== sequence.toUpperCase()) {
    throw countsInOneVersion(name)
      ? new HttpError(
          501,
          `${sequence} is not part of this installation, and ${transcript.name} can begin at another base. ${FOUND_IN_FILES}`,
        )
      : new HttpError(
          404,
          'Name the transcript with its version, as in "NR_003051.4:n.72A>G": each can begin at another base.',
        );
  }
  // Has to come before the next check: "c.35=" has no `placed` either, and would be reported as
  // inexact.
  if (change.endsWith('=')) throw new HttpError(404, 'The name says that nothing is changed, so this is no variant.');
  if (!placed) throw new HttpError(501, `The name does not say exactly what is changed. ${FOUND_IN_FILES}`);

  const { numbering, first, last, baseChange } = placed;
  const { chr, strand } = transcript;
  const [from, to] = [placeFor(transcript, numbering, first), placeFor(transcript, numbering, last)];
  // Along a reverse transcript the first position has the highest place. For c.17_18del of HBB,
  // from is 5227005 and to is 5227004, so they change sides to give a range that runs upwards.
  const range = strand === '+' ? { chr, start: from, end: to } : { chr, start: to, end: from };
  const inGenome = changeAt(range, onGenome(transcript, baseChange), 'hg38');
  // Reached by "c.5_3del", whose range has a length of -1, by a "del26" over another number of
  // bases, by a substitution of several, and by an insertion that is not between two neighbours.
  if (!inGenome) throw new HttpError(404, `Check the positions of ${change}: they do not fit the change.`);
  return inGenome;
}

/** What is said of a gene's name: along what its readings were counted, the likeliest first. */
export function countedNote(readings: readonly { transcript: Transcript; place: string }[]): string | undefined {
  const [first, ...others] = readings;
  if (!first) return undefined;
  const { name, mane, gene } = first.transcript;
  if (others.length === 0) {
    const kind = mane ? `the MANE ${mane} transcript` : 'a transcript';
    return `Counted along ${name}, ${kind} of ${gene.symbol}. A report that counts along another one can mean another position.`;
  }
  const ways = readings.map(({ transcript, place }) => {
    return `${place} along ${transcript.name}${transcript.mane ? ` (MANE ${transcript.mane})` : ''}`;
  });
  // At least two readings are left here, so there is always one to stand before the "and".
  return `Reports on ${gene.symbol} count along several transcripts: this is ${ways.slice(0, -1).join(', ')} and ${ways.at(-1)}. Another one can mean another position.`;
}

/**
 * Turns a change as the transcript reads it into one on the genome's forward strand. altOf is
 * given bases of the genome, so they are turned to the transcript's strand, changed there and
 * turned back. For c.1222C>T of the reverse PAH, the stated C becomes G and the new T becomes A.
 * Kind and count hold on both strands.
 */
function onGenome(transcript: Transcript, { stated, altOf, ...change }: BaseChange): BaseChange {
  const turned = (bases: string) => onStrand(transcript, bases);
  return { ...change, stated: turned(stated), altOf: (bases) => turned(altOf(turned(bases))) };
}

/**
 * Never returns without a place. When there is none, the checks below look for the reason, and
 * their order matters: each message holds only because the earlier cases are ruled out.
 */
function placeFor(transcript: Transcript, numbering: Numbering, position: string): number {
  const place = placeOfPosition(transcript, numbering, position);
  if (place !== undefined) return place;
  const { name, coding } = transcript;
  const written = `${numbering}.${position}`;
  if (numbering === 'c' && !coding) {
    throw new HttpError(404, `${name} has no coding bases, so nothing is counted with "c." along it.`);
  }
  // Asks again as if the transcript and the genome had equally many bases. If that gives a place,
  // the position itself exists and only the difference in bases stands in the way.
  if (
    placeOfPosition({ ...transcript, uncountedFrom: undefined, counted: undefined }, numbering, position) !== undefined
  ) {
    const reason = `The genome has more or fewer bases than ${name}, so the place of ${written} is not certain.`;
    throw new HttpError(501, `${reason} ${FOUND_IN_FILES}`);
  }
  // The first character is left out because a sign there is no step into an intron: "1066-11"
  // still ends in "-11" without it, while "-13910" becomes "13910" and goes on to the next check.
  if (/[+-]\d+$/.test(position.slice(1)))
    throw new HttpError(404, `${name} has no ${written}: its introns lie elsewhere.`);
  if (/^\D/.test(position)) throw new HttpError(404, `${written} lies too far beside ${name} to be counted along it.`);
  // Only plain numbers come this far, such as c.1360 of a transcript with 1359 coding bases.
  const { bases, codingBases } = countedBases(transcript);
  const count = numbering === 'c' ? `${codingBases} coding bases` : `${bases} bases`;
  throw new HttpError(404, `${name} has no ${written}: it has ${count}.`);
}

function unknownTranscript(name: string): HttpError {
  return new HttpError(501, `The transcript ${name} is not part of this installation. ${FOUND_IN_FILES}`);
}
