/** What the page may load. Patient data must have no way out but to the API. */
export function contentSecurityPolicy(apiBaseUrl: string): string {
  const api = new URL(apiBaseUrl).origin;
  const desktopIgv = 'http://127.0.0.1:60151 http://localhost:60151';
  return [
    `default-src 'self'`,
    `script-src 'self' 'wasm-unsafe-eval'`,
    `connect-src 'self' data: blob: ${api} ${desktopIgv}`,
    `style-src 'self' 'unsafe-inline'`,
    `img-src 'self' data: blob: ${api}`,
    `frame-src blob: ${api}`,
    `font-src 'self' data:`,
    `object-src 'none'`,
    `base-uri 'self'`,
    `form-action 'self'`,
  ].join('; ');
}
