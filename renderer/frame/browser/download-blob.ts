/** Offers the bytes as a download of the page. */
export function downloadBlob(document: Document, blob: Blob, fileName: string): void {
  const href = URL.createObjectURL(blob);
  Object.assign(document.createElement('a'), { href, download: fileName }).click();
  // The browser starts reading only after the click has returned.
  setTimeout(() => URL.revokeObjectURL(href), 60_000);
}
