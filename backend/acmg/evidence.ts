import type { AcmgStrength } from '#shared/enumerations';

export interface Evidence {
  /** How strongly it meets the criterion. Without it nothing is evaluated: the data are too few to refute it. */
  level?: AcmgStrength;
  /** For the classification's summary. */
  text?: string;
  /** How it was found, with the figures. Only who asks for the decision path waits for it. */
  steps(): Promise<string[]>;
}

export const unevaluated = (...steps: string[]): Evidence => ({ steps: async () => steps });
