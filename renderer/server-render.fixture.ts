import { withFetch } from '@angular/common/http';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideServerRendering, renderApplication } from '@angular/platform-server';
import { createAppConfig } from './app/boot/app-config';
import { AppComponent } from './app/chrome/app-root';
import { webRoutes } from './app/routes/web-routes';
import { RESPONSE } from './frame/api/ip-service';

/** What a server-rendering host would answer. */
export async function renderOnServer(url: string, document: string): Promise<{ status: number; html: string }> {
  const response = { statusCode: 200 };
  // First: it switches the framework to server mode, which the other providers look at as they are made.
  const server = provideServerRendering();
  const { providers } = createAppConfig(webRoutes, [{ provide: RESPONSE, useValue: response }], [withFetch()]);
  const config = { providers: [server, providers] };
  const html = await renderApplication((context) => bootstrapApplication(AppComponent, config, context), {
    document,
    url,
  });
  return { status: response.statusCode, html };
}
