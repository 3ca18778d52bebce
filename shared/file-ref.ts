export interface FileRef {
  /** The path of the file in the sample's storage. */
  location: string;
  samplePublicId?: string;
  displayName?: string;
  /** Where a file that was opened in place lies on this computer. */
  path?: string;
}
