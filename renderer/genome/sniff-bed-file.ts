const SNIFFED_BYTES = 65536;

/** Why the file is no BED file, or null. Its first data line decides. */
export async function sniffBedFile(file: Blob): Promise<string | null> {
  const firstRow = (await file.slice(0, SNIFFED_BYTES).text())
    .split('\n')
    .map((line) => line.trim())
    .find((line) => line && !/^(#|track|browser)/.test(line));
  if (!firstRow) return 'File does not look like a BED file: no data rows found.';
  if (firstRow.split('\t').length >= 3) return null;
  return 'File does not look like a BED file: expected at least 3 tab-separated columns (chrom, start, end).';
}
