// Two patients' files can have one path and one column name, "SAMPLE". What their first rows say of them tells them apart.
import { hash } from 'node:crypto';
import { chromosomeKey } from '#shared/chromosome-key';

/** By row: the genotypes of all people, and their read depths where there are any. Only rows that somebody carries. */
export type FirstCalls = Record<string, [genotypes: string, depths: string]>;

const FORMAT = 8;
/** More of them would tell no more. */
const MOST_PEOPLE = 20;
const FEW = 10;

/** `lines` are the first records of a VCF. */
export function firstCalls(lines: string): FirstCalls {
  const calls: FirstCalls = {};
  for (const line of lines.split('\n')) {
    if (line.startsWith('#')) continue;
    const [chromosome = '', position, , ref, alt, , , , format = '', ...people] = line.split(
      '\t',
      FORMAT + 1 + MOST_PEOPLE,
    );
    const keys = format.split(':');
    const valuesOf = (key: string) => {
      const place = keys.indexOf(key);
      return people.map((person) => (place < 0 ? '' : (person.split(':')[place] ?? '')).trim().replace(/^\.$/, ''));
    };
    const genotypes = valuesOf('GT').map(withoutPhase);
    const depths = valuesOf('DP');
    // Some callers of tumours write no genotypes, and only rows that the tumour has.
    const isCarried = keys.includes('GT') ? genotypes.some((one) => /[1-9]/.test(one)) : depths.some(Boolean);
    if (!isCarried) continue;
    const row = [chromosomeKey(chromosome), position, ref, alt].join(' ').toUpperCase();
    calls[digest(row)] = [digest(genotypes.join()), depths.some(Boolean) ? digest(depths.join()) : ''];
  }
  return calls;
}

/**
 * True for one patient's file that was annotated, filtered or cut anew. Others share 70 % of the genotypes, and nearly all
 * where a chromosome begins with false calls, but hardly ever the depth.
 */
export function areOfOnePatient(known: FirstCalls, found: FirstCalls): boolean {
  const shared = Object.entries(found).flatMap(([row, call]) => {
    const other = known[row];
    return other ? [{ call, other }] : [];
  });
  const withDepths = shared.filter(({ call, other }) => call[1] && other[1]);
  // A few rows are alike by chance: of one its depth, of several their genotypes.
  if (withDepths.length === 0) return shared.length > FEW && shared.every(({ call, other }) => call[0] === other[0]);
  const same = withDepths.filter(({ call, other }) => call[0] === other[0] && call[1] === other[1]);
  const needed = withDepths.length > FEW ? withDepths.length / 2 : withDepths.length;
  return same.length > 1 && same.length >= needed;
}

function withoutPhase(genotype: string): string {
  return genotype.split(/[/|]/).filter(Boolean).sort().join('/');
}

/** Notes of 1,000 rows stay small however long their alleles are. */
function digest(text: string): string {
  return hash('sha1', text, 'base64').slice(0, 8);
}
