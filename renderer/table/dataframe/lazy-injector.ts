import { inject, Injectable, Injector, type ProviderToken } from '@angular/core';

/** Reaches a root service whose code is loaded on first use. */
@Injectable({ providedIn: 'root' })
export class LazyInjector {
  private readonly injector = inject(Injector);

  async get<Service>(load: () => Promise<ProviderToken<Service>>): Promise<Service> {
    return this.injector.get(await load());
  }
}
