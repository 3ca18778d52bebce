/** Like "1.50 MB", so that the sizes of a patient's files compare at a glance. */
export function sizeInMegabytes(bytes: number): string {
  return `${(bytes / 1024 ** 2).toFixed(2)} MB`;
}
