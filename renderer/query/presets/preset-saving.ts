import { firstValueFrom, type Observable } from 'rxjs';
import { causeText } from '../../frame/api/failure-text';
import { toldBy } from '../../frame/loading/draft';

/** Saves presets, whose names several people share. One that the user does not know of is replaced only once they do. */
export class PresetSaving<Preset extends { fullName: string }> {
  private readonly told = new Map<string, object>();

  constructor(private readonly send: (preset: Preset & { seen: object | null }) => Observable<unknown>) {}

  /** `edited` is the preset as the user began to edit it; none for a new one. */
  async save(preset: Preset, edited?: Preset): Promise<void> {
    const { fullName } = preset;
    const known = edited?.fullName === fullName ? edited : null;
    try {
      await firstValueFrom(this.send({ ...preset, seen: this.told.get(fullName) ?? known }));
      this.told.clear();
    } catch (cause) {
      if (isToldBy(cause)) this.told.set(fullName, toldBy(cause));
      throw cause;
    }
  }

  forget(): void {
    this.told.clear();
  }
}

/** For `action`: a refusal that asks to save again is no error. */
export function savingFailed(failed: string): (cause: unknown) => string {
  return (cause) => (isToldBy(cause) ? causeText(cause) : `${failed} ${causeText(cause)}`);
}

function isToldBy(cause: unknown): boolean {
  return Object.keys(toldBy(cause)).length > 0;
}
