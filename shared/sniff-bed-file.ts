const SNIFFED_BYTES = 65536;

/** The start of every gzip file, read as text. */
const GZIPPED = '\x1f\ufffd';

/** Why the file is no BED file, or null. Its first data line decides. */
export async function sniffBedFile(file: Blob): Promise<string | null> {
  const start = await file.slice(0, SNIFFED_BYTES).text();
  if (start.startsWith(GZIPPED)) return 'The file is compressed. Unpack it, and upload the BED file itself.';
  const firstRow = start
    .split('\n')
    .map((line) => line.trim())
    .find((line) => line && !/^(#|track|browser)/.test(line));
  if (!firstRow) return 'File does not look like a BED file: no data rows found.';
  if (firstRow.split('\t').length >= 3) return null;
  return 'File does not look like a BED file: expected at least 3 tab-separated columns (chrom, start, end).';
}
