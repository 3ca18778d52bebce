/** What the page may load. Patient data must have no way out but to the API. */
export function contentSecurityPolicy(apiBaseUrl: string): string {
  const api = new URL(apiBaseUrl).origin;
  const desktopIgv = 'http://127.0.0.1:60151 http://localhost:60151';
  return [
    `default-src 'self'`,
    `script-src 'self' 'wasm-unsafe-eval'`,
    // The spreadsheet writer packs a large sheet in a worker of its own making.
    `worker-src 'self' blob:`,
    `connect-src 'self' data: blob: ${api} ${desktopIgv}`,
    `style-src 'self' 'unsafe-inline'`,
    `img-src 'self' data: blob: ${api}`,
    `frame-src 'self' blob: ${api}`,
    `font-src 'self' data:`,
    `object-src 'none'`,
    `base-uri 'self'`,
    `form-action 'self'`,
  ].join('; ');
}

/** The page in which a foreign HTML report is shown. */
export const REPORT_FRAME_PAGE = 'report-frame.html';

/** A report may run and show whatever it brings along, and reach nothing else. */
export const REPORT_FRAME_HEADERS = {
  'Content-Security-Policy': `sandbox allow-scripts; default-src data: blob: 'unsafe-inline' 'unsafe-eval'`,
  // The content policy does not govern WebRTC. This does, also in frames that the report makes.
  'Connection-Allowlist': '();webrtc=block',
};
