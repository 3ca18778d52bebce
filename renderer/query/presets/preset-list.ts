import { rxResource } from '@angular/core/rxjs-interop';
import { type Observable, tap } from 'rxjs';

/** The presets that one editor lists, fetched whenever its list comes into view. */
export function presetList<Preset>(read: () => Observable<Preset[]>, isShown: () => boolean, logText: string) {
  return rxResource({
    params: () => isShown() || undefined,
    stream: () => read().pipe(tap({ error: (error) => console.error(logText, error) })),
  });
}
