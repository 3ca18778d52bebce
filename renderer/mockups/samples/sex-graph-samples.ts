import type { Metric } from '../../genome/signal-viewers/sex-coverage/sex-coverage-stats';

export interface SexGraphSample extends Record<Metric, number> {
  name: string;
  project: string;
  sex?: string;
}

const SAMPLE_COUNT = 60;

/** How common a profile and those before it are, its sex, and the centre and spread of its metrics. */
const PROFILES = [
  { upTo: 0.45, sex: 'male', x: [0.045, 0.01], y: [0.045, 0.01], heterozygosity: [0.02, 0.01], sry: [0.1, 0.05] },
  { upTo: 0.9, sex: 'female', x: [0.09, 0.015], y: [2e-4, 1e-4], heterozygosity: [0.55, 0.1], sry: [0.001, 0.001] },
  { upTo: 0.95, sex: 'other', x: [0.09, 0.01], y: [0.045, 0.01], heterozygosity: [0.55, 0.1], sry: [0.1, 0.05] },
  { upTo: 1, sex: 'other', x: [0.045, 0.01], y: [2e-4, 1e-4], heterozygosity: [0.02, 0.01], sry: [0.001, 0.001] },
] as const;

export function generateSamples(random = Math.random): SexGraphSample[] {
  const around = ([center, spread]: readonly [number, number]) => Math.max(0, center - spread + 2 * spread * random());
  return Array.from({ length: SAMPLE_COUNT }, (_, index) => {
    const number = index + 1;
    const draw = random();
    const profile = PROFILES.find(({ upTo }) => draw < upTo) ?? PROFILES[3];
    const totalmap = Math.floor(around([120_000_000, 20_000_000]));
    const [xratio, yratio] = [around(profile.x), around(profile.y)];
    return {
      name: `Sample_R_2024_${profile.sex.charAt(0).toUpperCase()}_${String(number).padStart(3, '0')}`,
      project: number % 3 === 0 ? 'Project_Gamma' : number % 2 === 0 ? 'Project_Beta' : 'Project_Alpha',
      sex: profile.sex,
      totalmap,
      xratio,
      yratio,
      xmap: Math.floor(totalmap * xratio),
      ymap: Math.floor(totalmap * yratio),
      xheterozygosity: around(profile.heterozygosity),
      srymap: around(profile.sry),
    };
  });
}

/** A click takes one sample, or gives it back when it is the only one. Adding leaves the others selected. */
export function afterClick(selected: ReadonlySet<string>, name: string, isAdding: boolean): ReadonlySet<string> {
  const others = [...selected].filter((other) => other !== name);
  const isTaken = others.length === selected.size;
  if (isAdding) return new Set(isTaken ? [...others, name] : others);
  return new Set(isTaken || others.length > 0 ? [name] : []);
}

/** What is selected is drawn over the rest, and in both groups the one under the pointer last. */
export function inDrawingOrder(
  samples: readonly SexGraphSample[],
  selected: ReadonlySet<string>,
  hovered: string | undefined,
): SexGraphSample[] {
  const rank = ({ name }: SexGraphSample) => (selected.has(name) ? 2 : 0) + (name === hovered ? 1 : 0);
  return samples.toSorted((a, b) => rank(a) - rank(b));
}

export function meanOf(samples: readonly SexGraphSample[], metric: Metric): number {
  return samples.reduce((sum, sample) => sum + sample[metric], 0) / samples.length;
}
